// The player's part in the activities: runs are booked here, and plays, rewards and ranks are requested. Most
// answers reach the screen that waits for them through its callback slot.
#pragma once

#include "core/callback_slot.h"
#include "player/progress/level_records.h"
#include "player/storage/unit.h"
#include "rules/events/activities.h"
#include "rules/shop/rewards.h"

class actMgr : public NetMultiUnit<ActivityRecord>
{
public:
	explicit actMgr(PlayerAbstract& owner);

	void onRookieLogin();
	bool onLoaded() override;

	// Books a start. Stages of the festival start at once, the other runs when the server agrees: in both
	// cases `aibattleCallback` is called then, unless another level was asked for since.
	StartRefusal PVEReadyGo(std::int64_t level);
	void UploadPVE(const LevelResult& result, std::int64_t collected);
	void uploadQuit(std::int64_t stage); // left without an end

	bool isStartPaid(std::int64_t level) const; // today, but no screen was left to open the level
	std::int64_t runBeganAt() const;            // the latest at a weekly event; now, when there was none
	bool isRunOfLastWeek() const;               // the server counts it for the week in which it began
	std::int64_t playsLeft(std::int64_t level); // today; a start that is paid and unused counts
	void addPlayTime(std::int64_t count, bool free = false); // to the star battle
	void addWeekendPlayTime(std::int64_t count, bool free = false);
	void buyPlays(std::int64_t level, std::function<void()> close); // for gold; see link/requests.h
	void addUseItemTimes(); // the day's point of the star battle's charge, if it is still to be had

	void getLevelReward(std::int64_t level, std::int64_t tier);
	void getFriendRankReward(std::int64_t level);
	void getFriendAndGlobalRank(std::int64_t level);
	void GetWeekendScoreReward(std::int64_t tier);
	void GetWeekendCoinReward(std::int64_t tier);
	void getRewardLimitActivity(std::int64_t activity, const std::string& phone);

	void GetChampionInfo();
	void SendChampionWords(const std::string& words);
	void SendChampionFlower();

	void resetSFData();                     // the festival begins anew each day
	bool getSFReward(const Reward& reward); // false when today's was taken

	bool isRankPrizeTaken(std::int64_t level); // last week's
	bool IsCanGetStarWarLevelReward(std::int64_t tier);
	std::int64_t IsCanGetWeekendScoreReward(); // the next tier, 1 to 4; 5 when all are taken
	std::int64_t IsCanGetWeekendCoinReward();

protected:
	bool send(std::string_view operation, Value::List arguments) override;

private:
	void addMissing();
	void startWasAnswered(std::int64_t error, std::int64_t level);
	void rankWasAnswered(std::int64_t error, const Value& told);
	std::int64_t nextTier(std::int64_t reward);
	void sendUpload(const LevelResult& result, std::int64_t stars, std::int64_t record);

	std::int64_t armed_level_ = 0;      // the one that `aibattleCallback` would open
	std::int64_t start_on_its_way_ = 0; // the level whose start is not answered yet
	std::int64_t unused_start_ = 0;     // the level: see `isStartPaid`
	std::int64_t start_paid_at_ = 0;    // of the latest run at a weekly event
	// Levels, the oldest request first: an answer does not name its level.
	std::vector<std::int64_t> ranks_asked_;
};

std::int64_t collectedInRun(); // in the attempt in `PGameData`

inline CallbackSlot<> aibattleCallback; // opens the level; once
inline ResultSlot GetLevelRewardCallback;
inline ResultSlot GetFriendRankRewardCallback;
// The level, last week's rank, and whether enough friends were ranked for a prize.
inline CallbackSlot<std::int64_t, std::int64_t, bool> GetFriendAndGlobalRankCallback;
inline ResultSlot AddPlayTimeCallback;
inline ResultSlot addWeekendPlayTimeCallback;
inline ResultSlot GetWeekendScoreRewardCallback;
inline ResultSlot GetWeekendCoinRewardCallback;
inline ResultSlot SendChampionWordsCallback;
inline ResultSlot SendChampionFlowerCallback;
inline CallbackSlot<const Value&> GetChampionInfoCallback;
inline CallbackSlot<> getSFRewardCallback;
