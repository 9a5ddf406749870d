// Monsters march along a road towards the player's heart; matches send them home.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct RoadMonsters
{
	CellSet struckRoadCells; // a monster takes one blow from each search for matches
};

struct RoadSettings
{
	struct Boss
	{
		int blood = 0;
		int cd = 0;    // moves between attacks
		int count = 0; // shots
		int type = 0;
	};
	std::vector<int> roads; // cell keys, from the entrance to the heart
	int totalCount = 0;
	int initCount = 0;
	int minCount = 0;
	int startKey = 0; // just outside the board
	int endKey = 0;
	int direction = 0;                          // where the entrance is drawn
	std::vector<std::vector<int>> RMCountLevel; // by the boss's level: hits that a new monster may bear
	std::vector<Boss> monster;                  // by its level
};
RoadSettings readRoad(const Field& field);
