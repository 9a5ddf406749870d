#include "board/reshuffle.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/moves.h"
#include "board/obstacles/flower.h"
#include "board/runs.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace
{
constexpr int arrangements_without_move = 1000; // then there is no reshuffle
constexpr int free_draws = 500;                 // then runs are broken piece by piece
constexpr int breaking_rounds = 50;

// Ordinary and special pieces that nothing holds and that hold nothing.
bool isLoose(const pCombat& board, Cell cell)
{
	const nodeInfo& piece = board.cells[cell];
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, pBuffer_TYPE_Freeze) &&
		!piece.tempItem && !piece.isDisguise && !piece.subType && !piece.eggFlag;
}

bool standsInRun(const pCombat& board, Cell cell)
{
	const auto reach = [&](int up, int right)
	{
		int count = 0;
		for (Cell next{cell.row + up, cell.col + right};
			next.isOnBoard() && simpleFindCheckValueEqual(board.array[cell], board.array[next]);
			next = {next.row + up, next.col + right})
			++count;
		return count;
	};
	return reach(0, -1) + reach(0, 1) >= 2 || reach(-1, 0) + reach(1, 0) >= 2;
}

// Where each loose piece goes. Every try goes on from the one before it and moves all of them.
class Arrangement
{
public:
	explicit Arrangement(pCombat& board) : board_(board)
	{
		for (const Cell cell : all_cells)
			if (isLoose(board, cell))
			{
				comes_from_.push_back(static_cast<int>(cells_.size()));
				cells_.push_back(cell);
				pieces_.push_back(board.array[cell]);
			}
	}

	bool findOneWithMove()
	{
		for (int i = 0; i < arrangements_without_move && cells_.size() > 1; ++i)
		{
			if (!drawWithoutRun())
				continue;
			FindOne(board_);
			if (!board_.InteliGroup.empty() && !looksAsBefore())
				return true;
		}
		return false;
	}

	// The tries have moved bare codes: these go back, and the pieces themselves are still to move.
	std::vector<PieceMove> takeMoves()
	{
		std::vector<PieceMove> moves;
		for (std::size_t place = 0; place < cells_.size(); ++place)
		{
			board_.array[cells_[place]] = pieces_[place];
			moves.push_back({cells_[comes_from_[place]], cells_[place]});
		}
		return moves;
	}

private:
	bool looksAsBefore() const
	{
		for (std::size_t place = 0; place < cells_.size(); ++place)
			if (pieces_[comes_from_[place]] != pieces_[place])
				return false;
		return true;
	}

	bool drawWithoutRun()
	{
		for (int i = 0; i < free_draws; ++i)
		{
			draw();
			if (!hasRun(board_))
				return true;
		}
		for (int i = 0; i < breaking_rounds; ++i)
		{
			breakRuns();
			if (!hasRun(board_))
				return true;
		}
		return false;
	}

	// All pieces move on in one ring over the whole board.
	void draw()
	{
		for (int place = static_cast<int>(cells_.size()) - 1; place > 0; --place)
			std::swap(comes_from_[place], comes_from_[randomUpTo(place) - 1]);
		for (std::size_t place = 0; place < cells_.size(); ++place)
			put(place);
	}

	void breakRuns()
	{
		const int count = static_cast<int>(cells_.size());
		for (int place = 0; place < count; ++place)
		{
			const int other = randomUpTo(count) - 1;
			if (!standsInRun(board_, cells_[place]))
				continue;
			std::swap(comes_from_[place], comes_from_[other]);
			put(place);
			put(other);
		}
	}

	void put(std::size_t place) { board_.array[cells_[place]] = pieces_[comes_from_[place]]; }

	pCombat& board_;
	std::vector<Cell> cells_;
	std::vector<int> pieces_;
	std::vector<int> comes_from_; // by place
};

void showMarksAgain(pCombat& board)
{
	for (const LayerPtr& flower : board.buffData.all(pTYPE_Element_Shell2))
		if (const Cell marked = flower->info.of<Flower>().marked; marked.isOnBoard())
			reSetShell2ElementAnimate(board.cells[marked]);
}

// Rounded down each time: a reshuffle costs a part of a second.
void stopLevelClock(LevelAttempt& attempt)
{
	if (!attempt.timerID)
		return;
	cancelStep(attempt.timerID);
	attempt.gateTime = std::floor(attempt.gateTime - (gameTime() - attempt.beganTime));
}
}

bool resetArray(pCombat& board, const char* banner, std::function<void()> then)
{
	Arrangement arrangement(board);
	const bool found = arrangement.findOneWithMove();
	const std::vector<PieceMove> moves = arrangement.takeMoves();
	if (!found)
	{
		FindOne(board);
		return false;
	}
	if (board.attempt.gameType == pGAMETYPE_TIME)
		stopLevelClock(board.attempt);
	canceTipStandby();
	board.attempt.matrixReseting = true;
	movePieces(board, moves);
	pCombatResetArrayAction(moves, banner ? banner : "",
		[&board, then = std::move(then)]
		{
			board.attempt.matrixReseting = false;
			showMarksAgain(board);
			openTipStandby();
			if (board.attempt.gameType == pGAMETYPE_TIME)
				pveReOpenTimeType();
			if (then)
				then();
		});
	return true;
}
