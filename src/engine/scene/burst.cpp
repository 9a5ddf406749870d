#include "engine/scene/widgets.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace
{
constexpr float life_spread = 0.33f; // a piece lives up to a third longer or shorter than the style says
constexpr float first_push = 1.5f;   // a burst starts fast, and the air slows it at once
constexpr float air = 2.5f;          // after a second, a piece has e^-air of its speed left
constexpr float grown_at = 0.1f;     // part of its life in which it pops up
constexpr float fade_from = 0.6f;    // part of its life after which it fades

// Bursts are for the eye alone. They have random numbers of their own, so that a seed gives the same game
// however many bursts there are.
float lot(float low, float high)
{
	static std::minstd_rand source;
	return std::uniform_real_distribution(low, high)(source);
}

constexpr float radians(float degrees)
{
	return degrees * std::numbers::pi_v<float> / 180;
}
}

Burst::Burst(BurstStyle style) : style_(std::move(style))
{
	if (style_.stream <= 0)
		for (int i = 0; i < style_.count; ++i)
			addPiece();
	everyFrame(true);
}

void Burst::addPiece()
{
	if (style_.frames.empty())
		return;
	const float direction = radians(style_.direction + lot(-0.5f, 0.5f) * style_.spread);
	const float speed = first_push * style_.speed * (1 + lot(-1, 1) * style_.speed_spread);
	const float place = radians(lot(0, 360)), distance = style_.area * std::sqrt(lot(0, 1));
	Piece piece;
	piece.place = {std::cos(place) * distance, std::sin(place) * distance};
	piece.speed = {std::cos(direction) * speed, std::sin(direction) * speed};
	piece.life = std::max(style_.seconds * (1 + lot(-1, 1) * life_spread), 0.01f);
	piece.turn = lot(0, 360);
	piece.spin = lot(-1, 1) * style_.spin;
	piece.frame = static_cast<int>(lot(0, 0.999f) * static_cast<float>(style_.frames.size()));
	pieces_.push_back(piece);
}

void Burst::advance(double seconds)
{
	const float time = static_cast<float>(seconds);
	for (Piece& piece : pieces_)
	{
		piece.age += time;
		piece.speed = piece.speed * std::exp(-air * time);
		piece.speed.y += style_.gravity * time;
		piece.place += piece.speed * time;
		piece.turn += piece.spin * time;
	}
	std::erase_if(pieces_, [](const Piece& piece) { return piece.age >= piece.life; });
	if (style_.stream > 0)
	{
		const float most = style_.stream * style_.seconds * 2; // after a long time that nobody watched
		for (owed_ = std::min(owed_ + style_.stream * time, most); owed_ >= 1; --owed_)
			addPiece();
	}
	else if (pieces_.empty())
	{
		remove();
	}
}

void Burst::draw(Canvas& canvas) const
{
	for (const Piece& piece : pieces_)
	{
		const float part = piece.age / piece.life;
		const std::string& frame = style_.frames[piece.frame];
		const Size whole = frameSize(frame);
		const float grown = (style_.start_scale + (style_.end_scale - style_.start_scale) * part) *
			std::min(0.4f + 0.6f * part / grown_at, 1.0f);
		const float sine = std::sin(radians(-piece.turn)) * grown,
					cosine = std::cos(radians(piece.turn)) * grown;
		const float fade = part < fade_from ? 1 : (1 - part) / (1 - fade_from);
		canvas.push({cosine, sine, -sine, cosine, piece.place.x, piece.place.y}, fade);
		canvas.picture(frame, {-whole.width / 2, -whole.height / 2, whole.width, whole.height},
			{.color = color, .light = style_.light});
		canvas.pop();
	}
}
