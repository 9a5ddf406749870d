// The wind bag fills with every hit beside it, then blows away what stands in the player's way.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct WindBag
{
	int count = 0;     // its targets
	int windNum = 3;   // hits until it blows
	int windIndex = 0; // hits taken; -1 while it blows
};

struct WindBags
{
	bool windBagFlag = false; // their turn: what clears now scores without the cascade's factor
};

LayerInfo readWindBag(const Field& field);
HitResult hitWindBag(Layer& layer);
bool hasWindBags(pCombat& board); // true also while what their turn has set off resolves
void processWindBag(pCombat& board, NextPhase next);

// --- What it asks of the view.
void playWindBagBlow(const LayerPtr& bag, const std::vector<Cell>& targets, Done struck); // 1.8 s
