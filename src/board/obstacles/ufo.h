// A UFO is a toy that rises a row after every move, and is lost when it gets to its target row.
#pragma once

#include "board/board.h"
#include "board/field.h"

void readUFO(const Field& field, LayerInfo& info);
