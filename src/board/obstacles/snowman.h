// A snowman stands on two by two cells. When all four quarters are hit it shatters, and clears what lies
// around.
#pragma once

#include "board/board.h"
#include "board/field.h"

void readSnowman(const Field& field, LayerInfo& info);
