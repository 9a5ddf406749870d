#include "events/rescue_rows.h"

#include "core/clock.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/shop/items.h"
#include "rules/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"

#include <utility>

namespace
{
constexpr int until_next_day = 114; // texts
constexpr int earlier_day_first = 115;
constexpr int until_second_chance = 116;
constexpr int time_left = 1393;
constexpr int second_chance_in = 3766;
constexpr int day_number = 3773;

constexpr const char* coin_chest = "Item17";
constexpr TextRoom room_for_task{.width = 104, .height = 32}; // two lines
constexpr TextRoom room_above_countdown{.width = 112};        // one line, and it moves up
constexpr float above_countdown = 6;

enum class Look
{
	later, // its task is not told yet
	locked,
	today,
	done,
	claimed,
	missed
};

// What the rows above have left for the next one.
struct Refresh
{
	int current_day = 0;
	std::int64_t now = 0;
	bool isoffdate = false; // a missed day has been met
	bool first_countdown = true;
	int revealed = 0; // the day after one that is done ahead
};

const char* plateOf(Look look)
{
	switch (look)
	{
	case Look::today:
		return "Rescue_row_today";
	case Look::done:
	case Look::claimed:
		return "Rescue_row_saved";
	case Look::missed:
		return "Rescue_row_missed";
	default:
		return "Rescue_row_waiting";
	}
}

void showRow(Node& row, Look look, const std::string& countdown = "")
{
	row.visible = look != Look::later;
	setPicture(row, "plate", plateOf(look));
	setPicture(row, "friend", rescueFriend(row.tag, look == Look::done || look == Look::claimed));
	show(row, "content", look != Look::missed);
	show(row, "offer", look == Look::missed);
	show(row, "wards", look != Look::claimed);
	show(row, "claim", look == Look::done);
	row.member<Button>("claim")->setEnabled(countdown.empty()); // a day done ahead waits for its start
	show(row, "claimed", look == Look::claimed);
	show(row, "today", look == Look::today);
	show(row, "lock", look == Look::locked);
	show(row, "countdown", !countdown.empty());
	setText(row, "countdown", countdown);
	auto& task = *row.member<Label>("description");
	task.setRoom(countdown.empty() ? room_for_task : room_above_countdown);
	task.position.y = countdown.empty() ? 0 : above_countdown;
}

void showWards(const Node& row, const RescueMission& mission)
{
	int place = 0;
	for (const ItemCount& ward : mission.wards)
	{
		const std::string slot = "ward_" + std::to_string(++place);
		const ItemInfo* item = itemInfo(ward.id);
		setPicture(row, slot + "/icon", item ? item->Icon : coin_chest);
		setText(row, slot + "/count", "x" + std::to_string(ward.count));
	}
}

// --- Which look a day has.

std::string timeUntil(const MissionRecord& day, std::int64_t now, int what)
{
	return getLastTimeSys(static_cast<int>(day.dateStart - now)) + text(what);
}

// A day of the week ends at midnight, as "today!" says. A second chance ends a day after it has begun.
std::string timeLeft(const MissionRecord& day, std::int64_t now)
{
	const bool ends_at_midnight = day.dateEnd == midnightOf(day.dateEnd);
	const bool has_wrong_date = day.dateEnd - now > ONE_DAY_SEC;
	return ends_at_midnight || has_wrong_date
		? ""
		: text(time_left) + getLastTimeSys(static_cast<int>(day.dateEnd - now));
}

// Only the first day that waits counts down.
std::string waitFor(const MissionRecord& day, Refresh& refresh)
{
	if (startOf(day, refresh.now) <= refresh.now)
		return "";
	const bool is_first = std::exchange(refresh.first_countdown, false);
	return is_first ? timeUntil(day, refresh.now, until_next_day) : text(earlier_day_first);
}

// Second chances are taken in order.
void showMissed(Node& row, const RescueMission& mission, Refresh& refresh)
{
	showRow(row, Look::missed);
	setText(row, "task", text(mission.des));
	setText(row, "wait", textWith(second_chance_in, {reMission}));
	setNumber(row, "price", mission.price);
	row.member<Button>("restart")->setEnabled(!std::exchange(refresh.isoffdate, true));
}

void showDoneAhead(Node& row, const MissionRecord& day, Refresh& refresh)
{
	showRow(row, Look::done, waitFor(day, refresh));
	refresh.revealed = row.tag + 1;
}

void showComing(Node& row, const MissionRecord& day, Refresh& refresh)
{
	const MissionRecord* today = g_client.player->mMissionMgr.getUnit(missionOfDay(refresh.current_day));
	const bool is_next = row.tag == refresh.current_day + 1 && today && today->isDone > MISSION_OPEN;
	if (is_next || row.tag == refresh.revealed)
		showRow(row, Look::locked, waitFor(day, refresh));
	else
		showRow(row, Look::later);
}

void showDay(Node& row, const RescueMission& mission, const MissionRecord& day, Refresh& refresh)
{
	const bool is_coming = row.tag > refresh.current_day;
	setText(row, "description", text(mission.des));
	showWards(row, mission);
	if (g_client.player->mMissionMgr.IsOffDate(mission.id))
		showMissed(row, mission, refresh);
	else if (day.isDone == MISSION_DONE && is_coming && startOf(day, refresh.now) > refresh.now)
		showDoneAhead(row, day, refresh);
	else if (day.isDone == MISSION_DONE)
		showRow(row, Look::done);
	else if (day.isDone == MISSION_CLAIMED)
		showRow(row, Look::claimed);
	else if (doesSecondChanceWait(day, refresh.now))
		showRow(row, Look::locked, timeUntil(day, refresh.now, until_second_chance));
	else if (day.isDone == MISSION_RESTARTING) // has no end until the server has begun it
		showRow(row, Look::today);
	else if (startOf(day, refresh.now) < refresh.now)
		showRow(row, Look::today, timeLeft(day, refresh.now));
	else
		showComing(row, day, refresh);
}

// Where a row is hidden, its friend is a shadow in the water.
void showShadow(Node& shadow, const RescueMission& mission, bool shown)
{
	shadow.visible = shown;
	setPicture(shadow, "friend", rescueFriend(shadow.tag, false));
	setText(shadow, "day", textWith(day_number, {shadow.tag}));
	showWards(shadow, mission);
}

// The boat has a lamp for each day that has begun, and a seat for each friend.
void showOnBoat(const Popup& list, int number, const MissionRecord& day, std::int64_t now)
{
	if (now > startOf(day, now))
		list.show("mark_" + std::to_string(number));
	list.show("aboard_" + std::to_string(number), day.isDone >= MISSION_DONE);
}
}

void refreshRescueRows(const Popup& list, int current_day)
{
	if (!list || !g_client.player)
		return;
	Refresh refresh{.current_day = current_day, .now = wallSeconds()};
	for (const RescueMission& mission : RescueConf())
	{
		const MissionRecord* day = g_client.player->mMissionMgr.getUnit(mission.id);
		if (!day)
			return;
		const int number = dayOfMission(mission.id);
		Node& row = *list.member("rows")->child(number);
		showDay(row, mission, *day, refresh);
		showShadow(*list.member("later")->child(number), mission, !row.visible);
		showOnBoat(list, number, *day, refresh.now);
	}
}

int dayOfRescueButton(const Node& button)
{
	return button.parent()->parent()->tag;
}

std::string rescueFriend(int day, bool saved)
{
	return (saved ? "Rescue_saved_" : "Rescue_waiting_") + std::to_string(day);
}
