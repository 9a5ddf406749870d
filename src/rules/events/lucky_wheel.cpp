#include "rules/events/lucky_wheel.h"

#include "core/chance.h"

namespace
{
int drawPrize()
{
	int left = randomUpTo(100);
	for (const WheelSector& sector : wheel_sectors)
	{
		left -= sector.chance;
		if (left <= 0)
			return sector.prize;
	}
	return wheel_sectors.front().prize;
}
}

std::vector<int> drawMembersPrizes()
{
	std::vector<int> prizes = {drawPrize()};
	while (prizes.back() == prize_of_gold)
		prizes = {prize_of_gold, drawPrize()};
	return prizes;
}

Reward membersReward(const std::vector<int>& prizes)
{
	Reward reward{.gold = members_gold};
	for (const int prize : prizes)
	{
		if (prize == prize_of_coins)
			reward.money = wheel_coins;
		else if (prize != prize_of_gold)
			reward.items.push_back({prize, 1});
	}
	return reward;
}
