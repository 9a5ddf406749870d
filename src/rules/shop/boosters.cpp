#include "rules/shop/boosters.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/levels/lessons.h"
#include "rules/shop/purchases.h"

#include <algorithm>

namespace
{
struct Slot
{
	std::int64_t price;
	std::int64_t most;
	std::int64_t lesson; // the level that shows this booster for the first time, and gives it away
};
constexpr std::array<Slot, 3> slots = {
	{{first_booster_price, 1, 1010}, {second_booster_price, 1, 0}, {egg_price, most_eggs, 1020}}};

bool hasLesson(std::int64_t level)
{
	return ENABLE_ROOKIE2 &&
		std::ranges::any_of(slots, [level](const Slot& slot) { return slot.lesson == level; });
}

std::int64_t freeUseRecord(std::size_t place)
{
	return composedCooldown(COOL_EVENT_VIP2_FREE_ITEM, static_cast<std::int64_t>(place) + 1);
}

bool hasFreeUse(const Records<CooldownRecord>& cooldowns, std::size_t place, std::int64_t time)
{
	return isVIP2(cooldowns, time) && !isRunning(cooldowns, freeUseRecord(place), time);
}
}

BoosterBill priceBoosters(const Records<CooldownRecord>& cooldowns, std::int64_t level,
	const std::array<BoosterWish, 3>& wishes, std::int64_t time)
{
	BoosterBill bill;
	for (std::size_t place = 0; place < slots.size(); ++place)
	{
		const BoosterWish& wish = wishes[place];
		if (wish.count < 1)
			continue;
		const bool in_lesson = wish.in_lesson && hasLesson(level);
		const bool for_member = !in_lesson && wish.as_member && hasFreeUse(cooldowns, place, time);
		const bool free = for_member || (in_lesson && slots[place].lesson == level);
		const std::int64_t price = slots[place].price * std::min(wish.count, slots[place].most);
		bill.slots[place] = {true, free ? 0 : price, for_member};
	}
	return bill;
}

void useUpFreeBoosters(Records<CooldownRecord>& cooldowns, const BoosterBill& bill, std::int64_t time)
{
	for (std::size_t place = 0; place < slots.size(); ++place)
		if (const std::int64_t used = freeUseRecord(place); bill.slots[place].free_for_member)
			cooldowns[used] = newCooldown(used, COOLDOWN_DAY, 1, time, time);
}
