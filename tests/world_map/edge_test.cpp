// The buttons around the map, their bubbles, and the ladder of stars.
#include "map_fixture.h"

#include "core/log.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/settings.h"
#include "rules/cooldown_ids.h"
#include "runtime/screens/events.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "world_map/places.h"

namespace
{
constexpr int day = 86400;

std::vector<std::string> heard;

void listen()
{
	heard.clear();
	setDebugLines(true);
	setLogListener([](const std::string& line) { heard.push_back(line); });
}

auto timesLogged(const std::string& words)
{
	return std::ranges::count_if(
		heard, [&words](const std::string& line) { return line.find(words) != std::string::npos; });
}

struct MapEdgeTest : MapTest
{
	~MapEdgeTest() override { setDebugLines(false); }

	void arriveAt(int level)
	{
		standAt(level);
		enter();
		playQuickly(any_arrival);
	}
};

void setStamina(int stamina)
{
	GetBasicInfo().unit.Stamina = stamina;
	GetBasicInfo().unit.StaminaUpTime = wallSeconds();
}

// The names of all that has a bubble now.
std::string bubbleAt()
{
	refrshAllTips();
	std::string names;
	for (const char* name : {"rescue", "mail", "vip_badge", "star_counter", "sign_in"})
		for (const NodePtr& child : gui27_Table.gameLayer->member(name)->children())
			names += child->name == "Hint007" ? name : "";
	return names;
}

void tap(Point at)
{
	touchBegan(0, at);
	touchEnded(0, at);
	playQuickly(1);
}

void tapRung(int rung) // from 1
{
	for (Button* button : visibleButtons())
		if (button->handler_name == handlerOf("star_ladder.rung") && button->tag == rung)
			return tap(button->positionIn(*gui27_Table.gameLayer));
	FAIL() << "out of sight: " << rung;
}

bool isOpen(const char* layout)
{
	return screenReport()["popups"] == nlohmann::json::array({layout});
}
}

TEST_F(MapEdgeTest, ButtonsCloseUpButNotUnderTheFinger)
{
	arriveAt(1005);
	const Point third_place = mapButton(MapButton::gifts)->position;
	showMapButton(MapButton::vip);
	playQuickly(1);
	EXPECT_EQ(mapButton(MapButton::vip)->position, third_place);
	EXPECT_LT(mapButton(MapButton::gifts)->position.y, third_place.y - 50);
	showMapButton(MapButton::vip, false);
	playQuickly(1);
	EXPECT_LT(mapButton(MapButton::gifts)->position.y, third_place.y - 50);
	press("map.energy", 1);
	EXPECT_EQ(mapButton(MapButton::gifts)->position, third_place);
}

TEST_F(MapEdgeTest, TheRescuesBubbleLeavesTheBoatInSight)
{
	arriveAt(1023);
	showMapButton(MapButton::rescue);
	playQuickly(1);
	const Node& map = *gui27_Table.gameLayer;
	const Node& boat = *PreLoadingGlobalResource.layouts["Gui16.2"].front();
	EXPECT_GT(mapButton(MapButton::rescue)->positionIn(map).y, boat.positionIn(map).y + 60);
}

TEST_F(MapEdgeTest, OneBubbleAtATimeUntilItIsFollowedAndAgainTomorrow)
{
	arriveAt(1019);
	showMapButton(MapButton::rescue);
	gui27_Table.missionTip = RescueTip::reward_waits;
	g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_EVENT_BUY_VIP2, COOLDOWN_INFI);
	setStamina(5);
	EXPECT_EQ(bubbleAt(), "") << "a player with energy is not sent to fetch a reward";

	setStamina(4);
	const std::pair<const char*, const char*> in_order[] = {{"vip_badge", "IsVIPTipbefore"},
		{"rescue", "IsMissionTipbefore2"}, {"star_counter", "IsStarsTipbefore"},
		{"sign_in", "IsDailyMaskTipbefore"}};
	bubbleWasFollowed("IsStarsTipbefore"); // counts only after its bubble has shown
	for (const auto& [button, day_key] : in_order)
	{
		EXPECT_EQ(bubbleAt(), button);
		EXPECT_EQ(bubbleAt(), button) << "it comes back";
		bubbleWasFollowed(day_key);
	}
	EXPECT_EQ(bubbleAt(), "");

	setWallTime(wallTime() + day);
	setStamina(4);
	EXPECT_EQ(bubbleAt(), "vip_badge");
	g_client.player->mCooldownMgr.units.erase(COOL_EVENT_BUY_VIP2);
	EXPECT_EQ(bubbleAt(), "rescue") << "the membership has ended, and with it the reward";
	gui27_Table.missionTip = RescueTip::friend_waits;
	setStamina(30);
	EXPECT_EQ(bubbleAt(), "rescue") << "an animal in need does not wait for a tired player";
}

TEST_F(MapEdgeTest, TheRescueAnnouncesARewardOnlyWhereOneCanBeHad)
{
	arriveAt(1009);
	setSetting("isPropBuy1009", true);
	missionMgr& missions = g_client.player->mMissionMgr;
	missions.RescueMissionTrigger(1008, wallSeconds());
	checkMissionBtnIsShow();
	EXPECT_EQ(bubbleAt(), "rescue");
	setWallTime(wallTime() + 30 * day);
	checkMissionBtnIsShow();
	EXPECT_EQ(bubbleAt(), "") << "seven prices wait there";
	missions.getUnit(first_mission)->isDone = MISSION_DONE;
	checkMissionBtnIsShow();
	EXPECT_EQ(bubbleAt(), "rescue");
}

TEST_F(MapEdgeTest, NewMailIsPointedAtForTwoSeconds)
{
	arriveAt(1019);
	g_client.player->mMailMgr.units[1] = {.UID = 1, .type = 1, .send_time = wallSeconds()};
	EXPECT_EQ(bubbleAt(), "mail");
	playQuickly(2.1);
	EXPECT_FALSE(reads(text(3309)));
	setSetting("IsMailTipbefore", 1);
	EXPECT_EQ(bubbleAt(), "");
}

TEST_F(MapEdgeTest, AFingerPointsAtTheFirstGiftUntilItsButtonIsPressed)
{
	arriveAt(1006);
	ASSERT_TRUE(gui27_Table.pnlArrow);
	press("map.reward_centre");
	EXPECT_FALSE(gui27_Table.pnlArrow);
}

TEST_F(MapEdgeTest, EachVisitAsksForANoticeInTheEveningOfTheThirdDay)
{
	setWallTime(wallSeconds() / day * day + 10 * 3600);
	listen();
	enter();
	EXPECT_EQ(timesLogged(std::to_string(14 * 3600 + 2 * day + 68880)), 1);
}

TEST_F(MapEdgeTest, AWaitingStarRewardShowsNoAdToWhoHasPaid)
{
	arriveAt(1050);
	listen();
	for (const bool has_paid : {false, true})
	{
		if (has_paid)
			g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_EVENT_NOADS, COOLDOWN_INFI);
		press("map.star_rewards", 2);
		press("star_rewards.close");
		EXPECT_EQ(timesLogged("advertisement"), 1);
	}
}

TEST_F(MapEdgeTest, TheRungInFocusLeadsToItsHighestLevelThatLacksAStar)
{
	arriveAt(1045);
	for (const int level : {1044, 1045})
		g_client.player->mMapMgr.getUnit(level)->honorPve = 3;
	GetBasicInfo().unit.StarRewardCount = 17;
	press("map.star_rewards");
	tapRung(2);
	tapRung(4);
	ASSERT_TRUE(isOpen("Gui27.72"));
	tapRung(3);
	EXPECT_TRUE(isOpen("Gui24"));
	EXPECT_EQ(gui27_Table.wayPoint, 1043);
	const float above_edge = heightInMap(1043) - gui27_Table.tableView->offset();
	EXPECT_NEAR(above_edge, 240, 140) << "the level is in sight, clear of the buttons above and below";
}

TEST_F(MapEdgeTest, ARungOpensAfterItsFirstLevelAndTheSidesCloseTheLadder)
{
	arriveAt(1016);
	GetBasicInfo().unit.StarRewardCount = 17;
	press("map.star_rewards");
	tapRung(2);
	ASSERT_TRUE(isOpen("Gui27.72"));
	tap({59, 200});
	EXPECT_TRUE(screenReport()["popups"].empty());
}

TEST_F(MapEdgeTest, TheLastRungCountsAllItsLevelsAlsoWithMoreRewardsClaimedThanThereAre)
{
	GetBasicInfo().unit.StarRewardCount = 40;
	arriveAt(MAX_MAPID);
	EXPECT_TRUE(reads("738/1110"));
	press("map.star_rewards");
	EXPECT_TRUE(reads("346-370"));
	EXPECT_TRUE(reads("48/75"));
	tap({160, 410});
	EXPECT_TRUE(screenReport()["popups"].empty()) << "the sky above the last rung closes the ladder";
	playQuickly(1);
	press("map.star_rewards");
	tapRung(24);
	EXPECT_EQ(gui27_Table.wayPoint, MAX_MAPID);
}
