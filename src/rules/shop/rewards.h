// What a player gets or owns of items, and how it is added up. The game and its server count alike.
#pragma once

#include "rules/protocol/records.h"
#include "rules/shop/items.h"

#include <vector>

struct ItemCount
{
	std::int64_t id = 0; // also of a copy that does not last
	std::int64_t count = 0;
};

struct Reward
{
	std::int64_t money = 0;
	std::int64_t gold = 0;
	std::vector<ItemCount> items = {};
};

inline const Reward wechat_welcome{
	.money = 10000, .gold = 20, .items = {{STAMINA_ITEM_5, 1}}}; // once in a life
constexpr std::int64_t rating_gold = 10;

std::vector<int> idsOf(const std::vector<ItemCount>& items);

void giveItem(Records<ItemRecord>& items, ItemCount gift, std::int64_t now);
void giveReward(BasicRecord& basic, Records<ItemRecord>& items, const Reward& reward, std::int64_t now);

std::int64_t staminaOf(std::int64_t item); // energy that using one gives; 0 for most items

bool dropLapsedCopy(ItemRecord& item, std::int64_t now); // true when a copy's 24 hours were over

// Takes one copy: one for the level in play first, then the one that lapses, then one for good.
enum class Spent
{
	nothing,
	copy_for_level,
	copy
};
Spent spendItem(ItemRecord& item);
