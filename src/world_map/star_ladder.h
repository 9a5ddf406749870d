// The ladder of stars: a rung for each stretch of the river, with the stars that the player has won there.
// The rung in focus leads to a level that still lacks some. It grants nothing.
#pragma once

void loadStarLadder();
void showStarRewardUI();
