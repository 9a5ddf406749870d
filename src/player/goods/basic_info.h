// Money, energy and progress: what the player earns, spends and reaches.
#pragma once

#include "player/storage/unit.h"
#include "rules/energy.h"
#include "rules/levels/gates.h"
#include "rules/levels/skips.h"

#include <vector>

constexpr int LOCAL_NOTIFY_STAMINA = 1; // notices of the phone
constexpr int LOCAL_NOTIFY_3DAY_OFFLINE = 2;
constexpr int LOCAL_NOTIFY_7DAY_MISSION = 3;
constexpr int LOCAL_NOTIFY_7DAY_OFFLINE = 4;

enum class VideoFor : int; // rules/events/videos.h
struct VideoPay;
struct VideoDay;
struct ShipPrize;

class basicInfo : public NetSingleUnit<BasicRecord>
{
public:
	explicit basicInfo(PlayerAbstract& owner);

	void onRookieLogin();
	bool onLoaded() override; // also false when the queue does not end with this player's last operation

	std::int64_t GenerateUUID(); // for a new record
	std::int64_t GetPacketID();  // for the next queued operation; only the queue asks

	// The highest level reached. A second line of levels has its place in `MaxMap`, and no levels yet.
	std::int64_t getFirstMaxMapID() const { return unit.highestLevel(); }
	std::int64_t getSecondMaxMapID() const { return unit.MaxMap / second_line; }

	// Opens the next level. Past a gate only by force: when it was unlocked or its level skipped.
	bool SetMaxMap(std::int64_t level, bool force = false);
	void nextLevelHasOpened() const; // tells the analytics
	void FixMaxMapStartTime();
	bool CheckCodeVersion() const; // there is a reward for this version

	// --- thanks for updating (update_rewards.cpp) ---
	void GetCodeVersionReward();
	void recordUpdateVersion(); // the app with which this player began
	void getUpdateAward();      // for a newer one than that

	// --- coins, gold and energy (currencies.cpp); a change that would go below 0 is refused ---
	bool addMoney(std::int64_t amount);
	bool addGold(std::int64_t amount);
	bool hasMoney(std::int64_t amount) const { return unit.Money >= amount; }
	bool hasGold(std::int64_t amount) const { return unit.Gold >= amount; }
	bool buyReliveTimes(); // the heart that was lost on the monster road

	std::int64_t getMaxStamina() const { return maxStamina(unit); }
	Energy energyAt(std::int64_t time);
	std::int64_t getStamina(std::int64_t time) { return energyAt(time).stamina; }
	bool hasStamina(std::int64_t amount, std::int64_t time) { return getStamina(time) >= amount; }
	// While levels cost no energy, it is neither spent nor gained.
	bool addStamina(std::int64_t amount, std::int64_t time, bool force = false);

	struct UnlimitedStamina
	{
		bool running = false;
		std::int64_t seconds_left = 0;
	};
	UnlimitedStamina IsInInfiniteStamina(std::int64_t time);

	struct StaminaClock
	{
		std::int64_t stamina = 0;
		std::int64_t until_full = 0; // seconds
		std::int64_t until_next = 0;
	};
	StaminaClock getStaminaAndRemainFullTimeAndNextRemainTime();
	void refreshStaminaAlarmNotify(); // the phone tells when energy is full

	// --- membership (membership.cpp) ---
	bool getIsVIP1();
	bool getIsVIP2();                                          // paid for
	bool hasVIP2Benefits() const;                              // paid for or on trial
	bool getIsCanGetVIP2FreeItem(int slot, std::int64_t time); // one free booster a slot and day
	std::int64_t getVip2LeftTime(); // days, today included; 0 also for a lifetime member
	std::int64_t getFreeVip2LeftTime(std::int64_t time);

	// False, and nothing has changed, for a member or with too little gold.
	bool BuyVIP2() { return joinForGold(true); }
	bool BuyVIP2Limit() { return joinForGold(false); }
	// Here and below, `close` is for an answer that is lost: see link/requests.h.
	bool BuyVIP2UseGold(std::function<void()> close = {}); // the server decides; false when nothing was sent

	bool IsCanGetVIP1Reward();
	bool IsCanGetVIP2Reward();
	void GetVIP1Reward(std::int64_t time);
	void GetVIP2Reward(std::int64_t time);
	void SendGetFirstChargeGift(std::int64_t tier);

	// --- the daily sign-in (daily_sign_in.cpp); answered through `basic_slots.h` ---
	void sendDailyRequest();
	void sendDailyFixRequest(std::function<void()> close = {}); // makes up the earliest day that was missed
	void getDaily();                                            // the same two, carried out on the phone
	void getDailyFix();

	// --- gift codes (gift_codes.cpp); answered through `basic_slots.h` ---
	void VertifyRewardCode(const std::string& code);

	// --- stores and payments (store_operations.cpp) ---
	// Coins come only with the answer; gold was handed out before.
	void sendStoreBuyRequest(int kind, std::int64_t index, const std::string& order = "");
	bool isFirstPurchase(std::int64_t pack) const; // this gold pack still has its bonus
	void addBoughtGold(std::int64_t gold, std::int64_t pack);
	// Also hands the goods out.
	bool sendAppStoreVertify(const std::string& receipt, const std::string& product_id);

	bool BuyStamina(std::int64_t time);         // false with too little gold
	void BuyStaminaInfinite(std::int64_t time); // once in a life

	void ClientPaySM(std::int64_t amount, std::int64_t time);
	void ClientPaySMWeek(std::int64_t amount, std::int64_t time);
	void ClientPayCount(std::int64_t amount, std::int64_t time);
	void sendPurchaseRecord(const std::string& order, const std::string& product, const std::string& time);
	void sendPurchaseFail(const Value& first, const Value& second);
	void sendBluepayRequest(std::int64_t index);
	void sendMolRequest(Value::List details);
	void sendTrueMoneyRequest(Value::List details);

	// --- videos and sharing (video_rewards.cpp) ---
	VideoPay sendAdsGet(VideoFor kind); // one was watched
	VideoDay getIsCanGetAdsReward(std::int64_t time) const;
	bool sendAdsRewardGet(); // the bonus for the day's tasks
	void sendAdsInGame();    // the treasure ship has come
	// Draws what the ship brings, gold or an item that the level can use; may be nothing.
	ShipPrize sendAdsInGameReward(std::int64_t failures, bool (*is_of_use)(std::int64_t item));
	void getSSAward();

	// --- chapter gates (player/progress/chapter_gates.cpp) ---
	struct GateWait
	{
		bool over = true;
		std::int64_t seconds_left = 0;
	};
	GateWait getRemainUnlockmapTime(std::int64_t time);

	struct GateHelp
	{
		std::int64_t count = 0;
		std::vector<std::int64_t> players = {};
	};
	GateHelp GetHelpUnlockPlayerInfo();

	// The gift is a booster that the first gate gives; every opening tells the server of it.
	GateAnswer UnlockMap(std::int64_t level, GateKey key, const std::vector<std::int64_t>& friends = {},
		std::int64_t gift = 0);

	// --- skips and achievements (player/progress/after_level.cpp) ---
	// The skips answer through `pveCheckViewTable`.
	void JumpMap() const; // asks whether a level may be skipped; no answer at the last level
	SkipAnswer startJumper();
	void startBuyJumpNum(std::int64_t count);
	std::vector<ReachedLevelRecord> GetJumpMapInfo() const; // skipped, and not won since
	bool GetachieveAward(int achievement);                  // false when it is claimed already

	// --- what the server is told (basic_operations.cpp) ---
	void sendStarsRewardRequest();
	bool ratedThisVersion();
	bool WeXinAward();                         // for the first login with WeChat
	bool getScoreusReward();                   // for rating the game, once for each version
	void addTodayPlayTimes(std::int64_t time); // one more level, while the day has a mission for it
	void changePersonalWords(const std::string& words);
	void SendUUIDChanges(const std::string& old_id, const std::string& new_id);

	// --- Currently unused: kept as part of the interface.
	void setFirstMaxMapID(std::int64_t level);
	void setSecondMaxMapID(std::int64_t level);
	void AddStars(std::int64_t stars);
	void SetRookieStep(std::int64_t level);
	bool getIsFreeVIP2(std::int64_t time); // a member for some days, from the server
	void setHaveGotVIP2FreeItem(int slot, std::int64_t time);

private:
	void registerOperations();
	void initData();
	void HandleMapUnlock(std::int64_t result);
	void levelWasSkipped(std::int64_t level);
	void StoreBuyResp(const Reply<BasicRecord>& answer);
	bool joinForGold(bool for_ever);
};

basicInfo& GetBasicInfo(); // of the current player

// The third tier's gift is offered for a day from the first call, and counts as taken after that.
bool getIsGetFirstChargeGift(std::int64_t tier);
constexpr const char* third_gift_offered = "getIsGetFirstChargeGift3"; // the setting that holds that moment

void showRefusal(std::int64_t error); // tells the player why the server has sold nothing
