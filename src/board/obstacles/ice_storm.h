// An ice storm gathers with every hit; at last it bursts and scatters what it holds over the cells around it.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

struct GoalRecord;

void processIceStorm(pCombat& board, NextPhase next);

void readIceStorm(const Field& field, LayerInfo& info);
HitResult hitIceStorm(Layer& layer);
bool isScatteredByIceStorm(const MapRecord& level, int code);

// --- What it asks of the view.
void playIceStormHit(const LayerPtr& storm);           // a hit was counted
void playIceStormSwells(Layer& storm);                 // 0.7 s before it bursts
void playIceStormGust(Cell covered);                   // on each cell that it covers
void playIceStormGoes(Layer& storm, GoalRecord* goal); // to its counter, if the level has one
