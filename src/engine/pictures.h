// Pictures are kept as shapes, never as pixels: frames of art, panels, lines of text. Each is turned into
// pixels at the size at which the screen shows it, so it is sharp in every window, and these pixels are kept
// for as long as somebody draws them.
#pragma once

#include "engine/pixels.h"

#include <functional>
#include <future>
#include <string>
#include <string_view>
#include <vector>

struct SDL_Surface;

class Picture
{
public:
	// Draws the shapes into about this many pixels.
	using Maker = std::function<std::shared_ptr<Pixels>(int width, int height)>;

	// What takes long to make may be at hand already: then `find` gives it. Helpers may run such a `make`,
	// and until they are done, the quick `sketch` is shown.
	Picture(Size shape_size, Maker make, Maker find = {}, Maker sketch = {})
		: size_(shape_size), make_(std::move(make)), find_(std::move(find)), sketch_(std::move(sketch))
	{
	}

	// One whose `make` may take long in any size: helpers run it, and nothing is drawn until they are done.
	static Picture neverWaitedFor(Size shape_size, Maker make);

	Size size() const { return size_; } // design points

	// The pixels for a picture that is this many pixels large on the screen. While a picture grows or
	// shrinks, versions that are near enough do; once it rests, it becomes exact. None when it cannot be
	// drawn.
	PixelsPtr fit(float width, float height);
	void prepare(float width, float height);    // it may soon be seen: a helper makes it, and it is kept
	PixelsPtr exact(float width, float height); // to be kept: at once, and no other size

	std::size_t forgetUnused(long before_frame); // bytes that are still in use

private:
	struct Version
	{
		int width, height;
		PixelsPtr pixels;
		long last_used;
		std::shared_future<std::shared_ptr<Pixels>> coming; // from a helper
	};
	struct Wish // a size that was asked for and has no version of its own
	{
		int width, height;
		long first_asked, last_asked;
	};

	bool mayWait() const;
	bool restsNow(int width, int height);
	void order(int width, int height);
	PixelsPtr add(int width, int height);
	PixelsPtr ofSize(int width, int height);
	PixelsPtr pixelsOf(std::size_t version);
	PixelsPtr standIn(int width, int height);

	Size size_;
	Maker make_, find_, sketch_;
	bool is_slow_ = false;
	std::vector<Version> versions_;
	std::vector<Wish> wishes_;
	Version sketched_{};
};

// A frame of art, by its name with or without ".png". None, and a line in the log, when there is no such
// frame.
Picture* artPicture(std::string_view frame);

// A frame that is no art of ours. It stays known under this name.
void addFrame(const std::string& frame, Picture picture);

// A frame of this size whose corners are not stretched.
Picture* panelPicture(std::string_view frame, Size size, float corner);

// Anything else that is drawn once and shown often, under a name of its own.
Picture& keptPicture(const std::string& name, const std::function<Picture()>& begin);

void forgetAllPictures();                     // before the graphics card that holds copies of them goes
void beginPictureFrame(float pixels_a_point); // tells how large a picture is that nobody scales
void drawArtAhead(); // helpers put on the shelf what is not there yet, in the size of this screen
void drawPicturesExactly(bool on); // for a picture that stays: no version that is merely near enough

std::shared_ptr<Pixels> pixelsFrom(SDL_Surface* surface); // a copy; none for none
