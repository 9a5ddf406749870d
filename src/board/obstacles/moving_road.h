// A moving road, a stream, carries its pieces, and what lies on them, one cell on after every move.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"

// As level files count them; the opposite way has the other sign.
enum class RoadDirection
{
	down = 1,
	up = -1,
	left = 2,
	right = -2,
};
constexpr RoadDirection opposite(RoadDirection way)
{
	return static_cast<RoadDirection>(-static_cast<int>(way));
}
Cell cellAfter(Cell cell, RoadDirection way); // may lie off the board

struct MovingRoadSettings
{
	struct Part
	{
		std::optional<RoadDirection> direction; // none: it follows from the cells, and may bend
		std::vector<Cell> cells;                // in the order of travel

		RoadDirection wayInto(std::size_t place) const;
		RoadDirection wayOutOf(std::size_t place) const;
	};
	// The first kind holds roads that each come round on themselves; the parts of every
	// other kind form one loop.
	std::vector<std::vector<Part>> kinds;
};
MovingRoadSettings readMovingRoads(const Field& field);
void checkMovingRoads(const Field& field, const MapRecord& level); // nothing on them is bound to its cell

struct MovingRoads
{
	bool movingRoadFlag = false; // they have moved in this move
	std::vector<Handle<Node>> movingRoadPortals;
};
void processMovingRoad(pCombat& board, NextPhase next);

// Layers that a road leaves where they are.
constexpr LayerKinds beside_the_road{pTYPE_FENSE_Left, pTYPE_FENSE_DOWN};

// What lay on one cell has come to the next; from the end of a part it goes through a pair of gates.
struct RoadStep
{
	Cell from;
	Cell to;
	struct Gates
	{
		RoadDirection out;
		RoadDirection in;
		bool of_a_loop = false;
	};
	std::optional<Gates> gates;
};

// --- What it asks of the view.
void initMovingRoad(pCombat& board, const MapRecord& level);            // draws the lanes and their gates
void playRoadSteps(pCombat& board, const std::vector<RoadStep>& steps); // the cells hold their new contents
void playRoadGates(pCombat& board);
