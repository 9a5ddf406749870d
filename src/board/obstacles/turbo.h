// The turbo races along its way as far as matches have lit it, and counts when it reaches the end.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/view.h"

void prepareTurbo(pCombat& board, Layer& turbo);

void readTurbo(const Field& field, LayerInfo& info);

void readLight(const Field& field, LayerInfo& info);

// --- What it asks of the view.
void playLightStandByAnimation(const LayerPtr& light); // lit or dark, as its record says
void elementTurboMoveNextPlace(const LayerPtr& turbo, Cell next, Done arrived); // 0.3 s
