#include "player/progress/level_records.h"

#include "board/attempt.h"
#include "board/board.h"
#include "board/game.h"
#include "core/clock.h"
#include "core/write_ahead_log.h"
#include "engine/settings.h"
#include "phone/analytics.h"
#include "phone/phone.h"
#include "phone/storage.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/upload.h"
#include "player/storage/data_loop.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/lessons.h"
#include "rules/shop/boosters.h"
#include "rules/tables.h"
#include "runtime/state/setting_keys.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <string>
#include <vector>

namespace
{

// The map once ended at these levels. Whoever has passed one of them goes on.
constexpr std::array<std::int64_t, 9> old_ends = {1100, 1150, 1220, 1250, 1270, 1290, 1310, 1330, 1350};

std::array<BoosterWish, 3> wishesOf(const LevelStart& start)
{
	const bool in_lesson = !settingBool(setting_key::panelLessonSeen(start.level));
	const auto wish = [in_lesson](std::int64_t count) { return BoosterWish{count, true, in_lesson}; };
	return {wish(start.chosen[0]), wish(start.chosen[1]), wish(start.eggs)};
}

// The weekday activity gives tries for levels played, except on the day on which its week begins.
void countForActivity(std::int64_t now)
{
	if (weekdayOf(now) == MONDAY)
		return;
	setSetting(setting_key::levels_started, settingNumber(setting_key::levels_started) + 1);
	setSetting(setting_key::day_of_last_start, dayOfYear(now));
	saveSettings();
}

constexpr const char* kept_result_file = "LevelRecord.d";

std::string kept_attempt; // names the attempt in that file, until it is booked

std::string lastBookedAttempt()
{
	return LocalDB.GetBlobObj(joinedText("SELECT data FROM", booked_attempt_table, "WHERE ID = 1;"))
		.value["attempt"]
		.text();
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
	registerNotify("upload", [this](const auto&) { emptyKeptResult(false); });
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
	if (saved != Saved::yes || booked_attempt_.empty())
		return saved;
	return LocalDB.SaveBlobObj(
		joinedText("INSERT OR REPLACE INTO", booked_attempt_table, "(ID, data) VALUES(1, ?);"),
		Value::Record{{"attempt", booked_attempt_}});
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
	if (was_an_end && record && (record->honorPve >= 1 || record->IsGetPve == 1))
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
	player.mCooldownMgr.UpdateToFile();
	basic.UpdateToFile();
	basic.refreshStaminaAlarmNotify();
	countForActivity(now);

	Value::List booked;
	if (start.offers)
		for (const BoosterPrice& slot : bill.slots)
			booked.push_back(Value::List{slot.chosen, slot.cost, slot.free_for_member});
	sendServerCache("readyGo", start.level, booked, now);
	analyticsLevelBegins(start.level);
	UpdateToFile();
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
	for (NetAbstract* unit : std::initializer_list<NetAbstract*>{
			 this, &player.mBasicInfo, &player.mPackageMgr, &player.mCooldownMgr})
		unit->UpdateToFile();
	if (outcome.next_level_opens)
		player.mBasicInfo.nextLevelHasOpened();
	if (outcome.stars > 0)
		levelPassed(result, outcome);
	const std::int64_t number_before = player.mPacketCache.unit.max;
	sendUpload(result, outcome.stars);
	upload_number_ = player.mPacketCache.unit.max > number_before ? player.mPacketCache.unit.max : 0;
	forgetKeptLevelResult();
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

// Who else wants to know of a pass.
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
	player.mPackageMgr.UpdateToFile();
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

// --- what a crash must not lose ---

LevelResult presentResult()
{
	LevelResult result{.level = PGameData.wayPoint, .score = PGameData.PVEScore, .time = wallSeconds()};
	if (PGameData.combat)
		result.moves = PGameData.combat->step;
	if (PGameData.gateStep)
		result.moves_left = *PGameData.gateStep - result.moves;
	result.seconds = static_cast<std::int64_t>(std::ceil(PGameData.costTimeEnd - PGameData.costTimeStart));
	for (const auto& [item, booster] : PGameData.items)
		result.items_used.emplace(item, booster.UseNumber);
	return result;
}

void levelInfoWriteIntoFile()
{
	if (!g_client.player)
		return; // a trial of a level: the next player who comes must not inherit it
	const LevelResult result = presentResult();
	if (kept_attempt.empty())
		kept_attempt = newId();
	// The player's own number: a login may have named another one's, who waits for the end of this level.
	const std::int64_t player = g_client.player->mPlayerBase.GetPlayerId();
	Pack_WriteDataSoon(kept_result_file,
		Value::Record{{"wayPoint", result.level}, {"PVEScore", result.score}, {"itemCost", itemsUsed(result)},
			{"costStep", result.moves}, {"lastStep", result.moves_left}, {"costTime", result.seconds},
			{"curTime", result.time}, {"playerId", player}, {"rows", g_client.getAccountId()},
			{"attempt", kept_attempt}});
}

void mapMgr::attemptIsBooked(const std::string& attempt)
{
	if (!attempt.empty())
		booked_attempt_ = attempt;
	result_is_kept_ = true;
	UpdateToFile();
}

// Not before: a crash in between would lose the win.
void mapMgr::emptyKeptResult(bool all_is_saved)
{
	const bool server_has_it = upload_number_ > 0 && player.mPacketCache.unit.min > upload_number_;
	if (!result_is_kept_ || !(all_is_saved || server_has_it))
		return;
	result_is_kept_ = false;
	upload_number_ = 0;
	if (!kept_attempt.empty())
		return;           // the file is the next attempt's by now
	LocalDB.log().sync(); // the disk gets the booking first
	Pack_WriteDataSoon(kept_result_file, Value::Record());
}

void forgetKeptLevelResult()
{
	mapMgr& levels = g_client.player->mMapMgr;
	levels.attemptIsBooked(std::exchange(kept_attempt, {}));
	levels.emptyKeptResult(saveChangedUnits());
}

void bookKeptLevelResult()
{
	kept_attempt.clear();
	const Value kept = Pack_ReadData(kept_result_file).value_or(Value());
	// Only a server names the player, and two servers may use one number. The device knows whose data it is,
	// except before the first account.
	const auto differs = [&kept](const char* name, std::int64_t now)
	{ return kept[name].whole() > 0 && now > 0 && kept[name].whole() != now; };
	const bool somebody_elses =
		differs("playerId", g_client.GetPlayerId()) || differs("rows", g_client.getAccountId());
	if (kept.record().empty() || somebody_elses || !g_client.player)
		return;
	const std::string attempt = kept["attempt"].text(std::to_string(kept["curTime"].whole())); // older: none
	if (attempt == lastBookedAttempt())
		return Pack_WriteDataSoon(kept_result_file, Value::Record());
	if (g_client.player->mMapMgr.hasBooked(attempt))
		return; // in this run, and not saved yet
	LevelResult result{.level = kept["wayPoint"].whole(),
		.score = kept["PVEScore"].whole(),
		.moves = kept["costStep"].whole(),
		.moves_left = kept["lastStep"].whole(),
		.seconds = kept["costTime"].whole(),
		.time = kept["curTime"].whole()};
	for (const auto& [item, count] : kept["itemCost"].record())
		if (!item.empty() && item.size() < 18 && item.find_first_not_of("0123456789") == std::string::npos)
			result.items_used.emplace(std::stoll(item), count.whole());
	kept_attempt = attempt;
	g_client.player->mMapMgr.UploadPVE(result);
	kept_attempt.clear();
}
