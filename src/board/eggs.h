// The eggs that the player buys before a level. Each wraps a plain animal; cleared, it gives a booster or
// leaves a step ball. Neither an egg nor its ball ever takes the place of something else.
#pragma once

#include "board/board.h"

constexpr int egg_with_booster = 1; // the values of `eggFlag`
constexpr int egg_with_ball = 2;

// On the finished start board. With moves one egg lies there, against time all do; the others, and those that
// find no animal, come with new pieces.
void placeStartEggs(pCombat& board);

// The colour of the egg that is due, out of those that this column deals; none when no egg comes now.
int generateEgg(pCombat& board, Cell cell);
bool takeEggMark(pCombat& board, Cell cell); // whether the piece just dealt for this cell is that egg

int drawEggKind(const pCombat& board);

// A piece sets out for this cell. If an egg broke there and the piece is a plain animal, it is the step ball.
void handOverEggBall(pCombat& board, nodeInfo& cell);
