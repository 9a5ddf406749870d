// The canvas on which the game's nodes draw. `PaintedCanvas` finds the pixels for each picture and where they
// go; a `Painter` draws them, in software or on the GPU.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/draw/pixels.h"

#include <vector>

class Picture;

class Painter
{
public:
	virtual ~Painter() = default;
	virtual PixelBox area() const = 0;
	// `part` is in pixels of the picture; `place` maps them to the screen's pixels.
	virtual void copy(const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip,
		const Tone& tone) = 0;
	virtual void warp(const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip,
		const Tone& tone) = 0;
	virtual void fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone) = 0;
};

class MemoryPainter : public Painter
{
public:
	explicit MemoryPainter(Pixels& onto) : onto_(onto) {}
	PixelBox area() const override { return onto_.box(); }
	void copy(const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip,
		const Tone& tone) override;
	void warp(const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip,
		const Tone& tone) override;
	void fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone) override;

private:
	Pixels& onto_;
};

class PaintedCanvas : public Canvas
{
public:
	// `to_pixels` maps design points to the painter's pixels, whose y grows downwards.
	PaintedCanvas(Painter& painter, const Transform& to_pixels);

	void push(const Transform& to_parent, float opacity) override;
	void pop() override;
	void picture(
		std::string_view frame, const Rect& where, const Ink& ink, const std::optional<Rect>& part) override;
	void panel(std::string_view frame, const Rect& where, float corner, const Ink& ink) override;
	void tile(std::string_view frame, const Rect& where, const Ink& ink) override;
	void fill(const Rect& where, const Ink& ink) override;
	void text(const std::string& text, const TextStyle& style, int align, Point lower_left,
		const Ink& ink) override;
	void clip(const Rect& where) override;
	void unclip() override;

private:
	struct Space
	{
		Transform to_pixels;
		float opacity;
	};

	void lay(Picture& picture, const Rect& where, const Rect& part, const Ink& ink, bool whole_edges = false);
	bool isSeen(const Rect& where) const;
	void prepareNear(Picture& picture, const Rect& where) const;
	Tone toneOf(const Ink& ink) const;

	Painter& painter_;
	std::vector<Space> spaces_;
	std::vector<PixelBox> clips_;
};

// Draws nothing, but has the pictures made that would be drawn.
class PreparingCanvas : public Canvas
{
public:
	explicit PreparingCanvas(const Transform& to_pixels) : spaces_{to_pixels} {}

	void push(const Transform& to_parent, float) override { spaces_.push_back(spaces_.back() * to_parent); }
	void pop() override { spaces_.pop_back(); }
	void picture(
		std::string_view frame, const Rect& where, const Ink&, const std::optional<Rect>& part) override;
	void panel(std::string_view frame, const Rect& where, float corner, const Ink&) override;
	void fill(const Rect&, const Ink&) override {}
	void text(const std::string& text, const TextStyle& style, int align, Point, const Ink& ink) override;
	void clip(const Rect&) override {}
	void unclip() override {}

private:
	Size sizeOf(const Rect& where) const; // pixels

	std::vector<Transform> spaces_;
};
