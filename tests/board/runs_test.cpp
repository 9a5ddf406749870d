#include "board/runs.h"
#include "board/swap.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
// A match in short: its shape, its cells, and where it makes which piece.
std::string describe(const subSet& match)
{
	std::string text = std::to_string(match.eoeType) + ":";
	for (const auto& [key, entry] : match.list)
		text += " " + std::to_string(key) + (entry.makesPiece() ? "=" + std::to_string(entry.code) : "");
	return text;
}

std::string describeAll(const pCombat& board)
{
	std::string text;
	for (const SubSetPtr& match : board.cacheTable)
		text += (text.empty() ? "" : " | ") + describe(*match);
	return text;
}

pCombat& startPicture(const char* board)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, board);
	return picture::start(std::move(level));
}
}

TEST(Runs, MakeTheRightPieceOnTheRightCell)
{
	struct Case
	{
		const char* what;
		const char* board;
		const char* matches;
	};
	const Case cases[] = {
		{"three", "- 1 1 1 -", "1: 12 13 14"},
		{"four lying: a column stripe, and first in line", "2 2 2 -\n- - - -\n- 1 1 1 1 -",
			"2: 12 13=21 14 15 | 1: 31 32 33"},
		{"four standing: a row stripe", "1 -\n1 -\n1 -\n1 -", "3: 11 21=11 31 41"},
		{"five: a colour bomb in the middle", "1 -\n1 -\n1 -\n1 -\n1 -", "5: 11 21 31=40 41 51"},
		{"a special piece is not replaced", "11 21 1 1", "2: 11 12 13=21 14"},
		{"nothing but special pieces makes no piece", "11 21 11 21", "2: 11 12 13 14"},
		{"an L: a wrapped piece in the corner", "1 - -\n1 - -\n1 1 1", "4: 11=31 12 13 21 31"},
		{"a four crossed at its stripe", "- 1 - -\n- 1 - -\n1 1 1 1", "4: 11 12=31 13 14 22 32"},
		{"a lying five beats the crossing", "- - 1 - -\n- - 1 - -\n1 1 1 1 1", "5: 11 12 13=40 14 15 23 33"},
		{"a standing five lands on the lying run's anchor", "- - 1 -\n- - 1 -\n- 1 1 1\n- - 1 -\n- - 1 -",
			"5: 13 23 32=40 33 34 43 53"},
		{"an H on its side: the last crossing wins", "1 - 1\n1 - 1\n1 1 1", "4: 11 12 13=31 21 23 31 33"},
		{"a five that a special piece ties to an L makes nothing more",
			"- - 1 -\n- - 1 -\n1 - 1 -\n1 - 1 -\n1 1 11 -", "4: 11=31 12 13 21 23 31 33 43 53"},
		{"a bomb between two pieces is no run", "1 40 1 -", ""},
		{"first combinant pieces make the second", "7 7 7 -", "1: 11 12=8 13"},
		{"second combinant pieces just go", "8 8 8 8", "1: 11 12 13 14"},
	};
	for (const Case& run : cases)
	{
		pCombat& board = startPicture(run.board);
		EXPECT_EQ(EliminateElement(board), *run.matches != 0) << run.what;
		EXPECT_EQ(describeAll(board), run.matches) << run.what;
		for (const SubSetPtr& match : board.cacheTable)
			for (const auto& [key, entry] : match->list)
				EXPECT_TRUE(entry.makesPiece() || entry.code == board.array[key]) << run.what << ", " << key;
		EXPECT_EQ(hasRun(board), *run.matches != 0) << run.what;
	}
}

TEST(Swap, KnowsMovesAndCombinations)
{
	struct Case
	{
		const char* what;
		const char* board; // as it is after the two pieces have changed places
		Cell one, other;
		const char* matches;
	};
	const Case cases[] = {
		{"the stripe lands on the moved piece", "- - 2 -\n1 1 1 1", {1, 3}, {2, 3}, "2: 11 12 13=21 14"},
		{"an L through the moved piece", "1 - -\n1 - -\n1 1 1", {1, 1}, {1, 2}, "4: 11=31 12 13 21 31"},
		{"no run, no move", "1 2 -", {1, 1}, {1, 2}, ""},
		{"a lone stripe is no move", "11 2 -", {1, 1}, {1, 2}, ""},
		{"a bomb takes a colour with its special pieces", "- 1 -\n40 1 - - 11", {1, 1}, {1, 2},
			"9: 11 12 15 22"},
		{"a bomb and a wrapped piece", "- 1 -\n40 31 - - 11", {1, 1}, {1, 2}, "16: 11 12=31 15=31 22=31"},
		{"two bombs go alone at first", "40 40 -", {1, 1}, {1, 2}, "17: 11 12"},
		{"a bomb refuses a crystal", "40 54 -", {1, 1}, {1, 2}, ""},
		{"two wrapped pieces in the corner", "31 32 - -", {1, 1}, {1, 2},
			"14: 11 12 13 14 21 22 23 24 31 32 33 34"},
	};
	for (const Case& swap : cases)
	{
		pCombat& board = startPicture(swap.board);
		EXPECT_EQ(EliminateElementChange(board, swap.one, swap.other), *swap.matches != 0) << swap.what;
		EXPECT_EQ(describeAll(board), swap.matches) << swap.what;
	}
}

TEST(Swap, StripeAndWrappedPieceSweepThreeOrFourLines)
{
	struct Case
	{
		const char* board;
		Cell stripe, wrapped;
		int low, high; // columns
	};
	const Case cases[] = {
		{"- - 21 31 -", {1, 3}, {1, 4}, 2, 5},
		{"- - - - - - 21 31", {1, 7}, {1, 8}, 6, 8},
		{"21 -\n31 -", {2, 1}, {1, 1}, 1, 3},
		{"- - - - - - 21 -\n- - - - - - 31 -", {2, 7}, {1, 7}, 5, 8},
	};
	for (const Case& swap : cases)
	{
		pCombat& board = startPicture(swap.board);
		ASSERT_TRUE(EliminateElementChange(board, swap.stripe, swap.wrapped));
		for (const Cell cell : all_cells)
			EXPECT_EQ(
				board.cacheTable.front()->list.has(cell.key()), cell.col >= swap.low && cell.col <= swap.high)
				<< swap.board << " at " << cell.key();
	}
}
