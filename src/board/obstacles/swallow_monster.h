// The swallow monster falls like a piece, leaps onto others and swallows them. New ones come with the refill.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

// Its `state`. A hit dazes it for two moves, and a second one in that time drives it off.
constexpr int swallow_monster_awake = 1;
constexpr int swallow_monster_dazed = 2;

struct SwallowMonster
{
	int state = swallow_monster_awake;
	int lastState = swallow_monster_awake; // as its last turn left it
	int count = 0;                         // while so many are there, no new one comes
	int range = 0;                         // moves until a new one comes ...
	int currentstep = 0;                   // ... and moves counted; -1: none until one is beaten
	std::vector<int> cols;                 // columns in which no new one comes
};

struct SwallowMonsters
{
	// The first one's settings hold for all. None: the level has none.
	std::optional<SwallowMonster> JumperMonster3Info;
};

LayerInfo readSwallowMonster(const Field& field);
void prepareSwallowMonster(pCombat& board, Layer& monster);
HitResult hitSwallowMonster(Layer& monster);
bool isSwallowMonsterDazed(const Layer& monster);
bool isSwallowMonsterBeaten(const Layer& monster);
void processSwallowMonsters(pCombat& board, NextPhase next);

// --- What it asks of the view.
void refreshSwallowMonsterAnimateion(const Layer& monster, nodeInfo& piece); // awake or dazed

// The monster, whose record is at its new cell already, leaps there in 0.7 s.
// The eaten piece is gone at 1.5 s.
void playMonsterSwallowAnimation(nodeInfo& monster, Cell from, Handle<Node> eaten);
