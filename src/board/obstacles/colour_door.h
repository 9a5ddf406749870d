// A colour door collects the cleared pieces of its colour, then wishes for another colour.
#pragma once

#include "board/board.h"
#include "board/field.h"

void prepareColourDoor(pCombat& board, Layer& door); // no two doors have the same colour

void readColourDoor(const Field& field, LayerInfo& info);
