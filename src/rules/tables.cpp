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
