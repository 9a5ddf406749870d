// What goes wrong on the way to the server, and what the script changes over there.
#include "playtest.h"

#include "core/assets.h"
#include "core/clock.h"
#include "core/files.h"
#include "own_server.h"
#include "phone/phone.h"
#include "rules/cards/equipment.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/events/weekly_events.h"
#include "rules/levels/merged_levels.h"
#include "runtime/reports.h"
#include "runtime/state/map_table.h"
#include "server/event_standings.h"
#include "server/friendship.h"
#include "server/neighbours.h"
#include "server/post.h"

#include <nlohmann/json.hpp>

namespace
{
void network(const Words& words)
{
	NetworkConditions conditions = networkConditions();
	conditions.reachable = words.text(0) == "on";
	setNetworkConditions(conditions);
}

// The server's file is lost or damaged, a copy of it is saved, or that copy is restored. The server starts
// again, and the game runs on.
void changeServersFile(const std::string& how)
{
	namespace fs = std::filesystem;
	const auto overwrite = fs::copy_options::overwrite_existing;
	if (how == "lost")
		loseOwnServersFile();
	else if (how == "damaged")
		restartOwnServer([](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); });
	else if (how == "saved")
		restartOwnServer(
			[](const fs::path& file) { fs::copy_file(file, file.string() + ".saved", overwrite); });
	else if (how == "restored")
		restartOwnServer(
			[](const fs::path& file) { fs::copy_file(file.string() + ".saved", file, overwrite); });
	else
		throw Failure("the server's file is lost, damaged, saved or restored");
}

// What goes wrong between the game and its server, from now on or once.
void tellServer(const Words& words)
{
	NetworkConditions conditions = networkConditions();
	const std::string& wish = words.text(0);
	if (wish == "delay")
		conditions.delay = words.number(1);
	else if (wish == "disorder")
		conditions.disorder = words.number(1);
	else if (wish == "drop")
		cutConnections();
	else if (wish == "file" && ownServer())
		changeServersFile(words.text(1));
	else if (wish == "refuse" && ownServer())
		ownServer()->refuseNext(words.text(1), words.whole(2));
	else
		throw Failure("the server cannot do this: " + wish);
	setNetworkConditions(conditions);
}

// What `set` changes, by its first word. `n(1)` is the first number after that.
using Numbers = std::function<std::int64_t(std::size_t)>;
const std::map<std::string, void (*)(PlayerData& data, const Numbers& n)> changes = {
	{"gold", [](auto& data, auto& n) { data.basic.Gold = n(1); }},
	{"coins", [](auto& data, auto& n) { data.basic.Money = n(1); }},
	{"stamina", [](auto& data, auto& n)
		{ std::tie(data.basic.Stamina, data.basic.StaminaUpTime) = std::pair(n(1), wallSeconds()); }},
	{"item", [](auto& data, auto& n) { data.items[n(1)] = {.DataId = n(1), .Count = n(2)}; }},
	{"record", [](auto& data, auto& n)
		{ data.cooldowns[n(1)] = newCooldown(n(1), COOLDOWN_DAY, n(2), 0, wallSeconds()); }},
	{"plays", // at 10001 or 10002, today
		[](auto& data, auto& n)
		{
			CooldownRecord& plays = data.cooldowns[playsRecordOf(n(1))];
			plays = newCooldown(playsRecordOf(n(1)), COOLDOWN_DAY, 1, 0, wallSeconds());
			plays.Flag1 = n(2);
		}},
	{"run", // the level, its score, what was collected: as if just played
		[](auto& data, auto& n)
		{ bookRun(data, {.mapId = n(1), .scorePve = n(2), .record = n(3)}, wallSeconds()); }},
	{"mail", [](auto& data, auto& n)
		{ data.mails[n(1)] = {.UID = n(1), .type = n(1), .send_time = wallSeconds()}; }},
	{"post", // mails of this type from so many neighbours
		[](auto& data, auto& n)
		{
			for (std::int64_t i = 0; i < n(2); ++i)
				deliver(
					data, mailFrom(neighbour(first_neighbour + i, wallSeconds()), static_cast<int>(n(1))));
		}},
	{"friends", // so many of the neighbours
		[](auto& data, auto& n)
		{
			for (std::int64_t id = first_neighbour; id < first_neighbour + n(1); ++id)
				describe(data.friends[id], neighbour(id, wallSeconds()));
		}},
	{"hero", // the card in this place of the collection, from 1
		[](auto& data, auto& n)
		{ data.cards[n(1)] = {n(1), CardIDs.at(static_cast<std::size_t>(n(1) - 1))}; }},
	{"skill", // of the hero in this place, at this level
		[](auto& data, auto& n)
		{ lastingRecord(data.cooldowns, composedCooldown(COOL_CARD_LEVELS, n(1))).Flag1 = n(2); }},
	{"equipment", // one item of every series, at this level
		[](auto& data, auto& n)
		{
			for (std::int64_t item = 1; const std::int64_t series : ItemSeriesIDs)
			{
				data.equipment[item] = {item, series * 10000 + n(1)};
				++item;
			}
		}},
	{"boxes", // for draws of equipment
		[](auto& data, auto& n) { lastingRecord(data.cooldowns, COOL_ITEM_DRAWS).Flag1 = n(1); }},
	{"photo", // as if the social network had one: this one of the neighbours' six
		[](auto& data, auto& n)
		{
			data.shown = {.FriendId = data.profile.PlayerId,
				.nickname = "me",
				.headimgurl = "/faces/" + std::to_string(n(1)) + ".png",
				.headmd5 = "face" + std::to_string(n(1))};
		}},
	{"rungs", // of the star rewards, as claimed
		[](auto& data, auto& n) { data.basic.StarRewardCount = n(1); }},
	{"stars", // on each of the levels from .. to
		[](auto& data, auto& n)
		{
			for (std::int64_t level = n(2); level <= n(3); ++level)
				data.levels[level].honorPve = n(1);
			data.basic.StarCount = starsOnMap(data.levels);
		}},
	{"highest",
		[](auto& data, auto& n)
		{
			for (data.basic.MaxMap = MIN_MAPID; data.basic.MaxMap < n(1); ++data.basic.MaxMap)
			{
				const std::int64_t level = data.basic.MaxMap;
				data.levels[level] = {.mapId = level, .scorePve = 1000, .honorPve = 1};
				data.levels[level + 1] = {.mapId = level + 1};
			}
			data.basic.StarCount = starsOnMap(data.levels);
		}},
};

// Changes the player's data at the server, which then sends it to the game.
void setPlayer(const Words& words)
{
	if (!ownServer() || playerReport()["online"] != true)
		throw Failure("only a player with a link can be changed");
	const auto change = changes.find(words.text(0));
	if (change == changes.end())
		throw Failure("this cannot be set: " + words.text(0));
	pass(1); // what waits in the queue comes first
	ownServer()->changeLastPlayer([&](PlayerData& data)
		{ change->second(data, [&words](std::size_t i) { return words.longWhole(i); }); });
	pass(look_every + networkConditions().delay);
	gRefreshTopBarHandler();
}

// The server's document of this name is from now on: a file of assets/documents/, these words, or "usual".
void setDocument(const Words& words)
{
	const std::filesystem::path file = setup.server_data / "documents" / (words.text(0) + ".json");
	if (words.text(1) == "usual")
		std::filesystem::remove(file);
	else
		replaceFile(file, readFile(assetFile("documents") / words.text(1)).value_or(words.from(1)));
}
}

Commands serverCommands()
{
	return {
		{"network on/off", "whether the server can be reached", network},
		{"server FAULT",
			"delay SECONDS; disorder SECONDS; drop; refuse OPERATION CODE;\n"
			"file lost/damaged/saved/restored",
			tellServer},
		{"set WHAT VALUES",
			"changes the player, on the server and in the game:\n"
			"gold/coins/stamina/friends/rungs N; highest LEVEL_ID; stars N FIRST_ID LAST_ID;\n"
			"item ID N; record ID DAYS; mail TYPE; post TYPE N; plays LEVEL_ID N;\n"
			"run LEVEL_ID SCORE COLLECTED; hero SLOT; skill SLOT LEVEL; equipment LEVEL;\n"
			"boxes N; photo N (a profile picture, from the next login on)",
			setPlayer},
		{"document NAME CONTENT",
			"replaces a document of the server: by a file of assets/documents/, JSON, or 'usual'",
			setDocument},
	};
}
