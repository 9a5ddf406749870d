// The goal is met: a banner, then every special piece that is left fires, then leftover moves fly in as
// meteors and make more of them, and the level is won.
#pragma once

#include "board/board.h"

void processEnjoyTime(pCombat& board);
bool AutoEliminateElement(pCombat& board); // whether one fired
void processElementAutomaicEliminate(pCombat& board);
int getCountSpeciallyElements(const pCombat& board);

// The other presentation: all firing is planned first, then shown. `then` comes when it is planned.
void newAutoEliminateElement(pCombat& board, double period, std::function<void()> then);

// Asked of the battle screen: a banner under the moves counter, while the leftover moves fly off as meteors.
void showMeteorBanner(bool shown);
