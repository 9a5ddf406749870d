// A level that is begun anew from its pause menu.
#include "board/attempt.h"
#include "core/log.h"
#include "game_fixture.h"
#include "runtime/screens/level.h"

namespace
{
std::vector<std::string> losses;

void noteLoss(const std::string& line)
{
	if (line.find("is lost:") != std::string::npos)
		losses.push_back(line);
}

using RestartTest = WholeGameTest;
}

TEST_F(RestartTest, TheAttemptThatIsLeftIsReportedOnceAsQuit)
{
	startAndLogIn();
	startLevel(MIN_MAPID);
	playQuickly(8);
	press("level.pause", 1);
	press("pause.play_again", 2);

	losses.clear();
	setDebugLines(true);
	setLogListener(noteLoss);
	press("level_panel.play", 8);
	setLogListener(nullptr);
	setDebugLines(false);
	EXPECT_EQ(PGameData.gameState, PGameStateTypeGamePlaying);
	ASSERT_EQ(losses.size(), 1u);
	EXPECT_TRUE(losses.front().ends_with("quit")) << losses.front();
}
