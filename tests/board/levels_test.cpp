#include "board/level.h"
#include "board/runs.h"
#include "core/assets.h"
#include "players/hint_player.h"
#include "rules/define.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <tuple>

namespace
{
// The levels are divided among so many tests, which run side by side.
constexpr int shares = 16;
struct Levels : testing::TestWithParam<int>
{
};

std::vector<int> levelsOfTheGame()
{
	std::vector<int> levels;
	for (const auto& file : std::filesystem::directory_iterator(assetFile("levels")))
		levels.push_back(std::stoi(file.path().stem()));
	return levels;
}

auto playToTheEnd(int level, int seed, Taste taste)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), taste);
	EXPECT_FALSE(hasRun(*PGameData.combat)) << "level " << level << ", seed " << seed << " starts with a run";
	while (player.isPlaying())
		player.move();
	EXPECT_FALSE(player.isStuck()) << "level " << level << ", seed " << seed;
	EXPECT_EQ(player.refused(), 0) << "level " << level << ", seed " << seed;
	const bool has_star = PGameData.PVEScore >= MapCondition(level)->starCondition[0];
	EXPECT_TRUE(has_star || !PGameData.PassCondition)
		<< "level " << level << ", seed " << seed << ": without a star the next level stays shut";
	return std::tuple(PGameData.won, PGameData.PVEScore, PGameData.combat->step, PGameData.combat->array);
}
}

TEST_P(Levels, EveryOneCanBePlayedToItsEndAndASeedReplaysIt)
{
	for (const int level : levelsOfTheGame())
	{
		if (level % shares != GetParam())
			continue;
		ASSERT_TRUE(MapCondition(level)) << level;
		playToTheEnd(level, 1, Taste::anyHint);
		EXPECT_EQ(playToTheEnd(level, 2, Taste::goal), playToTheEnd(level, 2, Taste::goal))
			<< "level " << level;
	}
}

TEST_P(Levels, EveryOneOfTheRiverCanBeWon)
{
	constexpr int games = 60; // a player who looks at the goal wins each within about fifteen
	const auto isWon = [](int level, int seed)
	{
		HintPlayer player(level, static_cast<std::uint64_t>(seed), Taste::goal);
		while (player.isPlaying())
			player.move();
		return PGameData.won;
	};
	for (int level = MIN_MAPID; level <= MAX_MAPID; ++level)
	{
		if (level % shares != GetParam())
			continue;
		int seed = 1;
		while (seed <= games && !isWon(level, seed))
			++seed;
		EXPECT_LE(seed, games) << "level " << level << " is never won";
	}
}
INSTANTIATE_TEST_SUITE_P(River, Levels, testing::Range(0, shares));
