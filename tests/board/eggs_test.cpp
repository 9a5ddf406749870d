#include "board/eggs.h"

#include "board/boosters.h"
#include "picture.h"
#include "players/hint_player.h"
#include "runtime/state/map_table.h"

#include <gtest/gtest.h>

namespace
{
constexpr int bought = 3;
constexpr int first_level_with_eggs = 1020;
constexpr int shares = 8; // the levels are divided among so many tests, which run side by side

struct Eggs : testing::TestWithParam<int>
{
	~Eggs() override { gui27_Table.eggCount = 0; }
};

int eggsOnBoard()
{
	return static_cast<int>(
		std::ranges::count_if(all_cells, [](Cell cell) { return PGameData.combat->cells[cell].eggFlag; }));
}

// All that the start board holds, but for its eggs.
auto startBoardOf(int level, int eggs)
{
	gui27_Table.eggCount = eggs;
	const HintPlayer player(level, 1, Taste::anyHint);
	std::vector<std::array<int, 4>> pieces;
	for (const Cell cell : all_cells)
	{
		const nodeInfo& piece = PGameData.combat->cells[cell];
		pieces.push_back({piece.iconIndex, piece.subType, piece.tempItem, piece.isDisguise});
		EXPECT_TRUE(!piece.eggFlag ||
			(isAnimal(piece.iconIndex) && !piece.subType && !piece.tempItem && !piece.isDisguise));
	}
	return pieces;
}

// Plays until every egg has been seen on the board. None when the game is over too soon for that.
std::optional<int> eggsSeen(int level, int seed)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), Taste::anyHint);
	int present = eggsOnBoard();
	int seen = present;
	const auto look = [&]
	{
		seen += std::max(eggsOnBoard() - present, 0);
		present = eggsOnBoard();
		return !PGameData.playAnimating || PGameData.gameEnd;
	};
	pCombat& board = *PGameData.combat;
	while (player.isPlaying() && !PGameData.PassCondition && board.pool.eggCount > 0)
	{
		// Counted eggs are taken off: if one broke while another came, their number would not change.
		for (const Cell cell : all_cells)
			board.cells[cell].eggFlag = 0;
		present = 0;
		const HintGroup move = *board.InteliGroup.topQueue();
		exchangePieces(board, move.from, move.to);
		picture::runUntil(look);
	}
	const bool too_soon = board.pool.eggCount > 0 && board.step < PGameData.gateStep;
	return too_soon ? std::nullopt : std::optional(seen);
}

void hammer(pCombat& board, Cell cell)
{
	UseItem(board, pItemTypeHammer);
	ASSERT_TRUE(useArmedItemOn(board, cell));
	ASSERT_TRUE(picture::runUntil([] { return !PGameData.fingerMoving && !PGameData.playAnimating; }));
}
}

TEST_P(Eggs, ThreeBoughtOnesAppearOnEveryLevelAndTakeNothingsPlace)
{
	for (int level = first_level_with_eggs + GetParam(); level <= MAX_MAPID; level += shares)
	{
		SCOPED_TRACE(level);
		const auto without_eggs = startBoardOf(level, 0);
		EXPECT_EQ(startBoardOf(level, bought), without_eggs);
		EXPECT_EQ(eggsOnBoard(), PGameData.gateStep ? 1 : bought);
		std::optional<int> seen;
		for (int seed = 1; seed <= 20 && !seen; ++seed)
			seen = eggsSeen(level, seed);
		EXPECT_EQ(seen, bought);
	}
}
INSTANTIATE_TEST_SUITE_P(River, Eggs, testing::Range(0, shares));

TEST(EggBalls, EachWaitsForAPlainAnimal)
{
	seedChance(1);
	for (const PieceDetails& above :
		{PieceDetails{.iconIndex = 2, .subType = pTYPE_Element_Rabbit, .node = {}},
			PieceDetails{.iconIndex = 2, .subType = pTYPE_Element_Bomb_Barrier, .subStep = 9, .node = {}},
			PieceDetails{.iconIndex = 2, .eggFlag = egg_with_ball, .node = {}},
			PieceDetails{.iconIndex = pTYPE_Element_Crystal, .node = {}}})
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, "1\n2\n" + std::to_string(above.iconIndex) + "\n1");
		pCombat& board = picture::start(std::move(level));
		static_cast<PieceDetails&>(board.cells(2, 1)) = above;
		const nodeInfo& nest = board.cells(1, 1);
		board.cells(1, 1).eggFlag = egg_with_ball;
		hammer(board, {1, 1});
		EXPECT_EQ(nest.subType, above.subType);
		for (int ball = 0; ball < (above.eggFlag ? 2 : 1); ++ball)
		{
			hammer(board, {1, 1});
			EXPECT_EQ(nest.subType, pTYPE_Element_Ball_Step);
		}
	}
}
