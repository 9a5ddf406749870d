#include "level/extra_moves.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board/view.h"
#include "board_view/booster_effects.h"
#include "board_view/mascot.h"
#include "core/chance.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "level/battle_screen.h"
#include "level/belongings.h"
#include "level/booster_bar.h"
#include "rules/define.h"
#include "rules/events/activities.h"
#include "rules/shop/items.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_limit_reached = 112;
constexpr int text_no_more_videos = 1382;
constexpr int text_play_on = 2114;
constexpr int text_last_time = 2119;
constexpr double new_price_rests = 0.5; // s

Popup offer;

bool isMovesLevel()
{
	return PGameData.gameType == pGAMETYPE_STEP;
}

int extraItem()
{
	return isMovesLevel() ? more_moves_item : more_time_item;
}

// Of this attempt. Those taken from the booster bar count, too.
int timesLeft()
{
	return itemUseLimit(extraItem()) - PGameData.items[extraItem()].UseNumber;
}

// The publisher's edition spares beginners. It is sure to offer the pack only after two failures here.
bool isSuperGiftDue()
{
	constexpr int first_level_with_pack = 1011;
	constexpr int failures_that_bring_it = 2;
	constexpr int else_one_in = 3;
	const int level = PGameData.wayPoint;
	if (level == weekday_level || hasSuperGift())
		return false;
	if (GetChannel() != Channel_Tovin)
		return true;
	return level >= first_level_with_pack &&
		(settingNumber(setting_key::failuresAt(level)) >= failures_that_bring_it ||
			randomUpTo(else_one_in) == 1);
}

// The weekly levels are over when their own rule says so; any other one is lost.
void endWithoutExtra()
{
	if (PGameData.wayPoint == weekday_level || PGameData.wayPoint == weekend_level)
		pveCheckPassCondition();
	else
		PgameEnd(false);
}

// While the panel falls in or leaves, it takes no answer. After an early one, the super pack's offer would
// open over a level that goes on.
bool isPanelMoving()
{
	return offer && !offer->timelinePlaying().empty();
}

// Points that were still on their way may have reached the goal in the meantime.
bool isAnswerable()
{
	return offer && !isPanelMoving() && !PGameData.PassCondition && !PGameData.gameEnd;
}

// Above the panel, once that has told what happened.
void offerSuperGift()
{
	if (isAnswerable() && isSuperGiftDue())
		gui04_2Init();
}

void spendExtra()
{
	offer.enable("buttons", false);
	sendUsePropRequest(extraItem(), 1);
	showExtraMovesCell(false);
	addGameStepAnimation(*offer.member(isMovesLevel() ? "moves/badge" : "time/badge"),
		[]
		{
			addMovesOrTime(*PGameData.combat);
			recordItemUseNum(extraItem());
			reSetViewItemCount(extraItem());
			PGameData.faliTip = false;
			offer.close();
		});
}

void takeExtra()
{
	if (!isAnswerable())
		return;
	if (timesLeft() <= 0)
		return showTip(text_limit_reached);
	const bool owned = getItemCount(extraItem()) > 0;
	const bool names_price = offer.member("price")->visible;
	if (!owned && !names_price) // it was lent for a day, and that has ended meanwhile
	{
		fillExtraMovesOffer();
		return holdScreensFor(new_price_rests); // a quick second press doesn't buy either
	}
	if (owned || buyItemInGame(extraItem()))
		return spendExtra();
	offerGold();
}

void watchVideo()
{
	if (!isAnswerable())
		return;
	if (timesLeft() <= 0)
		return showTip(text_no_more_videos);
	playVideoAdStart(
		[panel = offer]
		{
			if (!panel || !isAnswerable())
				return;
			giveItemForVideo(extraItem());
			spendExtra();
		});
}

void giveUp()
{
	if (!isAnswerable())
		return;
	offer.enable("buttons", false);
	const char* closing = isMovesLevel() ? "Bushuover2" : "Timeover2";
	offer->play(closing);
	after(offer->timelineLength(closing), attemptLifetime(),
		[]
		{
			closeExtraMovesOffer();
			if (!PGameData.PassCondition)
				endWithoutExtra();
		});
}
}

void fillExtraMovesOffer()
{
	if (!offer)
		return;
	const int owned = getItemCount(extraItem());
	offer.setText("question", text(timesLeft() == 1 ? text_last_time : text_play_on));
	offer.show("moves", isMovesLevel());
	offer.show("time", !isMovesLevel());
	const bool festive = isMovesLevel() && isFestivalStage(PGameData.wayPoint);
	offer.show("everyday", !festive);
	offer.show("festival", festive);
	offer.show("owned", owned > 0);
	offer.show("price", owned == 0);
	offer.setNumber("count", owned);
	offer.setNumber("gold", inLevelPrice(extraItem()));
}

void showPVEGameEndViewUsedOut()
{
	if (PGameData.PassCondition || PGameData.gameEnd)
		return;
	closePopupsOverBoard();
	const bool nobody_to_ask = !gui17_Table.gameFightViewLayer1;
	if (timesLeft() <= 0 || nobody_to_ask || PGameData.trial_card)
		return endWithoutExtra();
	playPlayerActionType(TypePlayerActionFail);
	if (gui17_Table.moduleLayer)
		gui17_Table.moduleLayer->remove();

	offer.open(
		"Gui17_12", {.parent = gui17_Table.gameFightViewLayer1.get(), .opening = "", .backKey = false});
	if (!offer)
		return;
	fillExtraMovesOffer();
	offer->play(isMovesLevel() ? "Bushuover1" : "Timeover1", offerSuperGift);
}

void closeExtraMovesOffer()
{
	offer.remove();
}

void loadExtraMovesOffer()
{
	// While the panel moves no answer counts, and all three are as pale as a purchase that rests.
	const auto rests = [](int) { return isPanelMoving(); };
	declarePurchase("XCmenuhomepageSelector17_15", giveUp, rests);
	declarePurchase("XCmenuhomepageSelector17_16", takeExtra,
		[](int) { return isPanelMoving() || getItemCount(extraItem()) == 0; });
	declarePurchase("XCMenu10_05", watchVideo, rests);
}
