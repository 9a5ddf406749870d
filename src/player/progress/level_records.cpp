#include "player/progress/level_records.h"

#include "board/attempt.h"
#include "board/board.h"
#include "board/game.h"
#include "board/level.h"
#include "core/clock.h"
#include "engine/settings.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/upload.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/lessons.h"
#include "rules/shop/boosters.h"
#include "rules/tables.h"
#include "runtime/state/setting_keys.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

namespace
{
// The map once ended at these levels. A player who has passed one of them goes on.
constexpr std::array<std::int64_t, 9> old_ends = {1100, 1150, 1220, 1250, 1270, 1290, 1310, 1330, 1350};

std::array<BoosterWish, 3> wishesOf(const LevelStart& start)
{
	const bool in_lesson = !settingBool(setting_key::panelLessonSeen(start.level));
	const auto wish = [in_lesson](std::int64_t count) { return BoosterWish{count, true, in_lesson}; };
	return {wish(start.chosen[0]), wish(start.chosen[1]), wish(start.eggs)};
}

// The star battle gives free plays for levels started, except on Monday, when it rests.
void countForActivity(std::int64_t now)
{
	if (weekdayOf(now) == MONDAY)
		return;
	setSetting(setting_key::levels_started, settingNumber(setting_key::levels_started) + 1);
	setSetting(setting_key::day_of_last_start, dayOfYear(now));
	saveSettings();
}
}

// --- the player's records ---

mapMgr::mapMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMapMgr", SYS_MAP)
{
	registerNotify("init",
		[this](const auto&)
		{
			fillGaps();
			UpdateToFile();
		});
	registerNotify("update");
	registerNotify("readyGo");
	registerNotify("upload", [this](const auto&) { player.mKeptResult.dropWhenSafe(false); });
}

void mapMgr::onRookieLogin()
{
	addMap(MIN_MAPID);
}

bool mapMgr::onLoaded()
{
	if (!NetMultiUnit::onLoaded())
		return false;
	fillGaps();
	freeStuckPlayer();
	return true;
}

Saved mapMgr::SaveTofile(std::int64_t account_id)
{
	const Saved saved = NetMultiUnit::SaveTofile(account_id);
	return saved == Saved::yes ? player.mKeptResult.saveBooked() : saved;
}

ReachedLevelRecord* mapMgr::addMap(std::int64_t level)
{
	if (getUnit(level))
	{
		logwarn("the level has its record:", level);
		return nullptr;
	}
	UpdateToFile();
	return &addUnit({.mapId = level});
}

void mapMgr::fillGaps()
{
	const std::int64_t highest = std::min<std::int64_t>(player.mBasicInfo.getFirstMaxMapID(), MAX_MAPID);
	for (std::int64_t level = MIN_MAPID; level <= highest; ++level)
		if (!getUnit(level))
			addMap(level);
}

void mapMgr::freeStuckPlayer()
{
	const std::int64_t highest = player.mBasicInfo.getFirstMaxMapID();
	const ReachedLevelRecord* record = getUnit(highest);
	const bool was_an_end = std::find(old_ends.begin(), old_ends.end(), highest) != old_ends.end();
	if (was_an_end && record && isPassed(*record))
		player.mBasicInfo.SetMaxMap(highest + 1);
}

// --- the start of a level ---

StartRefusal mapMgr::PVEReadyGo(const LevelStart& start)
{
	basicInfo& basic = player.mBasicInfo;
	const std::int64_t now = wallSeconds();
	const MapRecord* level = MapCondition(static_cast<int>(start.level));
	if (!level)
		return StartRefusal::no_such_level;
	if (!getUnit(start.level))
		return StartRefusal::not_reached;

	const BoosterBill bill = priceBoosters(player.mCooldownMgr.units, start.level, wishesOf(start), now);
	const std::int64_t gold = bill.gold();
	const std::int64_t money = bill.money();
	if (!basic.hasGold(gold))
		return StartRefusal::gold;
	if (!basic.hasMoney(money))
		return StartRefusal::money;
	if (!bookLevelStart(player.books(), {start.level, gold, money, now}))
		return StartRefusal::stamina;
	useUpFreeBoosters(player.mCooldownMgr.units, bill, now);
	player.booksHaveChanged();
	basic.refreshStaminaAlarmNotify();
	countForActivity(now);

	Value::List booked;
	if (start.offers)
		for (const BoosterPrice& slot : bill.slots)
			booked.push_back(Value::List{slot.chosen, slot.cost, slot.free_for_member});
	sendServerCache("readyGo", start.level, booked, now);
	analyticsLevelBegins(start.level);
	return StartRefusal::none;
}

// --- the end of a level ---

std::int64_t starsFor(std::int64_t level, std::int64_t score)
{
	const MapRecord* definition = MapCondition(static_cast<int>(level));
	return definition ? definition->stars(score) : 0;
}

bool mapMgr::UploadPVE(const LevelResult& result)
{
	const MapRecord* level = MapCondition(static_cast<int>(result.level));
	if (!level || !CheckMapId(result.level) || !getUnit(result.level))
		return false;
	const LevelOutcome outcome =
		bookLevelResult(player.books(), *level, {result.level, result.score, result.time});
	player.booksHaveChanged();
	if (outcome.next_level_opens)
		player.mBasicInfo.nextLevelHasOpened();
	if (outcome.stars > 0)
		levelPassed(result, outcome);
	const std::int64_t number_before = player.mPacketCache.unit.max;
	sendUpload(result, outcome.stars);
	const std::int64_t number = player.mPacketCache.unit.max;
	player.mKeptResult.noteBooked(number > number_before ? number : 0);
	return outcome.next_level_opens;
}

void mapMgr::uploadQuit(std::int64_t level)
{
	sendUpload({.level = level, .time = wallSeconds()}, 0);
}

void mapMgr::sendUpload(const LevelResult& result, std::int64_t stars)
{
	queue("upload", uploadArguments(result, stars));
}

// Tells the rescue and the analytics of a level that was passed.
void mapMgr::levelPassed(const LevelResult& result, const LevelOutcome& outcome)
{
	if (outcome.first_pass)
		player.mMissionMgr.RescueMissionTrigger(result.level, result.time);
	player.mMissionMgr.RescueMissionComplete(result.level, result.time, outcome.stars);

	const Value::Record figures = {{"step", result.moves_left}, {"score", result.score}};
	Value::Record with_stage = figures;
	with_stage.emplace("stage", result.level);
	analyticsLevelCompleted(result.level);
	AnalyticsOnEvent("PassStage", with_stage);
	if (result.level > last_lesson_level)
		AnalyticsOnEvent("PassStage" + std::to_string(result.level), figures);
}

void mapMgr::checkTimeup(std::int64_t level, std::int64_t time)
{
	restartGateWait(player.mCooldownMgr.units, level, time);
	player.mCooldownMgr.UpdateToFile();
}

void mapMgr::SendKeyReward(std::int64_t level)
{
	giveKeyReward(player.books(), level, wallSeconds());
	player.booksHaveChanged();
}

// --- what screens ask ---

int playCountPve(int level)
{
	const ReachedLevelRecord* record = g_client.player ? g_client.player->mMapMgr.getUnit(level) : nullptr;
	return record ? static_cast<int>(record->playCountPve) : 0;
}

std::int64_t getStarNumberDuring(std::int64_t first, std::int64_t last)
{
	std::int64_t stars = 0;
	for (const auto& [level, record] : g_client.player->mMapMgr.units)
		if (level >= first && level <= last)
			stars += std::max<std::int64_t>(record.honorPve, 0);
	return stars;
}

std::int64_t getCurrStarsNumber()
{
	return getStarNumberDuring(MIN_MAPID, MAX_MAPID);
}

std::int64_t getNotThreeStarMapId(std::int64_t first, std::int64_t last)
{
	constexpr std::int64_t all_stars = 3;
	for (std::int64_t level = last; level > first; --level)
		if (const auto* record = g_client.player->mMapMgr.getUnit(level);
			record && record->honorPve < all_stars)
			return level;
	return first;
}

std::int64_t getStageWithMapId(std::int64_t level)
{
	return std::clamp<std::int64_t>(level, MIN_MAPID, MAX_MAPID) - MIN_MAPID + 1;
}

// --- the attempt in play ---

LevelResult presentResult()
{
	LevelResult result{.level = PGameData.wayPoint, .score = PGameData.PVEScore, .time = wallSeconds()};
	if (PGameData.combat)
	{
		result.moves = PGameData.combat->step;
		result.moves_left = PGameData.combat->lastStep; // the bonus has used them up since
	}
	result.seconds = static_cast<std::int64_t>(std::ceil(PGameData.costTimeEnd - PGameData.costTimeStart));
	for (const auto& [item, booster] : PGameData.items)
		result.items_used.emplace(item, booster.UseNumber);
	return result;
}

void levelInfoWriteIntoFile()
{
	if (!g_client.player) // in a trial of a level: the next player who comes must not inherit it
		return;
	LevelResult result = presentResult();
	// The bonus may not have begun.
	result.moves_left = PGameData.gateStep ? *PGameData.gateStep - result.moves : 0;
	g_client.player->mKeptResult.keep(result);
}
