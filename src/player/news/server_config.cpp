#include "player/news/server_config.h"

#include "core/log.h"
#include "phone/updater.h"
#include "player/news/time_windows.h"
#include "player/storage/local_db.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/state/updates.h"

#include <algorithm>
#include <span>

namespace
{
// A setting has the same name in the server's document and in the database.
struct Setting
{
	const char* name;
	Value* value;
};
constexpr Setting game_settings[] = {
	{"AdvertisementGameList", &AdvertisementGameList},
	{"AdvertisementGameListIDAFAClick", &AdvertisementGameListIDAFAClick},
	{"ServerControlAdsList", &ServerControlAdsList},
	{"ServerOpenAdsDownloadedGooglePlay", &ServerOpenAdsDownloadedGooglePlay},
};
constexpr Setting activity_settings[] = {
	{"LIMIT_ACTIVITY_IDS", &LIMIT_ACTIVITY_IDS},
	{"LIMIT_ACTIVITY_MAP", &LIMIT_ACTIVITY_MAP},
};
constexpr const char* switch_word = "SwitchControlByServer";

bool registered = false;

StoredValue keptConfig()
{
	return LocalDB.GetBlobObj(
		joinedText("SELECT data FROM", server_config_table, "WHERE ID =", SERVER_VERSION, ";"));
}

// Each delivery writes its own fields and leaves the others as they are.
void keep(Value::Record fields)
{
	StoredValue kept = keptConfig();
	if (kept.outcome == StoredValue::failed)
		return logwarn(server_config_table, "cannot be read, and stays as it is");
	fields.merge(kept.value.asRecord());
	LocalDB.SaveBlobObj(joinedText("INSERT OR REPLACE INTO", server_config_table, "(ID, data) VALUES(",
							SERVER_VERSION, ", ?);"),
		fields);
}

Value::Record recordOf(std::span<const Setting> settings)
{
	Value::Record record;
	for (const Setting& setting : settings)
		record[setting.name] = *setting.value;
	return record;
}

void takeFrom(const Value& record, std::span<const Setting> settings)
{
	for (const Setting& setting : settings)
		*setting.value = record[setting.name];
}

bool isSet(const Value& flag)
{
	return !flag.isNone() && flag != Value(false);
}

bool isRecord(const Value& value)
{
	return value.isRecord();
}

// Words and a ranking belong to activities with prizes: a festival has a screen of its own.
void noteActivity(int id, const Value& entry)
{
	const bool open = checkActivityOpen(id);
	const bool has_prizes = !entry["reward"].list().empty();
	if (has_prizes && !open && checkIsInTimeWindow(entry["rewardTime"]))
	{
		showLimitRank = true;
		limitActivityID = id;
	}
	if (!open && !checkIsInTimeWindow(entry["readyTime"]))
		return;
	showVersionOpen = true;
	if (has_prizes)
	{
		showVersionOpenTitle = entry["title"].text();
		showVersionOpenDetail = entry["context"].text();
	}
}

void UpdateLimitActivtyDataByHttpDownload()
{
	for (const auto& [id, entry] : LIMIT_ACTIVITY_MAP.record())
		if (acceptsVersion(entry["checkVersionStr"], SERVER_VERSION))
			noteActivity(std::atoi(id.c_str()), entry);
}

void AdvertisementGameListCallback()
{
	Value::List shown, counted;
	for (Value game : AdvertisementGameList.list())
		if (isSet(game["idfaclick"]))
		{
			game.asRecord().erase("idfaclick");
			game.asRecord().erase("pro");
			counted.push_back(game);
		}
		else
			shown.push_back(game);
	AdvertisementGameList = shown;
	AdvertisementGameListIDAFAClick = counted;
	keep(recordOf(game_settings));
	if (!shown.empty())
		Callback_Table.callback = true;
}

void takeGames(const Value::List& arguments)
{
	const Value& games = firstOf(arguments)["AdvertisementGameList"];
	if (!games.isList() || !std::all_of(games.list().begin(), games.list().end(), isRecord))
		return logwarn("no list of promoted games has come");
	takeFrom(firstOf(arguments), game_settings);
	AdvertisementGameListCallback();
}

void takeActivities(const Value::List& arguments)
{
	const Value& table = firstOf(arguments)["LIMIT_ACTIVITY_MAP"];
	const auto is_entry = [](const auto& entry) { return entry.second.isRecord(); };
	if (!table.isRecord() || !std::all_of(table.record().begin(), table.record().end(), is_entry))
		return logwarn("no table of activities has come");
	takeFrom(firstOf(arguments), activity_settings);
	ActivityListCallback();
}
}

void loadServerConfig()
{
	takeFrom({}, game_settings);
	takeFrom({}, activity_settings);
	SwitchControlByServer = 0;
	registered = Callback_Table.callback = showVersionOpen = showLimitRank = false;
	showVersionOpenTitle = showVersionOpenDetail = "";
	limitActivityID = 0;
	declareVar("AdvertisementGameListCallback", takeGames);
	declareVar("ActivityListCallback", takeActivities);
}

void restoreServerConfig()
{
	const Value kept = keptConfig().value;
	takeFrom(kept, game_settings);
	takeFrom(kept, activity_settings);
	SwitchControlByServer = kept[switch_word].whole();
	if (LIMIT_ACTIVITY_IDS.isList())
		UpdateLimitActivtyDataByHttpDownload();
}

void ADAndActivityRegister(const std::string& games_address, const std::string& activities_address)
{
	if (!std::exchange(registered, true))
		NativeRegistScriptURL(games_address, activities_address);
}

void ResetSwitchControlByServer(std::int64_t word)
{
	dlog("the server's switch word is", word);
	SwitchControlByServer = word;
	keep({{switch_word, word}});
}

void ActivityListCallback()
{
	if (!LIMIT_ACTIVITY_MAP.isRecord())
		return;
	keep(recordOf(activity_settings));
	UpdateLimitActivtyDataByHttpDownload();
	mainSceneActivityListCallback();
}
