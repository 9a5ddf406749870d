// The swallow monster falls like a piece, leaps onto others and swallows them. New ones come with the refill.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct SwallowMonsters
{
	std::optional<LayerInfo>
		JumperMonster3Info; // the first one's settings hold for all; none: the level has none
};

void prepareSwallowMonster(pCombat& board, Layer& monster);

void readSwallowMonster(const Field& field, LayerInfo& info);
