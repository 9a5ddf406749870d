// A star-war monster sits on two by two cells, loses blood to what clears beside it, and strikes back.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct StarWarSettings
{
	struct Monster
	{
		int type = 0;
		std::vector<int> attackInfo; // targets; how thick its ice is
		int blood = 0;
		int cd = 0; // moves between attacks
	};
	std::map<int, Monster> monsters;      // by the key of the lower left cell
	std::array<int, 4> monsterHitBlood{}; // by the kind of blow
};
StarWarSettings readStarWar(const Field& level);
