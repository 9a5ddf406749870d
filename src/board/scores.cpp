#include "board/scores.h"

namespace
{
constexpr int piece_in_blast = 15; // cleared by a fired piece or a combination
constexpr int disguised_piece = 100;
constexpr int road_monster_piece = 1000;

constexpr int tough_layer = 1000;
constexpr int other_layer = 100;
constexpr LayerKinds tough_layers{pBuffer_TYPE_Frost, pTYPE_Element_Reclaim};
constexpr LayerKinds other_layers =
	LayerKinds{pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube, pTYPE_Element_Poison, pTYPE_JUMP_MONSTER,
		pTYPE_Element_Barrier, pTYPE_Element_Barrier_DOWN, pTYPE_Element_Clouds, pTYPE_Element_Barrie_Left,
		pTYPE_JUMP_MONSTER2, pTYPE_Element_Shell2, pTYPE_Element_IceStorm, pTYPE_Element_ReScure,
		pTYPE_JUMP_MONSTER3, pTYPE_Element_SnowMan, pTYPE_Locked_Door, pTYPE_WindBag} |
	monster_parts;
}

int EliminateTypeConvertToScore(int shape, int factor)
{
	switch (shape)
	{
	case EOEliminatType_1:
	case EOEliminatType_3:
		return 30 * factor;
	case EOEliminatType_4_ROW:
	case EOEliminatType_4_COL:
		return 50 * factor;
	case EOEliminatType_5:
		return 100 * factor;
	case EOEliminatType_4_BEND:
		return 150 * factor;
	case EOEliminatType_4_USEROW:
	case EOEliminatType_4_USECOL:
		return 200;
	case EOEliminatType_4_USEBEND:
		return 250;
	case EOEliminatType_5_SUPER:
		return 300;
	case EOEliminatType4T4:
		return 500;
	case EOEliminatType4TL:
		return 1000;
	case EOEliminatTypeLTL:
		return 1500;
	case EOEliminatType4T5:
		return 2000;
	case EOEliminatTypeLT5:
		return 2500;
	case EOEliminatType5T5:
		return 5000;
	default:
		return 0;
	}
}

void calculateScoreByAction(pCombat& board, matchAction& action)
{
	const bool is_blast = action.eoeType >= EOEliminatType_4_USEROW;
	const bool fired_by_player = action.isTrigger.has_value() && !*action.isTrigger;
	const int factor = is_blast && !fired_by_player ? 1 : action.eliminateStep;
	for (auto& [key, part] : action.list)
	{
		const nodeInfo& cell = board.cells[key];
		if (part->cell() == action.anchor())
			part->score += EliminateTypeConvertToScore(action.eoeType, factor);
		else if (is_blast)
			part->score += piece_in_blast;
		if (cell.isDisguise)
			part->score += disguised_piece * factor;
		if (cell.subType == pType_Barrier_CNFill || cell.subType == pType_Barrier_RewardCoin)
			part->score += road_monster_piece * action.eliminateStep;
	}
}

int calculateScoreByBarrier(layerHit& hit, const matchAction& action)
{
	const int points = tough_layers.has(hit.code) ? tough_layer * action.eliminateStep
		: other_layers.has(hit.code)              ? other_layer * action.eliminateStep
												  : 0;
	hit.score = std::max(hit.score, points);
	return points;
}
