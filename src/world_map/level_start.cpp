#include "world_map/level_start.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/levels/lessons.h"
#include "rules/shop/gifts.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/sounds.h"
#include "runtime/ui/tips.h"
#include "world_map/level_panel.h"
#include "world_map/map_screen.h"
#include "world_map/offers.h"
#include "world_map/top_bar.h"

#include <algorithm>
#include <string>
#include <utility>

namespace
{
constexpr Point start_button{160, 112};

// --- Another try begins while one is under way: that one is given up.

bool hasMovesLeft()
{
	return !PGameData.gateStep || PGameData.combat->step != *PGameData.gateStep;
}

void reportWhatWasMissing()
{
	const bool for_score = PGameData.gameSubType == PVEPlayModelScore;
	Value::Record missing;
	if (for_score)
		missing["score"] = std::to_string(PGameData.pCRecords.front().value - PGameData.PVEScore);
	else
		for (std::size_t goal = 0; goal < PGameData.pCRecords.size(); ++goal)
		{
			const GoalRecord& record = PGameData.pCRecords[goal];
			missing["target" + std::to_string(goal + 1)] =
				std::to_string(std::max(record.num - record.Index, 0));
		}
	AnalyticsOnEvent("FailStage" + std::to_string(PGameData.wayPoint), missing);
}

// Once, however often the start is refused. An attempt that has ended is booked already.
void giveUpAttempt()
{
	if (!PGameData.combat || PGameData.pCRecords.empty() || std::exchange(PGameData.givenUp, true))
		return;
	const bool could_go_on =
		PGameData.gameSubType == PVEPlayModelScore ? PGameData.lastTime > 0 : hasMovesLeft();
	if (could_go_on && !PGameData.gameEnd)
	{
		g_client.player->mMapMgr.uploadQuit(PGameData.wayPoint);
		analyticsLevelFailed(PGameData.wayPoint, "quit");
	}
	if (!PGameData.won && PGameData.wayPoint > last_lesson_level)
		reportWhatWasMissing();
}

// --- What is missing for a start.

// None when the level was to start from a sign on the bank.
Button* startButton()
{
	const Popup& panel = gui27_Table.moduleLayer;
	return panel ? panel->member<Button>("start") : nullptr;
}

void sayWhatIsMissing(StartRefusal refusal)
{
	switch (refusal)
	{
	case StartRefusal::none:
	case StartRefusal::no_such_level:
		return;
	case StartRefusal::not_reached:
		return showTip(275);
	case StartRefusal::gold:
		return offerGold();
	case StartRefusal::money:
		return offerCoins();
	case StartRefusal::stamina:
		return offerEnergy();
	}
}

// --- The start itself.

void openBattle()
{
	startLevelFrom(gui27_Table.moduleLayer, gui27_Table.wayPoint);
}

// The energy is spent before the player's eyes.
void gotostageModeFight()
{
	Node* layer = gui27_Table.moduleLayer.layer();
	if (!layer)
		return openBattle();
	const NodePtr effect = getLayoutNode("Gui24.2", start_button);
	show(*effect, "price", !areLevelsFree());
	layer->addChild(effect);
	battlePlaySound(Sound::effect, "QV_consume.mp3");
	effect->play("Choose2");
	// It is paid for: the level begins also when an arriving boat takes the panel away.
	after(effect->timelineLength("Choose2"), gui27_Table.gameLayer ? mapVisit() : layer->lifetime(),
		openBattle);
}

// After a refusal the panel stays as it is, the back key too.
void setButtons(Button* start, bool enabled)
{
	if (!enabled)
		Gui27KeyCodeBack.clear();
	if (start)
		start->setEnabled(enabled);
	gui27_Table.moduleLayer.enable("menu", enabled);
	gui27_Table.moduleLayer.enable("boosters", enabled);
}

void pressStart(int, Button* button)
{
	if (!gui27_Table.canTouch || !g_client.player)
		return;
	noteThatPlayerActs();
	closeFailureHint();
	if (!gui27_Table.gameLayer)
		giveUpAttempt();
	const bool started = bookLevelStart({.level = gui27_Table.wayPoint,
		.chosen = {isOfferChosen(1), isOfferChosen(2)},
		.eggs = gui27_Table.eggCount});
	setButtons(button, !started);
	RookieGuider2("force10093");
}
}

void offerEnergy()
{
	win27_25_init(startButton() != nullptr);
	if (gui27_Table.currentUnit <= last_level_without_offers)
		return;
	if (weekdayOf(wallSeconds()) == SUNDAY)
		gui04_6Init();
	if (!g_client.player->mPackageMgr.isGiftBought(GIFT_VIP))
		gui04_1Init();
}

void startLevelOfPanel()
{
	if (Button* start = startButton())
		pressStart(start->tag, start);
}

bool bookLevelStart(const LevelStart& start)
{
	const StartRefusal refusal = g_client.player->mMapMgr.PVEReadyGo(start);
	if (refusal != StartRefusal::none)
	{
		sayWhatIsMissing(refusal);
		return false;
	}
	if (!start.offers)
		forgetChosenBoosters();
	showPVEBasicInfor();
	gotostageModeFight();
	return true;
}

void loadLevelStart()
{
	declarePurchase("XCmenuhomepageSelector27_05", pressStart, [](int) { return hasBoostersToPayFor(); });
}
