// An audio limiter. Many sounds at once would clip, so all are mixed at a low level,
// and the limiter amplifies the mix again: fully while there is headroom, and just enough less around
// a peak to avoid clipping.
#pragma once

#include <cstdint>
#include <span>

class Limiter
{
public:
	static constexpr float headroom = 4; // sounds are mixed this many times softer than they should be heard

	void pass(std::span<std::int16_t> samples); // interleaved stereo

private:
	void passPiece(std::span<std::int16_t> samples);

	float gain_ = headroom;
};
