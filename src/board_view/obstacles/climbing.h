// A climbing piece, or one that it passes, moves above the board and then rests on it again.
#pragma once

#include "board/board.h"
#include "engine/scene/actions.h"

// `way` is told where the piece has to arrive. The record holds the piece at its new cell already.
void travelAboveBoard(nodeInfo& piece, Cell from, int z, const std::function<ActionPtr(Point to)>& way);

constexpr int climber_z = 20;
constexpr int passed_z = 10;
