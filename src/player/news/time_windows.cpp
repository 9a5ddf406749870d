#include "player/news/time_windows.h"

#include "core/clock.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/edition.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"

#include <algorithm>
#include <ctime>
#include <limits>
#include <string>

Value LIMIT_ACTIVITY_MAP;

namespace
{
constexpr std::int64_t week = 7 * ONE_DAY_SEC;
constexpr std::int64_t evening = 68880; // 19:08, by universal time

std::int64_t pointInTime(const Value& time, int last_part, std::int64_t now)
{
	const std::tm today = dateOf(now);
	const auto field = [&time](const char* name, int otherwise)
	{
		constexpr std::int64_t largest = 9999;
		return static_cast<int>(std::clamp<std::int64_t>(time[name].whole(otherwise), 0, largest));
	};
	return localTime(field("year", today.tm_year + 1900), field("month", today.tm_mon + 1),
		field("day", today.tm_mday), field("hour", today.tm_hour), field("min", last_part),
		field("sec", last_part));
}
}

bool checkIsInDuration(Date start, Date end)
{
	const std::int64_t now = wallSeconds();
	return localTime(start.year, start.month, start.day) <= now &&
		now <= localTime(end.year, end.month, end.day);
}

bool isMoonFestival()
{
	return checkIsInDuration({2015, 9, 26}, {2015, 10, 8});
}

bool checkIsInTimeWindow(const Value& window)
{
	const Value& start = window["startTime"];
	const Value& end = window["endTime"];
	const std::int64_t now = wallSeconds();
	return start.isRecord() && end.isRecord() && pointInTime(start, 0, now) <= now &&
		now <= pointInTime(end, 59, now);
}

bool acceptsVersion(const Value& rule, std::int64_t version)
{
	return rule.isRecord() && version >= rule["lowest"].whole(0) &&
		version <= rule["highest"].whole(std::numeric_limits<std::int64_t>::max());
}

bool checkActivityOpen(int activity)
{
	const Value& entry = LIMIT_ACTIVITY_MAP[std::to_string(activity)];
	const Value::List& windows = entry["openTime"].list();
	return acceptsVersion(entry["checkVersionStr"], SERVER_VERSION) &&
		std::any_of(windows.begin(), windows.end(), checkIsInTimeWindow);
}

void refresh3DayOffline()
{
	const std::int64_t left = 3 * ONE_DAY_SEC - wallSeconds() % ONE_DAY_SEC + evening;
	CancelAlarmNoticfy(LOCAL_NOTIFY_3DAY_OFFLINE);
	SetAlarmNoticfy(LOCAL_NOTIFY_3DAY_OFFLINE, text(text_game_name), text(129), static_cast<double>(left));
}

void refresh7DayOffline()
{
	if (!g_client.player)
		return;
	const std::int64_t left = g_client.player->mAccMgr.unit.LastLoginTime + week - wallSeconds();
	CancelAlarmNoticfy(LOCAL_NOTIFY_7DAY_OFFLINE);
	SetAlarmNoticfy(LOCAL_NOTIFY_7DAY_OFFLINE, text(text_game_name), text(1363),
		static_cast<double>(left > 0 ? left : week));
}
