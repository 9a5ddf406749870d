// What can be seen of the game and of its server, and what a script expects to see.
#include "heroes.h"
#include "playtest.h"

#include "core/clock.h"
#include "engine/screen.h"
#include "own_server.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/energy.h"
#include "runtime/reports.h"
#include "runtime/screens/tutorial.h"
#include "tutorial/guide.h"

#include <cstdio>
#include <nlohmann/json.hpp>
#include <sstream>

namespace
{
// The player as the server has it, in the words of `show player`.
// Best score and stars of every level that has been played.
nlohmann::json levelsReport(const Records<ReachedLevelRecord>& levels)
{
	nlohmann::json played = nlohmann::json::object();
	for (const auto& [id, level] : levels)
		if (level.scorePve > 0 || level.honorPve > 0)
			played[std::to_string(id)] = {level.scorePve, level.honorPve};
	return played;
}

nlohmann::json serverReport()
{
	std::optional<PlayerData> kept = ownServer() ? ownServer()->lastPlayer() : std::nullopt;
	if (!kept)
		throw Failure("the server knows no player");
	nlohmann::json items = nlohmann::json::object();
	for (const auto& [id, item] : kept->items)
		items[std::to_string(id)] = item.Count;
	return {{"coins", kept->basic.Money}, {"gold", kept->basic.Gold},
		{"stamina", RefreshStamina(kept->basic, wallSeconds()).stamina}, {"items", items},
		{"stars", kept->basic.StarCount}, {"reached", kept->basic.MaxMap},
		{"levels", levelsReport(kept->levels)}};
}

nlohmann::json lessonReport()
{
	return {{"step", currRookieStep()}, {"mask", checkIsRookieStep()}};
}

nlohmann::json appReport()
{
	return {{"version", cGetAppVersion()}, {"leaving", appIsLeaving()}};
}

nlohmann::json report(const std::string& what)
{
	static const std::map<std::string, std::function<nlohmann::json()>> reports = {{"screen", screenReport},
		{"board", boardReport}, {"player", playerReport}, {"queue", queueReport}, {"server", serverReport},
		{"lesson", lessonReport}, {"app", appReport}, {"heroes", heroesReport}};
	const auto found = reports.find(what);
	if (found == reports.end())
		throw Failure("there is no such report: " + what);
	const nlohmann::json answer = found->second();
	if (answer.is_null())
		throw Failure("there is nothing to show: " + what);
	return answer;
}

// A list or a table of numbers (items, cells) may lack an entry, which then reads as null. A name that is not
// there is a mistake in the script.
nlohmann::json valueAt(const std::string& path)
{
	std::istringstream steps(path);
	std::string step;
	std::getline(steps, step, '.');
	nlohmann::json value = report(step);
	while (std::getline(steps, step, '.'))
	{
		const nlohmann::json::json_pointer place("/" + step);
		const bool is_number = !step.empty() && step.find_first_not_of("0123456789") == std::string::npos;
		if (value.contains(place))
			value = nlohmann::json(value.at(place));
		else if (is_number && (value.is_structured() || value.is_null()))
			value = nullptr;
		else
			throw Failure("there is no \"" + step + "\" in " + path);
	}
	return value;
}

void expect(const Words& words)
{
	const std::string& path = words.text(0);
	const nlohmann::json value = valueAt(path);
	const nlohmann::json wanted = nlohmann::json::parse(words.from(1));
	if (value != wanted)
		throw Failure(path + " is " + value.dump() + ", not " + wanted.dump());
}

void picture(const Words& words)
{
	if (!takePicture(words.text(0)))
		throw Failure("the picture cannot be written: " + words.text(0));
}

// A gift for one level leaves an empty record behind, of which the server has never heard.
nlohmann::json withoutEmptyItems(nlohmann::json player)
{
	std::erase_if(player["items"].get_ref<nlohmann::json::object_t&>(),
		[](const auto& item) { return item.second == 0; });
	return player;
}

// Who is a friend, how close, when they had the last gift; and which mails wait.
nlohmann::json socialReport(const Records<FriendRecord>& friends, const Records<MailRecord>& mails)
{
	nlohmann::json known = nlohmann::json::object(), waiting = nlohmann::json::array();
	for (const auto& [id, one] : friends)
		known[std::to_string(id)] = {one.Intimate, one.PeachTime};
	for (const auto& [id, mail] : mails)
		waiting.push_back(id);
	return {{"friends", known}, {"mails", waiting}};
}

void expectAgreement(const Words&)
{
	if (!g_client.player)
		throw Failure("the game has no player");
	nlohmann::json here = withoutEmptyItems(playerReport());
	here["reached"] = GetBasicInfo().unit.MaxMap;
	here["levels"] = levelsReport(g_client.player->mMapMgr.units);
	const nlohmann::json there = withoutEmptyItems(serverReport());
	for (const auto& [name, value] : there.items())
		if (here[name] != value)
			throw Failure(name + " is " + here[name].dump() + " here and " + value.dump() + " on the server");
	nlohmann::json heroes = heroesReport();
	heroes.erase("strength");
	if (const nlohmann::json kept = heroesAtServer(*ownServer()->lastPlayer()); heroes != kept)
		throw Failure("the heroes are " + heroes.dump() + " here and " + kept.dump() + " on the server");
	const PlayerData kept = *ownServer()->lastPlayer();
	if (const auto ours = socialReport(g_client.player->mSocialMgr.units, g_client.player->mMailMgr.units),
		theirs = socialReport(kept.friends, kept.mails);
		ours != theirs)
		throw Failure(
			"friends and mail are " + ours.dump() + " here and " + theirs.dump() + " on the server");
	if (!queueReport()["waiting"].empty())
		throw Failure("operations still wait: " + queueReport().dump());
}
}

Commands lookingCommands()
{
	return {
		{"show REPORT", "prints one line of JSON: screen, board, player, queue, server, lesson, app, heroes",
			[](const Words& words) { std::puts(report(words.text(0)).dump().c_str()); }},
		{"expect PATH JSON", "fails unless the report has this value, as in: expect board.rows.7.0 6",
			expect},
		{"agree", "fails unless game and server hold the same for the player, and the queue is empty",
			expectAgreement},
		{"picture FILE.png", "draws the present frame into a file", picture},
	};
}
