#include "board/swap.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/effects.h"
#include "board/game.h"
#include "board/layer_kinds.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/targets.h"
#include "board/passages.h"
#include "board/pieces.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/time_back.h"
#include "board/tips.h"
#include "board/turn_end.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/steps.h"

#include <algorithm>
#include <cstdlib>

namespace
{
// Under these, two colour bombs only hit; the piece stays.
constexpr LayerKinds shields = layersThat(layer_trait::shields_from_two_bombs);
constexpr LayerKinds struck_without_piece = layersThat(layer_trait::feels_two_bombs);

void enterCleared(pCombat& board, const SubSetPtr& match, Cell cell)
{
	InsertSubsetListInfo(board, match, {cell.row, cell.col, board.array[cell], PVEANIMATE_ELIMINATE});
}

// The whole board at once. Its anchor is no cell: by that the animation knows it.
void strikeWholeBoard(pCombat& board, bool monsters_too)
{
	ClearCacheTable(board);
	const auto match = std::make_shared<subSet>();
	match->value = TYPE_ELEMINATE_5;
	match->eoeType = EOEliminatType5T5;
	LayerPtr monster;
	for (const Cell cell : all_cells)
	{
		if (board.buffData.has(cell, shields))
		{
			match->orignlist.add(cell);
		}
		else if (CheckIsEliminateEliment(board, cell))
		{
			enterCleared(board, match, cell);
		}
		else if (board.buffData.has(cell, struck_without_piece) || CheckIsCrystal(board.array[cell]))
		{
			match->orignlist.add(cell);
		}
		else if (monsters_too && board.buffData.has(cell, monster_parts))
		{
			match->orignlist.add(cell);
			monster = board.buffData.getIsExist(cell.key(), monster_parts);
		}
	}
	if (monster)
		hitStarWarMonster(board, monster, blow_of_two_bombs);
	board.cacheTable.push_back(match);
}

// Pieces of the partner's colour change into the partner's kind, or go with the bomb.
void takeColour(pCombat& board, const SubSetPtr& match, int partner)
{
	for (const Cell cell : all_cells)
	{
		const int colour = colourOf(partner);
		if (colourOf(board.array[cell]) != colour || !CheckIsEliminateEliment(board, cell))
			continue;
		if (CheckIsStripe(partner))
		{
			const bool row = randomUpTo(2) == 1;
			InsertSubsetListInfo(board, match,
				{cell.row, cell.col, colour + (row ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL),
					row ? PVEANIMATE_GENERATE_4ROW : PVEANIMATE_GENERATE_4COL, colour});
		}
		else if (CheckIsBendUse(partner))
		{
			InsertSubsetListInfo(
				board, match, {cell.row, cell.col, partner, PVEANIMATE_GENERATE_4_STRENGH, colour});
		}
		else if (board.buffData.has(cell, pBuffer_TYPE_Freeze))
		{
			match->orignlist.add(cell);
		}
		else
		{
			enterCleared(board, match, cell);
		}
	}
}

bool eliminate5_Type(pCombat& board, Cell one, Cell other)
{
	if (!CheckIsSuperUse(board.array[one]))
		std::swap(one, other);
	if (!CheckIsSuperUse(board.array[one]))
		return false;
	const int partner = board.array[other];
	if (CheckIsToy(partner) || CheckIsCrystal(partner) || !CheckIsEliminateEliment(board, other))
		return false;

	const auto match = std::make_shared<subSet>();
	match->value = TYPE_ELEMINATE_5;
	match->row = one.row;
	match->col = one.col;
	match->nextRow = other.row;
	match->nextCol = other.col;
	enterCleared(board, match, one);
	if (CheckIsSuperUse(partner))
	{
		match->eoeType = EOEliminatType5T5;
		enterCleared(board, match, other);
		board.nextcallback = [&board]
		{
			board.nextcallback = nullptr;
			strikeWholeBoard(board, true);
			eliminateAllCryStalNodeInfos(board);
		};
	}
	else
	{
		match->eoeType = CheckIsStripe(partner) ? EOEliminatType4T5
			: CheckIsBendUse(partner)           ? EOEliminatTypeLT5
												: EOEliminatType_5_SUPER;
		if (match->eoeType != EOEliminatType_5_SUPER)
			match->value = partner;
		takeColour(board, match, partner);
	}
	board.cacheTable.push_back(match);
	return true;
}

bool checkSpecialType(pCombat& board, Cell one, Cell other)
{
	const int first = board.array[one];
	const int second = board.array[other];
	if (CheckIsStripe(first) && CheckIsStripe(second))
		get4To4Elements(board, one, other);
	else if (CheckIsStripe(first) && CheckIsBendUse(second))
		getBendTo4Elements(board, other, one);
	else if (CheckIsBendUse(first) && CheckIsStripe(second))
		getBendTo4Elements(board, one, other);
	else if (CheckIsBendUse(first) && CheckIsBendUse(second))
		getBendToBendElement(board, one, other);
	else
		return false;
	return true;
}

// Nobody would see that these two have changed places.
bool areTwins(const pCombat& board, Cell one, Cell other)
{
	const auto isPlain = [&](Cell cell)
	{
		return carriesNothing(board, cell) && !board.cells[cell].isDisguise &&
			!board.buffData.has(cell, riders) && !flowerWaitingFor(board, cell);
	};
	return board.array[one] == board.array[other] && isPlain(one) && isPlain(other);
}

// No turn has ended, but the board may have no possible move left, and the time may have run out meanwhile.
void goOnAfterFreeSwap(pCombat& board)
{
	board.attempt.playAnimating = false;
	if (board.attempt.PassCondition)
		return FillElementsFinished(board);
	openTopBarStandby();
	openTipStandby();
	routeTipClock(board);
	after(0, attemptLifetime(), [&board] { doTipAnimationQueue(board); });
}

// The pieces change places for good, whatever comes of it, and no move is counted.
void exchangeFreely(pCombat& board, Cell one, Cell other)
{
	board.attempt.playAnimating = true;
	canceTipStandby();
	cancelTopBarStandby();
	swapPieces(board, one, other, Record::later);
	board.usingItem = true;
	RookieGuider2("2404");
	const auto settle = [&board, one, other]
	{
		board.usingItemEliminate = true;
		board.reEliminateCounts.clear();
		const bool toy_is_home = CheckIsToyCanCollect(board, one, board.array[one]) ||
			CheckIsToyCanCollect(board, other, board.array[other]);
		board.attempt.fingerMoving = false;
		if (EliminateElement(board) || toy_is_home)
			enterEliminateAction(board);
		else
			goOnAfterFreeSwap(board);
	};
	pveItemforceChange(board.cells[one], board.cells[other],
		[&board, one, other, settle]
		{
			UseItem(board, pItemTypeForeceChange, true);
			battlePlaySound(sound_effect, "QV_exchange.mp3");
			changeNodeInfoDetail(board.cells[one], board.cells[other]);
			playSwap(board.cells[one], board.cells[other], true, settle);
		});
}
}

bool areNeighbours(const pCombat& board, Cell first, Cell second)
{
	if (std::abs(first.row - second.row) + std::abs(first.col - second.col) != 1)
		return false;
	return first.row == second.row ? !hasLeftFence(board, first.col > second.col ? first : second)
								   : !checkIsfenseTypeUpDown(board, first.row > second.row ? first : second);
}

bool exchangePieces(pCombat& board, Cell selected, Cell target)
{
	if (board.attempt.fingerMoving)
		return false;
	board.attempt.fingerMoving = true;
	const bool is_free = board.useItemType == pItemTypeForeceChange;
	if (is_free && !areTwins(board, selected, target))
	{
		exchangeFreely(board, selected, target);
		return true;
	}

	changeElement(board, selected, target); // on trial: the bare codes
	const bool is_move = !is_free && EliminateElementChange(board, selected, target);
	changeElement(board, selected, target);
	if (is_move)
	{
		board.attempt.playAnimating = true;
		recordCurrentStepInfo(board);
		swapPieces(board, selected, target);
		RookieGuider2("closeTips", Lesson::force);
	}
	playSwap(board.cells[selected], board.cells[target], is_move,
		[&board, is_move]
		{
			if (is_move)
			{
				changeElementToElim(board);
				battlePlaySound(sound_effect, "QV_exchange.mp3");
			}
			board.attempt.fingerMoving = false;
		});
	return is_move;
}

bool EliminateElementChange(pCombat& board, Cell one, Cell other)
{
	ClearCacheTable(board);
	clearClaims(board);
	if (eliminate5_Type(board, one, other) || checkSpecialType(board, one, other))
		return true;
	const bool runs[] = {findRunThrough(board, one, true), findRunThrough(board, one, false),
		findRunThrough(board, other, false), findRunThrough(board, other, true)};
	return runs[0] || runs[1] || runs[2] || runs[3];
}

void clearScreen5T5(pCombat& board)
{
	strikeWholeBoard(board, false);
	board.attempt.playAnimating = true;
	eliminateAllCryStalNodeInfos(board);
}
