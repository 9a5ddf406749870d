// A level's rankings, among friends and among all. The server is asked once in a run; the player's own row
// always has the best score that the game knows, so a new best shows at once.
#pragma once

#include "core/value.h"
#include "player/social/friends.h"

#include <map>
#include <vector>

struct MapRankEntry
{
	CommonSocialData player;
	std::int64_t Score = 0;
	std::int64_t Time = 0; // of equal scores the earlier is the better
	int Order = 0;         // the rank, from 1, wherever the row is shown
};
using Ranking = std::vector<MapRankEntry>;
using FriendScores = std::map<std::int64_t, std::int64_t>; // by player

constexpr int rows_in_small_view = 4;

FriendScores readFriendScores(const Value& reply);
Ranking readRanking(const Value& reply);

Ranking rankFriends(
	const std::vector<CommonSocialData>& friends, const FriendScores& scores, const MapRankEntry& own);
void rankAmongAll(Ranking& all, const MapRankEntry& own);

// An own row that the small view would not reach takes its last place.
void coordinateMyRank(Ranking& ranking, std::int64_t own_id);
