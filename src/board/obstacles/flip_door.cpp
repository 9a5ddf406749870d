#include "board/obstacles/flip_door.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/scatter.h"
#include "board/view.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr double shuts_in_after = 1;
constexpr double gives_back_after = 1.5;
constexpr double hands_on_after = 2;

constexpr LayerKinds stay_outside = layersThat(layer_trait::outside_flip_door);

LiftedPiece takePiece(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	LiftedPiece piece = liftPiece(board, cell);
	for (const LayerPtr& rider : piece.riders)
		removeBarrierNodes(*rider, false);
	if (const LayerPtr flower = std::exchange(piece.flower, nullptr))
		forgetMarkedPiece(*flower);
	return piece;
}

void shutIn(pCombat& board, const LayerPtr& door)
{
	FlipDoors::Contents& contents = board.mechanics.of<FlipDoors>().shutIn[door];
	if (board.array[door->cell()] != pTYPE_NONE)
		contents.piece = takePiece(board, door->cell());
	contents.layers = board.buffData.getBarrierBykey(door->key());
	std::erase_if(contents.layers, [](const LayerPtr& layer) { return stay_outside.has(layer->value); });
	for (const LayerPtr& layer : contents.layers)
	{
		if (layer->value == pTYPE_Element_Shell2)
			forgetMarkedPiece(*layer); // it can't follow its piece from in there
		board.buffData.deleteBarrier(layer);
		removeBarrierNodes(*layer, false);
	}
}

void giveBack(pCombat& board, const LayerPtr& door)
{
	const auto held = board.mechanics.of<FlipDoors>().shutIn.extract(door);
	if (!held || !board.buffData.holds(door))
		return;
	const FlipDoors::Contents& contents = held.mapped();
	nodeInfo& cell = board.cells[door->cell()];
	for (auto layer = contents.layers.rbegin(); layer != contents.layers.rend(); ++layer)
	{
		board.buffData.exChageBarrier(*layer, door->key());
		addBarrierNodes(**layer);
		playLayerArrives(**layer);
	}
	if (!contents.piece)
		return;
	putPiece(board, door->cell(), *contents.piece);
	showPiece(board, cell);
	for (const LayerPtr& rider : contents.piece->riders)
	{
		addBarrierNodes(*rider);
		if (riders_on_animals.has(rider->value))
			setMonsterPosition(*rider, cell);
	}
	playPieceComesBack(cell);
}

void turnOver(pCombat& board, const LayerPtr& door)
{
	bool& is_open = door->info.of<FlipDoor>().isOpen;
	is_open = !is_open;
	if (is_open)
	{
		playFilpDoorOpenAnimation(*door);
		after(gives_back_after, attemptLifetime(), [&board, door] { giveBack(board, door); });
	}
	else
	{
		playFilpDoorEndAnimation(*door, board.cells[door->cell()]);
		after(shuts_in_after, attemptLifetime(), [&board, door] { shutIn(board, door); });
	}
}
}

void InitFlipDoorState(pCombat& board)
{
	for (const LayerPtr& door : board.buffData.all(pTYPE_Element_FlipDoor))
		if (!isOpen(*door))
			shutIn(board, door);
}

void processFlipDoor(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_FlipDoor))
		return next();
	const auto check = [&board, next] { resolveRunsAndHolesOr(board, next); };
	if (std::exchange(board.mechanics.of<FlipDoors>().lastStep, board.step) == board.step)
		return check();

	const int moves = board.step % flip_door_rhythm;
	for (const LayerPtr& door : board.buffData.all(pTYPE_Element_FlipDoor))
		if (moves == 0)
			turnOver(board, door);
		else
			playFlipDoorWaits(*door, moves);
	if (moves != 0)
		return check();
	after(hands_on_after, attemptLifetime(), check);
}

LayerInfo readFlipDoor(const Field& field)
{
	return FlipDoor{.isOpen = field["isOpen"].boolean(false)};
}
