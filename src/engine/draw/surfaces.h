// Between our pixels and SDL's surfaces: SDL reads files into them, draws letters on them, and shows them in
// the window.
#pragma once

#include "engine/draw/pixels.h"

#include <SDL_surface.h>

#include <memory>

std::shared_ptr<Pixels> pixelsFrom(SDL_Surface* surface); // a copy; null for null

// A part of these very pixels, which must outlive it. `format` is SDL_PIXELFORMAT_ARGB8888, or XRGB8888 for a
// picture that is opaque.
SDL_Surface* surfaceOver(const Pixels& pixels, const PixelBox& part, Uint32 format);
