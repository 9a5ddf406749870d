// A locked door puts the pieces in its line under lock, a few more every move, until it or a lock is hit.
#pragma once

#include "board/board.h"
#include "board/field.h"

// Door and locks are layers of one kind; `subType` tells them apart.
constexpr int sub_type_door = 1;
constexpr int sub_type_lock = 2;

std::vector<LayerPtr> locksOf(const pCombat& board, const Layer& door); // by ascending key

void readLockedDoor(const Field& field, LayerInfo& info);
