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
