#include "board/scores.h"

#include "picture.h"

#include <gtest/gtest.h>

namespace
{
int pointsFor(int shape, int cells, int step, std::optional<bool> triggered, bool disguised)
{
	pCombat board(PGameData);
	matchAction action;
	action.eoeType = shape;
	action.row = 1;
	action.col = 1;
	action.eliminateStep = step;
	action.isTrigger = triggered;
	for (int col = 1; col <= cells; ++col)
	{
		auto part = std::make_unique<subAction>();
		part->row = 1;
		part->col = col;
		action.list.set(getValue(1, col), std::move(part));
	}
	board.cells(1, 2).isDisguise = disguised;
	calculateScoreByAction(board, action);
	int points = 0;
	for (const auto& [key, part] : action.list)
		points += part->score;
	return points;
}
}

TEST(Scores, MatchesGrowWithinAMoveAndBlastsCountTheirCells)
{
	EXPECT_EQ(pointsFor(EOEliminatType_3, 3, 1, false, false), 30);
	EXPECT_EQ(pointsFor(EOEliminatType_3, 3, 3, false, false), 90);
	EXPECT_EQ(pointsFor(EOEliminatType_4_BEND, 5, 2, false, false), 300);
	EXPECT_EQ(pointsFor(EOEliminatType_3, 3, 2, false, true), 260);
	EXPECT_EQ(pointsFor(EOEliminatType_4_USEROW, 8, 4, false, false), 305);
	EXPECT_EQ(pointsFor(EOEliminatType_4_USEROW, 8, 4, false, true), 705);
	EXPECT_EQ(pointsFor(EOEliminatType_4_USEROW, 8, 4, true, true), 405) << "set off by another";
	EXPECT_EQ(pointsFor(EOEliminatType_4_USEROW, 8, 4, {}, true), 405);

	matchAction second;
	second.eliminateStep = 2;
	const std::pair<int, int> layers[] = {
		{pTYPE_Element_Reclaim, 2000}, {pBuffer_TYPE_IceCube, 200}, {pTYPE_Element_ColorDoor, 0}};
	for (const auto& [code, points] : layers)
	{
		layerHit hit;
		hit.code = code;
		EXPECT_EQ(calculateScoreByBarrier(hit, second), points);
		EXPECT_EQ(hit.score, points);
	}
}

// Nobody is asked to buy moves while the points that win the level are on their way. Time that has run out is
// another matter: late points are lost.
TEST(Scores, PointsOnTheirWayCountForTheLastMoveOnly)
{
	for (const bool against_time : {false, true})
	{
		MapRecord level = picture::plainLevel();
		level.goalMode = PVEPlayModelScore;
		level.passCondition[0].type = 100;
		if (against_time)
			level.gateStep.reset();
		pCombat& board = picture::start(std::move(level));
		earnPoints(200, {1, 1});
		board.step = 30;
		PGameData.EndingComing = against_time;
		EXPECT_EQ(pveCheckPassCondition(PGameData.gameType), !against_time);
		EXPECT_EQ(PGameData.faliTip, against_time);
	}
}
