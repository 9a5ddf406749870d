// Where pictures end up: a window, or a picture file. Nodes draw themselves onto a canvas in their own space.
#pragma once

#include "engine/geometry.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct Ink
{
	Color color;
	float opacity = 1;
	bool light = false; // adds to what is there, like a glow
};

struct TextStyle
{
	float size = 16; // height of the letters, in design points
	bool bold = true;
	float outline = 0; // its width, in design points
	Color outline_color{0, 0, 0};
	float wrap_width = 0; // 0: one line
	float line_gap = 0;   // extra room between lines

	bool operator==(const TextStyle&) const = default;
};

class Canvas
{
public:
	virtual ~Canvas() = default;

	// The space in which the next pictures are given.
	virtual void push(const Transform& to_parent, float opacity) = 0;
	virtual void pop() = 0;

	// A frame of art fills `where`; `part` cuts it to a rectangle of its own (0 .. 1 of its width and
	// height).
	virtual void picture(
		std::string_view frame, const Rect& where, const Ink& ink, const std::optional<Rect>& part = {}) = 0;
	// A frame whose corners keep their size while its middle is stretched.
	virtual void panel(std::string_view frame, const Rect& where, float corner, const Ink& ink) = 0;
	// Like `picture`, for ground that is laid without a seam: its edges fall on whole pixels, which the next
	// tile shares.
	virtual void tile(std::string_view frame, const Rect& where, const Ink& ink)
	{
		picture(frame, where, ink);
	}
	virtual void fill(const Rect& where, const Ink& ink) = 0;
	virtual void text(const std::string& text, const TextStyle& style, int align, Point lower_left,
		const Ink& ink) = 0; // align: -1 left, 0 middle, 1 right

	// Only what lies inside this box of the present space is drawn until the matching unclip.
	virtual void clip(const Rect& where) = 0;
	virtual void unclip() = 0;
};

// Sizes are known without drawing anything.
Size frameSize(
	std::string_view frame); // design points; nothing and a line in the log when there is no such frame
bool frameExists(std::string_view frame);
Size textSize(const std::string& text, const TextStyle& style);

// Finished pictures are kept in this folder, so that the next start need not draw them again. Set at the
// start.
void keepPicturesIn(const std::filesystem::path& folder);

// Frees pictures that nothing has drawn for a while.
void forgetUnusedPictures();
