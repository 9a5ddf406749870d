// A cage opens after some hits: its animals leap out and take the places of other pieces.
#pragma once

#include "board/board.h"
#include "board/field.h"

void prepareCage(pCombat& board, Layer& cage);

void readCage(const Field& field, LayerInfo& info);
