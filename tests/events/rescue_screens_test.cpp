// The rescue's list, its guide, its button and the markers on the river, without a network.
#include "shop/shop_fixture.h"

#include "runtime/screens/events.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "world_map/markers.h"
#include "world_map/places.h"

struct RescueTest : ShopTest
{
	// The rescue began on the 2nd. It is ten in the evening of its day `day`.
	static void beOnDay(int day, const std::vector<std::int64_t>& states = {})
	{
		missionMgr& missions = g_client.player->mMissionMgr;
		missions.units.clear();
		missions.RescueMissionTrigger(1008, localTime(2026, 3, 2, 9));
		for (std::size_t i = 0; i < states.size(); ++i)
			missions.getUnit(missionOfDay(static_cast<int>(i) + 1))->isDone = states[i];
		setWallTime(localTime(2026, 3, 1 + day, 22));
	}
};

TEST_F(RescueTest, ARowDependsOnTheRowsAboveIt)
{
	struct Case
	{
		const char* what;
		int day;
		std::vector<std::int64_t> states;
		std::vector<std::string> shown;
		int first_untold; // a task's text
		std::size_t claims, restarts;
	};
	const std::string two_hours = "2:00:00" + text(114);
	const Case cases[] = {
		{"today is open", 1, {}, {text(390)}, 391, 0, 0},
		{"today is done", 1, {1}, {text(391), two_hours}, 392, 1, 0},
		{"tomorrow is done ahead", 1, {2, 1}, {two_hours, text(392), text(115)}, 393, 0, 0},
		{"two days were missed", 3, {0, -1}, {text(390), "90", text(391), "120", text(392)}, 393, 0, 1},
		{"a reward never lapses", 4, {1, 2, 1}, {text(393)}, 394, 2, 0},
	};
	for (const Case& each : cases)
	{
		SCOPED_TRACE(each.what);
		beOnDay(each.day, each.states);
		gui20Init();
		playQuickly(0.6);
		for (const std::string& words : each.shown)
			EXPECT_TRUE(reads(words)) << words;
		EXPECT_FALSE(reads(text(each.first_untold)));
		EXPECT_EQ(allPressable("rescue.take").size(), each.claims);
		EXPECT_EQ(allPressable("rescue.restart").size(), each.restarts);
		press("rescue.close");
	}
}

TEST_F(RescueTest, ADayThatDoesNotEndAtMidnightTellsItsTimeLeft)
{
	beOnDay(3);
	openSecondChance(*g_client.player->mMissionMgr.getUnit(missionOfDay(2)), wallSeconds());
	gui20Init();
	playQuickly(0.6);
	EXPECT_TRUE(reads(text(1393) + "24:00:00"));
	EXPECT_FALSE(reads(text(1393) + "2:00:00")) << "today ends at midnight, and says so";
}

TEST_F(RescueTest, TheMapGoesOnOnceHoweverEarlyTheListIsClosed)
{
	int went_on = 0;
	const auto open = [&went_on] { gui20Init([&went_on] { ++went_on; }); };
	open();
	EXPECT_EQ(went_on, 1) << "at once, without a chain";

	beOnDay(1, {1});
	for (const double seconds : {0.1, 1.0, 3.0}) // before, during and after the cheer
	{
		went_on = 0;
		open();
		playQuickly(seconds);
		EXPECT_EQ(went_on, 0);
		pressBackKey();
		playQuickly(3);
		EXPECT_EQ(went_on, 1) << seconds;
		EXPECT_EQ(popups(), Layouts());
	}

	open();
	leaveMap();
	enterMap();
	gui20Init();
	playQuickly(1);
	press("rescue.close");
	EXPECT_EQ(went_on, 1) << "not for a map that has gone";
}

TEST_F(RescueTest, TheButtonStaysUntilTheLastRewardAndCountsTodayDown)
{
	struct Case
	{
		std::vector<std::int64_t> states;
		bool shown, counts;
		RescueTip tip;
	};
	EXPECT_FALSE(gui27_Table.missionNode->visible);
	for (const Case& each : {Case{{2, 2, 1}, true, false, RescueTip::reward_waits},
			 Case{{2, 0}, true, true, RescueTip::friend_waits}, Case{{0, 2}, true, false, RescueTip::none},
			 Case{{2, 2, 2, 2, 2, 2, 2}, false, false, RescueTip::none}})
	{
		beOnDay(2, each.states);
		checkMissionBtnIsShow();
		EXPECT_EQ(gui27_Table.missionNode->visible, each.shown);
		EXPECT_EQ(reads("02:00:00"), each.counts);
		EXPECT_EQ(gui27_Table.missionTip, each.tip);
	}
}

TEST_F(RescueTest, TheButtonOutlivesAGuideThatTheMapLeavesBehind)
{
	beOnDay(1);
	const Node* place = gui27_Table.missionNode->parent();
	ASSERT_TRUE(showRescueGuider([] { ADD_FAILURE() << "the guide was never finished"; }));
	leaveMap();
	enterMap();
	ASSERT_TRUE(gui27_Table.missionNode);
	EXPECT_EQ(gui27_Table.missionNode->parent(), place);
	press("map.rescue");
	EXPECT_EQ(popups(), Layouts{"Gui20"}) << "without the story";
}

TEST_F(RescueTest, NoFriendCallsInVainAlsoWhileTheMapStaysOpen)
{
	const auto calls = []
	{
		playQuickly(2);
		return says(3772);
	};
	EXPECT_TRUE(calls()) << "before the rescue has begun";
	beOnDay(1);
	EXPECT_TRUE(calls());
	beOnDay(9);
	EXPECT_FALSE(calls()) << "the week is over";
	MissionRecord& day = *g_client.player->mMissionMgr.getUnit(first_mission);
	beginSecondChance(day, wallSeconds());
	EXPECT_FALSE(calls()) << "the second chance still waits";
	setWallTime(day.dateStart);
	EXPECT_TRUE(calls());
}

TEST_F(RescueTest, OnlyTheNextStormAndTheNextFriendAreMarked)
{
	const auto markedPages = [](int reached, void (*mark)(Node&))
	{
		gui27_Table.currentUnit = reached;
		getShowStormMapId(reached);
		std::vector<int> marked;
		for (int index = 0; index < map_pages; ++index)
		{
			const NodePtr page = makeNode();
			page->tag = index;
			mark(*page);
			marked.insert(marked.end(), page->children().size(), index);
		}
		return marked;
	};
	using Pages = std::vector<int>;
	EXPECT_EQ(markedPages(1008, showMissionNode), Pages{0});
	EXPECT_EQ(markedPages(1010, showMissionNode), Pages()) << "the rescue begins at level 8 or never";
	beOnDay(1);
	EXPECT_EQ(markedPages(1009, showMissionNode), Pages{0});
	EXPECT_EQ(markedPages(1010, showMissionNode), Pages{1});
	EXPECT_EQ(markedPages(1060, showMissionNode), Pages());
	EXPECT_EQ(markedPages(1100, showStormNode), Pages{4});
	EXPECT_EQ(markedPages(1101, showStormNode), Pages{6});
	EXPECT_EQ(markedPages(1359, showStormNode), Pages());
}
