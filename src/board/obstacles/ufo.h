// A UFO is a toy that rises a row after every move, and is lost when it gets to its target row.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/view.h"

void readUFO(const Field& field, LayerInfo& info);

// --- What it asks of the view.
void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done); // before play starts, 2.7 s
