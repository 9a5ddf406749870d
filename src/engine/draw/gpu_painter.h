// The painter for the GPU. Its textures are copies of the same pixels that `MemoryPainter` draws.
#pragma once

#include "engine/draw/painter.h"

struct SDL_Renderer;

class GpuPainter : public Painter
{
public:
	// Draws into `area` of the window.
	GpuPainter(SDL_Renderer* renderer, const PixelBox& area) : renderer_(renderer), area_(area) {}

	PixelBox area() const override { return area_; }
	void copy(const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip,
		const Tone& tone) override;
	void warp(const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip,
		const Tone& tone) override;
	void fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone) override;

private:
	void setClip(const PixelBox& clip);

	SDL_Renderer* renderer_;
	PixelBox area_;
	PixelBox clip_;
};
