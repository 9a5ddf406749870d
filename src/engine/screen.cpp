#include "engine/screen.h"

#include "core/log.h"
#include "engine/draw/painter.h"
#include "engine/draw/pictures.h"
#include "engine/draw/surfaces.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace
{
constexpr Rect whole_screen{0, 0, design_width, design_height};
constexpr int longest_side = 8192; // pixels

Screen size;

// From design points to the pixels of this area, whose y grows downwards.
Transform pixelsOn(const PixelBox& area)
{
	return {static_cast<float>(area.width()) / design_width, 0, 0,
		-static_cast<float>(area.height()) / design_height, static_cast<float>(area.left),
		static_cast<float>(area.bottom)};
}

void prepareTree(const Node& node, Canvas& canvas)
{
	canvas.push(node.toParent(), 1);
	node.draw(canvas);
	for (const NodePtr& child : node.children())
		prepareTree(*child, canvas);
	canvas.pop();
}

std::optional<int> sideOf(std::string_view word)
{
	int side = 0;
	const char* const end = word.data() + word.size();
	if (std::from_chars(word.data(), end, side).ptr != end || side < 1 || side > longest_side)
		return {};
	return side;
}
}

void drawRunningScene(Painter& painter)
{
	const Transform to_pixels = pixelsOn(painter.area());
	beginPictureFrame(std::min(to_pixels.a, -to_pixels.d));
	PaintedCanvas canvas(painter, to_pixels);
	canvas.fill(whole_screen, {{0, 0, 0}});
	if (const NodePtr scene = runningScene())
		scene->drawTree(canvas);
}

void prepareToDraw(const Node& root)
{
	PreparingCanvas canvas(pixelsOn({0, 0, size.width, size.height}));
	prepareTree(root, canvas);
}

const Screen& screen()
{
	return size;
}

void setScreen(int width, int height)
{
	size = {std::max(width, 1), std::max(height, 1)};
}

std::optional<Screen> screenOfSize(std::string_view words)
{
	const std::size_t by = words.find('x');
	if (by == words.npos)
		return {};
	const std::optional<int> width = sideOf(words.substr(0, by)), height = sideOf(words.substr(by + 1));
	if (!width || !height)
		return {};
	return Screen{*width, *height};
}

bool takePicture(const std::filesystem::path& file)
{
	return takePicture(file, whole_screen);
}

bool takePicture(const std::filesystem::path& file, const Rect& part)
{
	const auto pixel = [](float place, float scale) { return static_cast<int>(std::lround(place * scale)); };
	const PixelBox cut =
		PixelBox{pixel(part.x, size.scaleX()), size.height - pixel(part.y + part.height, size.scaleY()),
			pixel(part.x + part.width, size.scaleX()), size.height - pixel(part.y, size.scaleY())}
			.common({0, 0, size.width, size.height});
	if (cut.isEmpty())
		return false;
	Pixels drawn(size.width, size.height);
	MemoryPainter painter(drawn);
	drawPicturesExactly(true);
	drawRunningScene(painter);
	drawPicturesExactly(false);

	std::error_code failed;
	if (file.has_parent_path())
		std::filesystem::create_directories(file.parent_path(), failed);
	SDL_Surface* surface = surfaceOver(drawn, cut, SDL_PIXELFORMAT_XRGB8888);
	const bool written = surface && IMG_SavePNG(surface, file.c_str()) == 0;
	SDL_FreeSurface(surface);
	if (!written)
		force_print("cannot write the picture", file.string() + ":", SDL_GetError());
	return written;
}
