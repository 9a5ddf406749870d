// Which medals a won level brings, and which share pays for them.
#include "level/level_fixture.h"

#include "engine/settings.h"
#include "level/result_screen.h"
#include "phone/sharing.h"
#include "rules/levels/achievements.h"
#include "runtime/names.h"
#include "runtime/ui/sharing.h"

struct AchievementsTest : LevelTest
{
	~AchievementsTest() override { answerShares(ShareAnswer::shared); }

	// The medals on the screen some seconds after such a win, the topmost last.
	static std::vector<int> medalsFor(int level, int moves, int wins_in_a_row = 0)
	{
		open(level);
		PGameData.gateStep = 20;
		PGameData.useStep = moves;
		PGameData.honor = PGameData.preHonor = 1;
		setSetting("continuityTen", wins_in_a_row);
		setSetting("continuityTwenty", wins_in_a_row);
		pveCheckView(true);
		playQuickly(4);
		std::vector<int> medals;
		for (const Button* shown : visibleButtons())
			if (shown->handler_name == handlerOf("medal.share"))
				medals.push_back(shown->tag);
		return medals;
	}
	static std::int64_t gold() { return GetBasicInfo().unit.Gold; }
};

TEST_F(AchievementsTest, EachDeedHasItsMedal)
{
	constexpr int level_200 = ACHIEVE_LEVEL_FIFTY_50 + 3;
	const struct
	{
		int level, moves, wins_in_a_row;
		std::vector<int> medals;
	} cases[] = {
		{1200, 4, 10, {ACHIEVE_STEP_FIVE, ACHIEVE_LEVEL_TEN, level_200}},
		{1016, 5, 9, {ACHIEVE_STEP_FIVE}},
		{1016, 6, 20, {ACHIEVE_LEVEL_TEN, ACHIEVE_LEVEL_TWENTY}},
		{1015, 5, 0, {}},
		{1011, 20, 0, {ACHIEVE_STEP_LAST}},
		{1010, 20, 0, {}},
		{1054, 3, 0, {}},
		{1054, 20, 0, {}},
	};
	for (const auto& win : cases)
	{
		EXPECT_EQ(medalsFor(win.level, win.moves, win.wins_in_a_row), win.medals) << win.level;
		EXPECT_EQ(settingNumber("continuityTen"), win.wins_in_a_row >= 10 ? 0 : win.wins_in_a_row);
	}
}

TEST_F(AchievementsTest, OnlyItsOwnShareClaimsAMedal)
{
	ASSERT_EQ(medalsFor(1016, 5), std::vector{ACHIEVE_STEP_FIVE});
	const std::int64_t before = gold();
	const auto shareMedal = []
	{
		answerShares(ShareAnswer::never);
		press("medal.share");
		playQuickly(4);
	};

	shareMedal();
	callEntryPoint("ShareToFacebookCallback", {2});
	callEntryPoint("OnShareCallback", {0}); // the other network, when the share is over
	shareMedal();
	answerShares(ShareAnswer::shared);
	startShare({.file = "elsewhere.png"});
	playQuickly(1);
	EXPECT_EQ(gold(), before);

	shareMedal();
	press("medal.close");
	playQuickly(1);
	callEntryPoint("OnShareCallback", {0}); // late, and its popup has gone
	playQuickly(1);
	EXPECT_EQ(gold(), before + 20);
}
