#pragma once

#include "engine/screen.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <memory>

// How light a part of the screen is: 0 .. 1.
inline double lightOf(const Rect& part, const std::filesystem::path& picture)
{
	EXPECT_TRUE(takePicture(picture, part));
	const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> drawn(
		IMG_Load(picture.c_str()), SDL_FreeSurface);
	const int bytes = drawn->format->BytesPerPixel;
	double sum = 0;
	for (int y = 0; y < drawn->h; ++y)
		for (int x = 0; x < drawn->w * bytes; ++x)
			if (x % bytes < 3)
				sum += static_cast<const unsigned char*>(drawn->pixels)[y * drawn->pitch + x];
	return sum / (255.0 * 3 * drawn->w * drawn->h);
}
