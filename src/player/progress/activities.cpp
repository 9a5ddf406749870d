#include "player/progress/activities.h"

#include "board/attempt.h"
#include "board/level.h"
#include "core/clock.h"
#include "core/steps.h"
#include "core/write_ahead_log.h"
#include "phone/analytics.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "player/progress/upload.h"
#include "player/storage/data_loop.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "rules/events/event_draws.h"
#include "rules/events/weekly_events.h"
#include "rules/shop/items.h"
#include "runtime/edition.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <utility>

namespace
{
constexpr std::int64_t weekend_tiers = 4;
constexpr int text_prizes_by_mail = 4384;

// Tells the player why the server has refused. Codes that are not listed here show nothing.
void showActivityRefusal(std::int64_t code)
{
	using namespace event_refusal;
	constexpr std::pair<int, int> texts[] = {{wrong_clock, 0}, {no_weekday_plays, 1}, {no_weekend_plays, 1},
		{closed, 2}, {star_tier_taken, 3}, {box_taken, 3}, {not_reached, 4}, {box_not_reached, 4},
		{rank_prize_taken, 5}, {too_few_friends, 6}, {still_counting, 7}};
	if (code == box_not_reached && !isEventDay(weekend_level, wallSeconds()))
		return showTip(text_prizes_by_mail); // above the box stands what was reached last weekend
	for (const auto& [known, number] : texts)
		if (code == known)
			showTip(number);
}

// A winner's number has waited in the stored queue, and the database's log remembers every state of that.
void forgetPhoneNumber()
{
	whenSafelyStored(appLifetime(), [] { LocalDB.log().wipeSoon(); });
}
}

actMgr::actMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mActMgr", SYS_ACTIVITY)
{
	registerNotify("init",
		[this](const auto&)
		{
			start_on_its_way_ = 0; // the server's data has emptied the queue: no answer will come
			ranks_asked_.clear();
			addMissing();
			UpdateToFile();
		});
	for (const char* operation :
		{"update", "enterScene", "upload", "resetSFData", "getSFReward", "addUseItemTimes"})
		registerNotify(operation);
	registerNotify("readyGo",
		[this](const auto& reply) { startWasAnswered(reply.error, reply.extra["mapId"].whole()); });

	const std::pair<const char*, const ResultSlot*> rewards[] = {{"GetLevelReward", &GetLevelRewardCallback},
		{"GetFriendRankReward", &GetFriendRankRewardCallback},
		{"GetWeekendScoreReward", &GetWeekendScoreRewardCallback},
		{"GetWeekendCoinReward", &GetWeekendCoinRewardCallback}};
	for (const auto& [operation, slot] : rewards)
		registerNotify(operation,
			[this, answer = slot](const auto& reply)
			{
				if (reply.error != 0)
					return showActivityRefusal(reply.error);
				player.booksHaveChanged();
				(*answer)(reply.error, reply.extra);
			});

	const std::pair<const char*, const ResultSlot*> plays[] = {
		{"addPlayTime", &AddPlayTimeCallback}, {"addWeekendPlayTime", &addWeekendPlayTimeCallback}};
	for (const auto& [operation, slot] : plays)
		registerNotify(operation,
			[this, answer = slot](const auto& reply)
			{
				player.mCooldownMgr.UpdateToFile();
				(*answer)(reply.error, reply.extra);
			});

	registerNotify(
		"GetFriendAndGlobalRank", [this](const auto& reply) { rankWasAnswered(reply.error, reply.extra); });
	registerNotify("getRewardLimitActivity",
		[](const auto& reply)
		{
			forgetPhoneNumber();
			if (reply.error == 0 || reply.error == event_refusal::no_prize_now)
				showTip(reply.error == 0 ? 8 : 9);
		});
	registerNotify("GetChampionInfo",
		[](const auto& reply)
		{
			if (reply.error == 0 && readChampion(reply.extra))
				GetChampionInfoCallback(reply.extra);
		});
	registerNotify("SendChampionWords", SendChampionWordsCallback);
	registerNotify("SendChampionFlower",
		[this](const auto& reply)
		{
			player.booksHaveChanged();
			SendChampionFlowerCallback(reply.error, reply.extra);
		});
}

void actMgr::onRookieLogin()
{
	addUnit({.mapId = weekday_level});
	UpdateToFile();
}

bool actMgr::onLoaded()
{
	if (!NetMultiUnit::onLoaded())
		return false;
	addMissing();
	return true;
}

void actMgr::addMissing()
{
	for (std::int64_t level = MIN_ACTID; level <= MAX_ACTID; ++level)
		if (units.try_emplace(level, ActivityRecord{.mapId = level}).second)
			UpdateToFile();
}

// --- runs ---

StartRefusal actMgr::PVEReadyGo(std::int64_t level)
{
	armed_level_ = level;
	const bool is_paid = isStartPaid(level);
	unused_start_ = 0;
	if (level < MIN_ACTID || level > MAX_ACTID)
	{
		showTip(1366);
		return StartRefusal::no_such_level;
	}
	if (!MapCondition(static_cast<int>(level)))
	{
		logerror("map config is not exist mapid:", level);
		return StartRefusal::no_such_level;
	}
	basicInfo& basic = player.mBasicInfo;
	const std::int64_t now = wallSeconds();
	if (level == first_festival_level) // its energy pays for the whole chain
	{
		if (!basic.IsInInfiniteStamina(now).running && !basic.hasStamina(level_start_stamina, now))
			return StartRefusal::stamina;
		basic.addStamina(-level_start_stamina, now);
	}
	if (isFestivalStage(level))
	{
		sendServer("readyGo", level, now);
		aibattleCallback.callAndClear();
	}
	else if (is_paid)
	{
		aibattleCallback.callAndClear();
	}
	else if (std::exchange(start_on_its_way_, level) != level) // a second press pays no second play
	{
		sendServer("readyGo", level);
	}
	AnalyticsOnEvent("Activity", {{"play", std::to_string(level)}});
	analyticsLevelBegins(level);
	UpdateToFile();
	return StartRefusal::none;
}

// An answer may come late, when the player waits for another level or for none. A stage of the festival never
// waits for one.
void actMgr::startWasAnswered(std::int64_t error, std::int64_t level)
{
	if (error != 0 || level == start_on_its_way_)
		start_on_its_way_ = 0;
	if (error != 0)
		return showActivityRefusal(error);
	sendServer("enterScene", level);
	if (level != armed_level_ || !isWeeklyLevel(level))
		return;
	unused_start_ = aibattleCallback ? 0 : level;
	start_paid_at_ = wallSeconds();
	aibattleCallback.callAndClear();
}

void actMgr::UploadPVE(const LevelResult& result, std::int64_t collected)
{
	ActivityRecord* best = getUnit(result.level);
	if (!best)
		return;
	unused_start_ = 0;
	const std::int64_t stars = starsFor(result.level, result.score);
	analyticsLevelCompleted(result.level);
	if (isFestivalStage(result.level))
		collected = festivalStagePassed(units, result.level, stars);
	updatePVEMapInfo(
		*best, {.mapId = result.level, .scorePve = result.score, .honorPve = stars, .record = collected});
	if (result.level == weekend_level)
		player.mCooldownMgr.AddCoolDownInfo(COOL_ROOKIE_WEEKACT, COOLDOWN_INFI);
	sendUpload(result, stars, collected);
	UpdateToFile();
	player.mKeptResult.noteBooked();
}

void actMgr::uploadQuit(std::int64_t stage)
{
	festivalStagePassed(units, stage, 0);
	sendUpload({.level = stage, .time = wallSeconds()}, 0, 0);
	UpdateToFile();
}

void actMgr::sendUpload(const LevelResult& result, std::int64_t stars, std::int64_t record)
{
	Value::List arguments = uploadArguments(result, stars);
	arguments.push_back(record);
	send("upload", std::move(arguments));
}

std::int64_t collectedInRun()
{
	const auto& goals = PGameData.pCRecords;
	for (auto goal = goals.rbegin(); goal != goals.rend(); ++goal)
		if (PGameData.wayPoint != weekend_level || goal->type == pType_Barrier_CNFill)
			return goal->Index;
	return 0;
}

// --- plays, rewards and ranks ---

bool actMgr::isStartPaid(std::int64_t level) const
{
	return unused_start_ == level && midnightOf(start_paid_at_) == midnightOf(wallSeconds());
}

std::int64_t actMgr::runBeganAt() const
{
	return start_paid_at_ != 0 ? start_paid_at_ : wallSeconds();
}

bool actMgr::isRunOfLastWeek() const
{
	return mondayOf(runBeganAt()) != mondayOf(wallSeconds());
}

std::int64_t actMgr::playsLeft(std::int64_t level)
{
	const CooldownRecord* today = player.mCooldownMgr.GetCoolDownInfoByID(playsRecordOf(level));
	return (today ? today->Flag1 : 0) + (isStartPaid(level) ? 1 : 0);
}

void actMgr::addPlayTime(std::int64_t count, bool free)
{
	sendServer("addPlayTime", count, free, bookedPlatform());
}

void actMgr::addWeekendPlayTime(std::int64_t count, bool free)
{
	sendServer("addWeekendPlayTime", count, bookedPlatform(), free);
}

void actMgr::buyPlays(std::int64_t level, std::function<void()> close)
{
	if (level == weekday_level)
		buyFromServer("addPlayTime", [this] { addPlayTime(plays_sold); }, {.close = std::move(close)});
	else
		buyFromServer(
			"addWeekendPlayTime", [this] { addWeekendPlayTime(plays_sold); }, {.close = std::move(close)});
}

void actMgr::addUseItemTimes()
{
	const std::int64_t now = wallSeconds();
	if (!giveDailyCharge(player.mCooldownMgr.units, now))
		return;
	player.mCooldownMgr.UpdateToFile();
	sendServer("addUseItemTimes", now);
}

void actMgr::getLevelReward(std::int64_t level, std::int64_t tier)
{
	askServer(*this, "GetLevelReward", {level, tier});
}

void actMgr::getFriendRankReward(std::int64_t level)
{
	askServer(*this, "GetFriendRankReward", {level});
}

void actMgr::getFriendAndGlobalRank(std::int64_t level)
{
	ranks_asked_.push_back(level);
	sendServer("GetFriendAndGlobalRank", level);
}

void actMgr::rankWasAnswered(std::int64_t error, const Value& told)
{
	if (ranks_asked_.empty())
		return; // asked before the game was last closed
	const std::int64_t level = ranks_asked_.front();
	ranks_asked_.erase(ranks_asked_.begin());
	if (error == 0)
		GetFriendAndGlobalRankCallback(
			level, told["myFriendRank"].whole(), told["enoughFriends"].boolean(true));
}

void actMgr::GetWeekendScoreReward(std::int64_t tier)
{
	askServer(*this, "GetWeekendScoreReward", {tier});
}

void actMgr::GetWeekendCoinReward(std::int64_t tier)
{
	askServer(*this, "GetWeekendCoinReward", {tier});
}

void actMgr::getRewardLimitActivity(std::int64_t activity, const std::string& phone)
{
	askServer(*this, "getRewardLimitActivity", {activity, phone});
}

// Queued, but most of them ask for something that the player waits for.
bool actMgr::send(std::string_view operation, Value::List arguments)
{
	const bool is_queued = queue(operation, std::move(arguments));
	player.mPacketCache.sendSoon();
	return is_queued;
}

void actMgr::GetChampionInfo()
{
	sendServer("GetChampionInfo");
}

void actMgr::SendChampionWords(const std::string& words)
{
	sendServer("SendChampionWords", words);
}

void actMgr::SendChampionFlower()
{
	sendServer("SendChampionFlower");
}

bool actMgr::isRankPrizeTaken(std::int64_t level)
{
	return player.mCooldownMgr.GetCoolDownInfoByID(rankPrizeRecordOf(level));
}

bool actMgr::IsCanGetStarWarLevelReward(std::int64_t tier)
{
	return !player.mCooldownMgr.GetCoolDownInfoByID(composedCooldown(COOL_STARWAR_LEVEL_REWARD, tier));
}

std::int64_t actMgr::nextTier(std::int64_t reward)
{
	std::int64_t tier = 1;
	while (tier <= weekend_tiers && player.mCooldownMgr.GetCoolDownInfoByID(composedCooldown(reward, tier)))
		++tier;
	return tier;
}

std::int64_t actMgr::IsCanGetWeekendScoreReward()
{
	return nextTier(COOL_WEEKENDACT_SCORE_REWARD);
}

std::int64_t actMgr::IsCanGetWeekendCoinReward()
{
	return nextTier(COOL_WEEKENDACT_COIN_REWARD);
}

// --- the festival ---

void actMgr::resetSFData()
{
	const std::int64_t now = wallSeconds();
	coolDownMgr& cooldowns = player.mCooldownMgr;
	if (cooldowns.GetCoolDownInfoByID(COOL_EVENT_SPRING_FESTIVAL))
		return;
	cooldowns.AddCoolDownInfo(COOL_EVENT_SPRING_FESTIVAL, COOLDOWN_DAY, 1, now);
	closeFestivalStages(units);
	UpdateToFile();
	sendServer("resetSFData", now);
}

bool actMgr::getSFReward(const Reward& reward)
{
	const std::int64_t now = wallSeconds();
	coolDownMgr& cooldowns = player.mCooldownMgr;
	if (cooldowns.GetCoolDownInfoByID(COOL_EVENT_SPRING_REWARD))
	{
		showTip(1359);
		return false;
	}
	Value::List items;
	for (const ItemCount& gift : reward.items)
		items.push_back(Value::List{gift.id, gift.count});
	giveReward(player.mBasicInfo.unit, player.mPackageMgr.units, asFestivalGift(reward), now);
	player.booksHaveChanged();
	cooldowns.AddCoolDownInfo(COOL_EVENT_SPRING_REWARD, COOLDOWN_DAY, 1, now);
	sendServer(
		"getSFReward", Value::Record{{"money", reward.money}, {"gold", reward.gold}, {"items", items}}, now);
	getSFRewardCallback();
	return true;
}
