#include "rules/balance.h"

#include "rules/table_file.h"

namespace
{
struct FriendBand
{
	std::int64_t min; // friends
	std::int64_t count;
};
constexpr FriendBand SocialGift[] = {{0, 20}, {21, 20}, {41, 20}, {61, 20}};

Reward rewardIn(const TableRow& row)
{
	return {.money = row.value("money", 0), .gold = row.value("gold", 0), .items = row.items()};
}

Reward signInDay(std::int64_t day)
{
	static const auto days = makeTable<Reward>("sign_in", "day", rewardIn);
	const Reward* reward = rowOf(days, day);
	return reward ? *reward : Reward();
}
}

std::int64_t DailyMoney(std::int64_t day)
{
	return signInDay(day).money;
}

std::int64_t DailyGold(std::int64_t day)
{
	return signInDay(day).gold;
}

std::vector<ItemCount> DailyItem(std::int64_t day)
{
	return signInDay(day).items;
}

const std::vector<StarRung>& StarReward()
{
	static const auto ladder = makeList<StarRung>(
		"star_rewards", [](const TableRow& row) { return StarRung{row.value("num", 0), rewardIn(row)}; });
	return ladder;
}

const StarRung* nextStarRung(std::int64_t claimed)
{
	const std::vector<StarRung>& ladder = StarReward();
	const bool is_left = claimed >= 0 && claimed < std::ssize(ladder) - 1;
	return is_left ? &ladder[static_cast<std::size_t>(claimed)] : nullptr;
}

bool canClaimStarRung(std::int64_t claimed, std::int64_t stars)
{
	const StarRung* next = nextStarRung(claimed);
	return next && next->num <= stars;
}

std::int64_t GetGiftCountWith(std::int64_t friends)
{
	std::int64_t count = 0;
	for (const FriendBand& band : SocialGift)
		if (friends >= band.min)
			count = band.count;
	return count;
}
