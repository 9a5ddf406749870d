// Every few moves a storm strikes some pieces: it freezes them, or puts crates or ice cubes in their place.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct StormSettings
{
	int type = 0; // the layer that it leaves
	int step = 0; // moves from one storm to the next
	int count = 0;
};
StormSettings readStorm(const Field& field);

bool checkRandomStormType(const pCombat& board); // one is due at this move
void randomStorm(pCombat& board, NextPhase next);

// --- What it asks of the view.
void pveRandomEffect(int layer_code, Done done); // it gathers over the board
void playStormStrike(Layer& left);               // ... and has left this
