#include "server/event_standings.h"

#include "rules/calendar.h"
#include "rules/events/activities.h"
#include "rules/events/weekly_events.h"
#include "server/documents.h"
#include "server/neighbours.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr std::int64_t weeks_remembered = 52;
constexpr const char* weekend_days = "weekend_days"; // a player's note: the score of each, by its midnight

std::int64_t midnightIn(const std::string& key)
{
	return std::strtoll(key.c_str(), nullptr, 10);
}

void noteWeekendScore(PlayerData& player, std::int64_t score, std::int64_t time)
{
	Value::Record& days = player.notes[weekend_days].asRecord();
	Value& day = days[std::to_string(midnightOf(time))];
	day = day.whole() + score;
	const std::int64_t oldest = mondayOf(time, -static_cast<int>(weeks_remembered));
	std::erase_if(days, [oldest](const auto& entry) { return midnightIn(entry.first) < oldest; });
}

std::int64_t notedScore(const PlayerData& player, const EventWindow& window)
{
	std::int64_t score = 0;
	if (const auto days = player.notes.find(weekend_days); days != player.notes.end())
	{
		// In the order of time, though the keys are texts: since 2001 all midnights have ten digits.
		const Value::Record& noted = days->second.record();
		for (auto day = noted.lower_bound(std::to_string(window.begins));
			day != noted.end() && window.holds(midnightIn(day->first)); ++day)
			score += day->second.whole();
	}
	return score;
}

// What was scored on the monster road between two midnights.
class WeekendScores
{
public:
	WeekendScores(World& world, const EventWindow& window)
		: world_(world), window_(window), first_week_(weekOf(window.begins)),
		  last_week_(weekOf(window.ends - 1))
	{
	}

	std::int64_t of(std::int64_t id) const
	{
		if (const PlayerData* real = world_.look(id))
			return notedScore(*real, window_);
		std::int64_t score = -neighbourEvent(id, weekend_level, first_week_, window_.begins - 1).record;
		for (std::int64_t week = first_week_; week <= last_week_; ++week)
			score += neighbourEvent(id, weekend_level, week, window_.ends - 1).record;
		return score;
	}

private:
	World& world_;
	EventWindow window_;
	std::int64_t first_week_;
	std::int64_t last_week_;
};

bool isAhead(const Standing& one, const Standing& other)
{
	return one.record != other.record ? one.record > other.record : one.id < other.id;
}

Ranking rank(World& world, const std::vector<std::int64_t>& ids, std::int64_t level, std::int64_t week)
{
	Ranking ranking;
	for (const std::int64_t id : ids)
	{
		const ActivityRecord totals = world.eventScore(id, level, week);
		ranking.push_back({id, totals.record, totals.scorePve});
	}
	std::ranges::sort(ranking, isAhead);
	return ranking;
}

void dropWhoHasNotPlayed(Ranking& ranking)
{
	std::erase_if(ranking, [](const Standing& standing) { return standing.record <= 0; });
}

bool isRanked(const Standing& standing, std::int64_t level)
{
	return standing.record >= (level == weekday_level ? fewest_ranked_stars : 1);
}
}

// --- the weeks ---

void closeWeek(PlayerData& player, std::int64_t now)
{
	const std::int64_t week = weekOf(now);
	for (auto& [level, totals] : player.activities)
		if (isWeeklyLevel(level) && totals.week != week)
		{
			ActivityRecord& last =
				player.last_week.try_emplace(level, ActivityRecord{.mapId = level}).first->second;
			std::swap(totals, last);
			if (totals.week != week)
				totals = {.mapId = level, .week = week};
			totals.honorPve = std::max(totals.honorPve, last.honorPve);
		}
}

void bookRun(PlayerData& player, const ActivityRecord& run, std::int64_t began)
{
	const std::int64_t week = weekOf(began);
	for (Records<ActivityRecord>* records : {&player.activities, &player.last_week})
		if (const auto totals = records->find(run.mapId);
			totals != records->end() && totals->second.week == week)
		{
			updatePVEMapInfo(totals->second, run);
			break;
		}
	if (run.mapId == weekend_level)
		noteWeekendScore(player, run.scorePve, began);
}

// --- the rankings ---

Ranking friendsRanking(World& world, const PlayerData& player, std::int64_t level, std::int64_t week)
{
	std::vector<std::int64_t> ids = {player.profile.PlayerId};
	for (const auto& [id, record] : player.friends)
		ids.push_back(id);
	return rank(world, ids, level, week);
}

Ranking riverRanking(World& world, std::int64_t level, std::int64_t week)
{
	Ranking ranking = rank(world, world.everybody(), level, week);
	dropWhoHasNotPlayed(ranking);
	return ranking;
}

// Friends with equal totals share a place: their screens may show them in any order.
std::int64_t placeAmongFriends(const Ranking& friends, std::int64_t id, std::int64_t level)
{
	const auto own = std::ranges::find(friends, id, &Standing::id);
	if (own == friends.end() || !isRanked(*own, level))
		return 0;
	return 1 + (std::ranges::find(friends, own->record, &Standing::record) - friends.begin());
}

// Counts the rows that the player sees: on the monster road, also friends who have not played.
bool areEnoughFriends(const Ranking& friends, std::int64_t level)
{
	return friends.size() >= fewest_ranked_friends &&
		(level == weekend_level || isRanked(friends[fewest_ranked_friends - 1], level));
}

std::int64_t weekendsWon(World& world, std::int64_t id, std::int64_t week)
{
	const std::vector<std::int64_t> rivals = world.everybody();
	std::int64_t titles = 0;
	for (std::int64_t past = week; past > week - weeks_remembered; --past)
	{
		const WeekendScores scores(world, {weekBegins(past), weekBegins(past + 1)});
		const Standing own{id, scores.of(id)};
		const auto did_better = [&](std::int64_t rival) { return isAhead({rival, scores.of(rival)}, own); };
		if (own.record > 0 && std::ranges::none_of(rivals, did_better))
			++titles;
	}
	return titles;
}

// --- the events of the month ---

EventWindow eventWindow(const World& world, std::int64_t event, std::string_view which, std::int64_t time)
{
	const Value told = eventDocument(event, world.folder())[which];
	const Value& window = told.isList() ? told[0] : told;
	const auto midnight = [&](std::int64_t day)
	{ return midnightOf(time, static_cast<int>(day) - dateOf(time).tm_mday); };
	return {midnight(window["startTime"]["day"].whole(1)), midnight(window["endTime"]["day"].whole() + 1)};
}

bool isPrizeTime(const World& world, std::int64_t event, std::int64_t now)
{
	return event == limited_event && eventWindow(world, event, "rewardTime", now).holds(now);
}

Ranking limitedRanking(World& world, std::int64_t now)
{
	const EventWindow open = eventWindow(world, limited_event, "openTime", now);
	if (now < open.begins)
		return {};
	const WeekendScores scores(world, {open.begins, std::min(open.ends, now + 1)});
	Ranking ranking;
	for (const std::int64_t id : world.everybody())
		ranking.push_back({id, scores.of(id)});
	dropWhoHasNotPlayed(ranking);
	std::ranges::sort(ranking, isAhead);

	std::int64_t last_winner = 0;
	const Value event = eventDocument(limited_event, world.folder());
	for (const Value& prize : event["reward"].list())
		last_winner = std::max(last_winner, prize["rank"][1].whole());
	ranking.resize(std::min(ranking.size(), static_cast<std::size_t>(last_winner)));
	return ranking;
}
