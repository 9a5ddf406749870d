#include "board/tips.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/reshuffle.h"
#include "board/view.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr double out_of_moves_wait = 1.6;

void tipEnds(pCombat& board)
{
	board.tipPlays = false;
	doTipAnimationQueue(board);
}

// Two offers at once; the queue goes on when both have been answered.
void offerMovesAndMagic(pCombat& board)
{
	const auto answered = [&board, waiting = std::make_shared<int>(2)]
	{
		if (--*waiting == 0)
			tipEnds(board);
	};
	showPVERecommendAddStepTips(answered);
	showPVERecommendWinTips(answered);
}

void play(pCombat& board, const Tip& tip)
{
	const auto ends = [&board] { tipEnds(board); };
	switch (tip.type)
	{
	case PVE_TIP_SHOWNICE:
		return showPVECombatTip(tip.extype, ends);
	case PVE_TIP_RESET:
		if (!resetArray(board, nullptr,
				[&board, then = tip.then]
				{
					if (then) // first: the next tip may end the level
						then();
					tipEnds(board);
				}))
			PgameEnd(false);
		return;
	case PVE_TIP_ADDSTEP:
		return offerMovesAndMagic(board);
	case PVE_TIP_WIN:
		return showPVERecommendWinTips(ends);
	case PVE_TIP_FAIL:
		after(out_of_moves_wait, attemptLifetime(), ends);
		return showPVEGameEndViewUsedOut();
	case PVE_TIP_ENJOYTIME: // bonus time: nothing more is said in this attempt
		return;
	default:
		return ends();
	}
}
}

void generateTipAction(pCombat& board, int kind, int extra, std::function<void()> then)
{
	board.tipAnimateQueue.pushQueue({kind, extra, std::move(then)});
}

void doTipAnimationQueue(pCombat& board)
{
	// After the end, a reshuffle may have waited behind the offer that was refused.
	if (board.tipPlays || board.attempt.gameEnd)
		return;
	if (const std::optional<Tip> tip = board.tipAnimateQueue.popQueue())
	{
		board.tipPlays = true;
		play(board, *tip);
	}
}
