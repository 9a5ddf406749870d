#include "board/obstacles/swallow_monster.h"

void prepareSwallowMonster(pCombat& board, Layer& monster)
{
	monster.info.state = 1;
	monster.info.lastState = 1;
	if (std::optional<LayerInfo>& settings = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
		!settings)
	{
		settings = monster.info;
		settings->currentstep = 0;
	}
}

void readSwallowMonster(const Field& field, LayerInfo& info)
{
	info.count = field["count"].atLeast(0);
	if (field["range"].given())
		info.range = field["range"].atLeast(0);
	for (const Field& col : field["cols"].list())
		info.cols.push_back(col.between(1, pMaxCol));
}
