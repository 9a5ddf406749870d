#include "level/energy_cell.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/swap.h"
#include "board_view/booster_effects.h"
#include "board_view/finger.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/items.h"
#include "rules/shop/purchases.h"
#include "runtime/names.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

#include <algorithm>
#include <string>

namespace
{
constexpr const char* layout = "Gui17_51";
constexpr int counts_twice = ENERGY_ITEM;

constexpr Point over_board{160, 280};
constexpr float flies_for = 0.5f;
constexpr double board_clears_after = 2.5;
constexpr double hint_stays = 2;

Handle<Node> cell;

int charge()
{
	const CooldownRecord* week = g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
	return week ? static_cast<int>(week->Flag1) : 0;
}

void showHint(bool shown)
{
	if (Node* hint = cell ? cell->member("hint") : nullptr)
		hint->visible = shown;
}

void clearBoard()
{
	if (!PGameData.combat)
		return;
	clearScreen5T5(*PGameData.combat);
	g_client.player->mPackageMgr.useItemEnergy();
}

void fire()
{
	PGameData.playAnimating = true; // nobody moves until the board has settled
	dropChosenPiece();
	cell->play("Timeline0");
	showHint(false);
	Node& layer = *gui17_Table.MidLayer;
	const NodePtr charge_in_flight = getPreloadingResources(layout, cell->positionIn(layer));
	layer.addChild(charge_in_flight);
	charge_in_flight->play("BoomStandby");
	charge_in_flight->run(sequence(together(easeInOut(moveTo(flies_for, over_board)), scaleTo(flies_for, 1)),
		call([node = charge_in_flight.get()] { node->play("Boom"); }),
		wait(charge_in_flight->timelineLength("Boom")), removeNode()));
	after(flies_for + board_clears_after, attemptLifetime(), clearBoard);
}

void tap()
{
	if (!cell || !PVECheckCanTouch() || isBoosterOrSwapUnderWay(*PGameData.combat))
		return;
	if (charge() >= full_charge)
		return fire();
	showHint(true);
	after(hint_stays, cell->lifetime(), [] { showHint(false); });
}
}

void loadEnergyCell()
{
	declareVar("XCMemuDczd01_1", tap);
}

void addEnergyCell(Node& bar, Point place)
{
	const NodePtr node = getPreloadingResources(layout, place);
	node->name = "energy";
	bar.addChild(node);
	cell = node;
	showHint(false);
	const int filled = static_cast<int>(std::min<std::int64_t>(charge(), full_charge));
	node->play(filled == full_charge ? "Animation03" : "Timeline" + std::to_string(filled));
}

void listenToBoostersUsed()
{
	usePropCallback.set(battleVisit(),
		[](std::int64_t item, std::int64_t count)
		{
			const int now = charge();
			const int gained = static_cast<int>(item == counts_twice ? 2 * count : count);
			refreshEnergyAnimation(cell, now - gained, now);
		});
}
