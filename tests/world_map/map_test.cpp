// The map, for players at many places on the river.
#include "map_fixture.h"

#include "board/attempt.h"
#include "board/level.h"
#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/scene/list_view.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "game.h"
#include "phone/browser.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/events/rescue.h"
#include "rules/levels/lessons.h"
#include "rules/levels/level_results.h"
#include "runtime/player.h"
#include "runtime/reports.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/scenes.h"
#include "world_map/friends_on_map.h"
#include "world_map/gate_tip.h"
#include "world_map/missing_stars.h"
#include "world_map/pages.h"
#include "world_map/player_boat.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace
{
void tapThroughStory()
{
	for (Button* button : visibleButtons())
		if (button->handler_name == handlerOf("dialogue.next"))
			button->tap();
}

void tapEggs()
{
	for (Button* button : visibleButtons())
		if (button->parent() == gui27_Table.tools[2].node.get())
			return button->tap();
}

bool panelIsOpen()
{
	return gui27_Table.moduleLayer && gui27_Table.moduleLayer->name == "Gui24";
}
}

TEST_F(MapTest, TheListOfMissingStarsLeadsToItsLevels)
{
	standAt(1019);
	enter();
	playQuickly(any_arrival);
	gui02Init();
	playQuickly(1);
	ListView& list = *rootLayer()->member<ListView>("levels");
	list.setOffset(list.maxOffset());
	Node& last_row = *list.cellAt(4)->child(4);
	EXPECT_FALSE(last_row.child(4)->visible);
	last_row.child(2)->member<Button>("button")->tap();
	playQuickly(1);
	EXPECT_TRUE(panelIsOpen());
	EXPECT_EQ(gui27_Table.wayPoint, 1018);
}

TEST_F(MapTest, TheBoatSailsToANewLevelAndOffersIt)
{
	MapRecord new_page = *MapCondition(1001);
	new_page.id = 1021;
	useLevel(new_page);
	for (const int level : {1002, 1016, 1021, 1009})
	{
		SCOPED_TRACE(level);
		standAt(level);
		PGameData.wayPoint = level - 1;
		PGameData.honor = 3;
		PGameData.preHonor = 0;
		enter(true);
		for (double passed = 0; passed < any_arrival && !panelIsOpen(); passed += 0.5)
		{
			playQuickly(0.5);
			tapThroughStory();
		}
		EXPECT_TRUE(panelIsOpen());
		EXPECT_EQ(gui27_Table.wayPoint, level);
		EXPECT_TRUE(gui27_Table.canTouch);
		EXPECT_FALSE(gui27_Table.probeAnimate);
		leave();
	}
}

TEST_F(MapTest, NothingOfAnArrivalOpensOverWhatThePlayerHasOpenedOnTheWay)
{
	for (const bool skipped : {false, true})
	{
		SCOPED_TRACE(skipped);
		standAt(skipped ? 1011 : 1012);
		enter(!skipped);
		if (skipped)
		{
			playQuickly(2);
			standAt(1012);
			JumpNewGateWay();
		}
		while (!skipped && !gui27_Table.moduleLayer1)
			playQuickly(0.1);
		Popup shop;
		shop.open("Gui07.3");
		playQuickly(any_arrival);
		EXPECT_EQ(popups(), Layouts{"Gui07.3"});
		shop.close();
		playQuickly(1);
		EXPECT_EQ(popups(), Layouts{"PlayerB_09"}) << "the story has waited";
		for (int line = 0; line < 2; ++line)
			tapThroughStory();
		playQuickly(1);
		EXPECT_EQ(popups(), Layouts());
		leave();
	}
}

// Otherwise the stars would fly out of the lucky draw's wheel, as if they were its prize.
TEST_F(MapTest, TheStarsOfALevelWaitBehindAGreeting)
{
	standAt(1035);
	g_client.player->mMapMgr.getUnit(1030)->honorPve = 3;
	PGameData.wayPoint = 1030;
	PGameData.honor = 3;
	PGameData.preHonor = 2;
	enter();
	Popup wheel;
	wheel.open("Gui27.69");
	const auto tile = [] { return gui27_Table.gameLayer->member("Gui27.26"); };
	playQuickly(3);
	EXPECT_FALSE(tile());
	EXPECT_TRUE(gui27_Table.canTouch) << "the wheel may lead elsewhere";
	wheel.close();
	playQuickly(1.2);
	EXPECT_TRUE(tile());
}

TEST_F(MapTest, WhileAPrizeFliesATapOpensNoLevelBeforeTheNewOne)
{
	for (const bool new_level : {true, false})
	{
		standAt(1016);
		enter(new_level);
		holdScreensFor(1);
		playQuickly(0.8);
		EXPECT_NE(gui27_Table.canTouch, new_level);
		playQuickly(1);
		EXPECT_TRUE(gui27_Table.canTouch);
		leave();
	}
}

TEST_F(MapTest, FriendsAskForHelpUntilTheirLevelWasStarted)
{
	ENABLE_ROOKIE2 = true;
	g_client.player->mMissionMgr.RescueMissionTrigger(1008, wallSeconds());
	const struct
	{
		const char* who;
		int level, plays;
		bool lesson_seen, is_told;
	} players[] = {{"closed the game on the result of level 8", 1009, 0, false, true},
		{"has played level 9 on another device", 1009, 1, false, false},
		{"had too little energy for it", 1009, 0, true, false}, {"is beyond it", 1010, 0, false, false}};
	for (const auto& player : players)
	{
		SCOPED_TRACE(player.who);
		standAt(player.level);
		g_client.player->mMapMgr.getUnit(1009)->playCountPve = player.plays;
		setSetting(setting_key::panelLessonSeen(1009), player.lesson_seen);
		enter();
		playQuickly(2);
		EXPECT_EQ(popups(), player.is_told ? Layouts{"Gui27.51"} : Layouts());
		leave();
	}
}

TEST_F(MapTest, FriendsAskForNoHelpThatComesTooLate)
{
	ENABLE_ROOKIE2 = true;
	g_client.player->mMissionMgr.RescueMissionTrigger(1008, wallSeconds());
	standAt(1009);
	setWallTime(g_client.player->mMissionMgr.getUnit(first_mission)->dateEnd);
	enter();
	playQuickly(2);
	EXPECT_EQ(popups(), Layouts()) << "came back the next morning";
	leave();
	enter(true);
	playQuickly(any_arrival);
	EXPECT_EQ(popups(), Layouts{"Gui24"}) << "left the result of level 8 open until then";
}

TEST_F(MapTest, AnArrivingBoatLeavesThePanelOfALevelThatStarts)
{
	standAt(1016);
	enter(true);
	while (!gui27_Table.canTouch)
		playQuickly(0.1);
	playQuickly(1.2);
	ASSERT_TRUE(gui27_Table.probeAnimate);
	popUpGateWayView(1005, *gui27_Table.gameLayer);
	startLevelOfPanel();
	playQuickly(0.5);
	EXPECT_FALSE(gui27_Table.probeAnimate);
	EXPECT_TRUE(gui27_Table.moduleLayer) << "a tap on the river would forget the boosters that were paid for";
}

TEST_F(MapTest, TheBoosterThatNakPointsToStaysInLineWithItsNeighbours)
{
	standAt(1030);
	setSetting(setting_key::failuresAt(1030), 3);
	enter();
	playQuickly(any_arrival);
	popUpGateWayView(1030, *gui27_Table.gameLayer);
	playQuickly(2);
	const auto& boosters = gui27_Table.tools;
	ASSERT_NE(boosters[0].node->parent(), gui27_Table.moduleLayer.member("slot_1")) << "it is lifted";
	EXPECT_NEAR(middleOnScreen(*boosters[0].node).y, middleOnScreen(*boosters[1].node).y, 0.5);
}

// Above the last level that is made, the river goes on and the player is told so.
TEST_F(MapTest, TheWinnerOfTheLastLevelIsToldThatTheRiverEnds)
{
	standAt(MAX_MAPID);
	PGameData.wayPoint = MAX_MAPID;
	PGameData.won = true;
	goToNextLevel(MAX_MAPID, false);
	playQuickly(1);
	EXPECT_TRUE(reads(text(42)));
	playQuickly(any_arrival);
	EXPECT_TRUE(gui27_Table.canTouch);
	EXPECT_FALSE(panelIsOpen());
}

TEST_F(MapTest, TheRiversEndLeadsToTheVersionThatGoesOn)
{
	std::string opened;
	browseWith([&opened](const std::string& address) { opened = address; });
	standAt(MAX_MAPID);
	checkUpdateData.maxMapId = MAX_MAPID + 30;
	enter();
	playQuickly(any_arrival);
	for (const std::string& told : {std::string("https://river.example/app"), std::string()})
	{
		checkUpdateData.clientUpdateURL = told;
		press("map.more_levels");
		EXPECT_EQ(opened, told.empty() ? storePageAddress() : told);
	}
	browseWith({});
}

TEST_F(MapTest, NoLevelLooksOutFromUnderTheSignAtTheRiversEnd)
{
	for (const int highest : {MAX_MAPID, MAX_MAPID - 5}) // the sign is the player's own, or another's
	{
		standAt(highest);
		enter();
		playQuickly(any_arrival);
		const Node* sign = nullptr;
		for (const NodePtr& child : pageOf(MAX_MAPID)->children())
			if (const Node* plaque = child->member("plaque"))
				sign = plaque;
		ASSERT_TRUE(sign);
		for (int level = MAX_MAPID + 1; level <= MAX_MAPID + 10; ++level)
			if (const Node* node = levelNode(level); node->visible)
			{
				const Point way = node->positionIn(*sign->parent()) - sign->position;
				EXPECT_FALSE(std::abs(way.x) < 110 && std::abs(way.y) < 60) << level;
			}
		leave();
	}
}

// The third star brings energy and coins along; a free hour brings no energy.
TEST_F(MapTest, OnlyWhatALevelHasBroughtFliesAndOnce)
{
	const auto tile = [] { return gui27_Table.gameLayer->member("Gui27.26"); };
	const auto comeBackWithThreeStars = [this](int level, int before)
	{
		leave();
		PGameData.wayPoint = level;
		PGameData.honor = 3;
		PGameData.preHonor = before;
		enter();
		playQuickly(1.2);
	};
	standAt(1035);
	comeBackWithThreeStars(1030, 2);
	EXPECT_FALSE(tile()) << "the level's record has two";
	comeBackWithThreeStars(first_festival_level, 2);
	EXPECT_FALSE(tile());

	g_client.player->mMapMgr.getUnit(1030)->honorPve = 3;
	GetBasicInfo().unit.Money = 7250;
	keepForLater(Later::stars, Balance::coins, 250);
	comeBackWithThreeStars(1030, 2);
	ASSERT_TRUE(tile());
	EXPECT_TRUE(tile()->member("group_A")->visible);
	EXPECT_TRUE(reads("7,000")) << "no coin has arrived yet";
	playQuickly(any_arrival);
	EXPECT_TRUE(reads("7,250"));
	pushNewGateWayPoint(true);
	playQuickly(1.2);
	EXPECT_FALSE(tile()) << "they have flown";

	addFreeHours(g_client.player->mCooldownMgr.units, 1, wallSeconds());
	comeBackWithThreeStars(1030, 2);
	ASSERT_TRUE(tile());
	EXPECT_FALSE(tile()->member("group_A")->visible);
	EXPECT_TRUE(tile()->member("group_B")->visible);
}

// Whatever the map was doing, none of it reaches the next visit.
TEST_F(MapTest, CanBeLeftAtAnyMoment)
{
	const int with_stars = 1034, with_story = 1021;
	for (const int level : {with_stars, with_story})
		for (double moment = 0; moment < 4; moment += 0.35)
		{
			SCOPED_TRACE(joinedText(level, moment));
			standAt(level);
			g_client.player->mMapMgr.getUnit(level - 1)->honorPve = 3;
			PGameData.wayPoint = level - 1;
			PGameData.honor = 3;
			PGameData.preHonor = 0;
			pveCheckViewTable.newGate = true;
			enter(true);
			playQuickly(moment);
			EXPECT_FALSE(pveCheckViewTable.newGate) << "the next visit would open the level once more";
			leave();
			playQuickly(any_arrival);
			EXPECT_FALSE(gui27_Table.gameLayer);
			EXPECT_FALSE(gRefreshTopBarHandler);
		}
	PGameData.honor = 0;
	enter();
	playQuickly(1);
	EXPECT_TRUE(gui27_Table.canTouch);
	EXPECT_EQ(screenReport()["popups"].dump(), "[]");
	EXPECT_TRUE(canBePressed(*levelNode(1021)->member<Button>("button")));
}

TEST_F(MapTest, ABalanceThatGrewAsTheMapWasLeftHasItsOwnSizeAgain)
{
	const auto size = [] { return gui27_Table.gameLayer->member<Label>("coins")->squash.x; };
	enter();
	playQuickly(1);
	g_client.player->mBasicInfo.unit.Money += 500;
	playQuickly(0.2);
	ASSERT_NE(size(), 1);
	leave();
	enter();
	EXPECT_EQ(size(), 1);
}

TEST_F(MapTest, ASignTellsItsOwnStoryToTheEnd)
{
	constexpr int landing = 2324, pavilion = 2326, pier = 2328;
	standAt(1005);
	enter();
	playQuickly(2);
	press("map.sign");
	OnKeyCodeBack();
	playQuickly(0.05);
	EXPECT_TRUE(says(landing));
	EXPECT_FALSE(says(pavilion) || says(pier));
}

TEST_F(MapTest, OpensWhereItIsAskedTo)
{
	standAt(1100);
	enter();
	const float home = gui27_Table.tableView->offset();
	leave();
	enter(false, 1015);
	EXPECT_LT(gui27_Table.tableView->offset(), home - 3000);
	EXPECT_EQ(gui27_Table.currentIndex, 0);
}

TEST_F(MapTest, ARewardEndsAfterAllItsPlacesWhateverTheyHold)
{
	enter();
	int ended = 0;
	const double begun = gameTime();
	double took = 0;
	jumpanimation({160, 240}, 1, 1, {0, 0, 0, 110000009, 0, 0, 110000001},
		[&]
		{
			++ended;
			took = gameTime() - begun;
		});
	playQuickly(5);
	EXPECT_EQ(ended, 1);
	EXPECT_NEAR(took, 0.7 + 6 * 0.2, 0.05);
}

TEST_F(MapTest, TheGateTakesTheGoldThatItsButtonNames)
{
	standAt(1080);
	enter();
	playQuickly(2);
	showTimeChannelTipView(GateTip::countdown);
	playQuickly(0.5);
	GetBasicInfo().unit.Gold = 19;
	g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_EVENT_TIMEUP_UNLOCK, COOLDOWN_SEC, 3600);
	press("gate.other_ways");
	EXPECT_TRUE(reads("20"));
	press("gate.pay");
	EXPECT_TRUE(reads(text(1337)));
	EXPECT_FALSE(reads(text(1315)));
	playQuickly(0.5);
	press("currency_store.close");
	playQuickly(0.5);
	GetBasicInfo().unit.Gold = 25;
	press("gate.pay");
	EXPECT_EQ(GetBasicInfo().unit.Gold, 5);
	EXPECT_EQ(getFirstMaxMapID(), 1081);
	EXPECT_FALSE(gui27_Table.channelTipView);
}

TEST_F(MapTest, ARefusedStartSaysWhatIsMissingAndNothingOverIt)
{
	g_client.GoToGame();
	standAt(1020);
	enter();
	playQuickly(2);
	popUpGateWayView(1019, *gui27_Table.gameLayer);
	playQuickly(1.5);
	BasicRecord& basic = GetBasicInfo().unit;
	basic.Gold = basic.Money = 0;
	GetBasicInfo().addStamina(3 - basic.Stamina, wallSeconds());
	const std::string no_energy = text(2180) + "16:00 " + text(10); // two points of eight minutes
	for (const auto& [slot, reason] : {std::pair{-1, no_energy}, {1, text(1388)}, {0, text(1337)}})
	{
		if (slot >= 0)
			gui27_Table.tools.at(static_cast<std::size_t>(slot)).choose = true;
		press("level_panel.play");
		EXPECT_TRUE(reads(reason)) << screenReport()["texts"];
		EXPECT_FALSE(reads(text(1315)));
		playQuickly(0.5);
		press(slot < 0 ? "energy.close" : "currency_store.close");
		playQuickly(0.5);
	}
}

TEST_F(MapTest, WhoBacksOutOfTheEggsPaysForNone)
{
	standAt(1020);
	enter();
	playQuickly(2);
	popUpGateWayView(1020, *gui27_Table.gameLayer);
	playQuickly(1.5);
	tapEggs();
	EXPECT_EQ(gui27_Table.eggCount, 1);
	OnKeyCodeBack();
	EXPECT_EQ(gui27_Table.eggCount, 0);
	EXPECT_FALSE(gui27_Table.tools[2].choose);
	EXPECT_TRUE(panelIsOpen());
}

TEST_F(MapTest, TheNoticeOfAWrongClockWaitsForTheMap)
{
	startLevel(1001);
	playQuickly(5);
	compareClocks(wallSeconds() + 3601);
	EXPECT_FALSE(SceneTable.TimeErrorTip);
	enter();
	playQuickly(2);
	EXPECT_TRUE(SceneTable.TimeErrorTip);
	compareClocks(wallSeconds() + 3600);
	EXPECT_FALSE(SceneTable.TimeErrorTip);
	compareClocks(std::numeric_limits<std::int64_t>::min());
	EXPECT_TRUE(SceneTable.TimeErrorTip);
	g_client.DisconnectServer();
	enter();
	playQuickly(2);
	EXPECT_FALSE(SceneTable.TimeErrorTip) << "nobody is left to ask";
}

TEST_F(MapTest, TheBoatShowsANewFaceAtOnce)
{
	enter();
	playQuickly(2);
	for (const int face : {2, 5})
	{
		g_client.player->mPlayerBase.sendSetFaceImage(face);
		EXPECT_EQ(PreLoadingGlobalResource.layouts["Gui16.2"].front()->member<Sprite>("face")->frame(),
			getSysytemAvatarSpriteFrameWithIndex(face));
	}
}

TEST_F(MapTest, NoTapGetsPastTheQuestionWhetherToSignOut)
{
	ASSERT_TRUE(pressable("login.play_as_guest"));
	setSetting("loginInFacebook", true);
	ShowLoginWexin(4);
	playQuickly(0.5);
	EXPECT_FALSE(pressable("login.play_as_guest"));
	press("account.stay");
	EXPECT_TRUE(pressable("login.play_as_guest"));
}
