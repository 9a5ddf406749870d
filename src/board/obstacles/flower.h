// The flower marks a special piece, counts down, and eats it unless the player fires it first.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Flower
{
	int step = 0;  // moves until it eats the piece that it has chosen
	int Index = 0; // which of these moves it is, from 1; 0: no piece chosen
	Cell marked;   // the chosen piece; row 0: none
};

LayerInfo readFlower(const Field& field);
LayerPtr flowerWaitingFor(const pCombat& board, Cell cell); // none when the piece there has no mark
void forgetMarkedPiece(Layer& flower);                      // it is gone: the flower waits for another one

void processShell2(pCombat& board, NextPhase next);

// --- What it asks of the view.
void playFlowerIntro(const std::vector<LayerPtr>& flowers, Done done); // before play starts, 2.433 s
void reSetShell2ElementAnimate(nodeInfo& cell); // the mark shows again after a reshuffle
void removeFlowerMark(nodeInfo& cell);
void lockNodeInfoByShell2(nodeInfo& cell, int moves_left);
void setlockStepNodeInfoByShell2(nodeInfo& cell, int moves_left);

// The flower dives, and comes up under its piece; `gulp` is called when its mouth shuts. Then it goes home.
void playSwallowNodeInfoAnimation(const LayerPtr& flower, nodeInfo& marked, Done gulp);
