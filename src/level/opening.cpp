#include "level/opening.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board/level.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/road_monsters.h"
#include "board_view/booster_effects.h"
#include "board_view/mascot.h"
#include "board_view/pieces.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "level/belongings.h"
#include "level/booster_bar.h"
#include "level/counters.h"
#include "level/goal_bar.h"
#include "level/goal_panel.h"
#include "level/level_clock.h"
#include "level/pause_menu.h"
#include "level/score_meter.h"
#include "phone/analytics.h"
#include "rules/define.h"
#include "rules/shop/items.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/formats.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <string>

namespace
{
constexpr double next_goal_after = 0.3;
constexpr float goal_flight = 0.6f;
constexpr double after_panel = 0.3;
constexpr float icon_square = 44;
constexpr float icon_in_bar = 27;
constexpr float middle_of_ground = -3;

constexpr double chosen_boosters_take = 2.6;
constexpr double next_booster_after = 0.1;
constexpr int offers_that_fly = 2; // the third one is an egg, which the board hides itself

// --- The panel with the goals.

Node* slotOf(Node& panel, std::size_t goal)
{
	Node* group = panel.member("goals_" + std::to_string(PGameData.pCRecords.size()));
	return group ? group->child(static_cast<int>(goal) + 1) : nullptr;
}

void fillPanel(Node& panel)
{
	show(panel, "collect", !isScoreLevel());
	show(panel, "score", isScoreLevel());
	if (isScoreLevel())
	{
		setText(panel, "target", getCommaNumberString(PGameData.pCRecords.front().value));
		return;
	}
	showLevelIcon(panel, *PGameData.combat->mapCondition);
	for (std::size_t goal = 0; goal < PGameData.pCRecords.size(); ++goal)
	{
		Node* slot = slotOf(panel, goal);
		if (!slot)
			continue;
		slot->parent()->visible = true;
		showIcon(*slot, "icon", PGameData.pCRecords[goal].icon, icon_square);
		setNumber(*slot, "count", PGameData.pCRecords[goal].num);
		const bool as_many_as_one_can_get = PGameData.pCRecords[goal].num <= 0;
		if (as_many_as_one_can_get)
		{
			show(*slot, "count", false);
			slot->member("icon")->position.y = middle_of_ground;
		}
	}
}

void goalArrives(std::size_t goal)
{
	const GoalRecord& record = PGameData.pCRecords[goal];
	showGoalCount(record);
	if (record.node)
		record.node->play("shake");
}

void flyGoal(Node& panel, std::size_t goal)
{
	Node* slot = slotOf(panel, goal);
	const GoalRecord& record = PGameData.pCRecords[goal];
	if (!slot || !record.node)
		return goalArrives(goal);
	Node& layer = *gui17_Table.gameFightViewLayer1;
	const auto flyer = std::make_shared<Sprite>(record.icon);
	const Node& icon = *slot->member("icon");
	flyer->position = icon.positionIn(layer);
	flyer->scale = icon.scale;
	slot->visible = false;
	layer.addChild(flyer, 1);
	const Point beside_middle =
		record.node->member("icon")->positionIn(layer) - record.node->positionIn(layer);
	const Point place = beside_middle +
		topBar()->convertTo(layer, {static_cast<float>(record.pointX), static_cast<float>(record.pointY)});
	const Point way = place - flyer->position;
	const float end_scale = flyer->scale.x * icon_in_bar / icon_square;
	flyer->run(sequence(
		together(easeInOut(curveTo(goal_flight, flyer->position + Point{way.y * 0.3f, way.y * 0.3f}, place)),
			easeInOut(scaleTo(goal_flight, end_scale))),
		removeNode()));
	after(goal_flight, attemptLifetime(), [goal] { goalArrives(goal); });
}

// --- Boosters that were bought before the level.

void keepForLevel(int item)
{
	addTempItem(item, 1);
	reSetViewItemCount(item - 100);
	playItemAnimate(item - 100, BoosterLook::Normal);
}

int flyChosenBoosters()
{
	int count = 0;
	for (int place = 1; place <= offers_that_fly; ++place)
	{
		if (!isOfferChosen(place) || PGameData.wayPoint >= MIN_ACTID)
			continue;
		const int item = MapModle_Items(PGameData.gameType)[static_cast<std::size_t>(place - 1)].itemID;
		after(count++ * next_booster_after, attemptLifetime(),
			[place, item]
			{
				showChosenBooster(item, place,
					[place, item]
					{
						if (item % 100 == pItemTypeFresh)
							return flyChosenToBar(place, reshuffle_item, [item] { keepForLevel(item); });
						useChosenBooster(*PGameData.combat, item, place);
					});
			});
	}
	return count;
}

void startAfterScroll()
{
	if (PGameData.combat->mapCondition->isCloudLevel())
		cloundsElementMoveUp(*PGameData.combat, PgameStart);
	else
		PgameStart();
}

void beginPlay()
{
	playPlayerActionType(TypePlayerStartAction);
	if (Node* panel = gui17_Table.gui17_31Node.get())
		panel->remove();
	const bool any_booster = flyChosenBoosters() > 0;
	after(any_booster ? chosen_boosters_take : 0, attemptLifetime(),
		[] { playElementUFOShowAnimate(*PGameData.combat, startAfterScroll); });
}

void closePanel()
{
	if (Node* panel = gui17_Table.gui17_31Node.get())
		panel->play("Timeline2");
	after(after_panel, attemptLifetime(), beginPlay);
}

void reportChosenBoosters()
{
	Value::Record chosen;
	for (int place = 1; place <= 3; ++place)
		if (isOfferChosen(place) || (place == 3 && eggsChosen() > 0))
			chosen["item" + std::to_string(place)] = "1";
	if (!chosen.empty())
		AnalyticsOnEvent("useItemBeforeStage", chosen);
}

void elemetFly()
{
	gui17_Table.isOnTouch = true;
	reportChosenBoosters();
	if (isScoreLevel())
		return closePanel();
	const std::size_t goals = PGameData.pCRecords.size();
	for (std::size_t goal = 0; goal < goals; ++goal)
		after(static_cast<double>(goal) * next_goal_after, attemptLifetime(),
			[goal]
			{
				if (Node* panel = gui17_Table.gui17_31Node.get())
					flyGoal(*panel, goal);
			});
	after(static_cast<double>(goals - 1) * next_goal_after + goal_flight, attemptLifetime(), closePanel);
}

void showGoalPanel()
{
	const NodePtr panel = getLayoutNode("Gui17_31", Point{0, 0});
	panel->name = "goal panel";
	fillPanel(*panel);
	TouchHandler anywhere; // also on the bars, where the board hears nothing
	anywhere.priority = popup_priority;
	anywhere.swallow = false;
	anywhere.began = [](const Touch&)
	{
		cutOpeningShort();
		return false;
	};
	panel->setTouch(std::move(anywhere));
	gui17_Table.gui17_31Node = panel;
	gui17_Table.gameFightViewLayer1->addChild(panel);
	panel->play("Timeline1");
	after(panel->timelineLength("Timeline1"), attemptLifetime(), cutOpeningShort);
}

void PgameOnEnter()
{
	makeCounters();
	makeStars();
	dropGoalBar();
	if (!PGameData.combat->mapCondition->isCloudLevel())
		revealPieces();
	walkRoadMonstersIn(*PGameData.combat);
	showGoalPanel();
}
}

void boardEnters()
{
	armPauseKey();
	listenToPurchases();
	after(0, attemptLifetime(), PgameOnEnter);
}

void cutOpeningShort()
{
	if (gui17_Table.gui17_31Node && !gui17_Table.isOnTouch)
		elemetFly();
}
