// An ice storm gathers with every hit; at last it bursts and scatters what it holds over the cells around it.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

struct GoalRecord;

struct IceStorm
{
	int subType = 0;          // the layer that it scatters
	int eliminateNum = 0;     // hits that it survives
	int eliminateIndex = 0;   // hits taken
	bool willProcess = false; // hit, and its turn comes
};

LayerInfo readIceStorm(const Field& field);
HitResult hitIceStorm(Layer& layer);
void processIceStorm(pCombat& board, NextPhase next);
bool isScatteredByIceStorm(const MapRecord& level, int code);

// --- What it asks of the view.
void playIceStormHit(const LayerPtr& storm);           // a hit was counted
void playIceStormSwells(Layer& storm);                 // 0.7 s before it bursts
void playIceStormGust(Cell covered);                   // on each cell that it covers
void playIceStormGoes(Layer& storm, GoalRecord* goal); // to its counter, if the level has one
