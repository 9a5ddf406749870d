#include "rules/shop/purchases.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"

#include <algorithm>
#include <charconv>

namespace
{
constexpr std::int64_t refill_price = 120;
constexpr std::int64_t refill_price_on_ios = 140;
constexpr std::int64_t vip2_level = 2;
constexpr std::int64_t week = 7; // days
}

std::int64_t refillPrice(int platform)
{
	return platform == PLATFORM_IOS ? refill_price_on_ios : refill_price;
}

bool isVIP1(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return isRunning(cooldowns, COOL_EVENT_BUY_VIP1, time) ||
		isRunning(cooldowns, composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, tier_with_vip1), time);
}

bool isVIP2(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return isRunning(cooldowns, COOL_EVENT_BUY_VIP2, time) ||
		isRunning(cooldowns, COOL_EVENT_FREE_VIP2, time);
}

void beginVIP2(AccountRecord& account, Records<CooldownRecord>& cooldowns, bool for_ever, std::int64_t time)
{
	cooldowns[COOL_EVENT_BUY_VIP2] =
		newCooldown(COOL_EVENT_BUY_VIP2, for_ever ? COOLDOWN_INFI : COOLDOWN_DAY, vip2_month_days, 0, time);
	beginFreeHour(cooldowns, time);
	account.VipLevel = std::max(account.VipLevel, vip2_level);
}

void beginFreeHour(Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	beginCooldown(cooldowns,
		newCooldown(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, STAMINA_BUY_INFINITE_TIME, 0, time));
}

bool wasBoughtBefore(const Records<CooldownRecord>& cooldowns, std::int64_t pack)
{
	const auto bought = cooldowns.find(composedCooldown(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE, pack));
	return bought != cooldowns.end() && bought->second.Flag1 != 0;
}

void giveBoughtGold(BasicRecord& basic, Records<CooldownRecord>& cooldowns, std::int64_t gold,
	std::int64_t first_of, std::int64_t time)
{
	if (first_of != 0)
	{
		const std::int64_t id = composedCooldown(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE, first_of);
		CooldownRecord& bought = runningCooldown(cooldowns, permanentCooldown(id, time));
		bought.Flag1 = bought.Flag2 = 1;
	}
	basic.Gold += gold;
	beginCooldown(cooldowns, permanentCooldown(COOL_EVENT_NOADS, time));
}

void countPayment(Records<CooldownRecord>& cooldowns, int id, std::int64_t amount, std::int64_t time)
{
	const std::int64_t days = id == COOL_EVENT_SM_PAY_WEEK_LIMIT ? week : 1;
	runningCooldown(cooldowns, newCooldown(id, COOLDOWN_DAY, days, time, time)).Flag1 += amount;
}

std::int64_t paymentRecord(std::int64_t payment)
{
	return composedCooldown(COOL_EVENT_PAYMENT, payment);
}

std::int64_t paymentIdIn(const Value& told)
{
	const std::string digits = told.text();
	const char* end = digits.data() + digits.size();
	std::int64_t id = 0;
	const bool is_number = std::from_chars(digits.data(), end, id).ptr == end;
	return is_number && id >= first_payment_id && id <= last_payment_id ? id : 0;
}
