// Which blow reaches which obstacle and what the hit pays, and what the pairs of special pieces pay.
#include "board/boosters.h"
#include "board/swap.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
constexpr int no_hit = -1;
constexpr Cell obstacle{2, 1};

// Until the first pass of a move or booster has been worked out.
const destroySet* firstPass(pCombat& board)
{
	return picture::runUntil([&] { return !board.sets.empty(); }) ? board.sets.front().get() : nullptr;
}

// The picture's `?` is the obstacle's cell. Without a swap, the hammer strikes it.
int pointsOfHit(int code, bool on_piece, std::string board_picture, Cell from = {}, Cell to = {})
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, board_picture.replace(board_picture.find('?'), 1, on_piece ? "-" : "."));
	level.pBuffData[obstacle.key()] = {{code}};
	pCombat& board = picture::start(std::move(level));
	if (from.isOnBoard())
	{
		EXPECT_TRUE(exchangePieces(board, from, to));
	}
	else if (UseItem(board, pItemTypeHammer); !useArmedItemOn(board, obstacle))
	{
		return no_hit;
	}
	if (const destroySet* pass = firstPass(board))
		for (const auto& action : pass->set)
			if (const auto* part = action->list.find(obstacle.key()))
				for (const layerHit& hit : (*part)->buff)
					if (hit.code == code)
						return hit.score;
	return no_hit;
}
}

TEST(Blows, EachObstacleFeelsThoseThatItShould)
{
	const struct
	{
		const char* name;
		int code;
		bool on_piece;
		int beside, beam, two_wrapped, hammer; // the points of the hit
	} cases[] = {
		{"ice", pBuffer_TYPE_IceCube, false, 100, 100, 100, 100},
		{"crate", pTYPE_Element_Barrier, false, 100, 100, 100, 100},
		{"poison", pTYPE_Element_Poison, false, 100, 100, 100, 100},
		{"cage", pTYPE_Element_ReScure, false, 100, 100, 100, 100},
		{"snowman", pTYPE_Element_SnowMan, false, 100, 100, 100, 100},
		{"cloud", pTYPE_Element_Clouds, false, 100, 100, 100, 100},
		{"wind bag", pTYPE_WindBag, false, 100, 100, 100, 100},
		{"ice storm", pTYPE_Element_IceStorm, false, 100, 100, no_hit, 100},
		{"jumper", pTYPE_JUMP_MONSTER, true, 100, 100, 100, 100},
		{"splitting jumper", pTYPE_JUMP_MONSTER2, true, no_hit, 100, 100, 100},
		{"lock", pTYPE_Locked_Door, true, no_hit, 100, 100, 100},
		{"freeze", pBuffer_TYPE_Freeze, true, no_hit, 100, 100, 100},
		{"frost", pBuffer_TYPE_Frost, true, no_hit, 1000, 1000, 1000},
		{"mud", pTYPE_Element_Reclaim, true, no_hit, 1000, 1000, 1000},
		{"frog", pTYPE_Element_PosionFrog, false, no_hit, no_hit, no_hit, no_hit},
		{"colour door", pTYPE_Element_ColorDoor, false, no_hit, no_hit, no_hit, no_hit},
	};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(c.name);
		EXPECT_EQ(pointsOfHit(c.code, c.on_piece, "?\n1 1 2 1", {1, 4}, {1, 3}), c.beside);
		EXPECT_EQ(pointsOfHit(c.code, c.on_piece, "? - - - 11 12\n-", {2, 5}, {2, 6}), c.beam);
		EXPECT_EQ(pointsOfHit(c.code, c.on_piece, "? - 31 32\n-", {2, 3}, {2, 4}), c.two_wrapped);
		EXPECT_EQ(pointsOfHit(c.code, c.on_piece, "?\n-"), c.hammer);
	}
}

TEST(Blows, APairOfSpecialPiecesPaysItsPrizeAndFifteenForEachOtherCell)
{
	const struct
	{
		const char* pair; // in the middle of the fourth row; nothing else has their colours
		int prize, other_cells;
	} cases[] = {
		{"11 22", 500, 14},
		{"11 32", 1000, 31},
		{"31 32", 1500, 29},
		{"40 1", 300, 1},
		{"40 11", 2000, 1},
		{"40 31", 2500, 1},
		{"40 40", 5000, 1},
	};
	for (const auto& c : cases)
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, std::string("- - - ") + c.pair + "\n-\n-\n-");
		pCombat& board = picture::start(std::move(level));
		ASSERT_TRUE(exchangePieces(board, {4, 4}, {4, 5})) << c.pair;
		int points = 0;
		for (const auto& [key, part] : firstPass(board)->set.front()->list)
			points += part->score;
		EXPECT_EQ(points, c.prize + 15 * c.other_cells) << c.pair;
	}
}
