// A tall board under clouds, of which eight rows are seen: whenever no cloud is left above the second row, it
// rises and new rows come in from below. Some clouds hold stars, some a monster who becomes the boss.
//
// The tall board counts its rows from the top, the board from the bottom; `Clouds::boardRow` goes between.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/level.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Cloud
{
	int subType = 0; // thin, thick, with stars or with a monster: `pTYPE_Element_Cloud_cloud1` and so on
};
LayerInfo readCloud(const Field& field);
HitResult hitCloud(Layer& layer);

struct CloudsSettings
{
	// One cell of the tall board: a piece of some kind, or layers.
	struct Entry
	{
		int piece = 0; // what the piece is or carries; 0: nothing special
		TempItem item;
		StepBall ball;
		std::vector<StartLayer> layers;
	};
	struct Zone // rows count from the top of the tall board
	{
		int minRow = 0;
		int maxRow = 0;
		int minCol = 0;
		int maxCol = 0;
	};
	int cloundMaxRow = 0;
	Columns<std::vector<Entry>> columns; // from the top down
	std::vector<Zone> validRects;
	int blood = 0;

	bool brings(int kind) const; // this piece or layer can come onto the board
};
CloudsSettings readClouds(const Field& field);

struct Clouds
{
	struct Place // what a cell of the tall board will bring
	{
		PieceDetails piece;
		std::vector<StartLayer> layers;
	};
	std::vector<Columns<Place>> rows; // from the top down
	int currentIndex = 0;             // so many have come in: the last of them is row 1 of the board
	Handle<Node> sliding;             // the view's: what carries the pictures while the board moves

	int rowsToCome() const { return static_cast<int>(rows.size()) - currentIndex; }
	int boardRow(int tall_row) const { return currentIndex + 1 - tall_row; }
};

// Draws the whole tall board and puts its top rows into play.
void initClounds(pCombat& board, const MapRecord& level);
void proccessClounds(pCombat& board, NextPhase next);

// --- What it asks of the view. The board moves by a row in 0.3 s.
void showTallBoard(pCombat& board);                   // its lowest rows, until ...
void cloundsElementMoveUp(pCombat& board, Done done); // ... it slides down to the rows that are in play
void prepareRise(pCombat& board, int rows);           // before the rules move anything ...
void showRise(pCombat& board, int rows, Done done);   // ... and when all lies in its new place
void showMonsterLeaving(Layer& cloud, Done arrived);  // it flies from its cloud to where bosses appear
