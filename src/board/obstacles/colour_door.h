// A colour door, a little house, collects the cleared pieces of its colour. Then it asks for another colour.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

struct ColourDoor
{
	int subType = 0;          // its colour
	bool willProcess = false; // it has collected, and its turn comes
};

LayerInfo readColourDoor(const Field& field);
void prepareColourDoor(pCombat& board, Layer& door); // no two doors have the same colour
void processColorDoor(pCombat& board, NextPhase next);
void checkColourDoors(const Field& layers, const MapRecord& level); // there is a colour for each

// --- What it asks of the view.
void playColourDoorTurns(const LayerPtr& door); // 0.2 s later it has its new colour ...
void showDoorColour(Layer& door);               // ... and shows it
