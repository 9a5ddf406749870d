// How a player who looks at the goal sees the board: what each move would clear at once, and what that is
// worth to him. He plans nothing and foresees no chain.
#pragma once

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/turbo.h"
#include "board/swap.h"

#include <algorithm>
#include <utility>
#include <vector>

class GoalSight
{
public:
	explicit GoalSight(const pCombat& board) : board_(board)
	{
		for (const Cell cell : all_cells)
		{
			for (const LayerPtr& layer : board.buffData.getBarrierBykey(cell.key()))
				seeLayer(*layer);
			seeTraveller(cell);
		}
	}

	// Of the pairs of special pieces, the hints hold only the first. This player also sees those that are a
	// goal.
	std::vector<HintGroup> moves() const
	{
		std::vector<HintGroup> found(board_.InteliGroup.begin(), board_.InteliGroup.end());
		for (const Cell cell : all_cells)
			for (const Cell partner : {cell.right(), cell.above()})
				if (isFreeSpecial(cell) && isFreeSpecial(partner) && areNeighbours(board_, cell, partner) &&
					isWantedPair(board_.array[cell], board_.array[partner]))
					found.push_back({cell, partner, {cell, partner}});
		return found;
	}

	double worth(const HintGroup& move) const
	{
		Outcome outcome{board_.array, move, {}, {}, 0};
		std::swap(outcome.pieces[move.from], outcome.pieces[move.to]);
		if (!combine(outcome))
			for (const Cell cell : {move.from, move.to})
				match(outcome, cell);
		return outcome.worth - low_rows_stir_more * move.to.row;
	}

private:
	static constexpr double any_piece = 0.3;
	static constexpr double wanted_piece = 2;
	static constexpr double wanted_layer = 6;
	static constexpr double nuisance = 1.5;
	static constexpr double danger = 4;
	static constexpr double new_stripe = 4, new_wrapped = 5, new_colour_bomb = 10;
	static constexpr double wanted_pair = 50;
	static constexpr double low_rows_stir_more = 0.05;

	static constexpr LayerKinds hit_on_the_cell{
		pTYPE_Element_Reclaim, pBuffer_TYPE_Freeze, pBuffer_TYPE_Frost};
	static constexpr LayerKinds hit_by_specials{pTYPE_JUMP_MONSTER2, pTYPE_Locked_Door};
	static constexpr LayerKinds hit_from_beside = layersHit(&LayerKind::turn_beside);

	static constexpr LayerKinds holds_piece =
		hit_from_beside | hit_by_specials | LayerKinds{pBuffer_TYPE_Freeze, pType_Barrier_CNFill};

	struct Outcome
	{
		Grid<int> pieces;
		const HintGroup& move;
		Grid<int> cleared;
		Grid<int> shaken;
		double worth;
	};

	static bool isWanted(int kind)
	{
		return PGameData.gameSubType != PVEPlayModelScore &&
			std::ranges::any_of(PGameData.pCRecords, [kind](const GoalRecord& goal)
				{ return goal.type == kind && (goal.num == 0 || goal.Index < goal.num); });
	}

	static bool wantsPairs()
	{
		return isWanted(pTYPE_EOEliminatType4TL) || isWanted(pTYPE_EOEliminatType4T5);
	}
	static bool isWantedPair(int one, int other)
	{
		const auto [lesser, greater] = std::minmax(one, other);
		return CheckIsStripe(lesser) && !CheckIsStripe(greater) &&
			isWanted(CheckIsSuperUse(greater) ? pTYPE_EOEliminatType4T5 : pTYPE_EOEliminatType4TL);
	}
	static bool isSpecial(int code) { return code > pMAX_ICON && code <= TYPE_ELEMINATE_5; }

	bool isFreeSpecial(Cell cell) const
	{
		return cell.isOnBoard() && isSpecial(board_.array[cell]) && !board_.buffData.has(cell, holds_piece) &&
			board_.cells[cell].subState <= 0;
	}

	void seeLayer(const Layer& layer)
	{
		const Cell cell = layer.cell();
		const int kind = layer.value;
		const bool wanted = isWanted(monster_parts.has(kind) ? pType_StarWarMonster : kind);
		const double value = wanted ? wanted_layer : kind == pTYPE_Element_Poison ? danger : nuisance;
		if (hit_on_the_cell.has(kind))
			on_[cell] = std::max(on_[cell], value);
		else if (hit_from_beside.has(kind))
			beside_[cell] = std::max(beside_[cell], value);
		else if (hit_by_specials.has(kind))
			blasted_[cell] = value;
		else if (kind == pTYPE_Element_Barrier_DOWN || kind == pTYPE_Element_Barrie_Left)
			seeFence(cell, kind == pTYPE_Element_Barrier_DOWN ? cell.below() : cell.left(), value);
		else if (kind == pTYPE_Element_ColorDoor && wanted)
			door_colours_.add(layer.info.of<ColourDoor>().subType);
		else if (kind == pTYPE_Element_Turbo)
			seeWayAhead(layer);
	}

	void seeFence(Cell one, Cell other, double value)
	{
		for (const Cell side : {one, other})
			if (side.isOnBoard())
				on_[side] = std::max(on_[side], value);
	}

	// Lights count only in an unbroken run from the boat on.
	void seeWayAhead(const Layer& turbo)
	{
		double value = 2 * wanted_layer;
		bool ahead = false;
		for (const int key : turbo.info.of<Turbo>().points)
		{
			if (ahead)
				on_[Cell{key / 10, key % 10}] += std::exchange(value, value / 3);
			ahead = ahead || key == turbo.key();
		}
	}

	// Toys and UFOs come down when what lies below them goes.
	void seeTraveller(Cell cell)
	{
		const int code = board_.array[cell];
		if (CheckIsCrystal(code))
			beside_[cell] = isWanted(code) ? wanted_layer : nuisance;
		if (!CheckIsToy(code))
			return;
		const double value = code == pTYPE_Element_UFO ? danger + cell.row : danger;
		for (Cell below = cell.below(); below.isOnBoard(); below = below.below())
			on_[below] += value;
	}

	double pieceWorth(int code, Cell from) const
	{
		const int colour = code < TYPE_ELEMINATE_5 ? code % 10 : 0;
		double value = any_piece;
		if (isWanted(colour) || door_colours_.has(colour) ||
			(colour == pTYPE_Element_Combinant && isWanted(pTYPE_Element_Combinant2)))
			value += wanted_piece;
		const nodeInfo& piece = board_.cells[from];
		if (piece.subType == pTYPE_Element_Rabbit)
			value += wanted_layer + 2 * from.row;
		else if (piece.subType == pType_Barrier_CNFill)
			value += wanted_layer;
		else if (piece.subType == pTYPE_Element_Bomb_Barrier || piece.subType == pTYPE_Element_Ball_Step)
			value += danger;
		return value;
	}

	void shake(Outcome& outcome, Cell cell) const
	{
		if (cell.isOnBoard() && !std::exchange(outcome.shaken[cell], 1))
			outcome.worth += beside_[cell];
	}

	void clear(Outcome& outcome, Cell cell) const
	{
		if (!cell.isOnBoard() || std::exchange(outcome.cleared[cell], 1))
			return;
		shake(outcome, cell);
		outcome.worth += blasted_[cell];
		const int code = outcome.pieces[cell];
		if (code <= 0 || code > TYPE_ELEMINATE_5)
			return;
		const HintGroup& move = outcome.move;
		outcome.worth += on_[cell] +
			pieceWorth(code,
				cell == move.to         ? move.from
					: cell == move.from ? move.to
										: cell);
		if (isSpecial(code))
			fire(outcome, cell, code);
	}

	void clearBlock(Outcome& outcome, Cell middle, int rows, int cols) const
	{
		for (const Cell cell : all_cells)
			if (std::abs(cell.row - middle.row) <= rows && std::abs(cell.col - middle.col) <= cols)
				clear(outcome, cell);
	}

	void fire(Outcome& outcome, Cell cell, int code) const
	{
		if (wantsPairs())
			outcome.worth -= wanted_layer; // he would rather keep it
		if (isWanted(CheckIsBendUse(code) ? pTYPE_EOEliminatType_4_USEROW : pTYPE_EOEliminatType_4))
			outcome.worth += wanted_layer;
		if (CheckIs4RowUse(code))
			clearBlock(outcome, cell, 0, pMaxCol);
		else if (CheckIs4ColUse(code))
			clearBlock(outcome, cell, pMaxRow, 0);
		else
			clearBlock(outcome, cell, 1, 1);
	}

	// Two special pieces, or a colour bomb and anything.
	bool combine(Outcome& outcome) const
	{
		const Cell to = outcome.move.to;
		const int lesser = std::min(outcome.pieces[outcome.move.from], outcome.pieces[to]);
		const int greater = std::max(outcome.pieces[outcome.move.from], outcome.pieces[to]);
		if (!isSpecial(greater) || (!isSpecial(lesser) && !CheckIsSuperUse(greater)))
			return false;
		if (CheckIsSuperUse(greater))
			for (const Cell cell : all_cells)
				if (simpleFindCheckValueEqual(lesser, outcome.pieces[cell]))
					clear(outcome, cell);
		if (isSpecial(lesser))
		{
			clearBlock(outcome, to, 0, pMaxCol);
			clearBlock(outcome, to, pMaxRow, 0);
			outcome.worth += new_colour_bomb;
		}
		if (wantsPairs())
			outcome.worth += isWantedPair(lesser, greater) ? wanted_pair : -wanted_pair;
		return true;
	}

	static std::vector<Cell> lineThrough(const Grid<int>& pieces, Cell cell, int up, int right)
	{
		std::vector<Cell> line{cell};
		for (const int way : {-1, 1})
			for (Cell next{cell.row + way * up, cell.col + way * right};
				next.isOnBoard() && simpleFindCheckValueEqual(pieces[cell], pieces[next]);
				next = {next.row + way * up, next.col + way * right})
				line.push_back(next);
		if (line.size() < 3)
			line.clear();
		return line;
	}

	void match(Outcome& outcome, Cell cell) const
	{
		const std::vector<Cell> lying = lineThrough(outcome.pieces, cell, 0, 1);
		const std::vector<Cell> standing = lineThrough(outcome.pieces, cell, 1, 0);
		for (const std::vector<Cell>* line : {&lying, &standing})
			for (const Cell part : *line)
			{
				clear(outcome, part);
				for (const Cell neighbour : {part.above(), part.below(), part.left(), part.right()})
					shake(outcome, neighbour);
			}
		const std::size_t longest = std::max(lying.size(), standing.size());
		const bool bent = !lying.empty() && !standing.empty();
		const double made = longest >= 5 ? new_colour_bomb
			: bent                       ? new_wrapped
			: longest == 4               ? new_stripe
										 : 0;
		const bool wants_specials =
			wantsPairs() || isWanted(pTYPE_EOEliminatType_4) || isWanted(pTYPE_EOEliminatType_4_USEROW);
		outcome.worth += wants_specials ? 3 * made : made;
	}

	const pCombat& board_;
	Grid<double> on_;      // what it is worth to clear the piece of a cell,
	Grid<double> beside_;  // to match beside it or strike it,
	Grid<double> blasted_; // or to strike it with a special piece
	LayerKinds door_colours_;
};
