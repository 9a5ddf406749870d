// A locked door puts the pieces in its line under lock, a few more every move, until it or a lock is hit.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

// Door and locks are layers of one kind; `subType` tells them apart.
constexpr int sub_type_door = 1;
constexpr int sub_type_lock = 2;

// A door's `direction`, by the numbers of level files.
enum class DoorFacing
{
	left = 1,
	right = 2,
	up = 3,
	down = 4,
};

struct LockedDoor // or one of its locks
{
	int subType = 0;   // `sub_type_door` or `sub_type_lock`
	int pKey = 0;      // a lock: its door's cell
	int direction = 0; // a door: a `DoorFacing`
	int count = 0;     // pieces locked at a time
	int cd = 0;        // moves until it locks ...
	int currCD = 0;    // ... and how many of them were made
};

inline DoorFacing facingOf(const Layer& door)
{
	return static_cast<DoorFacing>(door.info.of<LockedDoor>().direction);
}

struct LockedDoors
{
	bool isElementLockedDoorFlag = false; // they have had their turn, and what it has set off still resolves
};

LayerInfo readLockedDoor(const Field& field);
std::vector<LayerPtr> locksOf(pCombat& board, const Layer& door); // also those that a flip door has shut in
LayerPtr doorOf(const pCombat& board, const Layer& door_or_lock); // none while it is not on the board

bool hasLockedDoors(pCombat& board); // or what their turn has set off still resolves
void processLockedDoor(pCombat& board, NextPhase next);
void openLockedDoor(pCombat& board, const LayerPtr& door_or_lock); // it was hit: all locks of that door open

// --- What it asks of the view.
void showLockedDoorCount(const LayerPtr& door); // the moves until it locks; at the last one it warns
void playLockedDoorLocks(const LayerPtr& door, const std::vector<LayerPtr>& new_locks, int all_locks);
void playLockedDoorOpenAnimation(const LayerPtr& door, const std::vector<LayerPtr>& locks); // they go
