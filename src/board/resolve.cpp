#include "board/resolve.h"

#include "board/animation.h"
#include "board/attempt.h"
#include "board/damage.h"
#include "board/effects.h"
#include "board/game.h"
#include "board/level.h"
#include "board/obstacles/boss.h"
#include "board/obstacles/poison.h"
#include "board/obstacles/swallow_monster.h"
#include "board/obstacles/wind_bag.h"
#include "board/pieces.h"
#include "board/refill.h"
#include "board/runs.h"
#include "board/scores.h"
#include "board/view.h"

#include <algorithm>

namespace
{
bool isCombination(int shape)
{
	return shape == EOEliminatType4T4 || shape == EOEliminatType4TL || shape == EOEliminatTypeLTL;
}

// No special piece is born on a road cell: it changes places with a piece of its match that stands elsewhere.
void keepOffTheRoad(const pCombat& board, subSet& match)
{
	const auto isRoad = [&](const CellEntry& entry)
	{ return board.buffData.has(entry.cell(), pType_Barrier_CNFill); };
	for (auto& [key, special] : match.list)
	{
		if (special.code <= TYPE_ELEMINATE_4_ROW || !isRoad(special))
			continue;
		const auto off_road = std::find_if(
			match.list.begin(), match.list.end(), [&](const auto& entry) { return !isRoad(entry.second); });
		if (off_road != match.list.end())
		{
			off_road->second.code = special.code;
			off_road->second.kind = special.kind;
			off_road->second.oldCode = special.oldCode;
		}
		special.code = colourOf(board.array[key]);
		special.kind = PVEANIMATE_ELIMINATE;
		special.oldCode = pTYPE_NONE;
		return;
	}
}

void EliminateSubSet(pCombat& board, subSet& match)
{
	if (board.mapCondition && board.mapCondition->roadInfo)
		keepOffTheRoad(board, match);
	for (const auto& [key, entry] : match.list)
	{
		if (entry.kind == PVEANIMATE_ELIMINATE && board.buffData.has(entry.cell(), pBuffer_TYPE_Freeze))
			board.array[key] = pTYPE_NONE; // comes back when its cover has taken the blow, and keeps its mark
		else if (entry.kind == PVEANIMATE_ELIMINATE)
			removePiece(board, entry.cell(), Record::later);
		else if (entry.makesPiece())
			board.array[key] = entry.code;
	}
}

void setSpeciallType(pCombat& board, Cell cell, int value)
{
	if (CheckIsSpecial(value))
		board.specialElement.add(cell);
}

// Whether a special piece that this match catches fires.
bool checkisTrigger(const pCombat& board, const matchAction& action, Cell cell)
{
	const bool is_anchor = cell == action.anchor();
	const bool is_partner = cell == action.partner();
	if (board.automaticEliminating || action.eoeType == EOEliminatType_5_SUPER)
		return !is_anchor;
	if (action.eoeType >= EOEliminatType4T5)
		return false;
	if (action.isSetOff() || isCombination(action.eoeType))
		return !is_anchor && !is_partner;
	return true;
}

// A later match takes a cell over, with the points that it has earned.
void takeCell(matchAction& action, const CellEntry& entry, PassClaims& claims)
{
	auto part = std::make_unique<subAction>();
	part->row = entry.row;
	part->col = entry.col;
	part->value = entry.code;
	part->oldValue = entry.oldCode;
	part->eliminateType = entry.kind;
	part->eoeType = action.eoeType;
	part->action = &action;
	const int key = entry.cell().key();
	if (matchAction*& owner = claims.owner[key]; owner != &action)
	{
		if (owner)
		{
			if (const auto* earlier = owner->list.find(key))
				part->score = std::max((*earlier)->score, 0);
			owner->list.erase(key);
		}
		owner = &action;
	}
	action.list.set(key, std::move(part));
}

void preConvertSubsetList(pCombat& board, subSet& match, destroySet& pass, PassClaims& claims)
{
	pass.set.push_back(std::make_unique<matchAction>(match));
	matchAction& action = *pass.set.back();
	action.action = &pass;
	EliminateSubSet(board, match);
	if (match.eoeType > EOEliminatType_3)
	{
		setSpeciallType(board, match.anchor(), match.value);
		setSpeciallType(board, match.partner(), match.nextValue);
	}

	// Fired pieces may take cells from the match while it is read.
	const CellMap<CellEntry> cells = match.list;
	for (const auto& [key, entry] : cells)
	{
		const Cell cell = entry.cell();
		if (board.mapCondition && board.mapCondition->isCloudLevel() && board.attempt.SWMonster)
			decreaseSWMBlood(board, cell, match.eoeType);
		if (board.cells[key].subType == pTYPE_Element_Shell)
			board.buffData.remove(key, pTYPE_Element_Shell);
		if (entry.kind == PVEANIMATE_ELIMINATE && checkisTrigger(board, action, cell) &&
			!board.specialElement.has(cell) && !board.buffData.has(cell, pBuffer_TYPE_Freeze))
			fireSpecial(board, cell, entry.code, true);
		if (entry.code > 0)
			takeCell(action, entry, claims);
	}
	calculateScoreByAction(board, action);
}
}

destroySet& convertAndHit(pCombat& board)
{
	board.sets.push_back(std::make_unique<destroySet>());
	destroySet& pass = *board.sets.back();
	PassClaims claims;
	board.specialElement = {};

	// Pieces that fire join the end of the list while it is walked.
	for (std::size_t i = 0; i < board.cacheTable.size(); ++i)
	{
		const SubSetPtr match = board.cacheTable[i];
		if (!match->isSetOff())
			match->eliminateStep = ++board.eliminateStep;
		if (match->isSetOff() || board.mechanics.of<WindBags>().windBagFlag)
			match->eliminateStep = 1;
		preConvertSubsetList(board, *match, pass, claims);
	}
	ClearCacheTable(board);
	clearClaims(board);

	for (std::size_t i = 0; i < pass.set.size(); ++i)
		updateBarriers(board, *pass.set[i], claims);
	calculateDestoryBarrier(board, pass, claims);
	return pass;
}

bool eliminateAllCryStalNodeInfos(pCombat& board, const std::function<void()>& before_refill)
{
	destroySet& pass = convertAndHit(board);
	if (before_refill)
		before_refill();
	refillModel(board);
	buildFalls(board, pass);
	if (pass.set.empty() && pass.falls.empty())
	{
		board.sets.pop_back();
		return false;
	}
	pushAniToManageQueue(board, &pass);
	return true;
}

void changeElementToElim(pCombat& board)
{
	board.reEliminateCounts.clear();
	board.usingItemEliminate = false;
	++board.pool.toystep;
	++board.pool.eggStep;
	if (board.coinStep > 0)
	{
		--board.coinStep;
		setlastGameStep2(board.coinStep, true);
	}
	else
	{
		++board.step;
		if (board.attempt.gateStep && board.step <= *board.attempt.gateStep)
			setlastGameStep(*board.attempt.gateStep - board.step, true);
	}
	if (auto& monsters = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
		monsters && monsters->currentstep != -1)
		++monsters->currentstep;
	enterEliminateAction(board);
}

void enterEliminateAction(pCombat& board)
{
	std::erase_if(board.sets, [](const auto& set) { return set->isOver(); });
	setAllNodeInfoOpenZTest(board, true);
	board.attempt.playAnimating = true;
	board.eliminateStep = 0;
	board.eliminateNormalSoundStep = 0;
	canceTipStandby();
	cancelTopBarStandby();
	if (board.buffData.any(pTYPE_Element_Poison) || board.buffData.any(pTYPE_Element_PosionFrog))
		board.mechanics.of<Poison>().isPoisoning = true;
	if (!eliminateAllCryStalNodeInfos(board))
		pushAniToManageQueue(board); // a booster that changed nothing: the turn ends all the same
}
