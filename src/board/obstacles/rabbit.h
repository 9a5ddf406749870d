// Rabbits are pieces that hop up their column after every move. One that gets out at the top takes the goals
// with it, and the level is lost. More come out of their holes.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Rabbit
{
	bool isMust = false; // it comes back when caught
};

struct Rabbits
{
	bool isElementRabbitFlag = false;              // one was seen in this attempt
	std::vector<PieceDetails> reliveElementRabbit; // caught, and must come back
};

LayerInfo readRabbit(const Field& field);
void initRabbitHole(pCombat& board);
void processRabbit(pCombat& board, NextPhase next);
void processRandomPutIn(pCombat& board, NextPhase next);

struct PutInSettings
{
	std::vector<Cell> position; // the holes
	int step = 0;               // rabbits come every so many moves
	int count = 0;
	std::map<int, int> colMaxRow; // column -> the row at which they leave
};
PutInSettings readPutIn(const Field& field);
void checkRabbits(const Field& root, const MapRecord& level);

// --- What they ask of the view. The records hold the pieces at their new cells.
void addRabbitHole(Cell cell);
void markRabbitExit(Cell cell);                  // one that is not the top of its column
void randomPutInRabbitElement(nodeInfo& rabbit); // draws it, and it jumps out of the hole
void elementRabbitMoveUp(nodeInfo& rabbit, Cell from);
void elementNormalMoveDown(nodeInfo& passed, Cell from);
void rabbitMoveToEnd(nodeInfo& rabbit, Done gone); // 2.7 s
