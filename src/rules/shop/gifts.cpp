#include "rules/shop/gifts.h"

#include "rules/define.h"
#include "rules/energy.h"
#include "rules/table_file.h"

#include <algorithm>

const GiftPack* GiftPackage(std::int64_t gift)
{
	static const auto gifts = makeTable<GiftPack>("gifts", "id",
		[](const TableRow& row)
		{
			return GiftPack{.price = row.value("price", 0),
				.price_everywhere = row.value("priceEverywhere", false),
				.days = row.value("days", 0),
				.stamina = row.value("stamina", 0),
				.reward = {
					.money = row.value("money", 0), .gold = row.value("gold", 0), .items = row.items()}};
		});
	return rowOf(gifts, gift);
}

std::int64_t giftPrice(const GiftPack& gift, int platform)
{
	return gift.price_everywhere || platform == PLATFORM_IOS ? gift.price : 0;
}

void giveGift(BasicRecord& basic, Records<ItemRecord>& items, const GiftPack& gift, std::int64_t now)
{
	giveReward(basic, items, gift.reward, now);
	if (gift.stamina == 0)
		return;
	basic.MaxStamina = gift.stamina;
	changeStamina(basic, gift.stamina, now); // to the full; shares may have brought more
}

const std::vector<ItemCount>& GameSuperPackage(std::int64_t item)
{
	static const auto packs = makeTable<std::vector<ItemCount>>(
		"super_gifts", "id", [](const TableRow& row) { return row.items(); });
	static const std::vector<ItemCount> nothing;
	const auto* held = rowOf(packs, item);
	return held ? *held : nothing;
}

const InGamePrice* InGameItemConfig(std::int64_t item)
{
	static const auto prices = makeTable<InGamePrice>("in_level_prices", "id",
		[](const TableRow& row)
		{
			return InGamePrice{row.value("price", 0), row.value("count", 0), row.value("DiscountPrice", 0),
				row.value("reduced", row.value("price", 0))};
		});
	return rowOf(prices, item);
}
