// What the level asks for, above the board: an icon and what is still missing for each goal,
// or the score to reach.
#pragma once

class Node;
struct GoalRecord;

bool isScoreLevel(); // the level in play asks for a score, not for things

void makeGoalBar(); // out of sight, above its place
void dropGoalBar(); // the goals fall into place, one after the other
void removeGoalBar();
void showGoalCount(const GoalRecord& goal); // the number beside its icon, hidden until the first call
