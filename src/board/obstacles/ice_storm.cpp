#include "board/obstacles/ice_storm.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/obstacles/scatter.h"
#include "board/obstacles/settings.h"
#include "board/obstacles/targets.h"
#include "board/pieces.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr double bursts_after = 0.7;
constexpr double hands_on_after = 1;

// Pieces with one of these can match, and yet the storm leaves them alone.
constexpr LayerKinds shelters = layersThat(layer_trait::shelters_from_hail);

bool takesLayer(const pCombat& board, Cell cell, int code)
{
	if (board.buffData.has(cell, code))
		return !riders.has(code); // it grows thicker, but a piece has room for one rider only
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, shelters);
}

void burst(pCombat& board, const LayerPtr& storm)
{
	for (const Cell cell : blockAround(storm->cell()))
		if (cell != storm->cell() && takesLayer(board, cell, storm->info.subType))
		{
			scatterLayer(board, cell, storm->info.subType);
			playIceStormGust(cell);
		}
	playIceStormGoes(*storm, pveRecorElementZ(pTYPE_Element_IceStorm).record);
	board.buffData.deleteBarrier(storm);
}
}

// However many hits have come since the chain last passed, they count as one.
void processIceStorm(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_IceStorm))
		return next();
	bool bursts = false;
	for (const Cell cell :
		cellsWhere([&](Cell at) { return board.buffData.has(at, pTYPE_Element_IceStorm); }))
	{
		const LayerPtr storm = board.buffData.getIsExist(cell.key(), pTYPE_Element_IceStorm);
		if (!std::exchange(storm->info.willProcess, false))
			continue;
		if (++storm->info.eliminateIndex <= storm->info.eliminateNum)
		{
			playIceStormHit(storm);
			continue;
		}
		bursts = true;
		playIceStormSwells(*storm);
		after(bursts_after, attemptLifetime(), [&board, storm] { burst(board, storm); });
	}
	if (!bursts)
		return next();
	after(hands_on_after, attemptLifetime(), std::move(next));
}

void readIceStorm(const Field& field, LayerInfo& info)
{
	info.subType = readSpreadLayer(field["subType"]);
	info.eliminateNum = field["eliminateNum"].atLeast(1);
	if (field["eliminateIndex"].given())
		info.eliminateIndex = field["eliminateIndex"].between(0, info.eliminateNum);
}

HitResult hitIceStorm(Layer& layer)
{
	LayerInfo& storm = layer.info;
	if (storm.eliminateIndex > storm.eliminateNum)
		return HitResult::removed;
	storm.willProcess = true;
	return HitResult::hidden;
}

bool isScatteredByIceStorm(const MapRecord& level, int code)
{
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			if (layer.type == pTYPE_Element_IceStorm && layer.settings->subType == code)
				return true;
	return false;
}
