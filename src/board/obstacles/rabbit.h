// Rabbits are pieces that hop up their column and leave at its top; others come out of their holes.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct Rabbits
{
	bool isElementRabbitFlag = false;              // one was seen in this attempt
	std::vector<PieceDetails> reliveElementRabbit; // caught, and must come back
};

void readRabbit(const Field& field, LayerInfo& info);

struct PutInSettings
{
	std::vector<Cell> position; // the holes
	int step = 0;               // rabbits come every so many moves
	int count = 0;
	std::map<int, int> colMaxRow; // column -> the row at which they leave
};
PutInSettings readPutIn(const Field& field);
