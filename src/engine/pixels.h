// Blocks of pixels, and the loops that lay one over another. Every picture of the game ends here when there
// is no graphics card, or no window at all.
//
// A pixel is 0xAARRGGBB with its colours already multiplied by its opacity: soft edges then stay clean
// however a picture is scaled, and light is simply a pixel that covers nothing.
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <memory>
#include <vector>

// A box of whole pixels; y grows downwards. Right and bottom lie outside.
struct PixelBox
{
	int left = 0, top = 0, right = 0, bottom = 0;

	int width() const { return right - left; }
	int height() const { return bottom - top; }
	bool isEmpty() const { return right <= left || bottom <= top; }
	PixelBox common(const PixelBox& other) const;
	bool operator==(const PixelBox&) const = default;
};

// A picture carries an empty border of one pixel on each side, so that its edge fades softly when it is
// turned or scaled. Width and height are without it.
class Pixels
{
public:
	static constexpr int border = 1;

	Pixels(int width, int height);

	int width() const { return width_; }
	int height() const { return height_; }
	int pitch() const { return width_ + 2 * border; } // pixels from one row to the next
	std::uint32_t* at(int x, int y) { return &data_[offset(x, y)]; }
	const std::uint32_t* at(int x, int y) const { return &data_[offset(x, y)]; }
	PixelBox box() const { return {0, 0, width_, height_}; }
	std::size_t bytes() const { return data_.size() * sizeof(std::uint32_t); }

	// No pixel lets anything through: such a picture is copied, not mixed. To be asked for again after
	// changes.
	void findOpaque();
	bool isOpaque() const { return opaque_; }

	// What a graphics card made of this picture. Goes with it.
	mutable std::shared_ptr<void> card_copy;

private:
	std::size_t offset(int x, int y) const
	{
		return static_cast<std::size_t>(y + border) * static_cast<std::size_t>(pitch()) +
			static_cast<std::size_t>(x + border);
	}

	int width_, height_;
	bool opaque_ = false;
	std::vector<std::uint32_t> data_;
};

using PixelsPtr = std::shared_ptr<const Pixels>;

// How a picture is laid on: tinted, thinned, or as light.
struct Tone
{
	Color color;
	float opacity = 1;
	bool light = false;
};

// A part of a picture; where it ends with the picture, half a pixel of its empty border belongs to it.
Rect withSoftEdge(const Pixels& picture, const Rect& part);

// Pixel for pixel.
void copyPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const PixelBox& part, int x, int y,
	const Tone& tone);

// Scaled, turned, mirrored: `place` leads from the picture's pixels to those of `onto`.
void warpPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const Rect& part,
	const Transform& place, const Tone& tone);

// The unit square as `place` lays it down, in one colour.
void fillPixels(Pixels& onto, const PixelBox& clip, const Transform& place, const Tone& tone);
