// The festival and the lucky draw when things go wrong: damaged settings, answers that come late or twice.
#include "world_map/map_fixture.h"

#include "engine/settings.h"
#include "phone/sharing.h"
#include "player/time_windows.h"
#include "rules/calendar.h"
#include "rules/event_draws.h"
#include "runtime/screens/account.h"
#include "runtime/screens/events.h"
#include "runtime/screens/level.h"
#include "runtime/sharing.h"

struct DrawnPrizesScreenTest : MapTest
{
	DrawnPrizesScreenTest()
	{
		setWallTime(static_cast<double>(localTime(2026, 3, 10, 12)));
		standAt(1011);
		enter();
		playQuickly(any_arrival);
	}
	~DrawnPrizesScreenTest() override
	{
		answerShares(ShareAnswer::shared);
		LIMIT_ACTIVITY_MAP = {};
	}

	static void announce(int event)
	{
		const Value window =
			Value::Record{{"startTime", Value::Record{{"day", 6}}}, {"endTime", Value::Record{{"day", 18}}}};
		const Value entry = Value::Record{
			{"checkVersionStr", Value::Record{{"lowest", 0}}}, {"openTime", Value::List(1, window)}};
		LIMIT_ACTIVITY_MAP = Value::Record{{std::to_string(event), entry}};
	}

	static void openFestivalWith(int first, int second, int third)
	{
		announce(SPRING_FESTIVAL_ACTIVITY);
		actMgr& activities = g_client.player->mActMgr;
		activities.resetSFData();
		activities.units[last_festival_level] = {.mapId = last_festival_level, .record = 1};
		setSetting("SFReward1", first);
		setSetting("SFReward2", second);
		setSetting("SFReward3", third);
		showSpringFestivalUI(nullptr, true);
		playQuickly(2);
	}

	static std::int64_t gold() { return g_client.player->mBasicInfo.unit.Gold; }
};

TEST_F(DrawnPrizesScreenTest, AShareThatIsAnsweredAfterTheMapHasGoneStillPaysOnce)
{
	openFestivalWith(1, 4, 8);
	const std::int64_t before = gold();
	answerShares(ShareAnswer::never);
	press("XCMenue276831");
	startLevel(1001);
	playQuickly(2);
	ASSERT_FALSE(gui27_Table.gameLayer);
	for (int answer = 0; answer < 2; ++answer)
	{
		ActiveShareCallback(share_succeeded);
		playQuickly(1);
		EXPECT_EQ(gold(), before + 25);
	}
}

TEST_F(DrawnPrizesScreenTest, TheFestivalPaysNothingForAChainOfYesterday)
{
	openFestivalWith(1, 4, 8);
	const std::int64_t before = gold();
	answerShares(ShareAnswer::never);
	press("XCMenue276831");
	setWallTime(wallTime() + 86400);
	ActiveShareCallback(share_succeeded);
	playQuickly(2);
	EXPECT_EQ(gold(), before);
	EXPECT_FALSE(pressable("XCMenue276831"));
}

TEST_F(DrawnPrizesScreenTest, DamagedSettingsAreDrawnAnew)
{
	openFestivalWith(4, 99, -1);
	EXPECT_TRUE(
		isFairDraw({settingNumber("SFReward1"), settingNumber("SFReward2"), settingNumber("SFReward3")}));
	press("XCMenue276832");
	press("XCmenu27_705");

	announce(LIMIT_ACTIVITY_DRAWGIFT);
	setSetting("savedType", 9);
	showDrawGiftUI(nullptr);
	playQuickly(1);
	press("XCMenue0932", 8);
	EXPECT_TRUE(luckyPrize(settingNumber("savedType")));
}

TEST_F(DrawnPrizesScreenTest, AWheelThatWentWithTheMapTurnsAgainToItsPrize)
{
	announce(LIMIT_ACTIVITY_DRAWGIFT);
	setSetting("savedType", 1);
	showDrawGiftUI(gui27_Table.gameLayer.get());
	playQuickly(1);
	press("XCMenue0932", 3);
	startLevel(1001);
	playQuickly(8);
	enter();
	playQuickly(any_arrival);
	press("XCMenue0932", 8);
	EXPECT_TRUE(isShown("ทอง"));
	EXPECT_EQ(settingNumber("savedType"), 1);
}
