#include "events/rescue.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "events/rescue_rows.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/tables.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

#include <utility>

namespace
{
constexpr int rescue_story = 1;
constexpr int restart_under_way = 117; // a text
constexpr double cheer_after = 0.2;
constexpr Point above_first_row{180, 391}; // rewards fly from their row
constexpr float row_height = 38;

Popup& list = gui20_Table.gameLayer;

missionMgr& missions()
{
	return g_client.player->mMissionMgr;
}

bool findCurrentDay();

void refreshRows()
{
	findCurrentDay();
	refreshRescueRows(list, gui20_Table.currentDay);
}

// --- A day's reward.

void flyReward(const RescueMission& mission)
{
	const float down = row_height * static_cast<float>(dayOfMission(mission.id));
	const Point row = above_first_row - Point{0, down};
	jumpanimation(row, mission.reward.money, 0, {});
	jumpanimation(row, 0, 0, idsOf(mission.reward.items)); // not below the coins, on another day's row
}

void claimWasAnswered(const Value& answer)
{
	refreshRows();
	if (const RescueMission* mission = rescueMission(answer["missionId"].whole()))
		flyReward(*mission);
	showPVEBasicInfor();
}

void claim(int, Button* button)
{
	if (missions().GetRewardRescue(missionOfDay(dayOfRescueButton(*button))))
		missionCallback.set(list, claimWasAnswered);
}

// --- A second chance.

void closeList();

const MissionRecord* secondChance(bool (*fits)(const MissionRecord& day, std::int64_t now))
{
	for (const auto& [id, day] : missions().units)
		if (fits(day, wallSeconds()))
			return &day;
	return nullptr;
}

void restartWasAnswered(const RescueMission& mission)
{
	missionReCallBack.clear();
	refreshRows();
	showPVEBasicInfor();
	if (missions().IsOffDate(mission.id) && !GetBasicInfo().hasGold(mission.price))
		offerGold();
}

void restart(int, Button* button)
{
	if (secondChance(doesSecondChanceWait))
		return showTip(restart_under_way);
	const RescueMission& mission = *rescueMission(missionOfDay(dayOfRescueButton(*button)));
	if (missions().RestartRescue(mission.id, closeList))
		missionReCallBack.set(list, [&mission] { restartWasAnswered(mission); });
}

// Its wait is over, and the server is asked to open it: one question at a time.
void openRestartedDay()
{
	const MissionRecord* day = secondChance(canSecondChanceOpen);
	if (day && !missionReCallBack && missions().RestartRescue(day->missionId))
		missionReCallBack.set(list, [] { missionReCallBack.clear(); });
}

// --- Coming and going.

// False while a day is missing.
bool findCurrentDay()
{
	for (const RescueMission& mission : RescueConf())
	{
		const MissionRecord* day = missions().getUnit(mission.id);
		if (!day)
			return false;
		if (isRunning(*day, wallSeconds()))
			gui20_Table.currentDay = dayOfMission(mission.id);
	}
	return true;
}

void keepUpToDate()
{
	if (!list || !g_client.player)
		return;
	if (CheckNetConnected())
		openRestartedDay();
	else
		missionReCallBack.clear(); // what was asked over a link that has broken is not answered
	refreshRows();
}

// The level that was just passed has brought a friend aboard.
void cheer()
{
	if (!list)
		return;
	Popup overlay;
	overlay.open("Gui20.2", {.parent = list.get(), .opening = "", .backKey = false});
	if (const RescueMission* mission = rescueMissionAt(PGameData.wayPoint))
		overlay.setPicture("friend", rescueFriend(dayOfMission(mission->id), true));
	overlay->play("Timeline1", [overlay]() mutable { overlay.remove(); });
}

void silenceBubbles()
{
	setSetting(setting_key::rescue_tip_seen, true);
	bubbleWasFollowed(setting_key::rescue_bubble_day);
	bubbleWasFollowed(setting_key::rescue_reward_bubble_day);
	saveSettings();
}

// However the list is left, the map then goes on with what it had meant to do.
void leave(std::function<void()> then)
{
	missionCallback.clear();
	missionReCallBack.clear();
	list.close(
		[then = std::move(then), go_on = std::exchange(gui20_Table.callback, nullptr)]
		{
			checkMissionBtnIsShow();
			then();
			if (go_on)
				go_on();
		});
}

void closeList()
{
	leave(refrshAllTips);
}

void goToLevel(int, Button* button)
{
	button->setEnabled(false);
	leave(
		[]
		{
			gomission.callAndClear();
			popUpGateWayView(gui27_Table.currentUnit, *gui27_Table.gameLayer);
		});
}
}

void gui20Init(std::function<void()> closed)
{
	if (list || !gui27_Table.gameLayer || !findCurrentDay())
	{
		checkMissionBtnIsShow();
		if (closed)
			closed();
		return;
	}
	const bool first_time = !std::exchange(gui20_Table.isshow, true);
	gui20_Table.callback = std::move(closed);
	list.open("Gui20", {.parent = gui27_Table.gameLayer.get(), .backKey = !first_time, .onClose = closeList});
	keepUpToDate();
	followData(list, refreshRows);
	if (first_time)
	{
		list.show("close", false);
		playDialogue(rescue_story, Story::before);
		return;
	}
	silenceBubbles();
	every(1, list.lifetime(), keepUpToDate);
	if (gui20_Table.callback)
		after(cheer_after, list.lifetime(), cheer);
}

void openRescueFromMap()
{
	gui20_Table.missionGuiderCallback.callAndClear();
	gui20Init();
}

void forgetOtherAccountsRescue()
{
	if (gui20_Table.account == g_client.getAccountId())
		return;
	gui20_Table.account = g_client.getAccountId();
	gui20_Table.currentDay = 0;
	gui20_Table.isshow = true;
}

void loadRescue()
{
	gui20_Table = {};
	declareVar("XCmenuhomepageSelector20_01", closeList);
	declareVar("XCmenuhomepageSelector20_02", claim);
	declarePurchase("XCmenuhomepageSelector20_03", restart);
	declareVar("XCmenuhomepageSelector20_05", goToLevel);
}
