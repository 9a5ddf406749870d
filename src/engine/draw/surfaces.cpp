#include "engine/draw/surfaces.h"

namespace
{
int bytesARow(const Pixels& pixels)
{
	return pixels.pitch() * static_cast<int>(sizeof(std::uint32_t));
}
}

std::shared_ptr<Pixels> pixelsFrom(SDL_Surface* surface)
{
	SDL_Surface* plain = surface ? SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
	if (!plain)
		return nullptr;
	auto pixels = std::make_shared<Pixels>(plain->w, plain->h);
	SDL_PremultiplyAlpha(plain->w, plain->h, SDL_PIXELFORMAT_ARGB8888, plain->pixels, plain->pitch,
		SDL_PIXELFORMAT_ARGB8888, pixels->at(0, 0), bytesARow(*pixels));
	SDL_FreeSurface(plain);
	pixels->findOpaque();
	return pixels;
}

SDL_Surface* surfaceOver(const Pixels& pixels, const PixelBox& part, Uint32 format)
{
	return SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(pixels.at(part.left, part.top)),
		part.width(), part.height(), 32, bytesARow(pixels), format);
}
