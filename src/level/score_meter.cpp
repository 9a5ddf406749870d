#include "level/score_meter.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level.h"
#include "board_view/places.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "runtime/names.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/formats.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{
// The meter on the top bar, and how full it is at each star.
constexpr float left = 65;
constexpr float length_of_fill = 182;
constexpr float height = 436;
constexpr std::array<float, 3> parts_at_stars{0.44f, 0.7f, 0.95f};
constexpr float fill_seconds = 0.3f;
constexpr float threshold_below_star = 30;
constexpr int above_lotus = 4;

// The lotus rides on the fill's end, but leaves the points on its left and the moves on its right alone.
constexpr float lotus_starts = 77;
constexpr float lotus_ends = left + parts_at_stars.back() * length_of_fill;

constexpr int count_up_steps = 5;
constexpr double count_up_pause = 0.01;

int points_reached = 0;

// All of the meter stands on it, so that it can give way as one.
Node& meterRow()
{
	return *memberOf(*topBar(), "meter_row");
}

std::array<int, 3> thresholds()
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	return level ? level->starCondition : std::array{1, 2, 3};
}

// From star to star the meter fills evenly.
float partOfMeter(int score)
{
	float part_before = 0;
	int score_before = 0;
	for (std::size_t star = 0; star < 3; ++star)
	{
		const int needed = thresholds()[star];
		if (score < needed)
			return part_before +
				(parts_at_stars[star] - part_before) * static_cast<float>(score - score_before) /
				static_cast<float>(std::max(needed - score_before, 1));
		part_before = parts_at_stars[star];
		score_before = needed;
	}
	return 1;
}

void light(std::size_t star)
{
	bool* const lit[] = {&PGameData.isStar1, &PGameData.isStar2, &PGameData.isStar3};
	const Handle<Node> nodes[] = {gui17_Table.star1, gui17_Table.star2, gui17_Table.star3};
	if (std::exchange(*lit[star], true) || !nodes[star])
		return;
	nodes[star]->setZ(above_lotus);
	nodes[star]->play("timeline4");
}

void moveMeter(int score, float seconds)
{
	const float part = partOfMeter(score);
	if (auto* fill =
			gui17_Table.scoreAnimation ? gui17_Table.scoreAnimation->member<ProgressBar>("fill") : nullptr)
		fill->runTo(seconds, part * 100);
	if (Node* lotus = gui17_Table.scoreUFO.get())
	{
		lotus->stopActions();
		const float end_of_fill = left + part * length_of_fill;
		lotus->run(easeOut(moveTo(seconds, {std::clamp(end_of_fill, lotus_starts, lotus_ends), height})));
	}
}

void showNumber(int score)
{
	if (auto* label = gui17_Table.scorettf.as<Label>())
		label->setText(getCommaNumberString(score));
}

void countUp(int shown, int to, int step)
{
	showNumber(shown);
	after(count_up_pause, attemptLifetime(),
		[=]
		{
			if (shown + step < to)
				countUp(shown + step, to, step);
			else
				showNumber(PGameData.PVEScore);
		});
}

// How many points does this star need? On the bar the goals and the moves' plate would cover the number.
void showThreshold(int tag, Button* button)
{
	Node* layer = upperEffects();
	if (!layer)
		return;
	const Point below_bar = button->positionIn(*layer) - Point{0, threshold_below_star};
	const Node* notice = showEffect(layer, "Gui17_13", below_bar, "Timeline1", 1);
	setNumber(*notice, "points", thresholds()[static_cast<std::size_t>(std::clamp(tag, 1, 3) - 1)]);
}
}

void loadMeter()
{
	declareVar("Menu17_3901", showThreshold);
}

void makeMeter()
{
	const NodePtr fill = getLayoutNode("Gui17_40", Point{left + length_of_fill / 2, height});
	const NodePtr lotus = getLayoutNode("Gui17_1", Point{lotus_starts, height});
	fill->name = "meter";
	lotus->name = "marker";
	meterRow().addChild(fill, 1);
	meterRow().addChild(lotus, 3);
	lotus->play("Timeline1");
	gui17_Table.scoreAnimation = fill;
	gui17_Table.scoreUFO = lotus;
	gui17_Table.scorettf = topBar()->member("score");
}

void resetMeter()
{
	for (const Handle<Node>& star : {gui17_Table.star1, gui17_Table.star2, gui17_Table.star3})
		if (star)
			star->remove();
	moveMeter(0, 0);
}

void removeMeter()
{
	for (const Handle<Node>& part : {gui17_Table.scoreAnimation, gui17_Table.scoreUFO})
		if (part)
			part->remove();
}

void makeStars()
{
	constexpr int before_meter = 2;
	points_reached = 0;
	Handle<Node>* const places[] = {&gui17_Table.star1, &gui17_Table.star2, &gui17_Table.star3};
	for (std::size_t i = 0; i < 3; ++i)
	{
		const NodePtr star =
			getLayoutNode("Gui17_39", Point{left + parts_at_stars[i] * length_of_fill, height});
		star->name = "star";
		star->play("timeline2");
		if (auto* button = star->member<Button>("button"))
			button->tag = static_cast<int>(i) + 1;
		meterRow().addChild(star, before_meter);
		*places[i] = star;
	}
	showNumber(0);
	moveMeter(0, 0);
}

int pointsReached()
{
	return points_reached;
}

void showScore(int from, int to)
{
	points_reached = to;
	if (gui17_Table.scorettf)
		countUp(from, to, std::max((to - from + count_up_steps - 1) / count_up_steps, 1));
	for (std::size_t star = 0; star < 3; ++star)
		if (to >= thresholds()[star])
			light(star);
	moveMeter(to, fill_seconds);
}
