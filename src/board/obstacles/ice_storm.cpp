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
	const int hail = storm->info.of<IceStorm>().subType;
	for (const Cell cell : blockAround(storm->cell()))
		if (cell != storm->cell() && takesLayer(board, cell, hail))
		{
			scatterLayer(board, cell, hail);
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
		const LayerPtr layer = board.buffData.getIsExist(cell.key(), pTYPE_Element_IceStorm);
		IceStorm& storm = layer->info.of<IceStorm>();
		if (!std::exchange(storm.willProcess, false))
			continue;
		if (++storm.eliminateIndex <= storm.eliminateNum)
		{
			playIceStormHit(layer);
			continue;
		}
		bursts = true;
		playIceStormSwells(*layer);
		after(bursts_after, attemptLifetime(), [&board, layer] { burst(board, layer); });
	}
	if (!bursts)
		return next();
	after(hands_on_after, attemptLifetime(), std::move(next));
}

LayerInfo readIceStorm(const Field& field)
{
	IceStorm storm;
	storm.subType = readSpreadLayer(field["subType"]);
	storm.eliminateNum = field["eliminateNum"].atLeast(1);
	if (field["eliminateIndex"].given())
		storm.eliminateIndex = field["eliminateIndex"].between(0, storm.eliminateNum);
	return storm;
}

HitResult hitIceStorm(Layer& layer)
{
	IceStorm& storm = layer.info.of<IceStorm>();
	if (storm.eliminateIndex > storm.eliminateNum)
		return HitResult::removed;
	storm.willProcess = true;
	return HitResult::hidden;
}

bool isScatteredByIceStorm(const MapRecord& level, int code)
{
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			if (layer.type == pTYPE_Element_IceStorm && layer.info.of<IceStorm>().subType == code)
				return true;
	return false;
}
