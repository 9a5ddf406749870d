#include "board/obstacles/locked_door.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/obstacles/flip_door.h"
#include "core/steps.h"

namespace
{
constexpr double locking_takes = 0.6;

bool isLockOf(const Layer& layer, const Layer& door)
{
	if (layer.value != pTYPE_Locked_Door)
		return false;
	const LockedDoor& lock = layer.info.of<LockedDoor>();
	return lock.subType == sub_type_lock && lock.pKey == door.key();
}

Cell ahead(const Layer& door, int cells)
{
	switch (facingOf(door))
	{
	case DoorFacing::left:
		return {door.row, door.col - cells};
	case DoorFacing::right:
		return {door.row, door.col + cells};
	case DoorFacing::up:
		return {door.row + cells, door.col};
	case DoorFacing::down:
		break;
	}
	return {door.row - cells, door.col};
}

// Boosters and eggs may be locked: nothing is lost under a lock.
bool checkIsNormalElement(const pCombat& board, Cell cell)
{
	constexpr LayerKinds covers = layersThat(layer_trait::covers_piece);
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, covers) &&
		board.cells[cell].subType <= 0;
}

// The next pieces behind the locks that are out, up to the first that can't be locked.
std::vector<Cell> getPointToLock(const pCombat& board, const Layer& door, int locks_out)
{
	const int most = door.info.of<LockedDoor>().count;
	std::vector<Cell> cells;
	for (int i = 1; i <= most && checkIsNormalElement(board, ahead(door, locks_out + i)); ++i)
		cells.push_back(ahead(door, locks_out + i));
	return cells;
}

void openLocks(pCombat& board, const LayerPtr& door)
{
	const std::vector<LayerPtr> locks = locksOf(board, *door);
	for (const LayerPtr& lock : locks)
		board.buffData.deleteBarrier(lock);
	for (auto& [flip_door, contents] : board.mechanics.of<FlipDoors>().shutIn)
		std::erase_if(contents.layers, [&](const LayerPtr& layer) { return isLockOf(*layer, *door); });
	playLockedDoorOpenAnimation(door, locks);
}

void lockOrOpen(pCombat& board, const LayerPtr& door, int locks_out)
{
	const LockedDoor lock{.subType = sub_type_lock, .pKey = door->key()};
	std::vector<LayerPtr> new_locks;
	for (const Cell cell : getPointToLock(board, *door, locks_out))
		new_locks.push_back(board.buffData.insert(cell.key(), pTYPE_Locked_Door, lock));
	if (!new_locks.empty())
		return playLockedDoorLocks(door, new_locks, locks_out + static_cast<int>(new_locks.size()));
	door->info.of<LockedDoor>().currCD = 0;
	openLocks(board, door);
}

// True when it has locked or opened.
bool takeTurn(pCombat& board, const LayerPtr& layer)
{
	LockedDoor& door = layer->info.of<LockedDoor>();
	const int locks_out = static_cast<int>(locksOf(board, *layer).size());
	if (locks_out == 0)
		++door.currCD;
	if (door.currCD > door.cd)
		door.currCD = 0;
	const bool is_due = door.currCD == door.cd;
	if (is_due)
		lockOrOpen(board, layer, locks_out);
	else
		showLockedDoorCount(layer);
	return is_due;
}

void endPhase(pCombat& board, const NextPhase& next)
{
	resolveRunsAndHolesOr(board,
		[&]
		{
			board.mechanics.of<LockedDoors>().isElementLockedDoorFlag = false;
			next();
		});
}
}

std::vector<LayerPtr> locksOf(pCombat& board, const Layer& door)
{
	std::vector<LayerPtr> locks = board.buffData.all(pTYPE_Locked_Door);
	for (const auto& [flip_door, contents] : board.mechanics.of<FlipDoors>().shutIn)
		locks.insert(locks.end(), contents.layers.begin(), contents.layers.end());
	std::erase_if(locks, [&](const LayerPtr& layer) { return !isLockOf(*layer, door); });
	return locks;
}

LayerPtr doorOf(const pCombat& board, const Layer& door_or_lock)
{
	const LockedDoor& info = door_or_lock.info.of<LockedDoor>();
	const int key = info.subType == sub_type_lock ? info.pKey : door_or_lock.key();
	const LayerPtr door = board.buffData.getIsExist(key, pTYPE_Locked_Door);
	return door && door->info.of<LockedDoor>().subType == sub_type_door ? door : nullptr;
}

bool hasLockedDoors(pCombat& board)
{
	return board.buffData.any(pTYPE_Locked_Door) || board.mechanics.of<LockedDoors>().isElementLockedDoorFlag;
}

void processLockedDoor(pCombat& board, NextPhase next)
{
	bool& had_turn = board.mechanics.of<LockedDoors>().isElementLockedDoorFlag;
	if (had_turn || board.usingItemEliminate || board.attempt.PassCondition ||
		!board.buffData.any(pTYPE_Locked_Door))
		return endPhase(board, next);
	had_turn = true;
	bool acted = false;
	for (const LayerPtr& door : board.buffData.all(pTYPE_Locked_Door))
		if (door->info.of<LockedDoor>().subType == sub_type_door)
			acted = takeTurn(board, door) || acted;
	after(acted ? locking_takes : 0, attemptLifetime(), [&board, next] { endPhase(board, next); });
}

void openLockedDoor(pCombat& board, const LayerPtr& door_or_lock)
{
	const LayerPtr door = doorOf(board, *door_or_lock);
	if (!door || locksOf(board, *door).empty())
		return;
	if (board.usingItemEliminate)
		door->info.of<LockedDoor>().currCD = 0;
	openLocks(board, door);
}

LayerInfo readLockedDoor(const Field& field)
{
	LockedDoor door;
	door.subType = field["subType"].oneOf({sub_type_door, sub_type_lock});
	if (door.subType == sub_type_lock)
	{
		door.pKey = field["pKey"].cellKey();
		return door;
	}
	door.direction = field["direction"].between(1, 4);
	door.count = field["count"].atLeast(1);
	door.cd = field["cd"].atLeast(1);
	if (field["currCD"].given())
		door.currCD = field["currCD"].atLeast(0);
	return door;
}
