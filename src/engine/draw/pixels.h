// Pixel buffers and the software blitter. All drawing ends here when there is no GPU, or no window.
//
// A pixel is 0xAARRGGBB with premultiplied alpha: soft edges then stay clean however a picture is scaled, and
// additive light is simply a pixel with alpha 0.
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

	// Checks whether all pixels are opaque: such a picture is copied, not blended.
	// Call it again after changes.
	void findOpaque();
	bool isOpaque() const { return opaque_; }

	// The GPU's texture of this picture; freed with the picture.
	mutable std::shared_ptr<void> texture;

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

// How a picture is blended: tinted, translucent, or additive.
struct Tone
{
	Color color;
	float opacity = 1;
	bool light = false;
};

// A part of a picture; where it ends with the picture, half a pixel of its empty border belongs to it.
Rect withSoftEdge(const Pixels& picture, const Rect& part);

// Unscaled.
void copyPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const PixelBox& part, int x, int y,
	const Tone& tone);

// Scaled, rotated, mirrored: `place` maps the picture's pixels to those of `onto`.
void warpPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const Rect& part,
	const Transform& place, const Tone& tone);

// Fills the unit square, transformed by `place`, with one colour.
void fillPixels(Pixels& onto, const PixelBox& clip, const Transform& place, const Tone& tone);
