#include "engine/draw/painter.h"

#include "engine/draw/pictures.h"
#include "engine/text/letters.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr Rect whole_picture{0, 0, 1, 1};

int nearest(float value)
{
	return static_cast<int>(std::lround(value));
}

// The space of a box whose corners are (0, 0) and (1, 1), y downwards as in a picture's pixels.
Transform spaceOf(const Rect& where)
{
	return {where.width, 0, 0, -where.height, where.x, where.y + where.height};
}

bool isStraight(const Transform& place)
{
	return std::abs(place.b) < 1e-5f && std::abs(place.c) < 1e-5f && place.a > 0 && place.d > 0;
}

PixelBox boxOf(
	const Transform& to_pixels, const Rect& where, float (*round_low)(float), float (*round_high)(float))
{
	const Transform place = to_pixels * spaceOf(where);
	const Point corners[] = {place({0, 0}), place({1, 0}), place({0, 1}), place({1, 1})};
	const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
	const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
	const auto limited = [](float value)
	{ return static_cast<int>(std::isfinite(value) ? std::clamp(value, -1e6f, 1e6f) : 0.0f); };
	return {limited(round_low(left)), limited(round_low(top)), limited(round_high(right)),
		limited(round_high(bottom))};
}

float down(float value)
{
	return std::floor(value);
}

float up(float value)
{
	return std::ceil(value);
}

float near(float value)
{
	return std::round(value);
}
}

void MemoryPainter::copy(
	const Pixels& picture, const PixelBox& part, int x, int y, const PixelBox& clip, const Tone& tone)
{
	copyPixels(onto_, clip, picture, part, x, y, tone);
}

void MemoryPainter::warp(
	const Pixels& picture, const Rect& part, const Transform& place, const PixelBox& clip, const Tone& tone)
{
	warpPixels(onto_, clip, picture, part, place, tone);
}

void MemoryPainter::fill(const Transform& unit_square, const PixelBox& clip, const Tone& tone)
{
	fillPixels(onto_, clip, unit_square, tone);
}

PaintedCanvas::PaintedCanvas(Painter& painter, const Transform& to_pixels)
	: painter_(painter), spaces_{{to_pixels, 1}}, clips_{painter.area()}
{
}

void PaintedCanvas::push(const Transform& to_parent, float opacity)
{
	spaces_.push_back({spaces_.back().to_pixels * to_parent, spaces_.back().opacity * opacity});
}

void PaintedCanvas::pop()
{
	spaces_.pop_back();
}

void PaintedCanvas::clip(const Rect& where)
{
	clips_.push_back(boxOf(spaces_.back().to_pixels, where, near, near).common(clips_.back()));
}

void PaintedCanvas::unclip()
{
	clips_.pop_back();
}

bool PaintedCanvas::isSeen(const Rect& where) const
{
	return spaces_.back().opacity > 0 &&
		!boxOf(spaces_.back().to_pixels, where, down, up).common(clips_.back()).isEmpty();
}

// What lies just outside, as the next page of the map, will scroll in soon.
void PaintedCanvas::prepareNear(Picture& picture, const Rect& where) const
{
	const Transform place = spaces_.back().to_pixels * spaceOf(where);
	const PixelBox& clip = clips_.back();
	const PixelBox around{
		clip.left, clip.top - clip.height() / 2, clip.right, clip.bottom + clip.height() / 2};
	if (spaces_.back().opacity > 0 && !clip.isEmpty() &&
		!boxOf(spaces_.back().to_pixels, where, down, up).common(around).isEmpty())
		picture.prepare(std::hypot(place.a, place.b), std::hypot(place.c, place.d));
}

Tone PaintedCanvas::toneOf(const Ink& ink) const
{
	return {ink.color, ink.opacity * spaces_.back().opacity, ink.light};
}

void PaintedCanvas::lay(
	Picture& picture, const Rect& where, const Rect& part, const Ink& ink, bool whole_edges)
{
	if (part.width <= 0 || part.height <= 0)
		return;
	if (!isSeen(where))
		return prepareNear(picture, where);
	// Where the whole picture would lie, of which this is a part.
	const float width = where.width / part.width, height = where.height / part.height;
	const Rect whole{where.x - part.x * width, where.y - part.y * height, width, height};
	Transform place = spaces_.back().to_pixels * spaceOf(whole);
	const bool straight = isStraight(place);
	if (straight && whole_edges)
	{
		const PixelBox box = boxOf(spaces_.back().to_pixels, whole, near, near);
		place = {static_cast<float>(box.width()), 0, 0, static_cast<float>(box.height()),
			static_cast<float>(box.left), static_cast<float>(box.top)};
	}
	const PixelsPtr pixels = picture.fit(std::hypot(place.a, place.b), std::hypot(place.c, place.d));
	if (!pixels)
		return;

	const auto columns = static_cast<float>(pixels->width()), rows = static_cast<float>(pixels->height());
	const Rect cut{
		part.x * columns, (1 - part.y - part.height) * rows, part.width * columns, part.height * rows};
	if (straight && std::abs(place.a - columns) < 1 && std::abs(place.d - rows) < 1)
	{
		const PixelBox box{
			nearest(cut.x), nearest(cut.y), nearest(cut.x + cut.width), nearest(cut.y + cut.height)};
		painter_.copy(*pixels, box, nearest(place.tx) + box.left, nearest(place.ty) + box.top, clips_.back(),
			toneOf(ink));
	}
	else
		painter_.warp(
			*pixels, cut, place * Transform{1 / columns, 0, 0, 1 / rows, 0, 0}, clips_.back(), toneOf(ink));
}

void PaintedCanvas::picture(
	std::string_view frame, const Rect& where, const Ink& ink, const std::optional<Rect>& part)
{
	if (Picture* art = artPicture(frame))
		lay(*art, where, part.value_or(whole_picture), ink);
}

void PaintedCanvas::panel(std::string_view frame, const Rect& where, float corner, const Ink& ink)
{
	if (Picture* made = panelPicture(frame, {where.width, where.height}, corner))
		lay(*made, where, whole_picture, ink);
}

void PaintedCanvas::tile(std::string_view frame, const Rect& where, const Ink& ink)
{
	if (Picture* art = artPicture(frame))
		lay(*art, where, whole_picture, ink, true);
}

void PaintedCanvas::fill(const Rect& where, const Ink& ink)
{
	if (isSeen(where))
		painter_.fill(spaces_.back().to_pixels * spaceOf(where), clips_.back(), toneOf(ink));
}

void PaintedCanvas::text(
	const std::string& text, const TextStyle& style, int align, Point lower_left, const Ink& ink)
{
	const TextPicture drawn = textPicture(text, style, align, ink.color);
	if (drawn.picture)
		lay(*drawn.picture,
			{lower_left.x + drawn.area.x, lower_left.y + drawn.area.y, drawn.area.width, drawn.area.height},
			whole_picture, {Color{}, ink.opacity, ink.light});
}

Size PreparingCanvas::sizeOf(const Rect& where) const
{
	const auto sizeIn = [&where](const Transform& space)
	{
		const Transform place = space * spaceOf(where);
		return Size{std::hypot(place.a, place.b), std::hypot(place.c, place.d)};
	};
	const Size size = sizeIn(spaces_.back());
	const bool grows_from_nothing = size.width < 1 || size.height < 1;
	return grows_from_nothing ? sizeIn(spaces_.front()) : size;
}

void PreparingCanvas::picture(
	std::string_view frame, const Rect& where, const Ink&, const std::optional<Rect>& part)
{
	const Size size = sizeOf(where);
	const Rect shown = part.value_or(whole_picture);
	if (Picture* art = artPicture(frame); art && shown.width > 0 && shown.height > 0)
		art->prepare(size.width / shown.width, size.height / shown.height);
}

void PreparingCanvas::panel(std::string_view frame, const Rect& where, float corner, const Ink&)
{
	const Size size = sizeOf(where);
	if (Picture* made = panelPicture(frame, {where.width, where.height}, corner))
		made->prepare(size.width, size.height);
}

void PreparingCanvas::text(const std::string& text, const TextStyle& style, int align, Point, const Ink& ink)
{
	if (isFrameFull())
		return;
	const TextPicture drawn = textPicture(text, style, align, ink.color);
	const Size size = sizeOf(drawn.area);
	if (drawn.picture)
		drawn.picture->fit(size.width, size.height);
}
