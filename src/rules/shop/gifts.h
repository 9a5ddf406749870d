// Gift packs, which are bought once, and what boosters cost in the middle of a level.
#pragma once

#include "rules/shop/rewards.h"

#include <optional>
#include <vector>

constexpr int GIFT_POWER = 6660; // can be bought again after a week
constexpr int GIFT_VIP = 6661;
constexpr int GIFT_SUPER = 6662;
constexpr int GIFT_NEWBIE = 6663;

struct GiftPack
{
	std::int64_t price = 0; // gold
	bool price_everywhere = false;
	std::int64_t days = 0;    // until it can be bought again; 0 is never
	std::int64_t stamina = 0; // energy and its cap become this; 0 leaves them
	Reward reward = {};
};
const GiftPack* GiftPackage(std::int64_t gift);

// On some platforms a pack is paid with real money before, and costs no gold.
std::int64_t giftPrice(const GiftPack& gift, int platform);
void giveGift(BasicRecord& basic, Records<ItemRecord>& items, const GiftPack& gift, std::int64_t now);

// What the item popup adds to an item that is short, for real money.
const std::vector<ItemCount>& GameSuperPackage(std::int64_t item);

struct Bought
{
	std::int64_t pieces = 0;
	std::int64_t gold = 0;
};

struct InGamePrice
{
	std::int64_t price = 0;         // gold for one
	std::int64_t count = 0;         // pieces in a pack
	std::int64_t DiscountPrice = 0; // gold for each of them
	std::int64_t reduced = 0;       // gold for one while there is a discount

	std::int64_t forOne(bool discount) const { return discount ? reduced : price; }
	Bought purchase(bool pack) const
	{
		return pack ? Bought{count, DiscountPrice * count} : Bought{1, price};
	}
};
const InGamePrice* InGameItemConfig(std::int64_t item); // none when it is not sold in a level
