#include "level/revive.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/turn_end.h"
#include "board_view/mascot.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rules/shop/booster_prices.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"

namespace
{
Popup offer;

void giveUp()
{
	if (!offer)
		return;
	offer.close();
	PgameEnd(true);
}

void payForRevive()
{
	if (offer && !(g_client.player && g_client.player->mBasicInfo.buyReliveTimes()))
		offerGold();
}
}

void showReliveTip(std::function<void()> revived)
{
	const bool nobody_to_ask = !gui17_Table.gameLayer;
	if (nobody_to_ask)
		return PgameEnd(true);
	playPlayerActionType(TypePlayerActionFail);
	if (areMovesUsed(*PGameData.combat)) // a new heart would buy no play
		return PgameEnd(true);
	offer.open("Gui32.1", {.backKey = false});
	offer.setNumber("price/amount", revive_price);
	buyReliveTimesCallback.set(offer.lifetime(),
		[revived = std::move(revived)]
		{
			offer.close();
			playPlayerActionType(TypePlayerStartAction);
			revived();
		});
}

void loadReviveOffer()
{
	declarePurchase("XCmenu3201_01", giveUp); // ends the run
	declarePurchase("XCmenu3201_02", payForRevive);
}
