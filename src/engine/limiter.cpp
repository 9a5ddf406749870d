#include "engine/limiter.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{
constexpr float ceiling = 0.89f * 32767; // -1 dB
// From one moment to the next, of 44,100 a second:
constexpr float giving_way = 1.01f;    // to half within 2 ms, ahead of the peak
constexpr float coming_back = 1.0001f; // to double within 160 ms
constexpr std::size_t sides = 2;
constexpr std::size_t piece = 1024; // moments that are looked at together
}

void Limiter::pass(std::span<std::int16_t> samples)
{
	for (std::size_t at = 0; at < samples.size(); at += piece * sides)
		passPiece(samples.subspan(at, std::min(piece * sides, samples.size() - at)));
}

void Limiter::passPiece(std::span<std::int16_t> samples)
{
	const std::size_t moments = samples.size() / sides;
	std::array<float, piece> allowed;
	float ahead = headroom;
	for (std::size_t i = moments; i-- > 0;)
	{
		const int peak = std::max({std::abs(samples[i * sides]), std::abs(samples[i * sides + 1]), 1});
		allowed[i] = ahead = std::min({ahead * giving_way, ceiling / static_cast<float>(peak), headroom});
	}
	for (std::size_t i = 0; i < moments; ++i)
	{
		gain_ = std::min(gain_ * coming_back, allowed[i]);
		for (std::int16_t& sample : samples.subspan(i * sides, sides))
			sample = static_cast<std::int16_t>(sample * gain_);
	}
}
