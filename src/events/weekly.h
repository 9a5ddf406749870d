// The two events of every week, and the way to them.
#pragma once

#include "core/lifetime.h"

#include <functional>

class Popup;

void loadStarBattle();
void loadMonsterRoad();
void loadEventEntrance();

const Popup& starBattleScreen();
const Popup& monsterRoadScreen();

// One thing comes up by itself at a time, over an event's screen, the entrance or the map: at once, or as soon as what
// the player reads there has gone and its reward has arrived. What waits longest comes first.
void whenEventIsFree(const Lifetime& until, std::function<void()> go_on);
bool hasSeenLastWeeksResultToday();
