// A flip door, a hatch in the floor, shuts in what lies on its cell for three moves, then opens for three.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/pieces.h"
#include "board/turn_end.h"

#include <map>
#include <optional>

constexpr int flip_door_rhythm = 3; // moves

struct FlipDoor
{
	bool isOpen = false;
};
inline bool isOpen(const Layer& flip_door)
{
	return flip_door.info.of<FlipDoor>().isOpen;
}

struct FlipDoors
{
	// While a door is shut, cell and layer store know nothing of what it holds.
	struct Contents
	{
		std::optional<LiftedPiece> piece;
		std::vector<LayerPtr> layers; // the newest first
	};
	std::map<LayerPtr, Contents> shutIn; // by door, since a moving road may carry it off
	int lastStep = 0;                    // the move that they counted last; free moves don't count
};

LayerInfo readFlipDoor(const Field& field);
void InitFlipDoorState(pCombat& board); // doors that start shut take in what lies on their cells
void processFlipDoor(pCombat& board, NextPhase next);

// --- What it asks of the view. The door is open or shut already.
void playFlipDoorWaits(Layer& door, int moves);             // since it last turned: 1 or 2
void playFilpDoorOpenAnimation(Layer& door);                // its contents come back after 1.5 s ...
void playPieceComesBack(nodeInfo& cell);                    // ... and have just been drawn
void playFilpDoorEndAnimation(Layer& door, nodeInfo& cell); // its contents leave after 1 s
