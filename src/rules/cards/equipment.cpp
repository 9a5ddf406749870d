#include "rules/cards/equipment.h"

#include "rules/cards/repository.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/result_codes.h"
#include "rules/table_file.h"

#include <algorithm>

namespace
{
constexpr int series_of_a_quality = 3;
constexpr std::int64_t rows_of_a_quality = 10;    // in the table `Expend`
constexpr std::int64_t family_digits = 1'000'000; // a suit names its pieces by what stands before these

// By quality, for an item that can grow no further.
constexpr std::array<std::int64_t, best_quality> coins_for_item = {1000, 2000, 4000, 8000, 16000};

std::size_t placeDrawn(const DrawOdds& odds, int roll)
{
	std::size_t place = 0;
	while (place + 1 < ItemSeriesIDs.size() && (roll -= odds[place / series_of_a_quality]) > 0)
		++place;
	return place;
}

// From 0; none for a kind of item that is not worn.
std::optional<std::size_t> placeInLineUp(const Value& item)
{
	const std::int64_t subclass = item["Subclass"].whole();
	if (subclass < subclass_weapon || subclass > subclass_jewellery)
		return {};
	return static_cast<std::size_t>(subclass - subclass_weapon);
}

void keep(Records<CooldownRecord>& cooldowns, const Draws& draws)
{
	CooldownRecord& kept = lastingRecord(cooldowns, COOL_ITEM_DRAWS);
	kept.Flag1 = draws.Box;
	kept.Flag2 = draws.made;
	kept.Flag3 = static_cast<int>(draws.result);
	kept.Flag4 = draws.item;
	kept.Flag5 = draws.coins;
}
}

Draws drawsOf(const Records<CooldownRecord>& cooldowns)
{
	const CooldownRecord* kept = rowOf(cooldowns, COOL_ITEM_DRAWS);
	if (!kept)
		return {};
	return {kept->Flag1, kept->Flag2, static_cast<DrawResult>(kept->Flag3), kept->Flag4, kept->Flag5};
}

int drawItem(HeroBooks books, std::int64_t kind, int roll)
{
	if (kind != plain_draw && kind != gold_draw)
		return ERROR_INDEX;
	const bool in_gold = kind == gold_draw;
	Draws draws = drawsOf(books.cooldowns);
	if (!in_gold && draws.Box >= costBox)
		draws.Box -= costBox;
	else if (const int refusal =
				 pay(books.basic, {in_gold, in_gold ? ItemRandomCost.Gold : ItemRandomCost.Money}))
		return refusal;

	const std::size_t place = placeDrawn(in_gold ? gold_odds : plain_odds, roll);
	const auto held = std::ranges::find(books.equipment, ItemSeriesIDs[place],
		[](const auto& entry) { return seriesOf(entry.second.DataId); });
	draws = {.Box = draws.Box, .made = draws.made + 1};
	if (held == books.equipment.end())
	{
		draws.item = books.equipment.empty() ? 1 : books.equipment.rbegin()->first + 1;
		books.equipment[draws.item] = {draws.item, ItemSeriesIDs[place] * 10000 + 1};
	}
	else if (draws.item = held->first; held->second.Level() < ItemMaxLevel)
	{
		draws.result = DrawResult::upgrade;
		++held->second.DataId;
	}
	else
	{
		draws.result = DrawResult::coins;
		draws.coins =
			std::min(coins_for_item[place / series_of_a_quality], an_amount.most - books.basic.Money);
		books.basic.Money += draws.coins;
	}
	keep(books.cooldowns, draws);
	return 0;
}

CardPrice priceOfItemLevel(std::int64_t data_id)
{
	constexpr const char* columns[] = {"ItemWeaponsExpend", "ItemArmorExpend", "ItemJewelryExpend"};
	const Value& item = GetData("Item", data_id);
	const std::int64_t quality = item["Quality"].whole();
	const std::int64_t level = EquipmentRecord{.DataId = data_id}.Level();
	const bool in_gold = quality >= high_quality;
	const auto place = placeInLineUp(item);
	if (!place || level >= ItemMaxLevel)
		return {in_gold, 0};
	const Value& prices = GetData("Expend", level + 1 + (quality - 1) * rows_of_a_quality);
	return {in_gold, prices[columns[*place] + std::string(in_gold ? "2" : "1")].whole()};
}

int raiseItem(HeroBooks books, std::int64_t item)
{
	const auto held = books.equipment.find(item);
	if (held == books.equipment.end())
		return ERROR_INDEX;
	const CardPrice price = priceOfItemLevel(held->second.DataId);
	if (price.amount == 0)
		return ERROR_SOLD_OUT;
	if (const int refusal = pay(books.basic, price))
		return refusal;
	++held->second.DataId;
	return 0;
}

ItemsWorn itemsWorn(const Records<CooldownRecord>& cooldowns)
{
	const CooldownRecord* kept = rowOf(cooldowns, COOL_ITEMS_WORN);
	return kept ? ItemsWorn{kept->Flag1, kept->Flag2, kept->Flag3} : ItemsWorn{};
}

int wearItem(HeroBooks books, std::int64_t item, bool wear)
{
	const EquipmentRecord* held = rowOf(books.equipment, item);
	const auto place = held ? placeInLineUp(GetData("Item", held->DataId)) : std::nullopt;
	ItemsWorn worn = itemsWorn(books.cooldowns);
	if (!place || (!wear && worn[*place] != item))
		return ERROR_INDEX;
	worn[*place] = wear ? item : 0;
	CooldownRecord& kept = lastingRecord(books.cooldowns, COOL_ITEMS_WORN);
	kept.Flag1 = worn[0];
	kept.Flag2 = worn[1];
	kept.Flag3 = worn[2];
	return 0;
}

std::int64_t suitStatOf(const ItemsWorn& worn, const Records<EquipmentRecord>& equipment)
{
	std::int64_t level = ItemMaxLevel;
	std::array<std::int64_t, 3> families = {};
	for (std::size_t place = 0; place < worn.size(); ++place)
	{
		const EquipmentRecord* item = rowOf(equipment, worn[place]);
		if (!item)
			return 0;
		level = std::min(level, item->Level());
		families[place] = item->DataId / family_digits;
	}
	for (std::int64_t id = 1; !GetData("Suit", id).isNone(); ++id)
	{
		const Value& suit = GetData("Suit", id);
		const auto family = [&suit](const char* column) { return suit[column].whole() / family_digits; };
		if (families == std::array{family("ItemID1"), family("ItemID2"), family("ItemID3")})
			return statAtLevel(suit["StatsID"].whole(), level);
	}
	return 0;
}
