// The nodes that show something. All of them work without a window: sizes, touches and texts are there, only
// nothing is drawn.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/scene/node.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A frame of art. Its box is the frame's size, anchored in the middle.
class Sprite : public Node
{
public:
	explicit Sprite(std::string_view frame = "");

	void setFrame(std::string_view frame); // the box follows
	const std::string& frame() const { return frame_; }
	void setPart(std::optional<Rect> part); // cut to a rectangle of the frame, in design points
	// A JPG or PNG from outside: a friend's face, a shared picture. The box stays,
	// and the picture's middle is cut to fill it; without a box, a pixel is a point. False, and nothing
	// changes, when it cannot be read.
	bool setFile(const std::filesystem::path& file);

	bool light = false; // additive blending
	bool flip_x = false;
	float corner = 0; // above 0: a panel whose corners keep this size when `size` is changed

	void draw(Canvas& canvas) const override;

private:
	std::string frame_;
	std::optional<Rect> part_;
};

// The space that a text may take. A text that is too large is drawn smaller; if it is still too large, it
// ends in "…".
struct TextRoom
{
	float width = 0;    // 0: any
	float height = 0;   // above 0: a box, in which the text is set in lines
	float smallest = 0; // height of the letters; 0: as small as it takes, in a box down to 5
};

// One text. Its box is the text's size, anchored in the middle; `align` places the lines within it.
class Label : public Node
{
public:
	explicit Label(std::string text = "", TextStyle style = {});

	void setText(std::string text);
	void setNumber(long long number);
	const std::string& text() const { return text_; }
	const TextStyle& style() const { return style_; }
	void setRoom(const TextRoom& room);
	void setMaxWidth(float width);
	const std::string& shownText() const { return shown_; } // the text as it is drawn, shortened to fit

	int align = 0;        // -1 left, 0 middle, 1 right
	bool on_grey = false; // the outline has lost its colour, like the disabled button below it

	void draw(Canvas& canvas) const override;

private:
	void measure();

	std::string text_;
	TextStyle style_;
	TextRoom room_;
	std::string shown_;
	TextStyle shown_style_;
};

// A plain area of one colour: the dark veil under a popup, a line, a plate.
class ColorLayer : public Node
{
public:
	ColorLayer(Color fill, float fill_opacity, Size area);

	float fill_opacity;

	void draw(Canvas& canvas) const override;
};

// Something to tap. Answers at once with movement and light; calls when the finger is lifted on it. A
// disabled button lets the touch through to what lies behind; a press that turns into a scroll is no tap. The
// labels among its children belong to its picture, also where they stand under or beside it.
class Button : public Node
{
public:
	using Handler = std::function<void(int tag, Button* button)>;

	explicit Button(
		std::string_view normal = "", std::string_view pressed = "", std::string_view disabled = "");

	Handler on_tap;
	std::string handler_name; // as the layout names it: `playtest` presses buttons by it
	std::string sound;        // "" is silent

	void setEnabled(bool enabled);
	bool isEnabled() const { return enabled_; }
	void showGrey(bool grey); // looks disabled, but still takes presses
	void setPictures(std::string_view normal, std::string_view pressed = "", std::string_view disabled = "");
	void setBox(Size box, float corner = 0); // its picture fills this box; a panel when it has corners
	Sprite& picture() const { return *picture_; }

	void tap(); // as if a finger had done it

	void draw(Canvas& canvas) const override;

protected:
	void entered() override;

private:
	void click();
	void press();
	void letGo();
	void showState();
	float distanceTo(Point screen) const;
	bool isNear(Point screen) const;

	std::shared_ptr<Sprite> picture_; // behind the children that the layout puts on the button
	std::string normal_, pressed_, disabled_;
	std::optional<Size> box_;
	bool enabled_ = true;
	bool grey_ = false;
	bool held_ = false; // the finger is on it
	float glow_ = 0;    // light that a press throws on it
};

// A set of buttons that is enabled and disabled as one.
class Menu : public Node
{
public:
	void setEnabled(bool enabled) { touchable = enabled; }
	bool isEnabled() const { return touchable; }
};

// A picture that fills from left to right.
class ProgressBar : public Node
{
public:
	explicit ProgressBar(std::string_view frame);

	void setPercent(float percent); // 0 .. 100
	float percent() const { return percent_; }
	void runTo(float seconds, float percent); // eases there

	void draw(Canvas& canvas) const override;

private:
	std::string frame_;
	float percent_ = 0;
};

// Shows of its children only what lies inside its box, and lets no touch reach the rest.
class ClipWindow : public Node
{
public:
	explicit ClipWindow(Size window);
	void drawTree(Canvas& canvas) const override;
	bool letsTouchIn(Point screen) const override { return contains(screen); }
};

// A particle effect: small pictures that fly apart, turn, fall and fade. Purely visual.
struct BurstStyle
{
	std::vector<std::string> frames;
	int count = 12;
	float seconds = 0.6f; // how long a piece lives, give or take a third
	float speed = 120;    // points a second; a piece starts 1.5 times as fast, and slows down
	float speed_spread = 0.4f;
	float direction = 90; // degrees, counter-clockwise from the right
	float spread = 360;   // degrees
	float gravity = -260; // points a second, each second
	float start_scale = 1;
	float end_scale = 0.2f;
	float spin = 360; // degrees a second, either way
	float area = 4;   // radius within which pieces start
	// Above 0: this many pieces a second for as long as the node lives, instead of one burst.
	float stream = 0;
	bool light = false;
};

class Burst : public Node
{
public:
	explicit Burst(BurstStyle style);
	void draw(Canvas& canvas) const override;
	void advance(double seconds) override; // removes itself when the last piece is gone

private:
	struct Piece
	{
		Point place, speed;
		float age = 0, life = 1, turn = 0, spin = 0;
		int frame = 0;
	};
	void addPiece();

	BurstStyle style_;
	std::vector<Piece> pieces_;
	float owed_ = 0;
};

// A tile map from a file in assets/maps/: rows of tile names over a grid. The game ships no such file today.
class TileMap : public Node
{
public:
	explicit TileMap(std::string_view map);
	void draw(Canvas& canvas) const override;

private:
	struct Tile
	{
		std::string frame;
		Rect where;
	};
	std::vector<Tile> tiles_;
};
