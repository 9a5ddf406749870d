#include "rules/shop/rewards.h"

#include "rules/calendar.h"
#include "rules/shop/items.h"

namespace
{
constexpr std::int64_t full_stamina = 50;
}

std::int64_t staminaOf(std::int64_t item)
{
	switch (item)
	{
	case STAMINA_ITEM_1:
		return 1;
	case STAMINA_ITEM_5:
		return 5;
	case STAMINA_ITEM_FULL:
		return full_stamina;
	default:
		return 0;
	}
}

std::vector<int> idsOf(const std::vector<ItemCount>& items)
{
	std::vector<int> ids;
	for (const ItemCount& item : items)
		ids.push_back(static_cast<int>(item.id));
	return ids;
}

void giveItem(Records<ItemRecord>& items, ItemCount gift, std::int64_t now)
{
	const std::int64_t kind = gift.id % 1000 / 100 * 100;
	const std::int64_t id = gift.id - kind;
	ItemRecord& item = items.try_emplace(id, ItemRecord{.DataId = id}).first->second;
	if (kind == one_level_copy)
	{
		item.TempCount += gift.count;
		return;
	}
	item.Count += gift.count;
	// There is one mark, so one copy lapses, and one that comes to stay lets all of them stay.
	item.LimitTime = kind == one_day_copy ? now + ONE_DAY_SEC : 0;
}

void giveReward(BasicRecord& basic, Records<ItemRecord>& items, const Reward& reward, std::int64_t now)
{
	basic.Money += reward.money;
	basic.Gold += reward.gold;
	for (const ItemCount& gift : reward.items)
		giveItem(items, gift, now);
}

bool dropLapsedCopy(ItemRecord& item, std::int64_t now)
{
	if (item.LimitTime == 0 || now <= item.LimitTime)
		return false;
	item.LimitTime = 0;
	if (item.Count > 0)
		--item.Count;
	return true;
}

Spent spendItem(ItemRecord& item)
{
	if (item.TempCount > 0)
	{
		--item.TempCount;
		return Spent::copy_for_level;
	}
	if (item.Count <= 0)
		return Spent::nothing;
	item.LimitTime = 0;
	--item.Count;
	return Spent::copy;
}
