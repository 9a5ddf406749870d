// What the shops sell for gold or coins, and at which price. The server decides a purchase; the game shows
// beforehand what it will come to.
#pragma once

#include "rules/shop/rewards.h"

#include <optional>
#include <string>
#include <vector>

constexpr int MALL_TYPE_GOLD = 1;
constexpr int MALL_TYPE_MONEY = 2; // coins

struct MallRow
{
	std::int64_t ID = 0;
	std::int64_t ItemId = 0;
	std::int64_t Pos = -1;  // position in the store; -1: not listed there
	std::int64_t Count = 0; // pieces in one purchase
	std::int64_t MoneyType = MALL_TYPE_GOLD;
	std::int64_t Price = 0;         // before any discount
	std::int64_t DiscountPrice = 0; // what one purchase costs
	std::int64_t LimitTime = 0;     // so many purchases cost `LimitPrice`
	bool IsLimitBuyCount = false;   // and then it is sold out
	std::int64_t LimitPrice = -1;   // -1 for a row without such a limit
	std::string LimitPic = {};
	std::string Discount = {}; // a frame of art that marks the discount; empty for none
	std::int64_t EndTime = -1; // days for which a daily reward puts it on sale
	bool IsUseInGame = false;
	bool HotSale = false;
};
const std::vector<MallRow>& MallConfig();
const MallRow* mallRow(std::int64_t id);
std::int64_t getIDWithDataId(std::int64_t item); // the row that sells it; 0 for none
std::int64_t unlistedPrice(std::int64_t item);   // in coins, of an item that no row sells; 0 for none

// What a package holds; nothing for other items.
const std::vector<ItemCount>& PackageConfig(std::int64_t item);

constexpr std::int64_t no_limit = -1;
constexpr std::int64_t sold_out = -2;
// How often the row can still be bought at its limited price. 0: the usual price holds again.
std::int64_t purchasesLeft(const MallRow& row, std::int64_t bought);

// The price of `count` purchases after `bought` earlier ones; none when the row would be sold out.
std::optional<std::int64_t> mallPrice(const MallRow& row, std::int64_t count, std::int64_t bought);
std::int64_t priceOfOnePiece(const MallRow& row); // where a single one is offered

// What `count` purchases, or single pieces, bring: a package brings what is in it.
std::vector<ItemCount> mallGoods(const MallRow& row, std::int64_t count, bool single = false);
