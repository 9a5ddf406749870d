#include "board/damage.h"

#include "board/attempt.h"
#include "board/goals.h"
#include "board/layer_kinds.h"
#include "board/obstacles/flip_door.h"
#include "board/obstacles/poison.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/swallow_monster.h"
#include "board/obstacles/turbo.h"
#include "board/pieces.h"
#include "board/refill.h"
#include "board/scores.h"
#include "board/view.h"

#include <set>

namespace
{
// Which of a cell's layers takes the hit; none when nothing lies there that could.
template <int LayerKind::* turn>
int layerToHit(const pCombat& board, Cell cell)
{
	constexpr LayerKinds takers = layersHit(turn);
	if (!board.buffData.has(cell, takers))
		return pTYPE_NONE;
	const LayerKind* first = nullptr;
	for (const LayerPtr& layer : board.buffData.getBarrierBykey(cell.key()))
		if (const LayerKind* kind = takers.has(layer->value) ? layerKind(layer->value) : nullptr;
			kind && (!first || kind->*turn < first->*turn))
			first = kind;
	return first ? first->code : pTYPE_NONE;
}

// The neighbours on the board that feel what happens in this cell: none while its piece is frozen.
CellSet neighboursStruckFrom(const pCombat& board, Cell cell)
{
	if (board.buffData.has(cell, pBuffer_TYPE_Freeze))
		return {};
	return {cell.below(), cell.left(), cell.right(), cell.above()};
}

bool isPlainMatch(int shape)
{
	return shape >= EOEliminatType_3 && shape <= EOEliminatType_5;
}

subAction& newPart(matchAction& action, Cell cell, PassClaims& claims)
{
	auto part = std::make_unique<subAction>();
	part->row = cell.row;
	part->col = cell.col;
	part->action = &action;
	claims.owner[cell] = &action;
	return *action.list.set(cell.key(), std::move(part));
}

// The part that carries the hits on a cell: the one that is there already, else a new one of this match.
subAction& getRelationActionByRowCol(matchAction& action, Cell cell, PassClaims& claims)
{
	if (matchAction* owner = claims.owner[cell])
		if (auto* part = owner->list.find(cell.key()))
			return **part;
	return newPart(action, cell, claims);
}

bool destroyCrystal(pCombat& board, matchAction& action, Cell cell, PassClaims& claims)
{
	if (!CheckIsCrystal(board.array[cell]) || claims.owner[cell])
		return false;
	subAction& part = newPart(action, cell, claims);
	part.value = pTYPE_Element_Crystal;
	part.eliminateType = PVEANIMATE_ELIMINATE;
	removePiece(board, cell, Record::later);
	return true;
}

void lightUp(pCombat& board, int key)
{
	if (const LayerPtr light = board.buffData.remove(key, pTYPE_Element_Light))
		playLightStandByAnimation(light);
}

void addBarrierInfo(pCombat& board, subAction& part, int code, PassClaims& claims, const matchAction& action)
{
	const Cell cell = part.cell();
	const int key = cell.key();
	const LayerPtr monster = isMonsterPart(code) ? board.buffData.getIsExist(key, monster_parts) : nullptr;
	if (monster && claims.hitRegister.insert(code).second)
		hitStarWarMonster(board, monster, blow_of_match);
	else if (!claims.hitRegister.insert(100 * key + code).second)
		return;

	layerHit hit;
	hit.row = cell.row;
	hit.col = cell.col;
	hit.code = code;
	hit.barrier = board.buffData.remove(key, code);

	if (code == pTYPE_JUMP_MONSTER3 && hit.barrier)
	{
		// As this hit leaves it: the monster may fall, or be hit again, before the player sees it.
		hit.barrier = std::make_shared<Layer>(*hit.barrier);
		if (isSwallowMonsterBeaten(*hit.barrier))
			removePiece(board, cell, Record::later);
	}
	if (code == pTYPE_Element_Poison)
		board.mechanics.of<Poison>().isPoisoning = false;
	const bool uncovers_light = code == pTYPE_Element_Poison || code == pBuffer_TYPE_IceCube;
	if (hit.barrier && uncovers_light && !board.attempt.PassCondition && !board.buffData.has(key, code))
		lightUp(board, key);

	calculateScoreByBarrier(hit, action);
	part.score += hit.score;
	part.buff.push_back(std::move(hit));
}

// The cover takes the hit, the piece stays. A special piece that was to be made there is made under the
// cover. What else has been hit on the cell in this pass still breaks.
void savePieceUnderCover(pCombat& board, subAction& part)
{
	if (part.value > 0)
		board.array[part.cell()] = part.value;
	if (part.eliminateType > PVEANIMATE_ELIMINATE)
		part.uncovered = part.value;
	part.value = part.oldValue = pTYPE_NONE;
	part.eliminateType = PVEANIMATE_NONE;
	part.score = 0;
	for (const layerHit& hit : part.buff)
		part.score += hit.score;
}

void updateBarrierList(pCombat& board, matchAction& action, Cell cell, PassClaims& claims)
{
	if (destroyCrystal(board, action, cell, claims))
		return;
	const int code = layerToHit<&LayerKind::turn_on_cell>(board, cell);
	if (!code)
		return;
	subAction& part = getRelationActionByRowCol(action, cell, claims);
	if (board.buffData.has(cell, pBuffer_TYPE_Freeze))
		savePieceUnderCover(board, part);
	addBarrierInfo(board, part, code, claims, action);
}

void hitNeighbour(pCombat& board, matchAction& action, Cell cell, int code, PassClaims& claims)
{
	addBarrierInfo(board, getRelationActionByRowCol(action, cell, claims), code, claims, action);
}

void updateAroundBarrierList(pCombat& board, matchAction& action, Cell cell, PassClaims& claims)
{
	for (const Cell neighbour : neighboursStruckFrom(board, cell))
	{
		destroyCrystal(board, action, neighbour, claims);
		int struck = layerToHit<&LayerKind::turn_beside>(board, neighbour);
		if (isMonsterPart(struck))
			struck = pType_Monster_IceCube; // whatever the part: a match beside it is one blow
		if (struck)
			hitNeighbour(board, action, neighbour, struck, claims);
	}
}

void updateSuperAroundBarrierList(pCombat& board, matchAction& action, Cell cell, PassClaims& claims)
{
	for (const Cell neighbour : neighboursStruckFrom(board, cell))
	{
		destroyCrystal(board, action, neighbour, claims);
		layersThat(layer_trait::feels_bomb_beside)
			.forEach(
				[&](int code)
				{
					if (board.buffData.has(neighbour, code))
						hitNeighbour(board, action, neighbour, code, claims);
				});
	}
}

// A fence breaks when the match reaches over it.
void updateRealBarrier(pCombat& board, matchAction& action, PassClaims& claims)
{
	if (!board.buffData.any(pTYPE_Element_Barrier_DOWN) && !board.buffData.any(pTYPE_Element_Barrie_Left))
		return;
	for (const Cell cell : action.orignlist)
	{
		const auto reaches = [&](Cell other)
		{
			return other == action.anchor() ||
				(action.orignlist.has(other) && !board.buffData.has(other, pBuffer_TYPE_IceCube));
		};
		if (board.buffData.has(cell, pTYPE_Element_Barrier_DOWN) && reaches(cell.below()))
			hitNeighbour(board, action, cell, pTYPE_Element_Barrier_DOWN, claims);
		if (board.buffData.has(cell, pTYPE_Element_Barrie_Left) && reaches(cell.left()))
			hitNeighbour(board, action, cell, pTYPE_Element_Barrie_Left, claims);
	}
}

// The cells below may open now.
bool clearsTheWay(const layerHit& hit)
{
	return hit.code == pBuffer_TYPE_Freeze || hit.code == pTYPE_Element_Poison ||
		(hit.code == pBuffer_TYPE_IceCube && hit.barrier && hit.barrier->isUsedUp());
}

using Actions = std::set<const matchAction*>;

// This match and all that its cells set off, one after another.
void addChain(Actions& starting, const matchAction& action)
{
	if (starting.insert(&action).second)
		for (const auto& [key, part] : action.list)
			if (part->TriggerAction)
				addChain(starting, *part->TriggerAction);
}

void startWithSet(destroySet& pass, matchAction& action)
{
	for (const auto& other : pass.set)
		for (const auto& [key, part] : other->list)
			if (part->TriggerAction == &action)
				part->TriggerAction = nullptr;
	action.waitsForTrigger = false;
}

// A fired piece starts when the cell on which it stood clears. If no other match holds that cell, it starts
// at once, and so does one of a ring of pieces that would wait for each other.
void linkTriggers(destroySet& pass, const PassClaims& claims)
{
	for (const auto& action : pass.set)
	{
		if (!action->isSetOff() || action->list.has(action->anchor().key()))
			continue;
		matchAction* owner = claims.owner[action->anchor()];
		const auto* part = owner ? owner->list.find(action->anchor().key()) : nullptr;
		if (part && !(*part)->TriggerAction)
		{
			(*part)->TriggerAction = action.get();
			action->waitsForTrigger = true;
		}
	}

	Actions starting;
	for (const auto& action : pass.set)
		if (!action->waitsForTrigger)
			addChain(starting, *action);
	for (const auto& action : pass.set)
		if (!starting.contains(action.get()))
		{
			startWithSet(pass, *action);
			addChain(starting, *action);
		}
}
}

void updateBarriers(pCombat& board, matchAction& action, PassClaims& claims)
{
	const int shape = action.eoeType;
	for (const Cell cell : action.orignlist)
	{
		if (isPlainMatch(shape))
			updateAroundBarrierList(board, action, cell, claims);
		updateBarrierList(board, action, cell, claims);
		if (shape == EOEliminatType_5_SUPER)
			updateSuperAroundBarrierList(board, action, cell, claims);
	}
	const bool breaks_fences =
		shape != EOEliminatType_1 && shape != EOEliminatType_5_SUPER && shape < EOEliminatType4T5;
	if (breaks_fences)
		updateRealBarrier(board, action, claims);
}

void calculateDestoryBarrier(pCombat& board, destroySet& pass, const PassClaims& claims)
{
	CellSet opened;
	for (const auto& action : pass.set)
		for (const auto& [key, part] : action->list)
		{
			board.cells[key].animateQueue.pushQueue({.destroy = part.get()});
			countClearedPiece(board, *part, action->eoeType);
			for (layerHit& hit : part->buff)
			{
				countHit(board, hit);
				if (clearsTheWay(hit))
					opened.add(part->cell());
			}
		}
	linkTriggers(pass, claims);

	if (!board.buffData.any(pTYPE_NONE))
		return;
	for (const Cell cell : opened)
		processElementNone(board, cell);
	for (const LayerPtr& door : board.buffData.all(pTYPE_Element_FlipDoor))
		if (isOpen(*door))
			processElementNone(board, door->cell());
}
