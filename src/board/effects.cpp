#include "board/effects.h"

#include "board/layer_kinds.h"
#include "board/obstacles/star_war_monster.h"
#include "board/passages.h"
#include "board/runs.h"
#include "core/chance.h"

#include <algorithm>
#include <tuple>

namespace
{
// Layers that a blow reaches without clearing the piece. Which of them depends on the blow.
constexpr LayerKinds struck_by_beam = layersThat(layer_trait::feels_beam);
constexpr LayerKinds struck_by_two_wrapped = layersThat(layer_trait::feels_two_wrapped);

// One blow over many cells. It hurts one river monster, once, however many it touches.
class Blow
{
public:
	Blow(pCombat& board, SubSetPtr match, const LayerKinds& struck)
		: board_(board), match_(std::move(match)), struck_(struck)
	{
	}

	// False at a crystal, which stops a beam.
	bool strike(Cell cell)
	{
		if (!cell.isOnBoard())
			return true;
		const bool crystal = CheckIsCrystal(board_.array[cell]);
		if (crystal || board_.buffData.has(cell, pBuffer_TYPE_Freeze))
			match_->orignlist.add(cell);
		else if (CheckIsEliminateEliment(board_, cell))
			InsertSubsetListInfo(
				board_, match_, {cell.row, cell.col, board_.array[cell], PVEANIMATE_ELIMINATE});
		else if (board_.buffData.has(cell, struck_))
			match_->orignlist.add(cell);
		else if (const LayerPtr part = board_.buffData.getIsExist(cell.key(), monster_parts))
		{
			match_->orignlist.add(cell);
			monster_ = part;
		}
		return !crystal;
	}

	void hurtMonster(int blow)
	{
		if (monster_)
			hitStarWarMonster(board_, monster_, blow);
	}

private:
	pCombat& board_;
	SubSetPtr match_;
	const LayerKinds& struck_;
	LayerPtr monster_;
};

SubSetPtr newMatch(const pCombat& board, Cell anchor, int shape)
{
	const auto match = std::make_shared<subSet>();
	match->row = anchor.row;
	match->col = anchor.col;
	match->value = board.array[anchor];
	match->eoeType = shape;
	return match;
}

void setPartner(const pCombat& board, subSet& match, Cell partner)
{
	match.nextRow = partner.row;
	match.nextCol = partner.col;
	match.nextValue = board.array[partner];
}

// Both beams run outwards from the match's own row or column.
void GetRowDirection(pCombat& board, const SubSetPtr& match, int row)
{
	Blow beam(board, match, struck_by_beam);
	for (int col = match->col; col >= 1 && beam.strike({row, col}); --col)
		;
	for (int col = match->col + 1; col <= pMaxCol && beam.strike({row, col}); ++col)
		;
	beam.hurtMonster(blow_of_fired_piece);
}

void GetColDirection(pCombat& board, const SubSetPtr& match, int col)
{
	Blow beam(board, match, struck_by_beam);
	for (int row = match->row; row >= 1 && beam.strike({row, col}); --row)
		;
	for (int row = match->row + 1; row <= board.colMaxRow[col] && beam.strike({row, col}); ++row)
		;
	beam.hurtMonster(blow_of_fired_piece);
}

void addStripeBeam(pCombat& board, const SubSetPtr& match, Cell stripe)
{
	if (CheckIs4ColUse(board.array[stripe]))
		GetColDirection(board, match, stripe.col);
	else
		GetRowDirection(board, match, stripe.row);
}

bool canBeBombed(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell, {.plainOnly = true}) && !board.checkMaxtrixFlags[cell];
}

// The piece whose colour a colour bomb takes: its first plain neighbour from the lower left on, else a random
// plain piece of the board.
Cell getRadomPositionAroundSuper(const pCombat& board, Cell bomb)
{
	for (int row = bomb.row - 1; row <= bomb.row + 1; ++row)
		for (int col = bomb.col - 1; col <= bomb.col + 1; ++col)
			if (Cell{row, col} != bomb && canBeBombed(board, {row, col}))
				return {row, col};
	CellSet others;
	for (const Cell cell : all_cells)
		if (cell != bomb && canBeBombed(board, cell))
			others.add(cell);
	return others.empty() ? Cell{} : others.nth(randomUpTo(others.count()) - 1);
}

// Three or four lines around a stripe and a wrapped piece.
std::pair<int, int> bandOf(int one, int other)
{
	int low = std::min(one, other) - 1;
	int high = std::max(one, other) + 1;
	if (high - low < 3 && high < pMaxRow)
		++high;
	if (high - low < 3 && low > 1)
		--low;
	return {low, high};
}
}

SubSetPtr getOneElements(pCombat& board, Cell cell, StruckBy by)
{
	const SubSetPtr match = newMatch(board, cell, EOEliminatType_1);
	match->value = 0;
	match->isWindBag = by == StruckBy::windBag;
	match->byHammer = by == StruckBy::hammer;
	board.cacheTable.push_back(match);
	const int code = board.array[cell];
	if (board.buffData.has(cell, {pTYPE_Locked_Door, pBuffer_TYPE_Freeze}))
		match->orignlist.add(cell);
	else if (CheckIsEliminateEliment(board, cell))
		InsertSubsetListInfo(board, match, {cell.row, cell.col, code, PVEANIMATE_ELIMINATE});
	else if (CheckIsCrystal(code) || board.buffData.has(cell, struck_by_beam))
		match->orignlist.add(cell);
	else if (checkCanbeFilled(board, cell)) // nothing to clear, yet the layers that lie there feel it
		InsertSubsetListInfo(board, match, {cell.row, cell.col, pTYPE_NONE, PVEANIMATE_ELIMINATE});
	return match;
}

bool isReachedByOneBlow(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell) || CheckIsCrystal(board.array[cell]) ||
		board.buffData.has(cell, struck_by_beam | LayerKinds{pBuffer_TYPE_Freeze}) ||
		checkCanbeFilled(board, cell);
}

SubSetPtr GetRowEliment(pCombat& board, Cell cell, std::optional<bool> triggered)
{
	const SubSetPtr match = newMatch(board, cell, EOEliminatType_4_USEROW);
	match->isTrigger = triggered;
	board.cacheTable.push_back(match);
	GetRowDirection(board, match, cell.row);
	return match;
}

SubSetPtr GetColEliment(pCombat& board, Cell cell, std::optional<bool> triggered)
{
	const SubSetPtr match = newMatch(board, cell, EOEliminatType_4_USECOL);
	match->isTrigger = triggered;
	board.cacheTable.push_back(match);
	GetColDirection(board, match, cell.col);
	return match;
}

SubSetPtr GetColAndRowEliment(pCombat& board, Cell cell, std::optional<bool> triggered)
{
	const SubSetPtr match = newMatch(board, cell, EOEliminatType_4_USEBEND);
	match->isTrigger = triggered;
	board.cacheTable.push_back(match);
	Blow blast(board, match, struck_by_beam);
	for (int row = cell.row - 1; row <= cell.row + 1; ++row)
		for (int col = cell.col - 1; col <= cell.col + 1; ++col)
			blast.strike({row, col});
	blast.hurtMonster(blow_of_fired_piece);
	return match;
}

SubSetPtr GetSuperEliment(pCombat& board, Cell cell, std::optional<bool> triggered)
{
	const Cell target = getRadomPositionAroundSuper(board, cell);
	if (!target.isOnBoard())
		return nullptr;
	const int code = board.array[target];
	const SubSetPtr match = newMatch(board, cell, EOEliminatType_5_SUPER);
	match->value = code;
	match->isTrigger = triggered;
	setPartner(board, *match, target);
	board.cacheTable.push_back(match);
	InsertSubsetListInfo(board, match, {cell.row, cell.col, board.array[cell], PVEANIMATE_ELIMINATE});
	for (const Cell other : all_cells)
		if (board.array[other] == code && CheckIsEliminateEliment(board, other))
			InsertSubsetListInfo(board, match, {other.row, other.col, code, PVEANIMATE_ELIMINATE});
	return match;
}

SubSetPtr fireSpecial(pCombat& board, Cell cell, int code, std::optional<bool> triggered)
{
	if (CheckIsSuperUse(code))
		return GetSuperEliment(board, cell, triggered);
	SubSetPtr match;
	if (CheckIs4RowUse(code))
		match = GetRowEliment(board, cell, triggered);
	else if (CheckIs4ColUse(code))
		match = GetColEliment(board, cell, triggered);
	else if (CheckIsBendUse(code))
		match = GetColAndRowEliment(board, cell, triggered);
	if (match)
		match->value = code; // its cell may be empty already
	return match;
}

void get4To4Elements(pCombat& board, Cell one, Cell other)
{
	const SubSetPtr match = newMatch(board, one, EOEliminatType4T4);
	setPartner(board, *match, other);
	board.cacheTable.push_back(match);
	addStripeBeam(board, match, one);
	addStripeBeam(board, match, other);
}

void getBendTo4Elements(pCombat& board, Cell wrapped, Cell stripe)
{
	const SubSetPtr match = newMatch(board, wrapped, EOEliminatType4TL);
	match->nextRow = stripe.row;
	match->nextCol = stripe.col;
	board.cacheTable.push_back(match);
	if (CheckIs4ColUse(board.array[stripe]))
	{
		std::tie(match->minCol, match->maxCol) = bandOf(wrapped.col, stripe.col);
		match->maxRow = pMaxRow;
		for (int col = std::max(match->minCol, 1); col <= std::min(match->maxCol, pMaxCol); ++col)
			GetColDirection(board, match, col);
	}
	else
	{
		std::tie(match->minRow, match->maxRow) = bandOf(wrapped.row, stripe.row);
		match->maxCol = pMaxCol;
		for (int row = std::max(match->minRow, 1); row <= std::min(match->maxRow, pMaxRow); ++row)
			GetRowDirection(board, match, row);
	}
}

void getBendToBendElement(pCombat& board, Cell one, Cell other)
{
	const SubSetPtr match = newMatch(board, one, EOEliminatTypeLTL);
	match->nextRow = other.row;
	match->nextCol = other.col;
	board.cacheTable.push_back(match);
	Blow blast(board, match, struck_by_two_wrapped);
	for (int row = std::min(one.row, other.row) - 2; row <= std::max(one.row, other.row) + 2; ++row)
		for (int col = std::min(one.col, other.col) - 2; col <= std::max(one.col, other.col) + 2; ++col)
			if (checkBound(row, col) && !board.checkMaxtrixFlags(row, col))
				blast.strike({row, col});
	blast.hurtMonster(blow_of_two_wrapped);
}
