// Pictures are vector shapes: frames of art, panels, lines of text. Each is rasterised at the size at which
// the screen shows it, so it is sharp in every window, and its pixels are cached in memory for as long as
// they are drawn.
#pragma once

#include "engine/draw/pixels.h"

#include <functional>
#include <future>
#include <string>
#include <string_view>
#include <vector>

class Picture
{
public:
	// Rasterises the shapes into about this many pixels.
	using Maker = std::function<std::shared_ptr<Pixels>(int width, int height)>;

	// Only a picture with a `find` may be left to a worker thread, which runs `make`. The quick `sketch`
	// stands in for a large one meanwhile. On this thread `find` is tried first: it is quick, and may find
	// nothing.
	Picture(Size shape_size, Maker make, Maker find = {}, Maker sketch = {})
		: size_(shape_size), make_(std::move(make)), find_(std::move(find)), sketch_(std::move(sketch))
	{
	}

	// A picture file (picture_files.h): its `make` may take long at any size, so a worker thread runs it.
	// Until that is done, another size of it is shown, or nothing.
	static Picture ofFile(Size shape_size, Maker make);

	Size size() const { return size_; } // design points
	const Maker& maker() const { return make_; }

	// The pixels for a picture that is this many pixels large on the screen. They may be of another size, to
	// be stretched: pictures.cpp tells when. Null when it cannot be drawn, and while there is nothing to show
	// yet.
	PixelsPtr fit(float width, float height);
	void prepare(float width, float height);    // soon to be seen: a worker thread rasterises it
	PixelsPtr exact(float width, float height); // rasterised at once, in exactly this size

	std::size_t forgetUnused(long before_frame); // bytes that are still in use

private:
	struct Version
	{
		int width, height;
		PixelsPtr pixels;
		long last_used;
		std::shared_future<std::shared_ptr<Pixels>> coming; // from a worker thread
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
	PixelsPtr pixelsOf(Version& version);
	PixelsPtr makeNow(int width, int height);
	PixelsPtr stretchable(int width);
	PixelsPtr standIn(int width, int height);
	Version* similar(int width, int height);
	bool isLeftToWorkers(int width, int height);

	Size size_;
	Maker make_, find_, sketch_;
	bool is_file_ = false;
	std::vector<Version> versions_;
	std::vector<Wish> wishes_;
	Version sketched_{};
};

// A frame of art, by its name with or without ".png". None, and a line in the log,
// when there is no such frame.
Picture* artPicture(std::string_view frame);
void prepareArt(std::string_view frame); // soon to be seen unscaled: a worker thread rasterises it

// Registers a frame that does not come from assets/art/.
void addFrame(const std::string& frame, Picture picture);

// A frame of this size whose corners are not stretched.
Picture* panelPicture(std::string_view frame, Size size, float corner);

// Caches any other picture under a name; `begin` creates it on first use.
Picture& keptPicture(const std::string& name, const std::function<Picture()>& begin);

void forgetUnusedPictures(); // those that nothing has drawn for a while
void forgetAllPictures();    // call before the GPU renderer, which holds their textures, is destroyed
void beginPictureFrame(float pixels_a_point); // once a frame: the scale of an unscaled picture
bool isFrameFull();  // new pictures have used up their part of it: the others come in the next one
void drawArtAhead(); // worker threads fill the disk cache, for the size of this screen
void drawPicturesExactly(bool on); // for screenshots: never a version of a merely similar size
