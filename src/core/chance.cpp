#include "core/chance.h"

#include <random>

namespace
{
std::mt19937_64 source;
}

void seedChance(std::uint64_t seed)
{
	source.seed(seed);
}

// Uses no distribution of <random>: those differ from one standard library to the next.
double randomFraction()
{
	constexpr double steps = 9007199254740992.0; // 2^53: every value that a double can tell apart
	return static_cast<double>(source() >> 11) / steps;
}

int randomBetween(int low, int high)
{
	if (high <= low)
		return low;
	return low + static_cast<int>(randomFraction() * (static_cast<double>(high) - low + 1));
}

int randomUpTo(int n)
{
	return randomBetween(1, n);
}
