#include "level/treasure_ship.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board_view/booster_effects.h"
#include "core/clock.h"
#include "engine/settings.h"
#include "level/booster_bar.h"
#include "level/extra_moves.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/events/videos.h"
#include "rules/shop/items.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/reports.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr std::int64_t small_gold = 10;

constexpr Point below_the_board{150, 86};
constexpr Point above_the_board{70, 411};
constexpr float clear_of_a_row = 40; // from its middle to the ship's

constexpr int text_received = 1346;
constexpr int text_one_piece = 1347;
constexpr int text_small_gold = 1348;
constexpr int text_large_gold = 1349;

Handle<Node> ship;

bool isLevelOpen()
{
	return gui17_Table.gameFightViewLayer1 && !PGameData.PassCondition && !PGameData.gameEnd;
}

// On the side that the board leaves free: over a cell, the ship would take the touches that are meant for it.
Point anchorage(const Node& water)
{
	const std::optional<Point> lowest_row = cellOnScreen(1, 1);
	const bool has_room =
		!lowest_row || lowest_row->y - water.toScreen()(below_the_board).y >= clear_of_a_row;
	return has_room ? below_the_board : above_the_board;
}

void tellItem(int item)
{
	showTip(text(text_well_done) + text(text_received) + '"' + itemInfo(item)->Name + text(text_one_piece),
		TipColor::grey);
}

// They are no booster of the player's, so they don't count towards the level's limit.
void addMovesAtOnce()
{
	sendUsePropRequest(more_moves_item, 1);
	addMovesOrTime(*PGameData.combat); // before the badge flies: a last move made meanwhile must find them
	addGameStepAnimation(middle_of_screen, [] { tellItem(more_moves_item); });
}

bool isOfUse(std::int64_t item)
{
	return item == more_moves_item || canStillUse(static_cast<int>(item));
}

void receiveItem(int item)
{
	if (item == more_moves_item && isLevelOpen() && !PGameData.faliTip)
		return addMovesAtOnce();
	reSetViewItemCount(item);
	playItemAnimate(item, BoosterLook::Normal);
	fillExtraMovesOffer();
	tellItem(item);
}

// The offer lies on the battle screen, but goes with the
// ship: a move that was still falling may win the level.
void hailShip()
{
	if (isLevelOpen())
		showVideoAdTip(ship.get());
}
}

bool canOfferAdsInGame()
{
	return TARGET_PLATFORM_ID == PLATFORM_ANDROID && g_client.player && gui17_Table.gameFightViewLayer1 &&
		!ship && cVideoAdIsAdPlayable() == 0 &&
		mayShipCome(g_client.player->mCooldownMgr.units, wallSeconds());
}

void showAdsShipInGame()
{
	GetBasicInfo().sendAdsInGame();
	const NodePtr layout = getLayoutNode("Treasure_ship", anchorage(*gui17_Table.gameFightViewLayer1));
	layout->name = "ship"; // no popup: it waits for no answer
	gui17_Table.gameFightViewLayer1->addChild(layout);
	layout->play("Open");
	ship = layout;
}

void unloadAdsShip()
{
	if (!g_client.player)
		return;
	const ShipPrize prize = GetBasicInfo().sendAdsInGameReward(
		settingNumber(setting_key::failuresAt(PGameData.wayPoint)), isOfUse);
	if (prize.item != 0)
		receiveItem(static_cast<int>(prize.item));
	else if (prize.gold > 0)
		showTip(prize.gold == small_gold ? text_small_gold : text_large_gold);
	if (const Handle<Node> leaving = std::exchange(ship, nullptr))
	{
		leaving->touchable = false;
		removeNodeWhenActionEnd(*leaving, "Leave");
	}
}

void loadTreasureShip()
{
	ship = nullptr;
	declareVar("XCMenu10_07", hailShip);
}
