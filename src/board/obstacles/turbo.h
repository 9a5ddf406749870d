// The turbo races along its way as far as matches have lit it, and counts when it reaches the end.
#pragma once

#include "board/board.h"
#include "board/field.h"

void prepareTurbo(pCombat& board, Layer& turbo);

void readTurbo(const Field& field, LayerInfo& info);

void readLight(const Field& field, LayerInfo& info);
