#include "engine/draw/gpu_painter.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

namespace
{
// Colours are already multiplied by their opacity.
SDL_BlendMode cover()
{
	return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
		SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
		SDL_BLENDOPERATION_ADD);
}

SDL_BlendMode shine()
{
	return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
		SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
}

SDL_Texture* textureOf(SDL_Renderer* renderer, const Pixels& picture)
{
	if (!picture.texture)
	{
		const int width = picture.width() + 2 * Pixels::border,
				  height = picture.height() + 2 * Pixels::border;
		SDL_Texture* copy =
			SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
		if (!copy)
			return nullptr;
		SDL_UpdateTexture(copy, nullptr, picture.at(-Pixels::border, -Pixels::border),
			picture.pitch() * static_cast<int>(sizeof(std::uint32_t)));
		SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
		picture.texture = std::shared_ptr<void>(
			copy, [](void* old) { SDL_DestroyTexture(static_cast<SDL_Texture*>(old)); });
	}
	return static_cast<SDL_Texture*>(picture.texture.get());
}

SDL_Color colorOf(const Tone& tone)
{
	const float opacity = std::clamp(tone.opacity, 0.0f, 1.0f);
	const auto part = [opacity](int channel)
	{ return static_cast<Uint8>(std::lround(static_cast<float>(channel) * opacity)); };
	return {part(tone.color.red), part(tone.color.green), part(tone.color.blue), part(255)};
}

// Draws the rectangle `from` where `place` puts it. On the texture, its points lie at
// (point + `offset`) x `scale`.
void draw(SDL_Renderer* renderer, SDL_Texture* copy, const Rect& from, const Transform& place, Point offset,
	Point scale, SDL_Color color)
{
	SDL_Vertex corners[4];
	for (int i = 0; i < 4; ++i)
	{
		const Point corner{from.x + (i & 1 ? from.width : 0), from.y + (i & 2 ? from.height : 0)};
		const Point to = place(corner);
		corners[i] = {
			{to.x, to.y}, color, {(corner.x + offset.x) * scale.x, (corner.y + offset.y) * scale.y}};
	}
	constexpr int triangles[] = {0, 1, 2, 2, 1, 3};
	SDL_RenderGeometry(renderer, copy, corners, 4, triangles, 6);
}
}

void GpuPainter::setClip(const PixelBox& clip)
{
	if (clip == clip_)
		return;
	clip_ = clip;
	const SDL_Rect rect{clip.left, clip.top, std::max(clip.width(), 0), std::max(clip.height(), 0)};
	SDL_RenderSetClipRect(renderer_, &rect);
}

void GpuPainter::copy(
	const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip, const Tone& tone)
{
	warp(picture,
		{static_cast<float>(part.left), static_cast<float>(part.top), static_cast<float>(part.width()),
			static_cast<float>(part.height())},
		{1, 0, 0, 1, static_cast<float>(x - part.left), static_cast<float>(y - part.top)}, clip, tone);
}

void GpuPainter::warp(
	const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip, const Tone& tone)
{
	SDL_Texture* copy = clip.isEmpty() ? nullptr : textureOf(renderer_, picture);
	if (!copy)
		return;
	setClip(clip);
	SDL_SetTextureBlendMode(copy, tone.light ? shine() : cover());
	constexpr auto border = static_cast<float>(Pixels::border);
	draw(renderer_, copy, withSoftEdge(picture, part), place, {border, border},
		{1 / (static_cast<float>(picture.width()) + 2 * border),
			1 / (static_cast<float>(picture.height()) + 2 * border)},
		colorOf(tone));
}

void GpuPainter::fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone)
{
	if (clip.isEmpty())
		return;
	setClip(clip);
	SDL_SetRenderDrawBlendMode(renderer_, tone.light ? shine() : cover());
	draw(renderer_, nullptr, {0, 0, 1, 1}, unit_square, {}, {}, colorOf(tone));
}
