#include "engine/limiter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

TEST(Limiter, ALoudMomentKeepsItsShapeAndSoftOnesTheirLoudness)
{
	constexpr std::size_t second = 2 * 44100, wave = 2 * 100;
	std::vector<std::int16_t> mix(3 * second);
	const auto shape = [](std::size_t i) { return std::sin(static_cast<double>(i / 2) * 4 * M_PI / wave); };
	for (std::size_t i = 0; i < mix.size(); ++i) // half of what a loudspeaker can give, thrice it, half
		mix[i] = static_cast<std::int16_t>(shape(i) * (i / second == 1 ? 96000 : 16000) / Limiter::headroom);
	Limiter().pass(mix);

	for (const auto& [from, loudness] :
		{std::pair{second / 2, 16000}, {second + wave, 29160}, {3 * second - wave, 16000}})
		for (std::size_t i = from; i < from + wave; ++i)
			ASSERT_NEAR(mix[i], shape(i) * loudness, loudness / 50) << i;
	for (const std::int16_t sample : mix)
		ASSERT_LT(std::abs(sample), 30000);
}
