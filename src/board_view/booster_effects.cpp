#include "board_view/booster_effects.h"

#include "board/game.h"
#include "board_view/layer_nodes.h"
#include "board_view/node_pool.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "core/chance.h"
#include "core/clock.h"
#include "engine/scene/actions.h"
#include "rules/shop/items.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"

#include <array>
#include <numbers>
#include <utility>

namespace
{
constexpr float hammer_comes = 0.36f;
constexpr float hammer_leaves = 0.6f;
constexpr float above_screen = 500;
constexpr int badge_z = 12;
constexpr float badge_waits = 0.2f;
constexpr float badge_flies = 0.4f;
constexpr float wand_flies = 0.4f;
constexpr float meteor_flies = 0.3f;
constexpr double magic_a_cell_later = 0.07;
constexpr double slot_later = 0.1;
constexpr Point counter_on_top_bar{270, 440};
constexpr Point meteors_start{284, 443}; // on the top bar
constexpr Point booster_bar{116, 73};    // on the effect layer

// The pictures of the boosters that were chosen before the level, while they lie over the board.
std::array<Handle<Node>, 3> chosen;

Point chosenPlace(int place)
{
	constexpr Point first{140, 315};
	constexpr float apart = 40;
	return first + Point{apart * static_cast<float>(place - 1), 0};
}

const Spray stars{.frames = {"Fx_star", "Fx_sparkle"},
	.count = 9,
	.seconds = 0.6f,
	.speed = 190,
	.gravity = -160,
	.end_scale = 0.2f};

Point onEffects(const Node& layer, Point on_top_bar)
{
	const Node* top = gui17_Table.UpLayer ? gui17_Table.UpLayer->child(1) : nullptr;
	return top ? top->convertTo(layer, on_top_bar) : on_top_bar;
}

// The look of the badge by what it brings: "Timeline1" moves, "Timeline2" the clock, "Timeline4" ten seconds.
// It ends by itself: over the popups it does not go with the attempt.
void flyBadge(Node* layer, int z, Point from, int look, Done arrived)
{
	const std::string timeline = "Timeline" + std::to_string(look);
	if (layer)
	{
		const NodePtr badge = getPreloadingResources("Gui17_41", from);
		layer->addChild(badge, z);
		badge->play(timeline);
		badge->run(sequence(wait(badge_waits),
			easeInOut(moveTo(badge_flies, onEffects(*layer, counter_on_top_bar))),
			call([badge = badge.get(), end = timeline + "over"] { removeNodeWhenActionEnd(*badge, end); })));
	}
	later(badge_waits + badge_flies, std::move(arrived));
}

int extraBadge()
{
	return PGameData.gameType == pGAMETYPE_STEP ? 1 : 2;
}

const subAction* newestClearing(Cell cell)
{
	if (!PGameData.combat || PGameData.combat->sets.empty())
		return nullptr;
	for (const auto& action : PGameData.combat->sets.back()->set)
		if (const auto* part = action->list.find(cell.key()))
			return part->get();
	return nullptr;
}

void sendBeam(Cell from, Cell to)
{
	constexpr int clockwise[3][3] = {
		{7, 6, 5}, {8, 1, 4}, {1, 2, 3}}; // from the upper left; lowest row first
	const int beam = clockwise[to.row - from.row + 1][to.col - from.col + 1];
	showEffectOver(lowerEffects(), "EffectS_26.1", from, "Timeline" + std::to_string(beam), beam);
}

void flyWand(Point from, Cell to, Done struck)
{
	if (Node* layer = upperEffects())
	{
		const NodePtr wand = getPreloadingResources("Gui17_44", from);
		layer->addChild(wand, 1);
		wand->play("Timeline2");
		wand->run(easeInOut(moveTo(wand_flies, cellPointOn(*layer, to))));
		later(wand_flies,
			[wand = Handle<Node>(wand), to]
			{
				spray(stars, cellPoint(to));
				if (wand)
					removeNodeWhenActionEnd(*wand, "Timeline2over");
			});
	}
	later(wand_flies, std::move(struck));
}

// Takes the booster's picture off, and tells where it lay.
Point leaveChosen(int place)
{
	const Handle<Node> picture = std::exchange(chosen[static_cast<std::size_t>(place - 1)], nullptr);
	if (!picture)
		return chosenPlace(place);
	const Point from = picture->position;
	picture->remove();
	return from;
}
}

void showChosenBooster(int item, int place, Done ready)
{
	double seconds = slot_later * (place - 1);
	if (Node* layer = upperEffects())
	{
		const NodePtr picture = getPreloadingResources("Gui24.3", chosenPlace(place));
		setPicture(*picture, "icon", "Item_" + std::to_string(item % 100));
		layer->addChild(picture);
		picture->play("UseItme");
		seconds += picture->timelineLength("UseItme");
		chosen[static_cast<std::size_t>(place - 1)] = picture;
	}
	later(seconds, std::move(ready));
}

void flyChosenBadge(int place, Done arrived)
{
	constexpr int moves = 1, ten_seconds = 4;
	flyBadge(upperEffects(), badge_z, leaveChosen(place),
		PGameData.gameType == pGAMETYPE_STEP ? moves : ten_seconds, std::move(arrived));
}

void flyChosenWand(int place, Cell to, Done struck)
{
	flyWand(leaveChosen(place), to, std::move(struck));
}

void flyWandOn(Cell from, Cell to, Done struck)
{
	const Node* layer = upperEffects();
	flyWand(layer ? cellPointOn(*layer, from) : cellPoint(from), to, std::move(struck));
}

void flyChosenToBar(int place, int item, Done stored)
{
	const Handle<Node> picture = std::exchange(chosen[static_cast<std::size_t>(place - 1)], nullptr);
	const Node* target = boosterInBar(item);
	const Node* layer = upperEffects();
	if (picture && target && layer)
		picture->run(sequence(easeInOut(moveTo(badge_flies, target->positionIn(*layer))), removeNode()));
	else if (picture)
		picture->remove();
	later(badge_flies, std::move(stored));
}

void pveCannotUseItem()
{
	showEffect(lowerEffects(), "EffectS_02", {160, 240}, "Default Timeline", 40);
}

void refreshEnergyAnimation(Handle<Node> cell, int old_charge, int new_charge)
{
	constexpr int full = 4;
	constexpr double a_charge_later = 1.2;
	constexpr double fills_for = 1;
	new_charge = std::min(new_charge, full);
	double delay = 0;
	for (int charge = std::max(old_charge, 0); charge < new_charge; ++charge, delay += a_charge_later)
	{
		const auto play = [cell](double when, std::string timeline)
		{
			later(when,
				[cell, timeline = std::move(timeline)]
				{
					if (cell)
						playIfKnown(*cell, timeline);
				});
		};
		const std::string leaving = "Timeline" + std::to_string(charge) + "over";
		const double left = delay + layoutSeconds("Gui17_51", leaving);
		play(delay, leaving);
		play(left, "Timeline" + std::to_string(charge + 1));
		if (new_charge == full)
		{
			play(left + frame_seconds, "Animation02");
			play(left + frame_seconds + fills_for, "Animation03");
		}
	}
}

void pveItemHammerEffect(Cell cell, Done struck)
{
	constexpr float slow_start = 5; // exponent of its way back: it lingers until what it strikes has burst
	const float strike = layoutSeconds("Gui17_45", "Timeline2");
	battlePlaySound(Sound::effect, "QV_ufo.mp3");
	if (Node* layer = upperEffects())
	{
		const Point target = cellPointOn(*layer, cell);
		const NodePtr hammer = getPreloadingResources("Gui17_45", Point{target.x, above_screen});
		layer->addChild(hammer, 20);
		hammer->play("Timeline1");
		hammer->run(sequence(easeOut(moveTo(hammer_comes, target)),
			call([hammer = hammer.get()] { hammer->play("Timeline2"); }), wait(strike),
			call([hammer = hammer.get()] { hammer->play("Timeline2over"); }),
			easeIn(moveTo(hammer_leaves, {target.x, above_screen}), slow_start), removeNode()));
	}
	later(hammer_comes + strike,
		[cell, struck = std::move(struck)]
		{
			struck();
			if (const subAction* part = newestClearing(cell))
				spray(stars, cellPoint(cell), {}, burstsAfter(*part));
		});
}

void itemRadomMagicEffect(Cell cell, Done struck)
{
	const Node* wand = boosterInBar(wand_item);
	const Node* layer = upperEffects();
	flyWand(wand && layer ? wand->positionIn(*layer) : booster_bar, cell, std::move(struck));
}

// A lotus of light opens over the cell and sends a beam to each neighbour in turn.
void playPowerMagicAnimation(const std::vector<Cell>& cells, std::function<void(Cell)> changed, Done done)
{
	const Cell middle = cells.front();
	const double opens = layoutSeconds("EffectS_26", "Timeline1");
	const double beam = layoutSeconds("EffectS_26.1", "Timeline1");
	const std::size_t beams = std::max<std::size_t>(cells.size() - 1, 1); // one even without a neighbour
	const double all_struck = opens + magic_a_cell_later * static_cast<double>(beams - 1) + beam;
	if (Node* layer = upperEffects())
	{
		const NodePtr lotus = getPreloadingResources("EffectS_26", cellPointOn(*layer, middle));
		layer->addChild(lotus, 20);
		lotus->play("Timeline1", [node = lotus.get()] { node->play("Timeline2"); });
		later(all_struck,
			[node = Handle<Node>(lotus)]
			{
				if (node)
					removeNodeWhenActionEnd(*node, "Timeline3");
			});
	}
	for (std::size_t i = 1; i <= beams; ++i)
	{
		const Cell to = i < cells.size() ? cells[i] : middle;
		const double delay = opens + magic_a_cell_later * static_cast<double>(i - 1);
		later(delay, [=] { sendBeam(middle, to); });
		if (to != middle)
			later(delay + beam, [=] { changed(to); });
	}
	later(all_struck, [=] { changed(middle); });
	later(all_struck + layoutSeconds("EffectS_26", "Timeline3"), std::move(done));
}

void addGameStepAnimation(Done arrived)
{
	addGameStepAnimation(booster_bar, std::move(arrived));
}

void addGameStepAnimation(Point from, Done arrived)
{
	flyBadge(upperEffects(), badge_z, from, extraBadge(), std::move(arrived));
}

void addGameStepAnimation(const Node& on_popup, Done arrived)
{
	Node* root = rootLayer();
	flyBadge(root, above_popups, on_popup.positionIn(*root), extraBadge(), std::move(arrived));
}

void playMeteor(Cell to, Done arrived)
{
	if (Node* layer = upperEffects())
	{
		const Point from = onEffects(*layer, meteors_start);
		const Point target = cellPointOn(*layer, to);
		constexpr float art_points_to = 217; // degrees, counter-clockwise from the right
		const float heading =
			std::atan2(target.y - from.y, target.x - from.x) * 180 / std::numbers::pi_v<float>;
		const NodePtr meteor = getPreloadingResources("EffectS_21", from);
		meteor->rotation = art_points_to - heading;
		meteor->play("Timeline1");
		layer->addChild(meteor, 11);
		meteor->run(sequence(easeIn(moveTo(meteor_flies, target)), removeNode()));
	}
	later(meteor_flies,
		[to, arrived = std::move(arrived)]
		{
			spray(stars, cellPoint(to));
			showEffectOver(upperEffects(), "Element07.2", to, "Default Timeline", 9);
			arrived();
		});
}
