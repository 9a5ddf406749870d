// Places, sizes and colours. Points are design points: the screen is 320 x 480 of them, the origin lies
// at the lower left, y grows upwards. The view stretches this area over the whole window,
// each axis by its own factor.
#pragma once

#include <cmath>
#include <cstdint>

struct Point
{
	float x = 0;
	float y = 0;

	Point operator+(Point other) const { return {x + other.x, y + other.y}; }
	Point operator-(Point other) const { return {x - other.x, y - other.y}; }
	Point operator*(float factor) const { return {x * factor, y * factor}; }
	Point& operator+=(Point other) { return *this = *this + other; }
	bool operator==(const Point&) const = default;
};

inline float length(Point p)
{
	return std::hypot(p.x, p.y);
}

inline Point between(Point from, Point to, float part)
{
	return from + (to - from) * part;
}

struct Size
{
	float width = 0;
	float height = 0;

	bool operator==(const Size&) const = default;
};

struct Rect
{
	float x = 0; // lower left corner
	float y = 0;
	float width = 0;
	float height = 0;

	bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
	bool operator==(const Rect&) const = default;
};

struct Color
{
	std::uint8_t red = 255;
	std::uint8_t green = 255;
	std::uint8_t blue = 255;

	bool operator==(const Color&) const = default;
};

// An affine transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform
{
	float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

	Point operator()(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

	// Applies `first`, then this transform.
	Transform operator*(const Transform& first) const
	{
		return {a * first.a + c * first.b, b * first.a + d * first.b, a * first.c + c * first.d,
			b * first.c + d * first.d, a * first.tx + c * first.ty + tx, b * first.tx + d * first.ty + ty};
	}

	// A transform that scales to 0 has no inverse: every point then maps to the origin.
	Transform inverse() const
	{
		const float det = a * d - b * c;
		if (det == 0)
			return {0, 0, 0, 0, 0, 0};
		return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
	}
};
