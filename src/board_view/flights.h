// What a cleared cell earns travels: pieces and layers fly to their goals, points to the meter, boosters to
// their bar, moves to the counter.
#pragma once

#include "board/attempt.h"
#include "board/view.h"
#include "engine/scene/node.h"

struct Flight
{
	Cell from;
	double seconds_before = 0.2; // what it does at its place first
	float end_scale = 0.5f;
	LayerPtr door{}; // a colour door that takes it instead of the counter
};

// Flies to the counter of a goal, which is redrawn when it arrives, and there it ends. Without a node the
// counter is redrawn at the same time.
void elementCollectionS(Node* flyer, const Flight& flight, GoalRecord& goal);

// For a layer that counts and stays on the board: the goal's picture flies in its place.
void flyGoalIcon(const layerHit& hit);

// A star brings a booster from a cell to its place in the booster bar, 0.33 s.
void pveTempItemCollectionS(Cell from, int item, Done arrived);
