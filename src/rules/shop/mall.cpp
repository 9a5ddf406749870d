#include "rules/shop/mall.h"

#include "rules/table_file.h"

#include <algorithm>

const std::vector<MallRow>& MallConfig()
{
	static const std::vector<MallRow> mall = []
	{
		std::vector<MallRow> rows;
		for (const TableRow& row : readTable("mall"))
			rows.push_back({.ID = row.value("ID", 0),
				.ItemId = row.value("ItemId", 0),
				.Pos = row.value("Pos", -1),
				.Count = row.value("Count", 0),
				.MoneyType = row.value("MoneyType", MALL_TYPE_GOLD),
				.Price = row.value("Price", 0),
				.DiscountPrice = row.value("DiscountPrice", 0),
				.LimitTime = row.value("LimitTime", 0),
				.IsLimitBuyCount = row.value("IsLimitBuyCount", false),
				.LimitPrice = row.value("LimitPrice", -1),
				.LimitPic = row.value("LimitPic", ""),
				.Discount = row.value("Discount", ""),
				.EndTime = row.value("EndTime", -1),
				.IsUseInGame = row.value("IsUseInGame", false),
				.HotSale = row.value("HotSale", false)});
		return rows;
	}();
	return mall;
}

const MallRow* mallRow(std::int64_t id)
{
	const std::vector<MallRow>& mall = MallConfig();
	const auto row =
		std::find_if(mall.begin(), mall.end(), [id](const MallRow& each) { return each.ID == id; });
	return row == mall.end() ? nullptr : &*row;
}

std::int64_t getIDWithDataId(std::int64_t item)
{
	for (const MallRow& row : MallConfig())
		if (row.ItemId == item)
			return row.ID;
	return 0;
}

std::int64_t unlistedPrice(std::int64_t item)
{
	static const auto prices =
		makeTable<int>("unlisted_prices", "id", [](const TableRow& row) { return row.value("coins", 0); });
	const int* price = rowOf(prices, item);
	return price ? *price : 0;
}

const std::vector<ItemCount>& PackageConfig(std::int64_t item)
{
	static const auto packages =
		makeTable<std::vector<ItemCount>>("packages", "id", [](const TableRow& row) { return row.items(); });
	static const std::vector<ItemCount> nothing;
	const auto* held = rowOf(packages, item);
	return held ? *held : nothing;
}

std::int64_t purchasesLeft(const MallRow& row, std::int64_t bought)
{
	if (row.LimitPrice == -1)
		return no_limit;
	if (bought < row.LimitTime)
		return row.LimitTime - bought;
	return row.IsLimitBuyCount ? sold_out : 0;
}

std::optional<std::int64_t> mallPrice(const MallRow& row, std::int64_t count, std::int64_t bought)
{
	const std::int64_t left = purchasesLeft(row, bought);
	const std::int64_t at_limited_price = std::clamp<std::int64_t>(left, 0, count);
	const bool all_can_be_had = left == no_limit || at_limited_price == count || !row.IsLimitBuyCount;
	if (count < 1 || !all_can_be_had)
		return std::nullopt;
	return at_limited_price * row.LimitPrice + (count - at_limited_price) * row.DiscountPrice;
}

std::int64_t priceOfOnePiece(const MallRow& row)
{
	const std::int64_t pieces = std::max<std::int64_t>(row.Count, 1);
	return (row.DiscountPrice + pieces - 1) / pieces;
}

std::vector<ItemCount> mallGoods(const MallRow& row, std::int64_t count, bool single)
{
	std::vector<ItemCount> goods = PackageConfig(row.ItemId);
	if (goods.empty())
		goods = {{row.ItemId, single ? 1 : row.Count}};
	for (ItemCount& item : goods)
		item.count *= count;
	return goods;
}
