// The swallow monster falls like a piece, leaps onto others and swallows them. New ones come with the refill.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

struct SwallowMonsters
{
	// The first one's settings hold for all. None: the level has none.
	std::optional<LayerInfo> JumperMonster3Info;
};

void prepareSwallowMonster(pCombat& board, Layer& monster);

void processSwallowMonsters(pCombat& board, NextPhase next);

// Its `state`. A hit dazes it for two moves, and a second one in that time drives it off.
constexpr int swallow_monster_awake = 1;
constexpr int swallow_monster_dazed = 2;
inline bool isSwallowMonsterDazed(const Layer& monster)
{
	return monster.info.state == swallow_monster_dazed;
}
inline bool isSwallowMonsterBeaten(const Layer& monster)
{
	return monster.info.state > swallow_monster_dazed;
}

void readSwallowMonster(const Field& field, LayerInfo& info);
HitResult hitSwallowMonster(Layer& monster);

// --- What it asks of the view.
void refreshSwallowMonsterAnimateion(const Layer& monster, nodeInfo& piece); // awake or dazed

// The monster, whose record is at its new cell already, leaps there in 0.7 s.
// The eaten piece is gone at 1.5 s.
void playMonsterSwallowAnimation(nodeInfo& monster, Cell from, Handle<Node> eaten);
