// Poison spreads to a piece beside it after every move that has cleared none of it. A poison frog eats such a
// piece and leaves poison in its place. All of them together take one piece a move.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"
#include "board/view.h"

#include <optional>

struct PoisonTarget
{
	Cell cell;
	LayerPtr source; // the poison or frog beside it
};

struct Poison
{
	bool isPoisoning = false;           // it will spread after this move
	std::optional<PoisonTarget> chosen; // from the frogs' turn to the poison's, which follows at once
};

void processPoisonFrog(pCombat& board, NextPhase next);
void processPoison(pCombat& board, NextPhase next);

// --- What it asks of the view.
void playPosionFlogAnimation(const LayerPtr& frog, nodeInfo& prey, Done eaten); // 0.333 s and its tongue
void playPoisonLeftBehind(Layer& poison);                                       // where a frog has eaten
void playPoisonSpread(const LayerPtr& source, nodeInfo& prey, Done done); // takes the prey's picture; 0.3 s
