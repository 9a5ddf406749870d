// Road monsters, the crabs, queue along a road towards the player's heart. They take part in runs of their
// colour; a move that fells none lets one more in. Each one that falls hurts the road's boss (`road_boss.h`),
// and when that dies, coin monsters walk the road for some free moves.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

// On which side of the road's start its entrance stands.
enum class EntranceSide
{
	above = 1,
	below,
	right,
	left,
};

enum class RoadAttack
{
	iceCube = 1,
	freeze,
	poison,
	crystal,
	jumper,
	fence,
	swallow,
};

struct RoadSettings
{
	struct Boss
	{
		int blood = 0;
		int cd = 0;    // moves between attacks
		int count = 0; // shots
		RoadAttack type = RoadAttack::iceCube;
	};
	std::vector<int> roads; // cell keys, from the entrance to the heart
	int totalCount = 0;
	int initCount = 0;
	int minCount = 0;
	int startKey = 0; // just outside the board
	int endKey = 0;
	EntranceSide direction = EntranceSide::above;
	std::vector<std::vector<int>> RMCountLevel; // by the boss's level: hits that a new monster may bear
	std::vector<Boss> monster;                  // by its level

	// The road's places count from 1. Place 0 is its start; those who wait line up above it, at -1, -2 ...
	Cell cellAt(int place) const;
	int placeOf(Cell cell) const; // 0 for a cell off the road
};
RoadSettings readRoad(const Field& field);
void checkRoadAvoidsPortals(const Field& field, const MapRecord& level);

constexpr int highest_road_boss = 5;

struct RoadMonsters
{
	std::vector<Cell> elementRoadMonsters; // the queue, from the entrance on; the fallen stay until its turn
	int minCount = 0;                      // a shorter queue is filled up at once
	int RoadMonsterLevel = 0;              // of the boss
	bool elementRoadMonstersFlag = false;  // a monster has come in during this move
	bool addCoinFlag = false;              // coin monsters have the road
	CellSet struckRoadCells;               // a monster takes one blow from each search for matches
};

void initRoadMonster(pCombat& board, const MapRecord& level); // the road's layers lie there already

// The first monsters come through the entrance while the level opens.
void walkRoadMonstersIn(pCombat& board);

// A match wants a piece that walks the road. False when the piece takes the blow and stays; else `entry` says
// what becomes of it.
bool hitRoadMonster(pCombat& board, const subSet& match, CellEntry& entry);

void processRoadMonster(pCombat& board, NextPhase next);

// The lost heart is bought back: half of the queue leaves, and the rest steps back.
void ReliveOnce(pCombat& board, Done done);

// --- What it asks of the view.

void showRoad(const RoadSettings& road); // with its entrance and its heart

// From one place of the road to another, 0.2 s a cell.
void playRoadMonsterMoveAnimation(const nodeInfo& walker, int from, int to, Done arrived);

void showRoadMonsterHit(const nodeInfo& monster, bool falls);
void showRoadEntrance(int passing); // so many go through it now; 0: it rests
void showRoadHeart(bool lost);
