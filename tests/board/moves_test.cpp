#include "board/moves.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
// The hint that comes first, as "from>to: lit pieces"; nothing without a move.
std::string bestHintOn(const std::string& board_picture, const std::map<int, int>& layers)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, board_picture);
	for (const auto& [key, code] : layers)
		level.pBuffData[key].push_back({code});
	pCombat& board = picture::start(std::move(level));
	FindOne(board);
	if (board.InteliGroup.empty())
		return "";
	const HintGroup& hint = *board.InteliGroup.topQueue();
	std::set<int> lit;
	for (const Cell cell : hint.cells)
		lit.insert(cell.key());
	std::string text = std::to_string(hint.from.key()) + ">" + std::to_string(hint.to.key()) + ":";
	for (const int key : lit)
		text += " " + std::to_string(key);
	return text;
}
}

TEST(Moves, TheBestMoveComesFirstAndNothingBlockedIsHinted)
{
	struct Case
	{
		const char* what;
		const char* board;
		std::map<int, int> layers;
		const char* hint;
	};
	const Case cases[] = {
		{"nothing fits", "- -", {}, ""},
		{"a three", "1 1 2 1", {}, "14>13: 11 12 14"},
		{"... standing", "1\n2\n1\n1", {}, "41>31: 11 21 41"},
		{"a five before a three",
			"1 1 - 1 1\n"
			"- - 1 - -\n"
			"2 2 - 2 -",
			{}, "23>33: 23 31 32 34 35"},
		{"a four, from the gap in the middle", "- 1 - -\n1 - 1 1", {}, "22>12: 11 13 14 22"},
		{"a fence in the way", "1 1 2 1", {{14, pTYPE_FENSE_Left}}, ""},
		{"ice over the mover", "1 1 2 1", {{14, pBuffer_TYPE_Freeze}}, ""},
		{"ice over a piece that waits", "1 1 2 1", {{11, pBuffer_TYPE_Freeze}}, "14>13: 11 12 14"},
		{"two special pieces before all", "11 32 - -\n1 1 2 1", {}, "21>22: 21 22"},
		{"a colour bomb", "- 40", {}, "12>22: 12 22"},
		{"a colour bomb under a crab", "- 40", {{22, pType_Barrier_CNFill}}, "12>13: 12 13"},
		{"a colour bomb among frozen pieces", "- - -\n- 40 -",
			{{22, pBuffer_TYPE_Freeze}, {11, pBuffer_TYPE_Freeze}, {13, pBuffer_TYPE_Freeze}}, ""},
	};
	for (const Case& c : cases)
		EXPECT_EQ(bestHintOn(c.board, c.layers), c.hint) << c.what;
}
