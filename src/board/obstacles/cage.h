// A cage opens after some hits: its animals leap out and take the places of other pieces.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

void prepareCage(pCombat& board, Layer& cage);
void processReScure(pCombat& board, NextPhase next);

void readCage(const Field& field, LayerInfo& info);
HitResult hitCage(Layer& layer);

// --- What it asks of the view.
void showCageCountDown(Layer& cage); // it needs fewer hits now
void playReScureAnimation(const LayerPtr& cage, const std::vector<Cell>& cells, double delay, Done landed);
