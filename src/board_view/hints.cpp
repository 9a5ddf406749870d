#include "board_view/hints.h"

#include "board/moves.h"
#include "board/obstacles/turbo.h"
#include "board/view.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "core/clock.h"
#include "runtime/screens/level.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <limits>

namespace
{
constexpr double markers_stay = 1.8;
constexpr double next_hint_after = 3.2;
constexpr int marker_z = -2;
constexpr int colours_that_look = 6;

bool isPlaying()
{
	return PGameData.combat && PGameData.gameState == PGameStateTypeGamePlaying;
}

bool isQuiet()
{
	return isPlaying() && !PGameData.playAnimating && !PGameData.matrixReseting;
}

void removeMarkers()
{
	for (const Handle<Node>& marker : std::exchange(PGameData.eliminateTipSet, {}))
		if (marker)
			marker->remove();
}

void restAll()
{
	for (const Cell cell : std::exchange(PGameData.responseTipSet, {}))
		if (PGameData.combat)
			playNodeInfoResetAction(PGameData.combat->cells[cell]);
}

void mark(Cell cell)
{
	Node* board = boardLayer();
	if (!board)
		return;
	const NodePtr marker = getPreloadingResources("Gui01.13", cellPoint(cell) - Point{0, 8});
	marker->play("Timeline1");
	board->addChild(marker, marker_z);
	PGameData.eliminateTipSet.emplace_back(marker);
}

void showMove(const HintGroup& move)
{
	battlePlaySound(Sound::effect, "QV_hint.mp3");
	for (const Cell cell : move.cells)
		if (Node* piece = PGameData.combat->cells[cell].node.get())
		{
			PGameData.responseTipSet.push_back(cell);
			playIfKnown(*piece, "Animation2");
			mark(cell);
		}
}

// --- The way of a turbo, for levels that are about it.

// The shape of the way at a point: 1 to 4 straight on, 5 to 12 a bend; 0 when it does not come from beside.
int checkDirection(Cell point, Cell previous, Cell next)
{
	const Direction enters = getDirection(previous.row, previous.col, point.row, point.col);
	const Direction leaves = getDirection(point.row, point.col, next.row, next.col);
	constexpr int shapes[5][5] = {
		{}, {0, 4, 0, 10, 8}, // up, then up, down, left, right
		{0, 0, 2, 6, 12},     // down
		{0, 7, 9, 3, 0},      // left
		{0, 11, 5, 0, 1},     // right
	};
	return shapes[enters][leaves];
}

void showTurboWay(const MovePath& way)
{
	constexpr double a_point_later = 2.0 / 15;
	constexpr double ends_stay = 2;
	constexpr Point over_cell{0, 20};
	const auto cellOf = [&way](int index)
	{
		const MovePath::Step& step = way.getRolColAt(index);
		return Cell{step.row, step.col};
	};
	Node* layer = lowerEffects();
	const auto markEnd = [&](Cell cell, const char* comes, const char* goes)
	{
		const NodePtr marker = getPreloadingResources("Help10", cellPointOn(*layer, cell) + over_cell);
		marker->play(comes);
		layer->addChild(marker, 2);
		later(marker->timelineLength(comes) + ends_stay,
			[marker = Handle<Node>(marker), goes]
			{
				if (marker)
					removeNodeWhenActionEnd(*marker, goes);
			});
	};
	markEnd(cellOf(1), "Timeline1", "Timeline4");
	markEnd(cellOf(way.count), "Timeline2", "Timeline5");
	for (int i = 2; i < way.count; ++i)
		if (const int shape = checkDirection(cellOf(i), cellOf(i - 1), cellOf(i + 1)))
			later((i - 2) * a_point_later,
				[cell = cellOf(i), shape]
				{
					showEffectOver(
						lowerEffects(), "Element26.3", cell, "Timeline" + std::to_string(shape), 1);
				});
}

void showTurboBETips()
{
	if (!lowerEffects())
		return;
	for (const LayerPtr& turbo : PGameData.combat->buffData.all(pTYPE_Element_Turbo))
		if (const MovePath& way = turbo->info.of<Turbo>().light;
			way.count > 1 && way.currentIndex >= 1 && way.currentIndex < way.count)
			showTurboWay(way);
}

// Some animals of one kind look around, never the same kind twice in a row.
void pveElementStandByAnimation()
{
	int colour = PGameData.breforeStandbyIndex;
	while (colour == PGameData.breforeStandbyIndex)
		colour = 1 + static_cast<int>(randomForLooks(0, colours_that_look - 0.001f));
	PGameData.breforeStandbyIndex = colour;
	for (const Cell place : all_cells)
	{
		const nodeInfo& cell = PGameData.combat->cells[place];
		const bool joins = randomForLooks(0, 5) < 3;
		if (!joins || cell.iconIndex != colour || cell.tempItem)
			continue;
		gesture(cell, "Animation1");
		PGameData.responseTipSet.push_back(place);
	}
}

// Lies on the board layer, and lets an animal blink now and then. Only for the eye: no rule waits for it.
class Blinking : public Node
{
public:
	Blinking() { everyFrame(true); }

	void advance(double seconds) override
	{
		constexpr float soonest = 0.12f, latest = 0.9f;
		wait_ -= std::min(seconds, 1.0);
		if (wait_ > 0 || !PGameData.combat)
			return;
		wait_ = randomForLooks(soonest, latest);
		const Cell place = all_cells[static_cast<std::size_t>(randomForLooks(0, 63.99f))];
		const nodeInfo& cell = PGameData.combat->cells[place];
		if (Node* piece = cell.node.get(); piece && cell.isIdle() && piece->timelinePlaying().empty())
			playIfKnown(*piece, "Blink");
	}

private:
	double wait_ = 1;
};
}

void openTopBarStandby()
{
	PGameData.canTopBarStandByAnimation = true;
	PGameData.topBarStandByTime = gameTime();
}

void cancelTopBarStandby()
{
	PGameData.canTopBarStandByAnimation = false;
	for (const GoalRecord& goal : PGameData.pCRecords)
		if (Node* counter = goal.node.get())
			playIfKnown(*counter, "show");
}

bool pveCanPlayTopBarStandby()
{
	return isPlaying() && PGameData.canTopBarStandByAnimation;
}

void openTipStandby()
{
	PGameData.canPlayTipAnimation = true;
	PGameData.standByTipTime = gameTime();
}

void canceTipStandby()
{
	PGameData.canPlayTipAnimation = false;
	removeMarkers();
	restAll();
}

bool pveCanPlayTipStandby()
{
	return isQuiet() && PGameData.canPlayTipAnimation;
}

void pveTopBarStandByAnimation()
{
	if (!pveCanPlayTopBarStandby())
		return;
	double delay = 0;
	for (const GoalRecord& goal : PGameData.pCRecords)
		if (const Node* counter = goal.node.get())
		{
			later(delay,
				[node = goal.node]
				{
					if (node && isQuiet())
						playIfKnown(*node, "Timeline1");
				});
			delay += counter->timelineLength("Timeline1");
		}
	later(delay,
		[]
		{
			if (isQuiet())
				openTopBarStandby();
		});
}

void PVEshowTipAnimation()
{
	if (!pveCanPlayTipStandby() || checkIsRookieStep())
		return;
	if (PGameData.isTurboStage)
		showTurboBETips();
	removeMarkers();
	PGameData.responseTipSet.clear();
	Queue<HintGroup>& moves = PGameData.combat->InteliGroup;
	if (std::optional<HintGroup> move = moves.popQueue())
	{
		showMove(*move);
		moves.pushQueue(std::move(*move)); // the next hint shows another one
	}
	later(markers_stay,
		[]
		{
			removeMarkers();
			if (!isQuiet())
				return;
			restAll();
			pveElementStandByAnimation();
		});
	later(next_hint_after,
		[]
		{
			if (isQuiet())
				openTipStandby();
		});
}

void letAnimalsBlink()
{
	if (Node* board = boardLayer())
		board->addChild(std::make_shared<Blinking>());
}
