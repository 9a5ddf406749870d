#include "social/level_ranking.h"

#include <gtest/gtest.h>

namespace
{
constexpr std::int64_t me = 7;

CommonSocialData playerOf(std::int64_t id)
{
	CommonSocialData player;
	player.FriendId = id;
	return player;
}

// Players 101, 102 .. with 1000, 990 .. points.
Ranking strangers(int count)
{
	Ranking all;
	for (int place = 0; place < count; ++place)
		all.push_back({playerOf(101 + place), 1000 - 10 * place, place});
	return all;
}

using Rows = std::vector<std::pair<int, std::int64_t>>; // rank and player

Rows firstRows(const Ranking& ranking, std::size_t count)
{
	Rows rows;
	for (std::size_t row = 0; row < std::min(count, ranking.size()); ++row)
		rows.emplace_back(ranking[row].Order, ranking[row].player.FriendId);
	return rows;
}
}

TEST(LevelRanking, ThePlayerStandsInSightWithTheTrueRank)
{
	struct Case
	{
		const char* what;
		int others;
		std::int64_t score;
		Rows shown;
	};
	const Case cases[] = {
		{"never played", 30, 0, {{1, 101}, {2, 102}, {3, 103}, {4, 104}, {5, 105}}},
		{"below a full list", 50, 5, {{1, 101}, {2, 102}, {3, 103}, {4, 104}, {5, 105}}},
		{"as good as the last of a full list", 50, 510, {{1, 101}, {2, 102}, {3, 103}, {51, me}, {4, 104}}},
		{"last of a short list", 30, 5, {{1, 101}, {2, 102}, {3, 103}, {31, me}, {4, 104}}},
		{"the earlier of two equals leads", 30, 1000, {{1, 101}, {2, me}, {3, 102}, {4, 103}, {5, 104}}},
		{"alone", 0, 5, {{1, me}}},
		{"nobody", 0, 0, {}},
	};
	for (const Case& one : cases)
	{
		Ranking all = strangers(one.others);
		for (int refresh = 0; refresh < 2; ++refresh)
		{
			rankAmongAll(all, {playerOf(me), one.score, 99});
			coordinateMyRank(all, me);
			EXPECT_EQ(firstRows(all, 5), one.shown) << one.what;
		}
	}
}

TEST(LevelRanking, ANewBestMovesTheOwnRow)
{
	Ranking all = strangers(3);
	rankAmongAll(all, {playerOf(me), 5});
	rankAmongAll(all, {playerOf(me), 995});
	EXPECT_EQ(firstRows(all, 9), (Rows{{1, 101}, {2, me}, {3, 102}, {4, 103}}));
}

TEST(LevelRanking, OnlyFriendsWithAScoreAreRanked)
{
	const std::vector friends{playerOf(1), playerOf(2), playerOf(3), playerOf(4)};
	const Value sent = Value::Record{{"1", 50}, {"2", 0}, {"4", 70}, {"9", 90}};
	const FriendScores scores = readFriendScores(Value::List(1, sent));
	EXPECT_EQ(
		firstRows(rankFriends(friends, scores, {playerOf(me), 60}), 9), (Rows{{1, 4}, {2, me}, {3, 1}}));
	EXPECT_TRUE(rankFriends(friends, readFriendScores(Value()), {playerOf(me), 0}).empty());
}
