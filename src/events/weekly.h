// The two events of every week, and the way to them.
#pragma once

class Popup;

void loadStarBattle();
void loadMonsterRoad();
void loadEventEntrance();

const Popup& monsterRoadScreen();
bool hasSeenLastWeeksResultToday();
