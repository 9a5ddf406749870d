#include "board/obstacles/clouds.h"

#include "../picture.h"
#include "board/obstacles/boss.h"
#include "board/runs.h"
#include "core/chance.h"
#include "players/hint_player.h"

#include <gtest/gtest.h>

#include <sstream>

namespace
{
constexpr int blood = 3;

// From row 5 of the tall board down, the first cells of each row: `o` thin cloud, `O` thick, `*` one star,
// `$` two, `M` monster, `j` jumper, anything else a piece.
std::string levelText(const std::vector<std::string>& lower, const std::string& rects)
{
	std::vector<std::string> rows(4);
	rows.insert(rows.end(), lower.begin(), lower.end());
	std::ostringstream text;
	text << R"({"gateStep": 50, "starCondition": [1, 2, 3], "eliminatElements": {"randomNum": 6},
		"passCondition": {"5": [{"type": 58, "num": 99}]}, "cloundsBuffer": {"blood": )"
		 << blood << R"(, "cloundMaxRow": )" << rows.size() << R"(, "validRects": [)" << rects << "]";
	for (std::size_t col = 0; col < pMaxCol; ++col)
	{
		text << ", \"" << col + 1 << "\": [";
		for (const std::string& row : rows)
		{
			const char sign = col < row.size() ? row[col] : '.';
			const std::size_t kind = std::string_view("oO*$M").find(sign);
			text << (&row == &rows.front() ? "[" : ", [");
			if (kind != std::string_view::npos)
				text << R"({"type": 58, "subType": )" << kind + 1 << "}";
			text << (sign == 'j' ? R"({"type": 47}])" : "]");
		}
		text << "]";
	}
	return text.str() + "}}";
}

std::string rect(int min_row, int max_row)
{
	return R"({"minCol": 1, "maxCol": 4, "minRow": )" + std::to_string(min_row) + R"(, "maxRow": )" +
		std::to_string(max_row) + "}";
}

pCombat& open(const std::vector<std::string>& lower, const std::string& rects = rect(6, 8))
{
	seedChance(1);
	return picture::start(readLevel(levelText(lower, rects), picture::test_level));
}

void letAllHappen()
{
	picture::runUntil([] { return false; });
}

void playPhase(pCombat& board)
{
	int handed_on = 0;
	proccessClounds(board, [&] { ++handed_on; });
	letAllHappen();
	EXPECT_EQ(handed_on, 1);
}

int clouds(const pCombat& board)
{
	return board.buffData.cellsWith({pTYPE_Element_Clouds}).count();
}

int stars()
{
	return PGameData.pCRecords.front().Index;
}

template <class Fits>
int countCells(Fits fits)
{
	return static_cast<int>(std::ranges::count_if(all_cells, fits));
}
}

TEST(Clouds, TheBoardRisesUntilACloudStandsInRowThreeOrTheRowsRunOut)
{
	const struct
	{
		std::vector<std::string> lower;
		int rise;
	} cases[] = {
		{{"", "", "", "", "o", "o", "o", "o"}, 3},
		{{"", "", "", "o", "o", "o", "o", "o"}, 2},
		{{"", "", "o", "", "o", "o", "o", "o"}, 1},
		{{"o", "", "", "", "o", "o", "o", "o"}, 0},
		{{"", "", "", "", "o", "o"}, 2},
	};
	for (const auto& [lower, rise] : cases)
	{
		pCombat& board = open(lower);
		const Grid<int> before = board.array;
		playPhase(board);
		EXPECT_EQ(board.mechanics.of<Clouds>().currentIndex, 8 + rise);
		for (const Cell cell : all_cells)
		{
			EXPECT_EQ(board.cells[cell].iconIndex, board.array[cell]);
			EXPECT_TRUE(cell.row <= rise || board.array[cell] == before(cell.row - rise, cell.col));
			EXPECT_NE(board.array[cell] != 0, board.buffData.has(cell, pTYPE_Element_Clouds));
		}
	}
}

TEST(Clouds, ARunOfRisenAndNewPiecesIsClearedBeforeTheTurnEnds)
{
	pCombat& board = open({"", "", "", "", "o", "o", "o", "o"});
	const int coming = board.mechanics.of<Clouds>().rows[pMaxRow][2].piece.iconIndex;
	for (const int row : {1, 2})
		board.array(row, 2) = board.cells(row, 2).iconIndex = coming;
	proccessClounds(board, [] { ADD_FAILURE() << "the run was passed over"; });
	letAllHappen();
	EXPECT_FALSE(hasRun(board));
}

TEST(Clouds, RidersAndRectanglesRiseAlongAndOneThatIsJumpedOverNeverCounts)
{
	pCombat& board =
		open({"", "", "", "oj", "", "", "o"}, rect(6, 8) + "," + rect(9, 9) + "," + rect(10, 11));
	playPhase(board);
	EXPECT_TRUE(board.buffData.has(Cell{3, 2}, pTYPE_JUMP_MONSTER));
	EXPECT_EQ(countCells([&](Cell cell) { return isInValidRect(board, cell); }), 16);
	for (const int row : {1, 3, 4, 5})
		EXPECT_TRUE(isInValidRect(board, {row, 4})) << row;
}

TEST(Clouds, MonstersComeOutUnharmedOneAtATimeAndWaitForTheirTurn)
{
	pCombat& board = open({"", "", "", "", "MMM"});
	// The second flies during the first's entrance.
	proccessClounds(board, [&] { proccessClounds(board, [] {}); });
	letAllHappen();
	EXPECT_EQ(PGameData.SWMonsterCount, 1);
	EXPECT_EQ(PGameData.MonsterToCreate.size(), 1u);

	EXPECT_FALSE(board.buffData.remove(13, pTYPE_Element_Clouds));
	playPhase(board);
	EXPECT_EQ(PGameData.MonsterToCreate.size(), 2u) << "also after the last row has come";
	EXPECT_EQ(clouds(board), 3);
}

TEST(Clouds, TheBossAttacksEveryFourthMoveAndFromTheFourthBossOnEveryThird)
{
	for (const auto& [bosses, interval] : {std::pair{3, 4}, {4, 3}})
	{
		pCombat& board = open({"", "", "", "", "M"});
		playPhase(board);
		PGameData.SWMonsterCount = bosses;
		for (board.step = 1; board.step <= 8; ++board.step)
		{
			playPhase(board);
			playPhase(board);
			EXPECT_EQ(clouds(board), 1 + 2 * (board.step / interval)) << board.step;
		}
	}
}

TEST(Clouds, HitsFromMarkedCellsFellTheBossWhoLeavesStarsAndMovesAndMakesRoom)
{
	pCombat& board = open({"", "", "", "", "MM"});
	playPhase(board);
	const struct
	{
		Cell cell;
		int shape, left, stars;
	} hits[] = {
		{{2, 5}, EOEliminatType_5, blood, 0},
		{{2, 4}, EOEliminatType_4_ROW, 1, 2},
		{{2, 4}, EOEliminatType_5, 0, 4},
		{{2, 4}, EOEliminatType_3, 0, 4},
	};
	for (const auto& hit : hits)
	{
		decreaseSWMBlood(board, hit.cell, hit.shape);
		letAllHappen();
		EXPECT_EQ(PGameData.SWMonster->blood, hit.left);
		EXPECT_EQ(stars(), hit.stars);
	}
	playPhase(board);
	EXPECT_EQ(stars(), 9);
	const auto isLastingBall = [&](Cell cell)
	{ return cell.row <= 4 && board.cells[cell].award == 5 && board.cells[cell].subStep < 0; };
	EXPECT_EQ(countCells(isLastingBall), 1);
	ASSERT_TRUE(PGameData.SWMonster);
	EXPECT_EQ(PGameData.SWMonster->blood, blood);
	EXPECT_EQ(PGameData.SWMonsterCount, 2);
}

TEST(Clouds, NeitherBossNorStoneTouchesAnEgg)
{
	pCombat& board = open({"", "", "", "", "M"});
	playPhase(board);
	for (const Cell cell : all_cells)
		board.cells[cell].eggFlag = cell == Cell{2, 2} ? 0 : 1;
	board.step = 4;
	PGameData.colorStone = true;
	playPhase(board);
	EXPECT_EQ(clouds(board), 1);
	EXPECT_EQ(countCells([&](Cell cell) { return board.array[cell] > 30; }), 1);
}

TEST(Clouds, TheStoneWithTwoStarsWrapsSixMarkedPieces)
{
	pCombat& board = open({"o", "", "", ""});
	PGameData.colorStone = true;
	playPhase(board);
	playPhase(board);
	EXPECT_EQ(countCells([&](Cell cell) { return board.array[cell] > 30 && isInValidRect(board, cell); }), 6);
}

TEST(Clouds, ALevelThatCannotRiseIsRefused)
{
	const std::vector<std::string> fine{"", "", "", "o", "M", "o"};
	std::string short_column = levelText(fine, rect(6, 8));
	short_column.erase(short_column.find("[], "), 4);
	for (const std::string& text :
		{short_column, levelText({"", "", "o"}, rect(6, 7)), levelText({"", "", "", "M"}, rect(6, 8)),
			levelText(fine, ""), levelText(fine, rect(5, 7)), levelText(fine, rect(6, 8) + "," + rect(8, 9)),
			levelText(fine, rect(6, 8) + "," + rect(10, 10) + "," + rect(9, 9))})
		EXPECT_THROW(readLevel(text, picture::test_level), LevelError) << text;
}

TEST(Clouds, TheWeekdayLevelIsDeepEnoughForAllItsMoves)
{
	useShippedLevels();
	for (std::uint64_t seed = 1; seed <= 20; ++seed)
	{
		HintPlayer player(10001, seed, Taste::bestHint);
		while (player.isPlaying())
			player.move();
		EXPECT_FALSE(player.isStuck()) << seed;
		EXPECT_GT(PGameData.combat->mechanics.of<Clouds>().rowsToCome(), 0) << seed;
	}
}
