// What the player's basic data says to the world server, and what follows when the server has answered. The
// names are known to the servers letter by letter. Most of these are queued: the change is here already, and
// the answer only sets the record right.
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/answers.h"
#include "rules/shop/rewards.h"
#include "runtime/text/formats.h"

void basicInfo::registerOperations()
{
	using Answer = Reply<BasicRecord>;
	registerNotify("init", [this](const Answer&) { initData(); });
	registerNotify("respPacketId");
	registerNotify(ask_holdings, [this](const Answer&) { player.mPacketCache.tellHoldings(); });
	registerNotify(tell_holdings);
	registerNotify("StoreBuy", [this](const Answer& answer) { StoreBuyResp(answer); });
	registerNotify("trialPayment",
		[](const Answer& answer)
		{
			if (answer.error == 0)
				paymentLeftCallback(answer.extra.whole());
		});
	registerNotify("DailyWork",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			dailyCallback(answer.extra);
			mainSceneDailyCallback();
		});
	registerNotify("Rookie");
	registerNotify("setIsAcceptPower", [](const Answer& answer) { setIsAcceptPowerCallback(answer.error); });
	registerNotify("StarsReward",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			starsRewardCallback(answer.extra);
		});
	registerNotify("MapUnlock", [this](const Answer& answer) { HandleMapUnlock(answer.error); });
	registerNotify("JumpMap"); // the skip was applied when it was asked for
	registerNotify("BuyJumpNum");
	registerNotify("BuyJumpTime",
		[this](const Answer& answer)
		{
			if (answer.error == 0)
				player.mCooldownMgr.EndCoolDownByID(COOL_JUMP_TIME);
		});
	registerNotify("VertifyRewardCode", vertifyRewardCodeCallback);
	registerNotify("GetVersionReward",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			versionRewardCallback(answer.error);
		});
	registerNotify("DailyWorkFix",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			dailyCallback(answer.extra);
		});
	for (const char* operation : {"StaminaInfiniteBuy", "PaySM", "PaySMWeek", "PayCountRecord", "UUIDChanges",
			 "FirstCharge", "BuyStamina", "GetVIP0Reward"})
		registerNotify(operation);
	registerNotify("GetVIP1Reward",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			getVIP1RewardCallback(answer.error, answer.extra);
			mainScenegetVIP1RewardCallback(answer.error, answer.extra);
		});
	registerNotify("BuyVIP2");
	registerNotify("BuyVIP2Limit");
	registerNotify("BuyVIP2UseGold",
		[this](const Answer& answer)
		{
			if (answer.error != 0)
				return showRefusal(answer.error);
			player.booksHaveChanged();
			buyVIP2Callback();
			buyVIP2Callback2();
			mainScenebuyVIP2Callback();
		});
	registerNotify("GetVIP2Reward",
		[this](const Answer& answer)
		{
			player.booksHaveChanged();
			getVIP2RewardCallback(answer.error, answer.extra);
			mainScenegetVIP2RewardCallback(answer.error, answer.extra);
		});
	for (const char* operation : {"PlayTimes", "DailyMission", "TodayReward", "GetachieveAward", "WeXinAward",
			 "Daily", "DailyFix", "AppStoreVertify", "AdsGet", "AdsRewardGet", "getScoreusReward",
			 "buyReliveTimes", "PurchaseRecord", "sendAdsInGame", "sendAdsInGameReward",
			 "changePersonalWords", "purchasefail", "offerWallAdsreward", "addRateUsCooldown", "getSSAward",
			 "recordUpdateVersion", "getUpdateAward", "Bluepay", "MolPay", "TrueMoney"})
		registerNotify(operation);
}

// The server's whole record, during a login or after a reset. The queue begins anew after its count.
void basicInfo::initData()
{
	if (!player.client.IsInGame())
		continueTutorial(unit.RookieStep);
	UpdateToFile();
	player.mPacketCache.ResetPacketCache(unit.PacketId);
	player.mAccMgr.ClientRegistInfo();
}

void basicInfo::sendStarsRewardRequest()
{
	askServer(*this, "StarsReward");
}

void basicInfo::changePersonalWords(const std::string& words)
{
	unit.PersonalWords = words;
	UpdateToFile();
	sendServerCache("changePersonalWords", words);
}

void basicInfo::SendUUIDChanges(const std::string& old_id, const std::string& new_id)
{
	sendServerCache("UUIDChanges", old_id, new_id);
}

bool basicInfo::ratedThisVersion()
{
	const CooldownRecord* rated = player.mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_APPSTORE);
	return rated && rated->Flag1 == getNormalVersion();
}

bool basicInfo::getScoreusReward()
{
	if (ratedThisVersion())
		return false;
	coolDownMgr& cooldowns = player.mCooldownMgr;
	cooldowns.AddCoolDownInfo(COOL_EVENT_APPSTORE, COOLDOWN_INFI).second->Flag1 = getNormalVersion();
	cooldowns.UpdateToFile();
	addGold(rating_gold);
	sendServerCache("getScoreusReward", getNormalVersion());
	return true;
}

bool basicInfo::WeXinAward()
{
	coolDownMgr& cooldowns = player.mCooldownMgr;
	if (cooldowns.GetCoolDownInfoByID(COOL_WEXIN_AWARD))
		return false;
	cooldowns.AddCoolDownInfo(COOL_WEXIN_AWARD, COOLDOWN_INFI);
	cooldowns.UpdateToFile();
	addGold(wechat_welcome.gold);
	addMoney(wechat_welcome.money);
	player.mPackageMgr.addItems(wechat_welcome.items);
	player.mPackageMgr.UpdateToFile();
	sendServerCache("WeXinAward");
	return true;
}

void basicInfo::addTodayPlayTimes(std::int64_t time)
{
	CooldownRecord* mission = player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_DAY_MISSION, time);
	if (!mission)
		return;
	++mission->Flag3;
	player.mCooldownMgr.UpdateToFile();
	sendServerCache("PlayTimes", time);
}
