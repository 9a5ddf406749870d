#include "social/level_ranking.h"

#include "rules/protocol/names.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr std::size_t full_ranking = 50;
constexpr std::int64_t first_face = 1;

Ranking::iterator rowOf(Ranking& ranking, std::int64_t id)
{
	return std::ranges::find(ranking, id, [](const MapRankEntry& row) { return row.player.FriendId; });
}

void putInOrder(Ranking& ranking)
{
	std::ranges::stable_sort(ranking, [](const MapRankEntry& one, const MapRankEntry& other)
		{ return one.Score != other.Score ? one.Score > other.Score : one.Time < other.Time; });
	int rank = 0;
	for (MapRankEntry& row : ranking)
		row.Order = ++rank;
}

bool hasAPlace(const Ranking& all, std::int64_t score)
{
	return (!all.empty() && all.back().Score <= score) || (all.size() < full_ranking && score > 0);
}
}

FriendScores readFriendScores(const Value& reply)
{
	FriendScores scores;
	if (!reply.list().empty())
		for (const auto& [id, score] : reply.list().front().record())
			scores[std::strtoll(id.c_str(), nullptr, 10)] = score.whole();
	return scores;
}

Ranking readRanking(const Value& reply)
{
	enum Column
	{
		id,
		score,
		reached_at,
		name,
		face,
		vip,
		columns
	};
	Ranking ranking;
	for (const Value& sent : reply.list())
	{
		Value::List row = sent.list();
		row.resize(columns);
		const CommonSocialData player{.FriendId = row[id].whole(),
			.FriendName = checkUtfBytes(row[name].text()) ? "username" + std::to_string(row[id].whole())
														  : row[name].text(),
			.FriendFace = std::max(row[face].whole(), first_face),
			.VipLevel = row[vip].whole(),
			.PersonalWords = {}};
		ranking.push_back({player, row[score].whole(), row[reached_at].whole()});
	}
	return ranking;
}

Ranking rankFriends(
	const std::vector<CommonSocialData>& friends, const FriendScores& scores, const MapRankEntry& own)
{
	Ranking ranking;
	for (const CommonSocialData& one : friends)
		if (const auto known = scores.find(one.FriendId); known != scores.end())
			ranking.push_back({one, known->second});
	ranking.push_back(own);
	std::erase_if(ranking, [](const MapRankEntry& row) { return row.Score <= 0; });
	putInOrder(ranking);
	return ranking;
}

void rankAmongAll(Ranking& all, const MapRankEntry& own)
{
	if (const auto known = rowOf(all, own.player.FriendId); known != all.end())
		known->Score = own.Score;
	else if (putInOrder(all); hasAPlace(all, own.Score))
		all.push_back(own);
	putInOrder(all);
}

void coordinateMyRank(Ranking& ranking, std::int64_t own_id)
{
	const auto own = rowOf(ranking, own_id);
	if (own != ranking.end() && own - ranking.begin() >= rows_in_small_view)
		std::rotate(ranking.begin() + rows_in_small_view - 1, own, own + 1);
}
