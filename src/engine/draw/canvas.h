// The drawing interface, for a window or a picture file.
// Each node draws onto a canvas in its own coordinates.
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct Ink
{
	Color color;
	float opacity = 1;
	bool light = false; // additive blending, like a glow
};

struct TextStyle
{
	float size = 16; // height of the letters, in design points
	bool bold = true;
	float outline = 0; // its width, in design points
	Color outline_color{0, 0, 0};
	float wrap_width = 0; // 0: one line
	float line_gap = 0;   // extra space between lines

	bool operator==(const TextStyle&) const = default;
};

class Canvas
{
public:
	virtual ~Canvas() = default;

	// Pushes the transform and opacity that apply to the next drawing calls.
	virtual void push(const Transform& to_parent, float opacity) = 0;
	virtual void pop() = 0;

	// A frame of art fills `where`; `part` cuts it to a rectangle of its own
	// (0 .. 1 of its width and height).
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

	// Only what lies inside this box, in the current coordinates, is drawn until the matching unclip.
	virtual void clip(const Rect& where) = 0;
	virtual void unclip() = 0;
};

// Sizes are known without drawing anything.
// Design points; nothing and a line in the log when there is no such frame.
Size frameSize(std::string_view frame);
bool frameExists(std::string_view frame);
Size textSize(const std::string& text, const TextStyle& style);
