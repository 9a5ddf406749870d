#include "rules/tables.h"

#include "rules/table_file.h"

const GateRow* MapLockConf(std::int64_t level)
{
	static const auto gates = makeTable<GateRow>("gates", "level",
		[](const TableRow& row)
		{
			return GateRow{row.value("star", 0), row.value("lockTime", 0), row.value("needLockTime", false)};
		});
	return rowOf(gates, level);
}

const BlockReward* MapRewardWithKey(std::int64_t level)
{
	static const auto rewards = makeTable<BlockReward>("block_rewards", "level",
		[](const TableRow& row) { return BlockReward{row.value("itemId", 0), row.value("itemCount", 0)}; });
	return rowOf(rewards, level);
}

const std::vector<RescueMission>& RescueConf()
{
	static const std::vector<RescueMission> missions = []
	{
		std::vector<RescueMission> days;
		for (const TableRow& row : readTable("rescue_missions"))
		{
			Reward reward{.money = row.value("money", 0), .items = row.items("wards")};
			std::erase_if(reward.items, [](const ItemCount& ward) { return ward.id == 0; });
			days.push_back({.id = row.value("id", 0),
				.target = row.value("target", 0),
				.star = row.value("star", 0),
				.reward = reward,
				.price = row.value("price", 0),
				.des = row.value("des", 0),
				.wards = row.items("wards")});
		}
		return days;
	}();
	return missions;
}

const std::vector<FestivalPrize>& SpringFestivalReward()
{
	static const std::vector<FestivalPrize> prizes = []
	{
		std::vector<FestivalPrize> rows;
		for (const TableRow& row : readTable("festival_prizes"))
			rows.push_back({row.value("max", 0), row.value("name", ""),
				{.gold = row.value("gold", 0), .items = row.items()}});
		return rows;
	}();
	return prizes;
}
