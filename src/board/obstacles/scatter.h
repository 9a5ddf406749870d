// Bombs and ice storms burst, and bosses shoot: layers are scattered over the board.
#pragma once

#include "board/board.h"

#include <vector>

// The three by three cells with this one in the middle, as far as they lie on the board; by ascending key.
std::vector<Cell> blockAround(Cell middle);

// The piece stays under the new layer; a jumper sits down on it.
void scatterLayer(pCombat& board, Cell cell, int code);

// --- What it asks of the view.
void playLayerArrives(Layer& layer); // it has just been drawn: it springs up
