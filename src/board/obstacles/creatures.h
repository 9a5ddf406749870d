// The kinds of layers that do more than lie on their cell. Each has its own file; only the table in
// `creatures.cpp` knows them all.
#pragma once

#include "board/board.h"
#include "board/field.h"

// Its record in a level file; none for a kind that is put by its code alone.
std::shared_ptr<const LayerInfo> readCreature(int code, const Field& entry);
void prepareCreature(pCombat& board, Layer& layer); // it is about to be put
HitResult hitCreature(Layer& layer);
