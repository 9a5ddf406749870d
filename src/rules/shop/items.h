// What there is to own. An item's id has nine digits: 1100000xx are boosters and energy, 1200000xx keepsakes
// of the map, 1300000xx packages, 1400000xx packages that are on sale for some days.
#pragma once

#include <cstdint>
#include <string>

// Boosters. The last two digits are the kind that the board knows (`pItemType...` in board/codes.h).
constexpr int more_time_item = 110000001;
constexpr int reshuffle_item = 110000002;
constexpr int hammer_item = 110000003;
constexpr int wand_item = 110000005;
constexpr int free_swap_item = 110000006;
constexpr int more_moves_item = 110000007;
constexpr int ENERGY_ITEM = 110000011; // power magic; counts double in the star battle
constexpr int egg_item = 110000105;    // only before a level

constexpr int STAMINA_ITEM_1 = 110000008;    // one point of energy
constexpr int STAMINA_ITEM_5 = 110000009;    // five
constexpr int STAMINA_ITEM_FULL = 110000010; // all of it

// An id plus 100 names a copy that lasts for one level, plus 200 one for 24 hours.
constexpr int one_level_copy = 100;
constexpr int one_day_copy = 200;

struct ItemInfo
{
	std::string Name = {};
	std::string Note = {};
	std::string Icon = {};       // a frame of art
	std::int64_t UseNumber = 0;  // the most uses in one level
	std::int64_t FirstLevel = 0; // no earlier level offers this booster; 0: it can always be used
};
const ItemInfo* itemInfo(std::int64_t item); // none for an id that means nothing

constexpr bool isPackageWithDataId(std::int64_t item)
{
	return item / 100000 == 1300;
}
constexpr bool isLimitTimeDiscountWithDataId(std::int64_t item)
{
	return item / 100000 == 1400;
}
