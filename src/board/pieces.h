// Moves, swaps and removes pieces. All code does that through these functions, so that all that belongs to a
// piece comes along: its code, its record (disguise, egg, countdown, picture), a layer that rides on it, the
// mark of a flower. Nothing is drawn, except that a rider that goes with its piece is taken off the screen.
#pragma once

#include "board/board.h"
#include "board/layer_kinds.h"

#include <vector>

// Layers that belong to the piece under them, not to the cell.
constexpr LayerKinds riders = layersThat(layer_trait::rides);

// Those that sit on an animal, and need `setMonsterPosition` when their pictures are made. The other riders
// are pieces themselves.
constexpr LayerKinds riders_on_animals = []
{
	LayerKinds kinds = riders;
	kinds.remove(pTYPE_Element_UFO);
	kinds.remove(pTYPE_JUMP_MONSTER3);
	return kinds;
}();

// Falls and matches are worked out ahead of their pictures: there the cells' records stay as the player sees
// them, and follow when the picture plays.
enum class Record
{
	now,
	later,
};

void movePiece(pCombat& board, Cell from, Cell to, Record record = Record::now); // onto an empty cell
void swapPieces(pCombat& board, Cell one, Cell other, Record record = Record::now);
void removePiece(pCombat& board, Cell cell, Record record = Record::now); // the caller takes off its picture

// Many at the same moment, also in a ring.
struct PieceMove
{
	Cell from;
	Cell to;
};
void movePieces(pCombat& board, const std::vector<PieceMove>& moves);

// A piece taken off the board for a while, with all that belongs to it. A flower that has marked it stops
// waiting for it until it is put down.
struct LiftedPiece
{
	int code = pTYPE_NONE;
	std::optional<PieceDetails> details;
	std::vector<LayerPtr> riders; // the newest first
	LayerPtr flower;
};
LiftedPiece liftPiece(pCombat& board, Cell cell, Record record = Record::now);
void putPiece(pCombat& board, Cell cell, const LiftedPiece& piece);
