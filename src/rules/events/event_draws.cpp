#include "rules/events/event_draws.h"

#include "core/chance.h"
#include "rules/shop/items.h"
#include "rules/table_file.h"

#include <algorithm>

namespace
{
constexpr int highest_roll = 10000;
constexpr int last_special_row = 3; // of the festival's table

template <class Prize>
const Prize* prizeIn(const std::vector<Prize>& table, std::int64_t row)
{
	return row >= 1 && row <= std::ssize(table) ? &table[static_cast<std::size_t>(row - 1)] : nullptr;
}

template <class Prize>
int rollOn(const std::vector<Prize>& table)
{
	const auto won = std::ranges::lower_bound(table, randomUpTo(highest_roll), {}, &Prize::last_roll);
	return static_cast<int>(won - table.begin()) + 1;
}

bool isSpecial(std::int64_t row)
{
	return row <= last_special_row;
}

bool mayJoin(const FestivalDraw& drawn, std::int64_t row)
{
	const auto is_in_the_way = [row](std::int64_t other)
	{ return other == row || (isSpecial(other) && isSpecial(row)); };
	return festivalPrize(row) && std::ranges::none_of(drawn, is_in_the_way);
}
}

const std::vector<LuckyPrize>& activityGiftPrizes()
{
	static const std::vector<LuckyPrize> prizes = []
	{
		std::vector<LuckyPrize> rows;
		for (const TableRow& row : readTable("lucky_draw"))
			rows.push_back({.last_roll = row.value("max", 0),
				.angle = row.value("angle", 0),
				.name = row.value("name", ""),
				.pic = row.value("pic", ""),
				.label = row.value("label", ""),
				.reward = {.gold = row.value("gold", 0), .items = row.items()}});
		return rows;
	}();
	return prizes;
}

const LuckyPrize* luckyPrize(std::int64_t row)
{
	return prizeIn(activityGiftPrizes(), row);
}

int drawLuckyPrize(std::int64_t last_claimed)
{
	int row = rollOn(activityGiftPrizes());
	while (row == last_claimed)
		row = rollOn(activityGiftPrizes());
	return row;
}

const FestivalPrize* festivalPrize(std::int64_t row)
{
	return prizeIn(SpringFestivalReward(), row);
}

FestivalDraw drawSpringFestivalRewards()
{
	FestivalDraw drawn;
	while (drawn.size() < festival_prizes)
		if (const int row = rollOn(SpringFestivalReward()); mayJoin(drawn, row))
			drawn.push_back(row);
	return drawn;
}

bool isFairDraw(const FestivalDraw& rows)
{
	FestivalDraw before;
	for (const std::int64_t row : rows)
	{
		if (!mayJoin(before, row))
			return false;
		before.push_back(row);
	}
	return rows.size() == festival_prizes;
}

Reward festivalReward(const FestivalDraw& rows)
{
	Reward all;
	for (const std::int64_t row : rows)
		if (const FestivalPrize* prize = festivalPrize(row))
		{
			all.gold += prize->reward.gold;
			all.items.insert(all.items.end(), prize->reward.items.begin(), prize->reward.items.end());
		}
	return all;
}

Reward asFestivalGift(Reward claimed)
{
	for (ItemCount& gift : claimed.items)
		if (gift.id != STAMINA_ITEM_5)
			gift.id += one_day_copy;
	return claimed;
}
