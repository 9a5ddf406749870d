#include "level/level_clock.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/turn_end.h"
#include "board/view.h"
#include "board_view/hints.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "level/booster_bar.h"
#include "level/counters.h"
#include "level/opening.h"
#include "runtime/screens/level.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr double tick = 0.1;
constexpr double first_tick_of_moves_level = 3;
constexpr double goals_wink_after = 2;
constexpr double hint_after = 3;
constexpr int last_seconds = 15;

int secondsLeft()
{
	return static_cast<int>(std::floor(PGameData.gateTime - (gameTime() - PGameData.beganTime)));
}

void countDown()
{
	const int left = secondsLeft();
	setPVElastGameTime(std::max(left, 0), true);
	PGameData.lastTime = left;
	if (left <= last_seconds && !PGameData.lastTimeTips)
	{
		PGameData.lastTimeTips = true;
	}
	else if (left <= 0)
	{
		PGameData.EndingComing = true;
		closePopupsOverBoard();
		pveCheckPassCondition(pGAMETYPE_TIME);
	}
}

void remindThePlayer()
{
	if (PGameData.gameState != PGameStateTypeGamePlaying)
		return;
	const double now = gameTime();
	if (PGameData.canTopBarStandByAnimation && now - PGameData.topBarStandByTime > goals_wink_after)
	{
		pveTopBarStandByAnimation();
		PGameData.canTopBarStandByAnimation = false;
	}
	if (PGameData.canPlayTipAnimation && now - PGameData.standByTipTime > hint_after)
	{
		if (isPopupOverBoard() && !checkIsRookieStep()) // nobody would see it
			return openTipStandby();
		PVEshowTipAnimation();
		PGameData.canPlayTipAnimation = false;
	}
}

void clockTicks()
{
	if (isCashDeskOpen()) // paying takes none of the level's time
		PGameData.beganTime += tick;
	if (PGameData.gameType == pGAMETYPE_TIME && !PGameData.EndingComing)
		countDown();
	remindThePlayer();
	PGameData.costTimeEnd = gameTime();
}

void startClock()
{
	cancelStep(PGameData.timerID);
	PGameData.timerID = every(tick, attemptLifetime(), clockTicks);
}

void startReminders()
{
	openTopBarStandby();
	openTipStandby();
}

void startCountdown()
{
	PGameData.breforeStandbyIndex = 0;
	pveReOpenTimeType();
	PGameData.gameState = PGameStateTypeGamePlaying;
	startReminders();
}
}

void setLevelButtons(bool enabled)
{
	for (const char* menu : {"pause_menu", "panel_menu"})
		if (auto* buttons = gui17_Table.gameLayer->member<Menu>(menu))
			buttons->setEnabled(enabled);
	setBoosterButtons(enabled);
}

void PgameStart()
{
	if (!PGameData.combat || PGameData.gameState == PGameStateTypeGameStart)
		return;
	PGameData.gameState = PGameStateTypeGameStart;
	PGameData.responseTipSet.clear();
	PGameData.eliminateTipSet.clear();
	PGameData.playAnimating = false;
	PGameData.costTimeStart = PGameData.costTimeEnd = gameTime();
	PGameData.isTurboStage = getTopTargetItem(pTYPE_Element_Turbo) != nullptr;
	routeTipClock(*PGameData.combat, {});
	beginLesson();
	setLevelButtons(true);

	if (PGameData.gameType == pGAMETYPE_TIME)
	{
		if (!IsTimerRookieStages(PGameData.wayPoint))
			pGameStarTimeByRooke2();
		return;
	}
	PGameData.gameState = PGameStateTypeGamePlaying;
	after(first_tick_of_moves_level, attemptLifetime(),
		[]
		{
			startClock();
			startReminders();
		});
}

void pGameStarTimeByRooke2()
{
	const NodePtr ready = getLayoutNode("Gui17_17", middle_of_screen);
	gui17_Table.gameFightViewLayer->addChild(ready);
	battlePlaySound(Sound::effect, "QV_Go.mp3");
	const float seconds = ready->timelineLength("Start");
	removeNodeWhenActionEnd(*ready, "Start");
	after(seconds, attemptLifetime(), startCountdown);
}

void pveReOpenTimeType()
{
	PGameData.beganTime = gameTime();
	startClock();
}

void stopCountdown()
{
	if (PGameData.gameType != pGAMETYPE_TIME || !PGameData.timerID)
		return;
	cancelStep(PGameData.timerID);
	PGameData.gateTime = std::max(secondsLeft(), 0);
}

bool PVECheckCanTouch()
{
	cutOpeningShort();
	return PGameData.takesMoves();
}
