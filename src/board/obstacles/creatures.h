// The kinds of layers that do more than lie on their cell. Each has its own file; only the table in
// `creatures.cpp` knows them all.
#pragma once

#include "board/board.h"
#include "board/field.h"

LayerInfo newRecord(int code);                        // of a layer that is put by its code alone
LayerInfo readCreature(int code, const Field& entry); // its record in a level file
void prepareCreature(pCombat& board, Layer& layer);   // it is about to be put
HitResult hitCreature(Layer& layer);
