// The pictures of the pieces: animals, special pieces, toys, and what a piece may carry.
#pragma once

#include "board/board.h"
#include "engine/node.h"

// Builds the piece's picture at another place than its cell, from where it will come.
void showPieceAt(nodeInfo& cell, Point at);

// The piece has become another one since its picture was made.
bool looksOutdated(const nodeInfo& cell);

// Ends whatever the piece plays; it sits and breathes.
void playNodeInfoResetAction(nodeInfo& cell);

// The timeline with which the piece goes, and its length.
std::string exitTimeline(const nodeInfo& cell);

// Monsters that sit on a piece carry this tag. They stay when the piece goes.
constexpr int rider_tag = 90;

// The action with which a piece sits up again after it was dragged.
constexpr int lean_tag = 31;

// Plays a timeline of the piece if it has one.
bool playIfKnown(Node& node, std::string_view timeline);

// The board is dealt: all pieces drop in, column by column. Takes `reveal_seconds`.
constexpr float reveal_seconds = 0.9f;
void revealPieces();
