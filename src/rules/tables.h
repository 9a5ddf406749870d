// The tables that game and server share: what items are, what a gate asks for, what a block of levels gives.
// They lie in assets/tables/, one JSON file each, and are read when they are first asked for.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

// A chapter gate stands behind its level. It opens for enough stars, for a price, with friends, or by itself
// after a wait.
struct GateRow
{
	std::int64_t star = 0;
	std::int64_t lockTime = 0; // seconds
	bool needLockTime = false; // clearing the level starts the wait
};
const GateRow* MapLockConf(std::int64_t level); // none when no gate stands there

// For the key levels of a block of forty, under the block's last level.
struct BlockReward
{
	std::int64_t itemId = 0;
	std::int64_t itemCount = 0;
};
const BlockReward* MapRewardWithKey(std::int64_t level);

struct ItemInfo
{
	std::int64_t DataId = 0;
	std::string Name;
	std::string Note;
	std::string Icon;      // a frame's name
	std::int64_t Type = 0; // 1 for boosters, 2 for energy, 3 for keys, 4 for packs
};
const ItemInfo* itemInfo(std::int64_t item);

using ItemCounts = std::vector<std::pair<std::int64_t, std::int64_t>>; // item, count

// What is in a pack; nothing for an id without one.
const ItemCounts& PackageConfig(std::int64_t pack);    // of the mall
const ItemCounts& GiftPackage(std::int64_t gift);      // 6660 to 6663
const ItemCounts& GameSuperPackage(std::int64_t item); // the great gift in an item's popup

// What a booster costs in the middle of a level, in gold.
struct InLevelPrice
{
	std::int64_t price = 0;
	std::int64_t sale = 0;   // the same, on offer
	std::int64_t count = 0;  // copies in a pack
	std::int64_t inPack = 0; // for each of them
};
const InLevelPrice* InGameItemConfig(std::int64_t item);

// A row of the mall. Its id is its place in the list, from 1.
struct MallRow
{
	std::int64_t ID = 0;
	std::int64_t Pos = -1; // in the item store; -1 keeps it out
	std::int64_t ItemId = 0;
	std::int64_t Count = 0; // pieces in one offer
	std::int64_t MoneyType = 1;
	std::int64_t Price = 0;         // of the whole offer, before any discount
	std::int64_t DiscountPrice = 0; // of one piece, as it is charged
	std::int64_t LimitTime = 0;     // pieces at the better price
	bool IsLimitBuyCount = false;   // after them nothing more is sold
	std::int64_t LimitPrice = -1;   // the better price; -1 for none
	std::string LimitPic;
	std::int64_t EndTime = -1; // days that a sale stays open
	bool IsUseInGame = false;
	bool HotSale = false;
};
constexpr int MALL_TYPE_GOLD = 1;
constexpr int MALL_TYPE_MONEY = 2;

const std::vector<MallRow>& MallConfig();
const MallRow* mallRow(std::int64_t id);
std::int64_t getIDWithDataId(std::int64_t item); // the first row that sells it; 0 when none does

constexpr bool isPackageWithDataId(std::int64_t item)
{
	return item / 100000 == 1300;
}
constexpr bool isLimitTimeDiscountWithDataId(std::int64_t item)
{
	return item / 100000 == 1400;
}
