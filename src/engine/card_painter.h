// Draws with a graphics card, from copies of the same pixels that the memory painter lays down.
#pragma once

#include "engine/painter.h"

struct SDL_Renderer;

class CardPainter : public Painter
{
public:
	// Draws into `area` of the window.
	CardPainter(SDL_Renderer* card, const PixelBox& area) : card_(card), area_(area) {}

	PixelBox area() const override { return area_; }
	void copy(const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip,
		const Tone& tone) override;
	void warp(const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip,
		const Tone& tone) override;
	void fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone) override;

private:
	void setClip(const PixelBox& clip);

	SDL_Renderer* card_;
	PixelBox area_;
	PixelBox clip_;
};
