// The player at the activities: runs are booked here, and plays, rewards and ranks are asked for. All of it
// goes by way of the queue; most answers reach the screen that waits for them through its slot.
#pragma once

#include "core/callback_slot.h"
#include "player/basic_slots.h"
#include "player/level_records.h"
#include "player/unit.h"
#include "rules/activities.h"
#include "rules/rewards.h"

class actMgr : public NetMultiUnit<ActivityRecord>
{
public:
	explicit actMgr(PlayerAbstract& owner);

	void onRookieLogin();
	bool onLoaded() override;

	// Books a start. Stages of the festival start at once, the other runs when the server agrees: in both
	// cases `aibattleCallback` is called then.
	StartRefusal PVEReadyGo(std::int64_t level);
	void UploadPVE(const LevelResult& result, std::int64_t collected);
	void uploadQuit(std::int64_t stage); // left without an end

	void addPlayTime(std::int64_t count, bool free = false); // to the weekday activity
	void addWeekendPlayTime(std::int64_t count, bool free = false);
	void addUseItemTimes();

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

	bool IsCanGetStarWarLevelReward(std::int64_t tier);
	std::int64_t IsCanGetWeekendScoreReward(); // the next tier, 1 to 4; 5 when all are taken
	std::int64_t IsCanGetWeekendCoinReward();

protected:
	bool send(std::string_view operation, Value::List arguments) override
	{
		return queue(operation, std::move(arguments));
	}

private:
	void addMissing();
	void rewardHasCome();
	std::int64_t nextTier(std::int64_t reward);
	void sendUpload(const LevelResult& result, std::int64_t stars, std::int64_t record);
};

std::int64_t collectedInRun(); // in the attempt in `PGameData`

extern CallbackSlot<> aibattleCallback; // opens the level; once
extern ResultSlot GetLevelRewardCallback;
extern ResultSlot GetFriendRankRewardCallback;
extern ResultSlot GetFriendAndGlobalRankCallback;
extern ResultSlot AddPlayTimeCallback;
extern ResultSlot addWeekendPlayTimeCallback;
extern ResultSlot GetWeekendScoreRewardCallback;
extern ResultSlot GetWeekendCoinRewardCallback;
extern ResultSlot SendChampionWordsCallback;
extern ResultSlot SendChampionFlowerCallback;
extern CallbackSlot<const Value&> GetChampionInfoCallback;
extern CallbackSlot<> getSFRewardCallback;
