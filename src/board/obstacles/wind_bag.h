// The wind bag fills with every hit beside it, then blows away what stands in the player's way.
#pragma once

#include "board/board.h"
#include "board/field.h"

struct WindBags
{
	bool windBagFlag = false; // one blows: what it sets off scores single
};

void prepareWindBag(pCombat& board, Layer& bag);

void readWindBag(const Field& field, LayerInfo& info);
