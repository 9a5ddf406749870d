// When many sounds come together, their sum is more than a loudspeaker can give, and it would crackle. So all
// are mixed softly, and the limiter brings the mix back to its loudness: fully as long as there is room, and
// just so much less around a peak that it stays whole.
#pragma once

#include <cstdint>
#include <span>

class Limiter
{
public:
	static constexpr float headroom = 4; // sounds are mixed so many times softer than they are meant

	void pass(std::span<std::int16_t> samples); // left and right in turn

private:
	void passPiece(std::span<std::int16_t> samples);

	float gain_ = headroom;
};
