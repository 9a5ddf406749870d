// What watching a video brings, and how often. The game applies it at once, the server when the operation
// arrives; both by these functions, with the time at which it happened.
#pragma once

#include "rules/levels/level_results.h"

constexpr std::int64_t ADS_VEDIO_LIMIT = 3;  // daily videos that earn something
constexpr std::int64_t video_task_goal = 10; // of each kind, for the day's bonus
constexpr std::int64_t video_bonus_gold = 10;
constexpr std::int64_t map_video_gold = 3;
constexpr std::int64_t energy_gift = 5; // for a video or a share

enum class VideoFor : int
{
	energy = 0,
	daily = 1,
	extra_moves = 2, // or time: the level hands them out
	task = 3,        // a short advertisement
	map = 4
};

struct VideoPay
{
	std::int64_t gold = 0;
	std::int64_t money = 0;
};
VideoPay bookVideo(const PlayerBooks& books, VideoFor kind, std::int64_t time);

struct VideoDay
{
	std::int64_t videos = 0;
	std::int64_t interstitials = 0;
	bool taken = false; // the bonus

	// Never true today: at most `ADS_VEDIO_LIMIT` videos a day are counted.
	bool isReady() const { return videos >= video_task_goal && interstitials >= video_task_goal && !taken; }
};
VideoDay videoDay(const Records<CooldownRecord>& cooldowns, std::int64_t time);
bool bookVideoBonus(const PlayerBooks& books, std::int64_t time); // false while it is not ready

bool bookShareReward(const PlayerBooks& books, std::int64_t time); // energy, once a day

// --- The treasure ship, which offers a video in the middle of a level.

bool mayShipCome(const Records<CooldownRecord>& cooldowns, std::int64_t time);
bool bookShip(Records<CooldownRecord>& cooldowns, std::int64_t time); // false while the last one counts

struct ShipPrize
{
	std::int64_t item = 0; // for this level only
	std::int64_t gold = 0;
};
constexpr int ship_lots = 10000;
ShipPrize shipPrize(int lot, std::int64_t failures); // `lot` from 1 to `ship_lots`; `failures` at this level
bool bookShipGold(const PlayerBooks& books, std::int64_t gold, std::int64_t time); // false: enough for today
