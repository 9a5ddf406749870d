#include "rules/tables.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"

#include <nlohmann/json.hpp>

#include <map>
#include <string>

namespace
{
// A table that cannot be read is empty, and says so at every start.
nlohmann::json readTable(const std::string& name)
{
	const auto file = readFile(assetFile("tables/" + name + ".json"));
	nlohmann::json table = nlohmann::json::parse(file.value_or(""), nullptr, false);
	if (table.is_array())
		return table;
	force_print("the table", name, "cannot be read");
	return nlohmann::json::array();
}

template <class Row>
using Table = std::map<std::int64_t, Row>;

using Packs = Table<ItemCounts>;

Packs readPacks(const std::string& name)
{
	Packs packs;
	for (const nlohmann::json& row : readTable(name))
		packs[row.value("id", 0)] = row.value("items", ItemCounts());
	return packs;
}

const ItemCounts& packOf(const Packs& packs, std::int64_t id)
{
	static const ItemCounts nothing;
	const auto pack = packs.find(id);
	return pack == packs.end() ? nothing : pack->second;
}

template <class Row>
const Row* rowOf(const Table<Row>& table, std::int64_t key)
{
	const auto row = table.find(key);
	return row == table.end() ? nullptr : &row->second;
}
}

const GateRow* MapLockConf(std::int64_t level)
{
	static const Table<GateRow> gates = []
	{
		Table<GateRow> rows;
		for (const nlohmann::json& row : readTable("gates"))
			rows[row.value("level", 0)] = {row.value("star", 0), row.value("lockTime", 0),
										   row.value("needLockTime", false)};
		return rows;
	}();
	return rowOf(gates, level);
}

const BlockReward* MapRewardWithKey(std::int64_t level)
{
	static const Table<BlockReward> rewards = []
	{
		Table<BlockReward> rows;
		for (const nlohmann::json& row : readTable("block_rewards"))
			rows[row.value("level", 0)] = {row.value("itemId", 0), row.value("itemCount", 0)};
		return rows;
	}();
	return rowOf(rewards, level);
}

const ItemInfo* itemInfo(std::int64_t item)
{
	static const Table<ItemInfo> items = []
	{
		Table<ItemInfo> rows;
		for (const nlohmann::json& row : readTable("items"))
		{
			const std::int64_t id = row.value("id", 0);
			rows[id] = {id, row.value("name", ""), row.value("note", ""), row.value("icon", ""),
						row.value("type", 0)};
		}
		return rows;
	}();
	return rowOf(items, item);
}

const ItemCounts& PackageConfig(std::int64_t pack)
{
	static const Packs packs = readPacks("packages");
	return packOf(packs, pack);
}

const ItemCounts& GiftPackage(std::int64_t gift)
{
	static const Packs packs = readPacks("gifts");
	return packOf(packs, gift);
}

const ItemCounts& GameSuperPackage(std::int64_t item)
{
	static const Packs packs = readPacks("super_gifts");
	return packOf(packs, item);
}

const InLevelPrice* InGameItemConfig(std::int64_t item)
{
	static const Table<InLevelPrice> prices = []
	{
		Table<InLevelPrice> rows;
		for (const nlohmann::json& row : readTable("in_level_prices"))
			rows[row.value("id", 0)] = {row.value("price", 0), row.value("sale", 0), row.value("count", 0),
										row.value("inPack", 0)};
		return rows;
	}();
	return rowOf(prices, item);
}

const std::vector<MallRow>& MallConfig()
{
	static const std::vector<MallRow> mall = []
	{
		std::vector<MallRow> rows;
		for (const nlohmann::json& row : readTable("mall"))
			rows.push_back({.ID = row.value("ID", 0),
							.Pos = row.value("Pos", -1),
							.ItemId = row.value("ItemId", 0),
							.Count = row.value("Count", 0),
							.MoneyType = row.value("MoneyType", MALL_TYPE_GOLD),
							.Price = row.value("Price", 0),
							.DiscountPrice = row.value("DiscountPrice", 0),
							.LimitTime = row.value("LimitTime", 0),
							.IsLimitBuyCount = row.value("IsLimitBuyCount", false),
							.LimitPrice = row.value("LimitPrice", -1),
							.LimitPic = row.value("LimitPic", ""),
							.EndTime = row.value("EndTime", -1),
							.IsUseInGame = row.value("IsUseInGame", false),
							.HotSale = row.value("HotSale", false)});
		return rows;
	}();
	return mall;
}

const MallRow* mallRow(std::int64_t id)
{
	for (const MallRow& row : MallConfig())
		if (row.ID == id)
			return &row;
	return nullptr;
}

std::int64_t getIDWithDataId(std::int64_t item)
{
	for (const MallRow& row : MallConfig())
		if (row.ItemId == item)
			return row.ID;
	return 0;
}
