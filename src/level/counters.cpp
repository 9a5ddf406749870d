#include "level/counters.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <array>
#include <string>

namespace
{
constexpr const char* calm = "timeline2";
constexpr const char* urgent = "timeline3";
constexpr int urgent_moves = 5;
constexpr int urgent_seconds = 15;
constexpr double plate_settles_after = 0.5;

constexpr Point plate_place{280, 450};
constexpr Point free_moves_place{220, 450};
constexpr float moves_apart = 20;
constexpr float seconds_apart = 10;
constexpr float figures_up = 3;
constexpr float goal_plate_width = 188;
constexpr float coins_beside_free_moves = 126; // the middle of the narrow plate
constexpr float beside_free_moves = 0.7f;      // of their width is left to the goals' plate and the meter

std::array<Handle<Node>, 4> clock_figures; // hundreds, tens, units, and the mark for seconds

Handle<Node> put(const char* layout, Point place, const char* name)
{
	const NodePtr node = getLayoutNode(layout, place);
	node->name = name;
	topBar()->addChild(node);
	return node;
}

void setFigure(const Handle<Node>& place, const std::string& frame)
{
	if (auto* figure = place ? place->member<Sprite>("figure") : nullptr)
		figure->setFrame(frame);
}

void setMovesFigure(const Handle<Node>& place, int digit)
{
	setFigure(place, "NumPVE1_" + std::to_string(digit));
}

void setClockFigure(const Handle<Node>& place, int digit)
{
	setFigure(place, "NumPVE2_" + std::to_string(digit));
}

// The places of the figures lie far apart for the round glass: in them, the figures are drawn smaller and
// closer to its middle.
struct Fit
{
	float size = 1;
	float apart = 1;
};
constexpr Fit moves_fit{0.88f, 0.78f};
constexpr Fit hundreds_fit{0.88f, 0.88f};

void fitInGlass(const Handle<Node>& place, float middle, Fit fit)
{
	if (Node* digit = place ? place->member("digit") : nullptr)
	{
		digit->scale = {fit.size, fit.size};
		digit->position.x = (1 - fit.apart) * (middle - place->position.x);
	}
}

void turnOver(const Handle<Node>& figure)
{
	if (figure)
		figure->play("Timeline2");
}

void play(const Handle<Node>& plate, const char* timeline)
{
	if (plate && plate->timelinePlaying() != timeline)
		plate->play(timeline);
}

void showMoves(
	const Handle<Node>& plate, const std::array<Handle<Node>, 3>& figures, int moves, bool animated)
{
	const int shown = std::clamp(moves, 0, 99);
	setMovesFigure(figures[1], shown / 10);
	setMovesFigure(figures[2], shown % 10);
	if (!animated)
		return;
	turnOver(figures[2]);
	if (shown % 10 == 9)
		turnOver(figures[1]);
	const bool hurry = shown <= urgent_moves && PGameData.gameState < PGameStateTypePrepareEnd;
	play(plate, hurry ? urgent : calm);
}

void makeMovesFigures(std::array<Handle<Node>, 3>& figures, Point middle)
{
	figures[1] = put("Gui17_38", middle + Point{-moves_apart / 2, figures_up}, "figure");
	figures[2] = put("Gui17_38", middle + Point{moves_apart / 2, figures_up}, "figure");
	for (const Handle<Node>& figure : figures)
		fitInGlass(figure, middle.x, moves_fit);
}

void makeClockFigures()
{
	for (Handle<Node>& figure : clock_figures)
		figure = put("Gui17_37", {0, plate_place.y + figures_up}, "figure");
	setFigure(clock_figures[3], "NumPVE2_s");
}

// Two figures and the mark stand in the middle of the plate when there are no hundreds.
void placeClockFigures(bool hundreds)
{
	float x = plate_place.x - (hundreds ? 1.3f : 1.8f) * seconds_apart;
	for (const Handle<Node>& figure : clock_figures)
	{
		if (figure)
			figure->position.x = x;
		fitInGlass(figure, plate_place.x, hundreds ? hundreds_fit : Fit{});
		x += seconds_apart;
	}
	if (clock_figures[0])
		clock_figures[0]->visible = hundreds;
}

// The boss has fallen by then, and his place among the goals is empty.
void leaveRoomForFreeMoves(bool are_shown)
{
	const Node* bar = topBar();
	if (!bar)
		return;
	const float share = are_shown ? beside_free_moves : 1;
	memberOf(*bar, "goal_plate")->size.width = share * goal_plate_width;
	memberOf(*bar, "meter_row")->scale = {share, share};
	if (PGameData.pCRecords.empty())
		return;
	const GoalRecord& coins = PGameData.pCRecords.front();
	if (Node* counter = coins.node.get())
		counter->position.x = are_shown ? coins_beside_free_moves : static_cast<float>(coins.pointX);
}
}

void removeCounters()
{
	const BattleTable& table = gui17_Table;
	for (const Handle<Node>& part :
		{table.clockNode, table.clockNode2, table.stepttf[1], table.stepttf[2], table.stepttf2[1],
			table.stepttf2[2], clock_figures[0], clock_figures[1], clock_figures[2], clock_figures[3]})
		if (part)
			part->remove();
}

void makeCounters()
{
	removeCounters();
	BattleTable& table = gui17_Table;
	table.clockNode = put("Gui17_18", plate_place, "clock");
	table.clockNode->play("timeline1");
	after(plate_settles_after, table.clockNode->lifetime(), [] { play(gui17_Table.clockNode, calm); });
	if (PGameData.gameType == pGAMETYPE_TIME)
	{
		makeClockFigures();
		setPVElastGameTime(static_cast<int>(PGameData.gateTime), false);
	}
	else
	{
		makeMovesFigures(table.stepttf, plate_place);
		setlastGameStep(PGameData.gateStep.value_or(0), false);
	}

	table.clockNode2 = put("Gui17_18", free_moves_place, "free moves");
	setPicture(*table.clockNode2, "plate", "Moves_plate_free");
	makeMovesFigures(table.stepttf2, free_moves_place);
	setlastGameStep2(0, false);
}

void setlastGameStep(int moves_left, bool animated)
{
	showMoves(gui17_Table.clockNode, gui17_Table.stepttf, moves_left, animated);
}

void setlastGameStep2(int free_moves_left, bool animated)
{
	const BattleTable& table = gui17_Table;
	showMoves(table.clockNode2, table.stepttf2, free_moves_left, animated);
	for (const Handle<Node>& part : {table.clockNode2, table.stepttf2[1], table.stepttf2[2]})
		if (part)
			part->visible = free_moves_left > 0;
	leaveRoomForFreeMoves(free_moves_left > 0);
	if (free_moves_left == 0)
		play(table.clockNode2, calm); // or the next boss's moves would come in a hurry
}

void setPVElastGameTime(int seconds, bool animated)
{
	placeClockFigures(seconds >= 100);
	setClockFigure(clock_figures[0], seconds / 100 % 10);
	setClockFigure(clock_figures[1], seconds / 10 % 10);
	setClockFigure(clock_figures[2], seconds % 10);
	if (!animated || seconds == PGameData.lastTime)
		return;
	turnOver(clock_figures[2]);
	if (seconds % 10 == 9)
		turnOver(clock_figures[1]);
	if (seconds % 100 == 99)
		turnOver(clock_figures[0]);
	play(gui17_Table.clockNode, seconds <= urgent_seconds ? urgent : calm);
}
