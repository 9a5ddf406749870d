#include "board/level.h"
#include "core/assets.h"
#include "hint_player.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <tuple>

namespace
{
std::vector<int> levelsOfTheGame()
{
	std::vector<int> levels;
	for (const auto& file : std::filesystem::directory_iterator(assetFile("levels")))
		levels.push_back(std::stoi(file.path().stem()));
	return levels;
}

auto playToTheEnd(int level, int seed)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), Taste::anyHint);
	while (player.isPlaying())
		player.move();
	EXPECT_FALSE(player.isStuck()) << "level " << level << ", seed " << seed;
	EXPECT_EQ(player.refused(), 0) << "level " << level << ", seed " << seed;
	const bool has_star = PGameData.PVEScore >= MapCondition(level)->starCondition[0];
	EXPECT_TRUE(has_star || !PGameData.won)
		<< "level " << level << ", seed " << seed << ": without a star the next level stays shut";
	return std::tuple(PGameData.won, PGameData.PVEScore, PGameData.combat->step, PGameData.combat->array);
}
}

TEST(Levels, EveryOneCanBePlayedToItsEndAndASeedReplaysIt)
{
	constexpr int games = 10;
	for (const int level : levelsOfTheGame())
	{
		ASSERT_TRUE(MapCondition(level)) << level;
		for (int seed = 1; seed <= games; ++seed)
			playToTheEnd(level, seed);
		EXPECT_EQ(playToTheEnd(level, 1), playToTheEnd(level, 1)) << "level " << level;
	}
}
