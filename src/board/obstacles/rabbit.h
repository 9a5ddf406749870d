// Rabbits are pieces that hop up their column and leave at its top; others come out of their holes.
#pragma once

#include "board/board.h"

struct Rabbits
{
	bool isElementRabbitFlag = false;              // one was seen in this attempt
	std::vector<PieceDetails> reliveElementRabbit; // caught, and must come back
};
