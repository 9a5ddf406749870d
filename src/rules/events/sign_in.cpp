#include "rules/events/sign_in.h"

#include "rules/balance.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"

#include <algorithm>
#include <array>
#include <bit>

namespace
{
constexpr std::array milestones = {3, 7, 15, 21, greatest_milestone};
constexpr std::array<std::int64_t, 4> make_up_prices = {7, 10, 15, 20};
constexpr int missed_until_lapse = 5;

constexpr std::int64_t milestones_pay = std::int64_t{1} << days_of_a_round; // in the mask, above the days
constexpr std::int64_t all_days = milestones_pay - 1;

constexpr int roll_window = 6; // days
constexpr int best_odds = 2;
constexpr int worst_odds = 16;
constexpr std::int64_t lucky_roll = 1;
constexpr std::int64_t no_roll = 0;
constexpr ItemCount lucky_package{140000006, 1};

std::uint32_t daysOf(const BasicRecord& basic)
{
	return static_cast<std::uint32_t>(basic.DailyMask & all_days);
}

bool isSigned(const BasicRecord& basic, std::int64_t offset)
{
	return offset >= 0 && offset < days_of_a_round && (daysOf(basic) >> offset & 1) != 0;
}

// Signs the day, and tells how many are signed now.
int markDay(BasicRecord& basic, std::int64_t offset)
{
	basic.DailyMask |= std::int64_t{1} << offset;
	const int ordinal = std::popcount(daysOf(basic));
	if (ordinal == greatest_milestone)
		basic.DailyMask |= milestones_pay;
	return ordinal;
}

// False while its sale runs already.
bool beginSale(Records<CooldownRecord>& cooldowns, std::int64_t package, std::int64_t time)
{
	const MallRow* row = mallRow(getIDWithDataId(package));
	if (!row)
		return false;
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, row->ID);
	return beginCooldown(cooldowns, newCooldown(sale, COOLDOWN_DAY, row->EndTime, 0, time));
}

SignedDay getDailyReward(const PlayerBooks& books, int ordinal, std::int64_t roll, std::int64_t time)
{
	Reward reward = rewardOfDay(ordinal);
	if (reward.items.empty() && ordinal != 1 && roll == lucky_roll)
		reward.items = {lucky_package};
	SignedDay day{ordinal};
	books.basic.Money += reward.money;
	books.basic.Gold += reward.gold;
	for (const ItemCount& item : reward.items)
	{
		if (!isLimitTimeDiscountWithDataId(item.id))
			giveItem(books.items, item, time);
		else if (beginSale(books.cooldowns, item.id, time))
			day.sales.push_back(item.id);
	}
	return day;
}
}

std::int64_t signInDayOf(std::int64_t time)
{
	return time / ONE_DAY_SEC;
}

bool isMilestone(int ordinal)
{
	return std::ranges::find(milestones, ordinal) != milestones.end();
}

Reward rewardOfDay(int ordinal)
{
	return {DailyMoney(ordinal), DailyGold(ordinal), DailyItem(ordinal)};
}

SignInRound roundAt(const BasicRecord& basic, std::int64_t time)
{
	SignInRound round{.offset = signInDayOf(time) - basic.DailyWeek, .count = std::popcount(daysOf(basic))};
	round.signed_today = isSigned(basic, round.offset);
	const auto last = static_cast<int>(std::bit_width(daysOf(basic)));
	if (round.offset < 0)
		round.lapsed = true;
	else if (round.count == days_of_a_round)
		round.completed = !round.signed_today;
	else
		round.lapsed = round.offset >= std::min(last + missed_until_lapse, days_of_a_round);
	if (round.isOver())
		round.count = 0;
	return round;
}

std::int64_t makeUpPrice(const BasicRecord& basic)
{
	const auto step = std::clamp<std::int64_t>(basic.ReMask, 0, std::ssize(make_up_prices) - 1);
	return make_up_prices[static_cast<std::size_t>(step)];
}

int highestRoll(const BasicRecord& basic, std::int64_t time)
{
	const SignInRound round = roundAt(basic, time);
	if (round.isOver())
		return best_odds;
	int odds = best_odds;
	const std::int64_t window_begins = round.offset - round.offset % roll_window - 1;
	for (std::int64_t offset = window_begins; offset <= round.offset; ++offset)
		if (isSigned(basic, offset))
			odds *= 2;
	return std::min(odds, worst_odds);
}

bool phoneWouldWithhold(const BasicRecord& basic, std::int64_t time)
{
	const int next = roundAt(basic, time).count + 1;
	return isMilestone(next) && next != greatest_milestone && (basic.DailyMask & milestones_pay) == 0;
}

Value SignedDay::told() const
{
	return ordinal == 0 ? Value::List() : Value::List{Value(ordinal)};
}

SignedDay signToday(const PlayerBooks& books, std::int64_t time, std::int64_t roll, SignedBy who)
{
	BasicRecord& basic = books.basic;
	const SignInRound round = roundAt(basic, time);
	if (round.signed_today)
		return {};
	const bool withheld = who == SignedBy::phone && phoneWouldWithhold(basic, time);
	if (round.isOver())
	{
		basic.DailyWeek = signInDayOf(time);
		basic.DailyMask = round.completed ? milestones_pay : 0;
		basic.ReMask = 0;
	}
	const int ordinal = markDay(basic, signInDayOf(time) - basic.DailyWeek);
	return withheld ? SignedDay{.ordinal = ordinal, .withheld = true}
					: getDailyReward(books, ordinal, roll, time);
}

SignedDay makeUpDay(const PlayerBooks& books, std::int64_t time)
{
	BasicRecord& basic = books.basic;
	const int earliest = std::countr_one(daysOf(basic));
	if (earliest == days_of_a_round || earliest > roundAt(basic, time).offset)
		return {};
	if (basic.Gold < makeUpPrice(basic))
		return {.lacks_gold = true};
	basic.Gold -= makeUpPrice(basic);
	++basic.ReMask;
	return getDailyReward(books, markDay(basic, earliest), no_roll, time);
}
