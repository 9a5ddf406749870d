// The server's side of heroes and equipment: what it refuses, the odds of a draw, and players stored earlier.
#include "rules/cards/equipment.h"
#include "rules/cards/repository.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/cards.h"

#include <gtest/gtest.h>

namespace
{
struct HeroesAtServerTest : testing::Test
{
	HeroesAtServerTest() { loadRepository(); }
	HeroBooks books() { return {me.basic, me.cards, me.army, me.equipment, me.cooldowns}; }

	PlayerData me = newPlayerData(1, 0, 0);
};
}

TEST_F(HeroesAtServerTest, ARefusalChangesNothing)
{
	const std::int64_t card = me.army.card;
	me.basic.Money = 399;
	me.basic.Gold = 7;
	me.equipment = {{1, {1, 511010001}}, {2, {2, 541010001}}, {3, {3, 512010010}}};
	lastingRecord(me.cooldowns, composedCooldown(COOL_CARD_LEVELS, 1)).Flag1 = CardMaxLevel;
	lastingRecord(me.cooldowns, COOL_ITEM_DRAWS); // no box is left
	const auto message = [](std::string_view name, Value::List values)
	{
		values.insert(values.begin(), cGetMessageCode(name));
		return operationOfHeroMessage(values).value();
	};
	const auto ofItems = [](std::string_view name, int argument)
	{ return Operation{static_cast<int>(SYS_ITEM), cGetMessageCode(name), {Value(argument)}}; };
	const struct
	{
		const char* what;
		Operation operation;
		int error;
	} cases[] = {
		{"somebody else's card", message("C_W_CARD_HPMAX_LEVEL_UP", {card + 1, 1, 1}), ERROR_INDEX},
		{"another card's slot", message("C_W_CARD_HPMAX_LEVEL_UP", {card, 2, 1}), ERROR_INDEX},
		{"no such currency", message("C_W_CARD_HPMAX_LEVEL_UP", {card, 1, 3}), ERROR_INDEX},
		{"a coin short", message("C_W_CARD_HPMAX_LEVEL_UP", {card, 1, 1}), NOT_ENOUGH_MONEY},
		{"a gold short", message("C_W_CARD_HPMAX_LEVEL_UP", {card, 1, 2}), NOT_ENOUGH_GOLD},
		{"beyond the last level", message("C_W_CARD_STUNT_LEVEL_UP", {card, 1, 1}), ERROR_SOLD_OUT},
		{"a hero too dear", message("C_W_CARD_GET", {Value(2)}), NOT_ENOUGH_GOLD},
		{"a leader not owned", message("C_W_SET_CARD", {Value(card + 1)}), ERROR_INDEX},
		{"wearing what is not held", message("C_W_EQUIP_ITEM", {1, 4}), ERROR_INDEX},
		{"taking off what is not worn", message("C_W_EQUIP_ITEM", {0, 1}), ERROR_INDEX},
		{"a draw for coins", ofItems("get", plain_draw), NOT_ENOUGH_MONEY},
		{"a draw for gold", ofItems("get", gold_draw), NOT_ENOUGH_GOLD},
		{"no such draw", ofItems("get", 3), ERROR_INDEX},
		{"a plain item's level", ofItems("levelUp", 1), NOT_ENOUGH_MONEY},
		{"a fine item's level", ofItems("levelUp", 2), NOT_ENOUGH_GOLD},
		{"an item at its last level", ofItems("levelUp", 3), ERROR_SOLD_OUT},
		{"an item not held", ofItems("levelUp", 4), ERROR_INDEX},
	};
	const Value before = me.stored();
	for (const auto& [what, operation, error] : cases)
	{
		EXPECT_EQ(carryOut(operation, me).error, error) << what;
		EXPECT_TRUE(me.stored() == before) << what;
	}
}

TEST_F(HeroesAtServerTest, DrawsKeepTheirOddsAndNeverPayForThemselves)
{
	constexpr std::int64_t plenty = 100'000'000;
	for (const auto& [kind, odds] : {std::pair{plain_draw, plain_odds}, {gold_draw, gold_odds}})
	{
		me.basic.Money = me.basic.Gold = plenty;
		std::map<std::int64_t, int> drawn;
		for (int roll = 1; roll <= draw_rolls; ++roll)
		{
			ASSERT_EQ(drawItem(books(), kind, roll), 0);
			++drawn[seriesOf(me.equipment.at(drawsOf(me.cooldowns).item).DataId)];
		}
		for (const std::int64_t series : ItemSeriesIDs)
		{
			const auto quality =
				static_cast<std::size_t>(GetData("Item", series * 10000 + 1)["Quality"].whole());
			EXPECT_EQ(drawn[series], odds.at(quality - 1)) << series;
		}
	}
	EXPECT_EQ(me.equipment.size(), ItemSeriesIDs.size());

	me.basic.Money = plenty;
	for (auto& [id, item] : me.equipment)
		while (item.Level() < ItemMaxLevel)
			ASSERT_EQ(raiseItem(books(), id), 0) << item.DataId;
	const std::int64_t coins = me.basic.Money;
	for (int roll = 1; roll <= draw_rolls; ++roll)
		drawItem(books(), plain_draw, roll);
	EXPECT_EQ(drawsOf(me.cooldowns).result, DrawResult::coins);
	EXPECT_LT(me.basic.Money, coins);
}

TEST_F(HeroesAtServerTest, APlayerStoredBeforeThereWasEquipmentIsRead)
{
	Value stored = me.stored();
	stored.asRecord().erase("equipment");
	EXPECT_TRUE(PlayerData::read(stored));
	stored.asRecord()["equipment"] = "damaged";
	EXPECT_FALSE(PlayerData::read(stored));
}
