// The pictures of the pieces: animals, special pieces, toys, and what a piece may carry.
#pragma once

#include "board/board.h"
#include "engine/scene/node.h"

#include <string>

struct PieceLook
{
	const char* layout = nullptr; // none: nothing to see
	std::string rest = "CommonShow";
	std::string exit = "CommonClear";
	int z = -1;
	Point offset{}; // from the middle of its cell

	// Colours and numbers are set here and not by a timeline, whose changes the next one takes back.
	void (*dress)(Node&, const nodeInfo&) = nullptr;
};

// Animals, special pieces, toys, eggs, boosters. Creatures have their looks in `obstacles/`.
PieceLook everydayPiece(const nodeInfo& piece);

// --- What looks are made of.
std::string numbered(const char* name, int number, const char* after = "");
std::string timelineNumber(int number, const char* after = ""); // "Timeline3over"
std::string animalFrame(int colour);
void showFrame(Node& node, const char* member, const std::string& frame);
void showNumber(Node& piece, int number);           // on its member "number" and its "badge"; hidden below 0
void showAnimal(Node& piece, const nodeInfo& cell); // on its member "open"

// Builds the piece's picture at another place than its cell, from where it will come.
void showPieceAt(nodeInfo& cell, Point at);

// Ice, a crate or poison lies on the piece. Nothing of it is to be seen until that is gone.
bool isBuried(const pbufferData& store, Cell cell);
void showUnlessBuried(nodeInfo& cell);

// The piece has become another one since its picture was made.
bool looksOutdated(const nodeInfo& cell);

// Ends whatever the piece plays; it sits and breathes.
void playNodeInfoResetAction(nodeInfo& cell);

// Plays a short timeline of the piece if it has one, and lets it rest again.
void gesture(const nodeInfo& cell, std::string_view timeline);

// Monsters that sit on a piece carry this tag. They stay when the piece goes, and sit on it again when it
// is drawn anew.
constexpr int rider_tag = 90;
void seatRider(Node& rider, Node& piece);

// The action with which a piece sits up again after it was dragged.
constexpr int lean_tag = 31;

// Plays a timeline of the piece if it has one.
bool playIfKnown(Node& node, std::string_view timeline);

// --- movement.cpp. The board is dealt: all pieces drop in from under the rim, column by column.
void revealPieces();
