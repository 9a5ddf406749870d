// The state of the battle screen that several modules share: the layers on which the board, its effects and
// the counters stand, and what the finger is doing. `level/` builds the screen and fills this in;
// `board_view/` draws on the layers. The handle of a node that is not on the screen is null.
//
// From bottom to top: background, top bar, board container (frame, board layer), lower and upper effect
// layer: what flies to a counter is seen to arrive. The three board layers are new for every attempt; the
// effect layers share the space of `MidLayer`.
#pragma once

#include "board/cells.h"
#include "core/handle.h"

#include <array>
#include <vector>

class ListView;
class Node;

struct BattleTable
{
	Handle<Node> gameLayer; // the root of the battle screen; its children 1, 2, 3 and 7 are the next four
	Handle<Node> UpLayer;   // child 1 is the top bar
	Handle<Node> MidLayer;  // child 60 is the board container, child 3 the booster panel
	Handle<Node> DownLayer;
	Handle<Node> bgPicture;
	Handle<Node> player; // Nak, the mascot

	// Where the board is drawn.
	Handle<Node> map;
	Handle<Node> gameViewLayer;       // pieces and layers; takes the touches
	Handle<Node> gameFightViewLayer;  // effects over the board ...
	Handle<Node> gameFightViewLayer1; // ... and over those

	// The top bar's moving parts.
	Handle<Node> scoreAnimation; // the meter's fill
	Handle<Node> scoreUFO;       // rides on the fill; points fly to it
	Handle<Node> scorettf;
	Handle<Node> star1;
	Handle<Node> star2;
	Handle<Node> star3;
	Handle<Node> clockNode;
	Handle<Node> clockNode2;
	std::array<Handle<Node>, 3> stepttf; // the digits of the moves counter, 1 and 2
	std::array<Handle<Node>, 3> stepttf2;
	Handle<Node> gui17_31Node; // the goals before play starts

	// The finger.
	Handle<Node> chooseNode;   // marks the chosen piece
	Cell preNodeInfo;          // the chosen piece; row 0: none
	bool fingerMoving = false; // nothing uses it today: see `LevelAttempt::fingerMoving`
	bool canPlayTouchSound = false;
	bool isOnTouch = false; // the reading time of the goal panel is over
	int useItemType = 0;    // nothing uses it today: see `pCombat::useItemType`

	Handle<ListView> tableView;        // the booster bar
	Handle<Node> moduleLayer;          // holds the popup that is open over the battle
	std::vector<Handle<Node>> nodes55; // the glow around the board of two colour bombs
};
inline BattleTable gui17_Table;
