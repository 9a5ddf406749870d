// A cage opens after some hits: its animals leap out and take the places of other pieces.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Cage
{
	static constexpr int usual_hits = 3;

	int subType = 0;              // the colour of its animals ...
	int count = 0;                // ... and how many come out
	int reScureTime = usual_hits; // hits until it opens
	int reScureIndex = 0;         // hits since its last turn
};

LayerInfo readCage(const Field& field);
HitResult hitCage(Layer& layer);
void processReScure(pCombat& board, NextPhase next);

// --- What it asks of the view.
void showCageCountDown(Layer& cage); // it needs fewer hits now
void playReScureAnimation(const LayerPtr& cage, const std::vector<Cell>& cells, double delay, Done landed);
