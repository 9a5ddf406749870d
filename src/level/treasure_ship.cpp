#include "level/treasure_ship.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board_view/booster_effects.h"
#include "board_view/finger.h"
#include "board_view/places.h"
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
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr std::int64_t small_gold = 10;

struct Anchorage
{
	Point at;
	float size = 1;
	bool on_the_right = false; // it comes and leaves over the nearer edge
};
constexpr Anchorage lower_corner[] = {
	{{44, 97}}, {{44, 92}, 0.8f}, {{27, 89}, 2.0f / 3},
	{{27, 80}, 2.0f / 3}, // its water covers the edge of the bar
};
constexpr Anchorage above_the_board{{291, 401}, 2.0f / 3, true}; // where a boss turns back, it just fits
constexpr Size half_ship{33, 29};                                // with the rim that takes touches, too
constexpr Size half_stove{17, 18};
constexpr float stove_below_row = 40;

constexpr int text_received = 1346;
constexpr int text_for_this_level = 1347;
constexpr int text_small_gold = 1348;
constexpr int text_large_gold = 1349;

Handle<Node> ship;

bool isLevelOpen()
{
	return gui17_Table.gameFightViewLayer1 && !PGameData.PassCondition && !PGameData.gameEnd;
}

// Over a cell, the ship would take the touches that are meant for it. The stoves of sky lanterns stand below
// the board, each under its column.
bool isFreeWater(const Anchorage& place, const Node& water)
{
	const float half_width = half_ship.width * place.size, half_height = half_ship.height * place.size;
	const Rect lowest_cell = touchArea(Cell{1, 1});
	if (place.at.y + half_height > gameViewPointConvertTo({lowest_cell.x, lowest_cell.y}, water).y)
		return false;
	return std::ranges::none_of(PGameData.combat->buffData.all(pTYPE_Element_UFO),
		[&](const LayerPtr& lantern)
		{
			const Point stove = cellPointOn(water, Cell{1, lantern->col}) - Point{0, stove_below_row};
			return std::abs(stove.x - place.at.x) < half_width + half_stove.width &&
				std::abs(stove.y - place.at.y) < half_height + half_stove.height;
		});
}

// The first that is free. On a tall window the boosters stand lower, and leave more water below the board.
Anchorage anchorage(const Node& water)
{
	for (Anchorage place : lower_corner)
	{
		place.at += memberOf(*gui17_Table.gameLayer, "boosters")->position;
		if (isFreeWater(place, water))
			return place;
	}
	return above_the_board;
}

void tellItem(int item)
{
	showTip(
		text(text_well_done) + text(text_received) + '"' + itemInfo(item)->Name + text(text_for_this_level),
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

// The offer lies on the battle screen, but goes with the ship: a move that was still
// falling may win the level.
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
	const Anchorage place = anchorage(*gui17_Table.gameFightViewLayer1);
	const NodePtr layout = getLayoutNode("Treasure_ship", place.at);
	layout->name = "ship"; // no popup: it waits for no answer
	layout->scale = {place.size, place.size};
	if (place.on_the_right) // its way is mirrored, the ship is not
		for (Node* node : {layout.get(), memberOf(*layout, "ship")})
			node->scale.x *= -1;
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
