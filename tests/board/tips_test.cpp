#include "board/tips.h"

#include "picture.h"

#include <gtest/gtest.h>

TEST(Tips, OneAfterAnotherAndNoneAfterTheBonusTime)
{
	pCombat& board = picture::start(
		[]
		{
			MapRecord level = picture::plainLevel();
			picture::draw(level, "1 1 2 1");
			return level;
		}());
	const double began = gameTime();
	double reshuffled = 0;
	generateTipAction(board, PVE_TIP_SHOWNICE, 1);
	generateTipAction(board, PVE_TIP_RESET, 0, [&] { reshuffled = gameTime() - began; });
	generateTipAction(board, PVE_TIP_ENJOYTIME);
	generateTipAction(board, PVE_TIP_FAIL);
	doTipAnimationQueue(board);
	doTipAnimationQueue(board); // a second call does not hurry
	picture::runUntil([] { return false; });
	EXPECT_GT(reshuffled, 3.5) << "the praise first, then 3 s of shuffling";
	EXPECT_EQ(board.tipAnimateQueue.count(), 1) << "out of moves is not said in the bonus time";
	EXPECT_FALSE(PGameData.gameEnd);
}
