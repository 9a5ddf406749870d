// Every test begins with a player who knows the game. Those of the lessons turn them on again.
#include "rules/levels/lessons.h"

#include <gtest/gtest.h>

namespace
{
class TurnsLessonsOff : public testing::EmptyTestEventListener
{
	void OnTestStart(const testing::TestInfo&) override { ENABLE_ROOKIE2 = false; }
};

const bool listening = (testing::UnitTest::GetInstance()->listeners().Append(new TurnsLessonsOff), true);
}
