// The ways out of the opening story. The way through it is played in tests/play/first_run.play.
#include "core/clock.h"
#include "engine/scene/scenes.h"
#include "engine/settings.h"
#include "engine/sound.h"
#include "level/level_fixture.h"
#include "runtime/screens/tutorial.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/sounds.h"

#include <SDL_mixer.h>
#include <algorithm>

namespace
{
constexpr double scene_starts[] = {1, 8, 15, 22}; // a moment early in each

struct OpeningTest : LevelTest
{
	OpeningTest()
	{
		ENABLE_ROOKIE2 = true;
		g_client.player->mMapMgr.addMap(MIN_MAPID);
	}

	static std::string scene() { return runningScene()->name; }

	static void beginStory()
	{
		switchScene("loadScene");
		playQuickly(1);
		ASSERT_TRUE(beginFirstRun());
		playQuickly(1);
		press("name.close");
	}
};
}

// Each is the first run of another new account, without the game being closed in between.
TEST_F(OpeningTest, EverySceneCanBeSkippedAndNoneComesBack)
{
	int number = 0;
	for (const double seconds : scene_starts)
	{
		const std::int64_t energy = GetBasicInfo().getStamina(wallSeconds());
		beginStory();
		playQuickly(seconds);
		ASSERT_EQ(scene(), "CG0" + std::to_string(++number));
		press("opening.skip");
		playQuickly(10);
		EXPECT_EQ(scene(), "fightScene");
		EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), energy - 5);
		EXPECT_FALSE(isMusicPaused());
	}
}

TEST_F(OpeningTest, WhoCannotStartComesToTheMapAndHearsItsMusic)
{
	const std::pair<const char*, void (*)()> cases[] = {
		{"too little energy", [] { GetBasicInfo().unit.Stamina = 4; }},
		{"the start is refused", [] { g_client.player->books().levels.clear(); }},
	};
	for (const auto& [why, bring_about] : cases)
	{
		SCOPED_TRACE(why);
		GetBasicInfo().unit.Stamina = 20;
		GetBasicInfo().unit.StaminaUpTime = wallSeconds();
		beginStory();
		playQuickly(1);
		EXPECT_TRUE(isMusicPaused());
		bring_about();
		const std::int64_t energy = GetBasicInfo().getStamina(wallSeconds());
		press("opening.skip");
		playQuickly(3);
		EXPECT_EQ(scene(), "gateScene");
		EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), energy);
		EXPECT_FALSE(isMusicPaused());
	}
}

TEST_F(OpeningTest, ItsTunesAreMusicToTheSwitches)
{
	for (const int tunes : {0, 5})
	{
		setSetting(music_switch, tunes > 0);
		ResetCGAnimation();
		soundsHeard();
		ReviewCGAnimation();
		playQuickly(30);
		const std::vector<std::string> heard = soundsHeard();
		EXPECT_EQ(std::ranges::count_if(heard, [](const auto& sound) { return sound.starts_with("Story_"); }),
			tunes);
	}
}

TEST_F(OpeningTest, AReviewGivesTheMapItsMusicBack)
{
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	openAudioDevice();
	ResetCGAnimation();
	ReviewCGAnimation();
	playQuickly(30);
	EXPECT_TRUE(isMusicPaused());
	goToBackground();
	EXPECT_GT(Mix_Paused(-1), 0) << "nor does the story's tune play on";
	comeToForeground();
	EXPECT_EQ(Mix_Paused(-1), 0);
	EXPECT_TRUE(isMusicPaused()) << "the story has a tune of its own";
	tap({160, 240});
	playQuickly(1);
	EXPECT_EQ(scene(), "gateScene");
	EXPECT_FALSE(isMusicPaused());
}
