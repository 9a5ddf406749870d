#include "board/moves.h"

#include "board/layer_kinds.h"
#include "board/passages.h"

#include <algorithm>
#include <initializer_list>
#include <optional>

namespace
{
// A piece that one of these holds takes part in no move.
constexpr LayerKinds holds_piece = layersThat(layer_trait::buries_piece);
constexpr LayerKinds holds_special = holds_piece | LayerKinds{pBuffer_TYPE_Freeze, pType_Barrier_CNFill};

// The key of a move. A swap that makes matches of two colours has a key for each colour.
int ValueSrcDestPointToGroup(int code, Cell one, Cell other)
{
	const auto [first, second] = std::minmax({one.key(), other.key()});
	return code * 10000 + first * 100 + second;
}

bool checkValidRowCol(const pCombat& board, Cell cell)
{
	return cell.isOnBoard() && board.array[cell] > 0 && !board.buffData.has(cell, holds_piece) &&
		board.cells[cell].subState <= 0;
}

// Looks along one row or column, where three places next to each other lack one piece to be a run.
class LineSearch
{
public:
	LineSearch(pCombat& board, int line, bool standing) : board_(board), line_(line), standing_(standing) {}

	void search()
	{
		for (int place = 1; place <= 6; ++place)
		{
			const Cell first = at(place);
			const Cell second = at(place + 1);
			const Cell third = at(place + 2);
			if (!checkValidRowCol(board_, first) || !checkValidRowCol(board_, second) ||
				!checkValidRowCol(board_, third))
				continue;
			if (areAlike(first, second))
			{
				tryMove(at(place + 3), third, {first, second});
				for (const int side : {-1, 1})
					tryMove(at(place + 2, side), third, {first, second}, {at(place + 3), at(place + 4)});
			}
			else if (areAlike(second, third))
			{
				tryMove(at(place - 1), first, {second, third});
				for (const int side : {-1, 1})
					tryMove(at(place, side), first, {second, third});
			}
			else if (areAlike(first, third))
			{
				for (const int side : {1, -1})
					tryMove(at(place + 1, side), second, {first, third}, {at(place + 3)});
			}
		}
	}

private:
	Cell at(int place, int side = 0) const
	{
		return standing_ ? Cell{place, line_ + side} : Cell{line_ + side, place};
	}

	bool areAlike(Cell one, Cell other) const
	{
		return simpleFindCheckValueEqual(board_.array[one], board_.array[other]);
	}

	bool CheckValueEqualNoSkillLock(Cell cell, Cell reference) const
	{
		return checkValidRowCol(board_, cell) && areAlike(reference, cell) && !barrierNotRemove(board_, cell);
	}

	// `mover` goes to the gap beside the pair; the run may reach further, to a four or a five.
	void tryMove(
		Cell mover, Cell gap, std::initializer_list<Cell> pair, std::initializer_list<Cell> further = {})
	{
		const Cell reference = *pair.begin();
		if (!CheckValueEqualNoSkillLock(mover, reference) || checkIsFense(board_, mover, gap) ||
			checkShellMove(board_, mover, gap))
			return;
		HintGroup move{mover, gap, pair};
		move.cells.add(mover);
		for (const Cell cell : further)
		{
			if (!CheckValueEqualNoSkillLock(cell, reference))
				break;
			move.cells.add(cell);
		}
		const int count = move.cells.count();
		const int shape = count == 5 ? EOEliminatType_5 : count == 4 ? EOEliminatType_4 : EOEliminatType_3;
		board_.IntelliTable[shape].Insert(
			ValueSrcDestPointToGroup(board_.array[reference], mover, gap), std::move(move));
	}

	pCombat& board_;
	int line_;
	bool standing_;
};

HintGroup exchangeOf(Cell one, Cell other)
{
	return {one, other, {one, other}};
}

// A colour bomb goes with nearly every neighbour, but not with one that is fixed, as a crab is on its road.
std::optional<HintGroup> checkRoundSuper(const pCombat& board, Cell bomb)
{
	for (const Cell partner : {bomb.above(), bomb.below(), bomb.right(), bomb.left()})
		if (CheckIsEliminateEliment(board, partner) && !board.buffData.has(partner, holds_piece) &&
			!checkIsFense(board, partner, bomb) && !barrierNotRemove(board, partner))
			return exchangeOf(bomb, partner);
	return {};
}

// Two stripes or wrapped pieces side by side go with each other.
std::optional<HintGroup> findPartnerOf(const pCombat& board, Cell cell)
{
	const auto isStripeOrWrapped = [&](Cell place)
	{ return CheckIsStripe(board.array[place]) || CheckIsBendUse(board.array[place]); };
	if (isStripeOrWrapped(cell))
		for (const Cell partner : {cell.right(), cell.above()})
			if (checkValidRowCol(board, partner) && isStripeOrWrapped(partner) &&
				!checkIsFense(board, partner, cell))
				return exchangeOf(cell, partner);
	return {};
}

std::optional<HintGroup> FindSkillAndSuper(const pCombat& board)
{
	for (int col = 1; col <= pMaxCol; ++col)
		for (int row = 1; row <= board.colMaxRow[col]; ++row)
		{
			const Cell cell{row, col};
			if (board.buffData.has(cell, holds_special))
				continue;
			const auto found = CheckIsSuperUse(board.array[cell]) ? checkRoundSuper(board, cell)
																  : findPartnerOf(board, cell);
			if (found)
				return found;
		}
	return {};
}
}

void FindOne(pCombat& board)
{
	clearIntelligen(board);
	if (std::optional<HintGroup> special = FindSkillAndSuper(board))
		board.IntelliTable[EOEliminatType_5_SUPER].Insert(0, std::move(*special));
	for (const bool standing : {false, true})
		for (int line = 1; line <= 8; ++line)
			LineSearch(board, line, standing).search();

	for (const int shape : {EOEliminatType_5_SUPER, EOEliminatType_5, EOEliminatType_4, EOEliminatType_3})
		board.IntelliTable[shape].ForEach(
			[&board](int, const HintGroup& move) { board.InteliGroup.pushQueue(move); });
}

void clearIntelligen(pCombat& board)
{
	for (Map<int, HintGroup>& moves : board.IntelliTable)
		moves.Clear();
	board.InteliGroup.clear();
}

KeyedMove GroupToValueSrcDestPoint(int key)
{
	return {key / 10000, {key / 1000 % 10, key / 100 % 10}, {key / 10 % 10, key % 10}};
}
