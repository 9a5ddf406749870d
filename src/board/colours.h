// Which colours a level plays with, and its first board: one without a run and with a move.
#pragma once

#include "board/board.h"

struct MapRecord;

void initRandomElementValue(pCombat& board, const MapRecord& level);
void initMaxtrix(pCombat& board, const MapRecord& level);

// The piece that a cell starts with, by its layers and what the level says of it.
bool isFreeAtStart(const pCombat& board, Cell cell); // nothing says what lies there: any piece may
int initArrayValue(pCombat& board, Cell cell);

int drawFromPool(const pCombat& board);          // as new pieces are drawn
int drawFromNormalColours(const pCombat& board); // each colour of the level alike
