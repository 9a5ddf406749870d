// What the equipment screen shows of the server's answers, and how the line-up's strength follows them.
#include "game_fixture.h"
#include "own_server.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/card_data.h"
#include "player/progress/item_data.h"
#include "rules/calendar.h"
#include "rules/cards/equipment.h"
#include "runtime/screens/cards.h"
#include "runtime/text/formats.h"
#include "server/game_server.h"

namespace
{
constexpr int text_new = 2761;

struct EquipmentTest : WholeGameTest
{
	EquipmentTest()
	{
		startAndLogIn();
		showEquipment();
		playQuickly(1);
		if (isOpen("Gui08.4"))
			press("equipment_help.close");
	}

	static void press(std::string_view name, double then_wait = 1) { ::press(name, then_wait); }

	// One item of each series. Their ids count from 1, in the order of the series.
	static void holdAllAt(std::int64_t level)
	{
		ownServer()->changeLastPlayer(
			[level](PlayerData& data)
			{
				data.basic.Money = data.basic.Gold = 10'000;
				for (std::int64_t item = 1; const std::int64_t series : ItemSeriesIDs)
				{
					data.equipment[item] = {item, series * 10000 + level};
					++item;
				}
			});
		playQuickly(1);
	}

	static void openBox()
	{
		press("equipment.draw_with_box");
		press("equipment_draw.confirm", 3);
	}

	static armyMgr& lineUp() { return g_client.player->mArmyMgr; }
};
}

TEST_F(EquipmentTest, ADrawShowsWhatItHasBrought)
{
	openBox();
	const CommonItemData first = *getCommonItemDataWithUId(1);
	EXPECT_TRUE(says(2766) && reads(first.Name));
	press("equipment_draw.keep");
	EXPECT_TRUE(says(text_new));
	press("equipment.item");
	press("equipment_item.close");
	EXPECT_FALSE(says(text_new)) << "it has been looked at";

	holdAllAt(4);
	openBox();
	EXPECT_TRUE(says(2767) && reads("Lv.5"));
	press("equipment_draw.keep");

	holdAllAt(ItemMaxLevel);
	openBox();
	const std::int64_t gain = GetBasicInfo().unit.Money - 10'000;
	EXPECT_TRUE(says(2768) && gain > 0 && reads("+" + getCommaNumberString(gain))) << gain;
}

TEST_F(EquipmentTest, EachFilterKeepsItsOwn)
{
	const auto choose = [](std::size_t filter)
	{
		press("equipment.filters");
		const Point middle = middleOnScreen(*allPressable("equipment_filters.choose").at(filter - 1));
		touchBegan(0, middle);
		touchEnded(0, middle);
		playQuickly(1);
	};
	choose(3);
	EXPECT_TRUE(reads(text(1288) + text(1281)));

	holdAllAt(1);
	const std::vector<std::vector<std::int64_t>> kept = {{1, 4, 7, 10, 13}, {2, 5, 8, 11, 14},
		{3, 6, 9, 12, 15}, {13, 14, 15}, {10, 11, 12}, {7, 8, 9}, {4, 5, 6}, {1, 2, 3}};
	for (std::size_t filter = 2; filter <= 9; ++filter)
	{
		choose(filter);
		std::vector<std::int64_t> shown;
		for (const auto& [item, record] : GetItemMgr().units)
			if (reads(getCommonItemDataWithUId(item)->Name))
				shown.push_back(item);
		EXPECT_EQ(shown, kept[filter - 2]) << filter;
	}
}

// A new item stands first until its mark is gone and the grid is sorted again.
TEST_F(EquipmentTest, ThePanelStaysWithItsItemWhenTheGridIsSortedAnew)
{
	GetItemMgr().newItemUIds.insert(1);
	holdAllAt(1);
	press("equipment.item");
	press("equipment_item.upgrade");
	press("equipment_upgrade.confirm", 2);
	press("equipment_item.put_on", 3);
	EXPECT_EQ(lineUp().pets(), (ItemsWorn{1, 0, 0}));
	EXPECT_EQ(GetItemMgr().getUnit(1)->Level(), 2);
}

TEST_F(EquipmentTest, TheStrengthCountsASuitOnceAndOnlyWhileItIsWorn)
{
	holdAllAt(1);
	// As the answer has left it, before the screen counts everything anew.
	std::int64_t strength = 0;
	const auto note = [&strength](const auto&) { strength = lineUp().totalCP(); };
	Lifetime test;
	equipItemCallback.set(test, note);
	levelUpItemCallback.set(test, note);
	setArmyCallback.set(test, note);
	const auto expect = [&strength](std::int64_t wanted, const char* why)
	{
		playQuickly(1);
		EXPECT_EQ(strength, wanted) << why;
		EXPECT_TRUE(reads(std::to_string(wanted))) << why;
	};

	lineUp().sendEquipItemRequest(true, 7);
	expect(200 + 30 + 15 + 50, "the bow gives the elephant a third stat");
	lineUp().sendEquipItemRequest(true, 8);
	expect(295 + 50 + 20, "armour");
	lineUp().sendEquipItemRequest(true, 9);
	expect(365 + 20 + 15 + 50, "the ring, and the suit");
	GetItemMgr().sendItemLevelUpRequest(9);
	expect(450 + 5 + 4, "the suit stays at its lowest level");
	lineUp().sendEquipItemRequest(false, 8);
	expect(459 - 70 - 50, "the suit goes with its piece");

	ownServer()->changeLastPlayer([](PlayerData& data) { data.cards[2] = {2, CardIDs[1]}; });
	playQuickly(1);
	lineUp().sendSetArmyRequest(2);
	expect(339 - 160 + 254 - 50, "the tiger gets no third stat from the bow");
}
