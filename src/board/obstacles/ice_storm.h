// An ice storm gathers with every hit; at last it bursts and scatters what it holds over the board.
#pragma once

#include "board/board.h"
#include "board/field.h"

void readIceStorm(const Field& field, LayerInfo& info);
