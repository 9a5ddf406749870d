#include "board/passages.h"

#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/obstacles/flip_door.h"

namespace
{
constexpr LayerKinds blocks_arrival = layersThat(layer_trait::stops_arrival);
constexpr LayerKinds blocks_portal_drop = layersThat(layer_trait::stops_portal_drop);
constexpr LayerKinds blocks_drop = layersThat(layer_trait::stops_drop);
constexpr LayerKinds blocks_slide = layersThat(layer_trait::stops_slide);
constexpr LayerKinds fixes_piece = layersThat(layer_trait::fixes_piece);

constexpr LayerKinds fence_below{pTYPE_FENSE_DOWN, pTYPE_Element_Barrier_DOWN};
constexpr LayerKinds fence_left{pTYPE_FENSE_Left, pTYPE_Element_Barrie_Left};
}

bool checkCanbeFilled(const pCombat& board, Cell cell)
{
	return !board.array[cell] && !board.buffData.has(cell, blocks_arrival) && !isFlipDoorClosed(board, cell);
}

bool checkCanDropEliminate(const pCombat& board, Cell cell, bool portal)
{
	if (isFlipDoorClosed(board, cell))
		return false;
	return portal ? !board.buffData.has(cell, blocks_portal_drop)
				  : !board.buffData.has(cell, blocks_drop) && !checkIsfenseTypeUpDown(board, cell);
}

bool checkCanFill(const pCombat& board, Cell cell)
{
	const int code = board.array[cell];
	return (CheckIsToy(code) || (code > 0 && colourOf(code) <= pMAX_ICON)) &&
		!board.buffData.has(cell, blocks_slide) && !isFlipDoorClosed(board, cell);
}

bool barrierNotRemove(const pCombat& board, Cell cell)
{
	return board.buffData.has(cell, fixes_piece) || isFlipDoorClosed(board, cell);
}

bool isFlipDoorClosed(const pCombat& board, Cell cell)
{
	const LayerPtr door = board.buffData.getIsExist(cell.key(), pTYPE_Element_FlipDoor);
	return door && !isOpen(*door);
}

bool checkIsfenseTypeUpDown(const pCombat& board, Cell cell)
{
	return board.buffData.has(cell, fence_below);
}

bool hasLeftFence(const pCombat& board, Cell cell)
{
	return board.buffData.has(cell, fence_left);
}

// Both ways around the corner are shut: down and then over, and over and then down.
bool checkIsfenseTypeLeftDown(const pCombat& board, Cell cell)
{
	const bool down = checkIsfenseTypeUpDown(board, cell);
	const bool then_over = hasLeftFence(board, cell.below().right());
	const bool over = hasLeftFence(board, cell.right());
	const bool then_down = checkIsfenseTypeUpDown(board, cell.right());
	return (down || then_over) && (over || then_down);
}

bool checkIsfenseTypeRightDown(const pCombat& board, Cell cell)
{
	const bool down = checkIsfenseTypeUpDown(board, cell);
	const bool then_over = hasLeftFence(board, cell.below());
	const bool over = hasLeftFence(board, cell);
	const bool then_down = checkIsfenseTypeUpDown(board, cell.left());
	return (down || then_over) && (over || then_down);
}

bool checkIsFense(const pCombat& board, Cell one, Cell other)
{
	if (board.buffData.has(one, pBuffer_TYPE_Freeze) || board.buffData.has(other, pBuffer_TYPE_Freeze) ||
		checkNodeInfoIsShell(board, one) || checkNodeInfoIsShell(board, other))
		return true;
	if (one.row == other.row)
		return hasLeftFence(board, one.col > other.col ? one : other);
	return one.col == other.col && checkIsfenseTypeUpDown(board, one.row > other.row ? one : other);
}

bool checkNodeInfoIsShell(const pCombat& board, Cell cell)
{
	return cell.isOnBoard() && board.cells[cell].subType == pTYPE_Element_Shell;
}

bool checkShellMove(const pCombat& board, Cell one, Cell other)
{
	const auto isShell = [&](Cell cell)
	{
		if (!board.initFalg)
			return checkNodeInfoIsShell(board, cell);
		const auto extra = board.mapCondition->nodeInfoExtra.find(cell.key());
		return extra != board.mapCondition->nodeInfoExtra.end() && extra->second == pTYPE_Element_Shell;
	};
	return barrierNotRemove(board, one) || barrierNotRemove(board, other) || isShell(one) || isShell(other);
}

bool CheckIsToyCanCollect(const pCombat& board, Cell cell, int code)
{
	return CheckIsToy(code) && board.pool.toyPointsOut.has(cell);
}
