// Monsters march along a road towards the player's heart; matches send them home.
#pragma once

#include "board/board.h"

struct RoadMonsters
{
	CellSet struckRoadCells; // a monster takes one blow from each search for matches
};
