// Plays a level without a window and without hands: takes a move that the game itself would hint at, and lets
// time jump from one event to the next. For trials of levels, for tests and for benchmarks.
#pragma once

#include "board/attempt.h"
#include "board/moves.h"
#include "board/swap.h"
#include "board/turn_end.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"

#include <cstdint>

enum class Taste
{
	bestHint,
	anyHint, // a player who takes whatever comes to the eye
};

class HintPlayer
{
public:
	// Opens the level's board. The same seed gives the same game.
	HintPlayer(int level, std::uint64_t seed, Taste taste) : taste_(taste)
	{
		PgameOnTotallExit();
		forgetAllSteps();
		seedChance(seed);
		PGameData.wayPoint = level;
		if (!PprepareGameStart())
			return;
		startBoard();
		PGameData.gameState = PGameStateTypeGamePlaying;
		PGameData.beganTime = gameTime();
		routeTipClock(*PGameData.combat);
		isOpen_ = true;
	}

	bool isPlaying() const { return isOpen_ && !isStuck_ && !PGameData.gameEnd && !isOutOfMoves(); }
	bool isStuck() const { return isStuck_; } // the game waits for nothing and takes no move: a fault
	int refused() const { return refused_; }  // hints that were no moves: a fault too

	void move()
	{
		constexpr double thinking = 2;
		pass(thinking);
		if (!isPlaying() || !mayTouch())
			return waitForTurn();
		pCombat& board = *PGameData.combat;
		const int hints = board.InteliGroup.count();
		if (hints == 0)
		{
			isStuck_ = true;
			return;
		}
		const int choice = taste_ == Taste::bestHint ? 0 : randomUpTo(hints) - 1;
		const HintGroup hint = *(board.InteliGroup.begin() + choice);
		if (!exchangePieces(board, hint.from, hint.to))
			++refused_;
		waitForTurn();
	}

private:
	static bool isOutOfMoves()
	{
		return PGameData.faliTip && !PGameData.PassCondition && !isBoardBusy(*PGameData.combat);
	}

	static bool mayTouch()
	{
		return !PGameData.playAnimating && !PGameData.fingerMoving && !PGameData.matrixReseting &&
			!PGameData.PassCondition;
	}

	void waitForTurn()
	{
		constexpr double far_too_long = 600;
		const double began = gameTime();
		while (isPlaying() && !mayTouch())
		{
			const double next = secondsToNextStep();
			isStuck_ = gameTime() - began + next > far_too_long;
			if (!isStuck_)
				pass(next);
		}
	}

	static void pass(double seconds)
	{
		advanceGameTime(seconds);
		runDelayedSteps();
		const bool against_time = PGameData.gameType == pGAMETYPE_TIME && !PGameData.EndingComing;
		if (against_time && gameTime() - PGameData.beganTime >= PGameData.gateTime)
		{
			PGameData.EndingComing = true;
			pveCheckPassCondition(pGAMETYPE_TIME);
		}
	}

	Taste taste_;
	bool isOpen_ = false;
	bool isStuck_ = false;
	int refused_ = 0;
};
