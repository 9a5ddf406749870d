#include "board/scores.h"

#include "board/layer_kinds.h"

namespace
{
constexpr int piece_in_blast = 15; // cleared by a fired piece or a combination
constexpr int disguised_piece = 100;
constexpr int road_monster_piece = 1000;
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
	const LayerKind* kind = layerKind(hit.code);
	const int points = kind ? kind->points * action.eliminateStep : 0;
	hit.score = std::max(hit.score, points);
	return points;
}
