// The prizes that the game draws by itself: one at the lucky draw, three at the festival. The server cannot
// know what was drawn, but checks that the result is possible. A prize is named by its row, from 1.
#pragma once

#include "rules/tables.h"

#include <cstdint>
#include <string>
#include <vector>

// --- The lucky draw.

struct LuckyPrize
{
	int last_roll = 0;      // of the rolls from 1 to 10000 that win it
	int angle = 0;          // the wheel's rotation that shows this prize
	std::string name = {};  // frames of art: on the wheel,
	std::string pic = {};   // and as it is handed over
	std::string label = {}; // travels with the claim, and is shown nowhere
	Reward reward = {};     // gold or one item
};
const std::vector<LuckyPrize>& activityGiftPrizes();
const LuckyPrize* luckyPrize(std::int64_t row); // none outside the table
int drawLuckyPrize(std::int64_t last_claimed);  // never that one again

// --- The festival.

constexpr std::size_t festival_prizes = 3;
using FestivalDraw = std::vector<std::int64_t>;

const FestivalPrize* festivalPrize(std::int64_t row); // none outside the table
FestivalDraw drawSpringFestivalRewards();
bool isFairDraw(const FestivalDraw& rows);       // three different rows, at most one of them special
Reward festivalReward(const FestivalDraw& rows); // as it is claimed
Reward asFestivalGift(Reward claimed);           // as it is given: boosters last a day, energy stays
