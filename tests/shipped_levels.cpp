// Many tests play levels of their own. The next test finds the game's levels again, whatever ran before it.
#include "board/level.h"

#include <gtest/gtest.h>

namespace
{
struct ShippedLevels : testing::EmptyTestEventListener
{
	void OnTestStart(const testing::TestInfo&) override { useShippedLevels(); }
};

[[maybe_unused]] const bool listens = []
{
	testing::UnitTest::GetInstance()->listeners().Append(new ShippedLevels);
	return true;
}();
}
