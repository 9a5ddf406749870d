#include "player/progress/event_replies.h"

#include "rules/protocol/names.h"

#include <cstdlib>

namespace
{
constexpr std::int64_t first_face = 1;

std::int64_t idIn(const std::string& key)
{
	return std::strtoll(key.c_str(), nullptr, 10);
}

std::string nameOf(std::int64_t id, const Value& name)
{
	return checkUtfBytes(name.text()) ? "username" + std::to_string(id) : name.text();
}
}

std::optional<std::map<std::int64_t, std::int64_t>> readFriendsStars(const Value& reply)
{
	std::map<std::int64_t, std::int64_t> stars;
	for (const auto& [id, entry] : reply.record())
	{
		if (entry.isList())
			return {};
		stars[idIn(id)] = entry.whole();
	}
	return stars;
}

std::optional<std::map<std::int64_t, WeekendTotals>> readFriendsWeekend(const Value& reply)
{
	std::map<std::int64_t, WeekendTotals> totals;
	for (const auto& [id, entry] : reply.record())
	{
		if (entry.isNumber())
			return {};
		totals[idIn(id)] = {.score = entry[2].whole(), .coins = entry[0].whole()};
	}
	return totals;
}

std::vector<ActRankRow> readActRanking(const Value& reply)
{
	std::vector<ActRankRow> rows;
	for (const Value& row : reply.list())
		rows.push_back({.FriendId = row[0].whole(),
			.Record = row[1].whole(),
			.Time = row[2].whole(),
			.FriendName = nameOf(row[0].whole(), row[3]),
			.FriendFace = row[4].whole(first_face),
			.VipLevel = row[5].whole(),
			.Score = row[6].whole()});
	return rows;
}

std::vector<LimitRankRow> readLimitRanking(const Value& reply)
{
	std::vector<LimitRankRow> rows;
	for (const ActRankRow& row : readActRanking(reply))
		rows.push_back(
			{.id = row.FriendId, .score = row.Record, .name = row.FriendName, .face = row.FriendFace});
	return rows;
}

// The list alone, or a record that holds it beside the count of titles.
std::optional<ChampionInfo> readChampion(const Value& reply)
{
	const Value& list = reply.isList() ? reply : reply["champion"];
	if (list.list().empty())
		return {};
	return ChampionInfo{.PlayerId = list[0].whole(),
		.Name = nameOf(list[0].whole(), list[1]),
		.FaceImage = list[2].whole(first_face),
		.VipLevel = list[3].whole(),
		.Flower = list[4].whole(),
		.Words = checkUtfBytes(list[5].text()) ? "" : list[5].text(),
		.Time = list[6].whole(),
		.PlayerCount = list[7].whole(),
		.championTimes = reply["championTimes"].whole()};
}

GrantedReward readGranted(const Value& reply)
{
	GrantedReward granted{reply["money"].whole(), reply["gold"].whole(), {}};
	for (const Value& item : reply["items"].list())
		granted.items.push_back(static_cast<int>(item.whole()));
	return granted;
}
