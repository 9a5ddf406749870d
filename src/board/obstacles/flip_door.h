// A flip door shuts its cell for three moves, with all that lies there, and opens it for the next three.
#pragma once

#include "board/board.h"
#include "board/field.h"

void readFlipDoor(const Field& field, LayerInfo& info);
