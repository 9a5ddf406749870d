// Where a move meets the special obstacles. Each of these belongs to one obstacle and will be defined in its
// own file here; its turn comes in the table of phases in turn_end.cpp.
#pragma once

#include "board/board.h"

struct MapRecord;

// A new layer is about to be put: its creature makes it ready.
void prepareObstacle(pCombat& board, Layer& layer);

// --- When the level is loaded, in this order.
void refreshStarWarMonster(pCombat& board, const MapRecord& level);
void initRoadMonster(pCombat& board, const MapRecord& level); // the road's layers lie there already
void initMovingRoad(pCombat& board, const MapRecord& level);
void InitFlipDoorState(pCombat& board);

// --- While matches are found and resolved.

// A match wants a piece that walks the road. False when the piece takes the blow and stays; else `entry` says
// what becomes of it.
bool hitRoadMonster(pCombat& board, const subSet& match, CellEntry& entry);

// A star-war monster loses the blood that the level gives for this kind of blow (`monsterHitBlood`, from 1).
constexpr int blow_of_match = 1;
constexpr int blow_of_fired_piece = 2;
constexpr int blow_of_two_wrapped = 3;
constexpr int blow_of_two_bombs = 4;
void hitStarWarMonster(pCombat& board, const LayerPtr& part, int blow);

// The door or lock was hit: all locks of that door open.
void openLockedDoor(pCombat& board, const LayerPtr& door_or_lock);
