// The turbo, a dragon boat, races along its way as far as matches have lit it, and swallows the pieces there.
// At the end it counts, and a new one is born while the goal needs more. Lights go dark after every move.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Turbo
{
	int subType = 0;          // its way's id
	std::vector<int> points;  // its way, by cell key
	MovePath light;           // the same way, to be shown
	bool willProcess = false; // it is under way
};

struct Light // a cell on the ways of turbos
{
	struct Point
	{
		int Index = 0;  // its place on the way, from 1
		int sPoint = 0; // on the last cell: where the next turbo is born
		int state = 0;  // 1: lit
	};
	std::map<int, Point> path; // by the way's id
};

struct Turbos
{
	struct Birth
	{
		Turbo turbo;
		Cell cell;
	};
	std::vector<Birth> elementBornSet;
	int underWay = 0;
	int counted = 0; // at the end of their way and about to leave the board
};

LayerInfo readTurbo(const Field& field);
LayerInfo readLight(const Field& field);
HitResult hitLight(Layer& light);
void initTurbo(pCombat& board);

void processElementTurbo(pCombat& board, NextPhase next);
void processElementTurboPutIn(pCombat& board, NextPhase next);

std::optional<Cell> nextOnWay(const Layer& turbo); // none at the end
bool isLit(const Layer& light);

void checkTurbos(const Field& layers, const MapRecord& level);

// --- What it asks of the view.
void playLightStandByAnimation(const LayerPtr& light); // lit or dark, as its record says
void playTurboAnimation(const LayerPtr& turbo);        // at rest, it looks to its next cell
void playTurboStart(const LayerPtr& turbo, Done off);  // 0.5 s
void playTurboMoveAnimation(const LayerPtr& turbo);
void elementTurboMoveNextPlace(const LayerPtr& turbo, Cell next, Done arrived); // 0.3 s
void playTurboStop(const LayerPtr& turbo, Done stands);                         // 0.5 s
void playTurboFinish(const LayerPtr& turbo, Done cheered);                      // 0.3 s
void flyTurboToGoal(const LayerPtr& turbo, GoalRecord* goal);                   // without one it just goes
