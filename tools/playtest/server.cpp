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

// Changes the player's data at the server, which then sends it to the game.
void setPlayer(const Words& words)
{
	const auto number = [&words](std::size_t i) { return words.longWhole(i); };
	const std::string& what = words.text(0);
	if (!ownServer() || playerReport()["online"] != true)
		throw Failure("only a player with a link can be changed");
	pass(1); // what waits in the queue comes first
	ownServer()->changeLastPlayer(
		[&](PlayerData& data)
		{
			if (what == "gold")
				data.basic.Gold = number(1);
			else if (what == "coins")
				data.basic.Money = number(1);
			else if (what == "stamina")
				std::tie(data.basic.Stamina, data.basic.StaminaUpTime) = std::pair(number(1), wallSeconds());
			else if (what == "item")
				data.items[number(1)] = {.DataId = number(1), .Count = number(2)};
			else if (what == "record")
				data.cooldowns[number(1)] = newCooldown(number(1), COOLDOWN_DAY, number(2), 0, wallSeconds());
			else if (what == "plays") // at 10001 or 10002, today
			{
				const int id = playsRecordOf(number(1));
				data.cooldowns[id] = newCooldown(id, COOLDOWN_DAY, 1, 0, wallSeconds());
				data.cooldowns[id].Flag1 = number(2);
			}
			else if (what == "run") // the level, its score, what was collected: as if just played
				bookRun(
					data, {.mapId = number(1), .scorePve = number(2), .record = number(3)}, wallSeconds());
			else if (what == "mail")
				data.mails[number(1)] = {.UID = number(1), .type = number(1), .send_time = wallSeconds()};
			else if (what == "post") // mails of this type from so many neighbours
				for (std::int64_t i = 0; i < number(2); ++i)
					deliver(data, mailFrom(neighbour(first_neighbour + i, wallSeconds()), words.whole(1)));
			else if (what == "friends") // so many of the neighbours
				for (std::int64_t id = first_neighbour; id < first_neighbour + number(1); ++id)
					describe(data.friends[id], neighbour(id, wallSeconds()));
			else if (what == "hero") // the card in this place of the collection, from 1
				data.cards[number(1)] = {number(1), CardIDs.at(static_cast<std::size_t>(number(1) - 1))};
			else if (what == "skill") // of the hero in this place, at this level
				lastingRecord(data.cooldowns, composedCooldown(COOL_CARD_LEVELS, number(1))).Flag1 =
					number(2);
			else if (what == "equipment") // one item of every series, at this level
				for (std::int64_t item = 1; const std::int64_t series : ItemSeriesIDs)
				{
					data.equipment[item] = {item, series * 10000 + number(1)};
					++item;
				}
			else if (what == "boxes") // for draws of equipment
				lastingRecord(data.cooldowns, COOL_ITEM_DRAWS).Flag1 = number(1);
			else if (what == "photo") // as if the social network had one: this one of the neighbours' six
				data.shown = {.FriendId = data.profile.PlayerId,
					.nickname = "me",
					.headimgurl = "/faces/" + words.text(1) + ".png",
					.headmd5 = "face" + words.text(1)};
			else if (what == "rungs") // of the star rewards, as claimed
				data.basic.StarRewardCount = number(1);
			else if (what == "stars") // on each of the levels from .. to
				for (std::int64_t level = number(2); level <= number(3); ++level)
					data.levels[level].honorPve = number(1);
			else if (what == "highest")
				for (data.basic.MaxMap = MIN_MAPID; data.basic.MaxMap < number(1); ++data.basic.MaxMap)
				{
					const std::int64_t level = data.basic.MaxMap;
					data.levels[level] = {.mapId = level, .scorePve = 1000, .honorPve = 1};
					data.levels[level + 1] = {.mapId = level + 1};
				}
			else
				throw Failure("this cannot be set: " + what);
			if (what == "stars" || what == "highest")
				data.basic.StarCount = starsOnMap(data.levels);
		});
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
