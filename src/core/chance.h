// The game's one random number generator. The same seed gives the same game, on every machine.
#pragma once

#include <cstdint>

void seedChance(std::uint64_t seed);

int randomUpTo(int n);                // 1 .. n, all equally likely; 1 when n is below 1
int randomBetween(int low, int high); // low .. high, all equally likely
double randomFraction();              // 0 <= x < 1
