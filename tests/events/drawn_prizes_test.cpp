// The festival on its own levels and the wheel on each of its prizes; and both when things go wrong: damaged
// settings, answers that come late or twice.
#include "world_map/map_fixture.h"

#include "board/attempt.h"
#include "board/swap.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "phone/sharing.h"
#include "player/news/time_windows.h"
#include "rules/calendar.h"
#include "rules/events/event_draws.h"
#include "runtime/screens/account.h"
#include "runtime/screens/events.h"
#include "runtime/screens/level.h"
#include "runtime/text/texts.h"
#include "runtime/ui/sharing.h"

#include <cmath>
#include <numbers>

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
		setScreen(usual.width, usual.height);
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

	const Screen usual = screen();

	static std::int64_t gold() { return g_client.player->mBasicInfo.unit.Gold; }

	// From the festival's screen to the result, by the game's hints and with all the moves that those need.
	static void win(std::string_view stage_button)
	{
		constexpr int most_seconds = 900;
		press(stage_button, 8);
		ASSERT_TRUE(PGameData.combat) << stage_button;
		PGameData.gateStep = 99;
		for (int second = 0; second < most_seconds && !PGameData.PassCondition; ++second)
		{
			if (const auto move = bestMove(); move && boardReport()["busy"] == false)
				exchangePieces(*PGameData.combat, {move->row, move->column}, {move->to_row, move->to_column});
			playQuickly(1);
		}
		PGameData.gateStep = PGameData.combat->step; // the spare moves would make long fireworks
		for (int second = 0; second < most_seconds && !pressable("result.next"); ++second)
			playQuickly(1);
	}
};

TEST_F(DrawnPrizesScreenTest, TheThreeStagesLeadFromTheMapToThePrizes)
{
	for (int stage = first_festival_level; stage <= last_festival_level; ++stage)
		g_client.player->mActMgr.units[stage] = {.mapId = stage}; // as the server's first answer brings them
	announce(SPRING_FESTIVAL_ACTIVITY);
	refreshSpringFestivalEntry();
	playQuickly(1);
	press("map.festival", 1);
	press("festival_help.close", 1);
	for (const char* stage : {"festival.stage_1", "festival.stage_2", "festival.stage_3"})
	{
		ASSERT_NO_FATAL_FAILURE(win(stage));
		ASSERT_NO_FATAL_FAILURE(press("result.next", 3)) << stage;
	}
	const Reward drawn =
		festivalReward({settingNumber("SFReward1"), settingNumber("SFReward2"), settingNumber("SFReward3")});
	ASSERT_GE(drawn.items.size(), 2u);
	const std::int64_t before = gold();
	press("festival_prizes.share", 2);
	EXPECT_EQ(gold(), before + drawn.gold);
	for (const ItemCount& gift : drawn.items)
		EXPECT_EQ(playerReport()["items"][std::to_string(gift.id)], gift.count);
}

TEST_F(DrawnPrizesScreenTest, TheFestivalReachesBothEdgesOfATallWindow)
{
	constexpr float top_of_window = 480, button_at_edge = 30;
	abandonGame();
	setScreen(450, 1000);
	startAndLogIn();
	announce(SPRING_FESTIVAL_ACTIVITY);
	showSpringFestivalUI(nullptr, true);
	playQuickly(1);
	press("festival_help.close", 1);
	for (const char* button : {"festival.help", "festival.close"})
		EXPECT_GT(middleOnScreen(*pressable(button)).y, top_of_window - button_at_edge) << button;
	press("festival.close", 1);
	EXPECT_FALSE(isOpen("Gui27.70"));
}

TEST_F(DrawnPrizesScreenTest, WhoComesBackFromAStageAfterMidnightIsToldWhyTheChainIsGone)
{
	openFestivalWith(1, 4, 8);
	press("festival_prizes.close");
	press("festival.stage_1", 8);
	setWallTime(wallTime() + 86400);
	enter(false, first_festival_level);
	playQuickly(0.5);
	EXPECT_TRUE(reads(text(4001)));
	EXPECT_FALSE(pressable("festival_prizes.share"));
}

TEST_F(DrawnPrizesScreenTest, TheFestivalsButtonStandsOnTheMapOnItsDaysAlone)
{
	announce(SPRING_FESTIVAL_ACTIVITY);
	const std::int64_t begin = localTime(2026, 4, 6, 0), end = localTime(2026, 4, 19, 0);
	for (const std::int64_t time : {begin - 60, begin, end - 60, end})
	{
		setWallTime(static_cast<double>(time));
		refreshSpringFestivalEntry();
		playQuickly(1);
		EXPECT_EQ(pressable("map.festival") != nullptr, time >= begin && time < end) << time;
	}
}

// Each turn begins where the one before has ended.
TEST_F(DrawnPrizesScreenTest, TheWheelRestsWithThePictureOfItsPrizeUnderTheBeak)
{
	constexpr float half_a_sector = 22.5f;
	announce(LIMIT_ACTIVITY_DRAWGIFT);
	showDrawGiftUI(nullptr);
	playQuickly(1);
	const Node& disc = *pressable("lucky_draw.turn")->parent()->parent()->member("disc");
	for (int row = 1; luckyPrize(row); ++row)
	{
		setSetting("savedType", row);
		press("lucky_draw.turn", 8);
		const auto shows_prize = [row](const NodePtr& part)
		{ return luckyPrize(row)->name.starts_with(dynamic_cast<Sprite&>(*part).frame()); };
		const auto picture = std::ranges::find_if(disc.children(), shows_prize);
		ASSERT_NE(picture, disc.children().end()) << row;
		const Point way = (*picture)->positionIn(*disc.parent()) - disc.position;
		EXPECT_LT(std::abs(std::atan2(way.x, way.y)) * 180 / std::numbers::pi, half_a_sector) << row;
		press("lucky_draw_prize.close");
	}
}

TEST_F(DrawnPrizesScreenTest, AShareThatIsAnsweredAfterTheMapHasGoneStillPaysOnce)
{
	openFestivalWith(1, 4, 8);
	const std::int64_t before = gold();
	answerShares(ShareAnswer::never);
	press("festival_prizes.share");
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
	press("festival_prizes.share");
	setWallTime(wallTime() + 86400);
	ActiveShareCallback(share_succeeded);
	playQuickly(2);
	EXPECT_EQ(gold(), before);
	EXPECT_FALSE(pressable("festival_prizes.share"));
}

TEST_F(DrawnPrizesScreenTest, DamagedSettingsAreDrawnAnew)
{
	openFestivalWith(4, 99, -1);
	EXPECT_TRUE(
		isFairDraw({settingNumber("SFReward1"), settingNumber("SFReward2"), settingNumber("SFReward3")}));
	press("festival_prizes.close");
	press("festival.close");

	announce(LIMIT_ACTIVITY_DRAWGIFT);
	setSetting("savedType", 9);
	showDrawGiftUI(nullptr);
	playQuickly(1);
	press("lucky_draw.turn", 8);
	EXPECT_TRUE(luckyPrize(settingNumber("savedType")));
}

TEST_F(DrawnPrizesScreenTest, AWheelThatWentWithTheMapTurnsAgainToItsPrize)
{
	announce(LIMIT_ACTIVITY_DRAWGIFT);
	setSetting("savedType", 1);
	showDrawGiftUI(gui27_Table.gameLayer.get());
	playQuickly(1);
	press("lucky_draw.turn", 3);
	startLevel(1001);
	playQuickly(8);
	enter();
	playQuickly(any_arrival);
	press("lucky_draw.turn", 8);
	EXPECT_TRUE(reads("ทอง"));
	EXPECT_EQ(settingNumber("savedType"), 1);
}
