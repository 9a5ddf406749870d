// Parsers for the server's replies about events. Each reply has a type of its own, since they look alike but
// differ. A missing field reads as 0, as an empty name, or as the first face.
#pragma once

#include "core/value.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// A ranking among friends does not name its event, but its form tells: none when it is the other event's.
struct WeekendTotals
{
	std::int64_t score = 0;
	std::int64_t coins = 0;
};
std::optional<std::map<std::int64_t, std::int64_t>> readFriendsStars(const Value& reply); // by player
std::optional<std::map<std::int64_t, WeekendTotals>> readFriendsWeekend(const Value& reply);

// The weekend's ranking of the whole country, the first place first.
struct ActRankRow
{
	std::int64_t FriendId = 0;
	std::int64_t Record = 0; // the score, which ranks
	std::int64_t Time = 0;
	std::string FriendName;
	std::int64_t FriendFace = 0;
	std::int64_t VipLevel = 0;
	std::int64_t Score = 0; // the coins
};
std::vector<ActRankRow> readActRanking(const Value& reply);

struct LimitRankRow
{
	std::int64_t id = 0;
	std::int64_t score = 0;
	std::string name;
	std::int64_t face = 0;
};
std::vector<LimitRankRow> readLimitRanking(const Value& reply);

struct ChampionInfo
{
	std::int64_t PlayerId = 0;
	std::string Name;
	std::int64_t FaceImage = 0;
	std::int64_t VipLevel = 0;
	std::int64_t Flower = 0;
	std::string Words;
	std::int64_t Time = 0;
	std::int64_t PlayerCount = 0;
	std::int64_t championTimes = 0;
};
std::optional<ChampionInfo> readChampion(const Value& reply); // none when nobody has played

// What flies in for a tier, a box, a rank or a flower. The player has it already.
struct GrantedReward
{
	std::int64_t money = 0;
	std::int64_t gold = 0;
	std::vector<int> items;
};
GrantedReward readGranted(const Value& reply);
