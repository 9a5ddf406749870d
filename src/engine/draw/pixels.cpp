#include "engine/draw/pixels.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace
{
constexpr int fraction_bits = 16;
constexpr std::int64_t whole = 1 << fraction_bits;

// The four channels of a pixel, each with room to be multiplied by up to 256: the processor computes them
// at once.
using Channels = std::uint8_t __attribute__((vector_size(4)));
using Wide = std::uint16_t __attribute__((vector_size(8)));

inline Wide weighed(std::uint32_t pixel, unsigned weight)
{
	Channels channels;
	std::memcpy(&channels, &pixel, sizeof(pixel));
	return __builtin_convertvector(channels, Wide) * static_cast<std::uint16_t>(weight);
}

inline std::uint32_t narrow(Wide wide)
{
	const Channels channels = __builtin_convertvector(wide >> 8, Channels);
	std::uint32_t pixel;
	std::memcpy(&pixel, &channels, sizeof(pixel));
	return pixel;
}

inline unsigned opacityOf(std::uint32_t pixel)
{
	return pixel >> 24;
}

// 0 .. 255 as 0 .. 256, so that full opacity covers fully.
inline unsigned share(unsigned value)
{
	return value + (value >> 7);
}

// The same for all four channels, without a branch and in 32 bits, so that the compiler computes several
// pixels at once.
inline std::uint32_t thinned(std::uint32_t pixel, unsigned part)
{
	constexpr std::uint32_t every_second = 0x00ff00ffu;
	return (((pixel & every_second) * part >> 8) & every_second) |
		(((pixel >> 8) & every_second) * part & ~every_second);
}

inline std::uint32_t over(std::uint32_t below, std::uint32_t above)
{
	return above + thinned(below, 256 - share(opacityOf(above)));
}

// Each colour grows up to 255; the opacity stays.
inline std::uint32_t addLight(std::uint32_t below, std::uint32_t light)
{
	constexpr std::uint32_t every_second = 0x00ff00ffu;
	const auto sum = [](std::uint32_t a, std::uint32_t b)
	{
		const std::uint32_t both = a + b, carries = both & 0x01000100u;
		return (both | (carries - (carries >> 8))) & every_second;
	};
	return sum(below & every_second, light & every_second) |
		sum((below >> 8) & every_second, (light >> 8) & 0xffu) << 8;
}

struct Factors
{
	unsigned red, green, blue, alpha; // 0 .. 256
	bool plain, thin;                 // nothing to multiply; the same for all four

	explicit Factors(const Tone& tone)
	{
		const float opacity = std::clamp(tone.opacity, 0.0f, 1.0f);
		const auto part = [&](unsigned channel)
		{ return static_cast<unsigned>(static_cast<float>(share(channel)) * opacity + 0.5f); };
		red = part(tone.color.red);
		green = part(tone.color.green);
		blue = part(tone.color.blue);
		alpha = part(255);
		thin = red == alpha && green == alpha && blue == alpha;
		plain = thin && alpha == 256;
	}

	std::uint32_t operator()(std::uint32_t pixel) const
	{
		return ((opacityOf(pixel) * alpha >> 8) << 24) | ((((pixel >> 16) & 255u) * red >> 8) << 16) |
			((((pixel >> 8) & 255u) * green >> 8) << 8) | ((pixel & 255u) * blue >> 8);
	}
};

// Calls `draw(lay)` with the loop body that this tone needs, so that the choice is made once a picture and
// not once a pixel. `blend` is `over` or `addLight`.
template <class Draw, class Blend>
void withFactors(const Factors& factors, Draw draw, Blend blend)
{
	if (factors.plain)
		draw([blend](std::uint32_t& below, std::uint32_t pixel) { below = blend(below, pixel); });
	else if (factors.thin)
		draw([blend, part = factors.alpha](std::uint32_t& below, std::uint32_t pixel)
			{ below = blend(below, thinned(pixel, part)); });
	else
		draw([blend, factors](std::uint32_t& below, std::uint32_t pixel)
			{ below = blend(below, factors(pixel)); });
}

template <class Draw>
void withTone(const Tone& tone, Draw draw)
{
	const Factors factors(tone);
	if (factors.alpha == 0)
		return;
	if (tone.light)
		withFactors(
			factors, draw, [](std::uint32_t below, std::uint32_t light) { return addLight(below, light); });
	else
		withFactors(
			factors, draw, [](std::uint32_t below, std::uint32_t above) { return over(below, above); });
}

// Narrows [from, to) to the steps i for which low <= start + i * step < high.
void limitSteps(double start, double step, double low, double high, int& from, int& to)
{
	if (std::abs(step) < 1e-9)
	{
		if (start < low || start >= high)
			to = from;
		return;
	}
	double first = (low - start) / step;
	double last = (high - start) / step;
	if (step < 0)
		std::swap(first, last);
	// At a mirrored edge the border belongs to the other side.
	const double begin = step > 0 ? std::ceil(first) : std::floor(first) + 1;
	const double end = step > 0 ? std::ceil(last) : std::floor(last) + 1;
	from = static_cast<int>(std::clamp(begin, static_cast<double>(from), static_cast<double>(to)));
	to = static_cast<int>(std::clamp(end, static_cast<double>(from), static_cast<double>(to)));
}

// The box around the place where a rectangle lands.
PixelBox boxAround(const Transform& place, const Rect& rect)
{
	float left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
	for (const Point corner : {Point{rect.x, rect.y}, Point{rect.x + rect.width, rect.y},
			 Point{rect.x, rect.y + rect.height}, Point{rect.x + rect.width, rect.y + rect.height}})
	{
		const Point p = place(corner);
		left = std::min(left, p.x);
		right = std::max(right, p.x);
		top = std::min(top, p.y);
		bottom = std::max(bottom, p.y);
	}
	constexpr float far = 1e6f;
	if (!(left > -far && right < far && top > -far && bottom < far)) // also when a place is no number
		return {};
	return {static_cast<int>(std::floor(left)), static_cast<int>(std::floor(top)),
		static_cast<int>(std::ceil(right)), static_cast<int>(std::ceil(bottom))};
}

// Calls `row(y, from, to, u, v, du, dv)` for each row of pixels whose middles land inside `rect`: u and v
// tell where its first pixel lies there, du and dv how far the next one is.
template <class Row>
void eachRow(const PixelBox& clip, const Rect& rect, const Transform& place, Row row)
{
	const Transform back = place.inverse();
	const PixelBox box = boxAround(place, rect).common(clip);
	if (box.isEmpty() || (back.a == 0 && back.c == 0))
		return;
	for (int y = box.top; y < box.bottom; ++y)
	{
		const double middle_x = box.left + 0.5, middle_y = y + 0.5;
		const double u = back.a * middle_x + back.c * middle_y + back.tx;
		const double v = back.b * middle_x + back.d * middle_y + back.ty;
		int from = 0, to = box.width();
		limitSteps(u, back.a, rect.x, static_cast<double>(rect.x) + rect.width, from, to);
		limitSteps(v, back.b, rect.y, static_cast<double>(rect.y) + rect.height, from, to);
		if (from < to)
			row(y, box.left + from, box.left + to, u + from * static_cast<double>(back.a),
				v + from * static_cast<double>(back.b), back.a, back.b);
	}
}
}

PixelBox PixelBox::common(const PixelBox& other) const
{
	return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
		std::min(bottom, other.bottom)};
}

Pixels::Pixels(int width, int height)
	: width_(std::max(width, 0)), height_(std::max(height, 0)),
	  data_(static_cast<std::size_t>(width_ + 2 * border) * static_cast<std::size_t>(height_ + 2 * border))
{
}

void Pixels::findOpaque()
{
	std::uint32_t all = 0xff000000u;
	for (int y = 0; y < height_; ++y)
		for (const std::uint32_t *pixel = at(0, y), *end = pixel + width_; pixel != end; ++pixel)
			all &= *pixel;
	opaque_ = all >> 24 == 255;
}

Rect withSoftEdge(const Pixels& picture, const Rect& part)
{
	constexpr float soft = 0.5f;
	const auto width = static_cast<float>(picture.width()), height = static_cast<float>(picture.height());
	const float left = part.x <= 0 ? -soft : part.x;
	const float top = part.y <= 0 ? -soft : part.y;
	const float right = part.x + part.width >= width ? width + soft : part.x + part.width;
	const float bottom = part.y + part.height >= height ? height + soft : part.y + part.height;
	return {left, top, right - left, bottom - top};
}

void copyPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const PixelBox& part, int x, int y,
	const Tone& tone)
{
	const PixelBox from = part.common(picture.box());
	const int move_x = x - part.left, move_y = y - part.top;
	const PixelBox to =
		PixelBox{from.left + move_x, from.top + move_y, from.right + move_x, from.bottom + move_y}
			.common(clip)
			.common(onto.box());
	if (to.isEmpty())
		return;
	if (picture.isOpaque() && !tone.light && Factors(tone).plain)
	{
		for (int row = to.top; row < to.bottom; ++row)
			std::memcpy(onto.at(to.left, row), picture.at(to.left - move_x, row - move_y),
				static_cast<std::size_t>(to.width()) * sizeof(std::uint32_t));
		return;
	}
	withTone(tone,
		[&](auto lay)
		{
			const int width = to.width(); // a copy: the compiler sees that no written pixel changes it
			for (int row = to.top; row < to.bottom; ++row)
			{
				std::uint32_t* below = onto.at(to.left, row);
				const std::uint32_t* pixel = picture.at(to.left - move_x, row - move_y);
				for (int i = 0; i < width; ++i)
					lay(below[i], pixel[i]);
			}
		});
}

void warpPixels(Pixels& onto, const PixelBox& clip, const Pixels& picture, const Rect& part,
	const Transform& place, const Tone& tone)
{
	const Rect shown = withSoftEdge(picture, part);
	const std::uint32_t* first = picture.at(-Pixels::border, -Pixels::border);
	const std::int64_t pitch = picture.pitch();
	const std::int64_t last_u = (static_cast<std::int64_t>(picture.width()) + 1) * whole - 1;
	const std::int64_t last_v = (static_cast<std::int64_t>(picture.height()) + 1) * whole - 1;
	std::vector<std::uint32_t> row(static_cast<std::size_t>(onto.width())); // as it looks when it is warped

	// Between which four pixels, and how near to each? Counted from the border's corner.
	const auto pixelAt = [=](std::int64_t u, std::int64_t v)
	{
		const std::uint32_t* near = first + (v >> fraction_bits) * pitch + (u >> fraction_bits);
		const std::uint32_t a = near[0], b = near[1], c = near[pitch], d = near[pitch + 1];
		if ((a | b | c | d) == 0) // the empty areas in a picture and around it
			return a;
		const unsigned right_part = (u >> (fraction_bits - 8)) & 255;
		const unsigned lower_part = (v >> (fraction_bits - 8)) & 255;
		const unsigned weight_d = (right_part * lower_part) >> 8;
		const unsigned weight_b = right_part - weight_d;
		const unsigned weight_c = lower_part - weight_d;
		const unsigned weight_a = 256 - right_part - lower_part + weight_d;
		return narrow(
			weighed(a, weight_a) + weighed(b, weight_b) + weighed(c, weight_c) + weighed(d, weight_d));
	};
	withTone(tone,
		[&](auto lay)
		{
			eachRow(clip.common(onto.box()), shown, place,
				[&](int y, int from, int to, double u, double v, double du, double dv)
				{
					const double to_corner = Pixels::border - 0.5;
					auto fixed_u = static_cast<std::int64_t>((u + to_corner) * whole);
					auto fixed_v = static_cast<std::int64_t>((v + to_corner) * whole);
					const auto step_u = static_cast<std::int64_t>(std::lround(du * whole));
					const auto step_v = static_cast<std::int64_t>(std::lround(dv * whole));
					const int width = to - from;
					std::uint32_t* warped = row.data();
					const auto warp = [&](auto limited)
					{
						for (int i = 0; i < width; ++i, fixed_u += step_u, fixed_v += step_v)
							warped[i] = pixelAt(limited(fixed_u, last_u), limited(fixed_v, last_v));
					};
					const auto staysInside = [last = width - 1](
												 std::int64_t at, std::int64_t step, std::int64_t end)
					{ return std::min(at, at + last * step) >= 0 && std::max(at, at + last * step) <= end; };
					if (staysInside(fixed_u, step_u, last_u) && staysInside(fixed_v, step_v, last_v))
						warp([](std::int64_t at, std::int64_t) { return at; });
					else // a rounding leads out of the picture
						warp([](std::int64_t at, std::int64_t end)
							{ return std::clamp<std::int64_t>(at, 0, end); });
					std::uint32_t* below = onto.at(from, y);
					for (int i = 0; i < width; ++i)
						lay(below[i], warped[i]);
				});
		});
}

void fillPixels(Pixels& onto, const PixelBox& clip, const Transform& place, const Tone& tone)
{
	withTone(tone,
		[&](auto lay)
		{
			eachRow(clip.common(onto.box()), {0, 0, 1, 1}, place,
				[&](int y, int from, int to, double, double, double, double)
				{
					std::uint32_t* below = onto.at(from, y);
					for (int x = from; x < to; ++x, ++below)
						lay(*below, 0xffffffffu);
				});
		});
}
