// A moving road carries its pieces, and what lies on them, one cell on after every move.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct MovingRoadSettings
{
	struct Part
	{
		int direction = 0;      // 0: it follows from the cells
		std::vector<int> cells; // keys, in the order of travel
	};
	// The first kind holds roads that each come round on themselves; the parts of every other kind form one
	// loop.
	std::vector<std::vector<Part>> kinds;
};
MovingRoadSettings readMovingRoads(const Field& field);
