// What a hero can do at each level and what the next one costs, and how a stat is put into words.
#pragma once

#include "player/progress/card_data.h"
#include "rules/cards/heroes.h"

#include <cstdint>
#include <string>

struct Growth
{
	std::int64_t level = 1;
	bool complete = false;  // it grows no further
	std::string change;     // what it does now, and what it will do then
	std::int64_t coins = 0; // the next level is paid with either
	std::int64_t gold = 0;
};
Growth growthOf(const CommonCardData& card, Trait trait);

std::string passiveStatOf(const CommonCardData& card); // "" without a passive skill

std::string statText(std::int64_t stat);                        // "Health +100"; "" for no stat
std::string statChangeText(std::int64_t from, std::int64_t to); // "Health +100 > +110"
