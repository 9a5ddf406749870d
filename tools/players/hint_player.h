// Plays a level without a window: makes one possible move after the other, and lets time jump
// from one event to the next. For trials of levels, for tests and for benchmarks.
#pragma once

#include "board/attempt.h"
#include "board/moves.h"
#include "board/swap.h"
#include "board/turn_end.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "players/goal_sight.h"

#include <cstdint>

enum class Taste
{
	bestHint,
	anyHint, // a player who takes whatever comes to the eye
	goal,    // ... who takes what serves the goal best
};

class HintPlayer
{
public:
	// Opens the level's board. The same seed gives the same game.
	HintPlayer(int level, std::uint64_t seed, Taste taste, double seconds_a_move = 2)
		: taste_(taste), thinking_(seconds_a_move)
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
	int scoreAtGoal() const { return score_at_goal_; } // without what the fireworks bring
	int refused() const { return refused_; }           // hints that were no moves: a fault too
	int shuffles() const { return shuffles_; }

	void move()
	{
		pass(thinking_);
		if (!isPlaying() || !mayTouch())
			return waitForTurn();
		pCombat& board = *PGameData.combat;
		if (board.InteliGroup.empty())
		{
			isStuck_ = true;
			return;
		}
		const HintGroup hint = choose(board);
		if (!exchangePieces(board, hint.from, hint.to))
			++refused_;
		waitForTurn();
	}

private:
	HintGroup choose(const pCombat& board) const
	{
		const auto& hints = board.InteliGroup;
		if (taste_ != Taste::goal)
			return *(hints.begin() + (taste_ == Taste::bestHint ? 0 : randomUpTo(hints.count()) - 1));
		const GoalSight sight(board);
		return std::ranges::max(
			sight.moves(), {}, [&sight](const HintGroup& move) { return sight.worth(move); });
	}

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
			const bool shuffled = PGameData.matrixReseting;
			const double next = secondsToNextStep();
			isStuck_ = gameTime() - began + next > far_too_long;
			if (!isStuck_)
				pass(next);
			shuffles_ += !shuffled && PGameData.matrixReseting;
		}
	}

	void pass(double seconds)
	{
		if (!PGameData.PassCondition)
			score_at_goal_ = PGameData.PVEScore;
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
	double thinking_;
	bool isOpen_ = false;
	bool isStuck_ = false;
	int refused_ = 0;
	int shuffles_ = 0;
	int score_at_goal_ = 0;
};
