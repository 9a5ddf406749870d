// What can be seen of the game and of its server, and what a script expects to see.
#include "heroes.h"
#include "playtest.h"

#include "core/clock.h"
#include "engine/screen.h"
#include "own_server.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "runtime/reports.h"
#include "runtime/screens/tutorial.h"
#include "tutorial/guide.h"

#include <cstdio>
#include <nlohmann/json.hpp>
#include <sstream>

namespace
{
// Best score and stars of every level that has been played.
nlohmann::json levelsReport(const Records<ReachedLevelRecord>& levels)
{
	nlohmann::json played = nlohmann::json::object();
	for (const auto& [id, level] : levels)
		if (level.scorePve > 0 || level.honorPve > 0)
			played[std::to_string(id)] = {level.scorePve, level.honorPve};
	return played;
}

// The player as the server has it, in the words of `show player`.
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
	static const std::map<std::string, std::function<nlohmann::json()>> reports = {{"screen", screenInNames},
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

void expectWords(const Words& words)
{
	const std::string wanted = words.from(0);
	const auto texts = screenReport()["texts"].get<std::vector<std::string>>();
	if (std::ranges::find(texts, wanted) == texts.end())
		throw Failure("nobody reads \"" + wanted + "\" here, but " + nlohmann::json(texts).dump());
}

void picture(const Words& words)
{
	if (!takePicture(words.from(0)))
		throw Failure("the picture cannot be written: " + words.from(0));
}

void expectSame(const std::string& what, const nlohmann::json& here, const nlohmann::json& there)
{
	if (here != there)
		throw Failure(what + ": " + here.dump() + " here, and " + there.dump() + " on the server");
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

// What was done, how often, and until when it counts.
nlohmann::json cooldownReport(const Records<CooldownRecord>& cooldowns)
{
	nlohmann::json running = nlohmann::json::object();
	for (const auto& [id, one] : cooldowns)
		if (!hasEnded(one, wallSeconds()))
			running[std::to_string(id)] = {
				one.EndTime, one.Flag1, one.Flag2, one.Flag3, one.Flag4, one.Flag5};
	return running;
}

nlohmann::json rescueReport(const Records<MissionRecord>& missions)
{
	nlohmann::json days = nlohmann::json::object();
	for (const auto& [id, day] : missions)
		days[std::to_string(id)] = {day.count, day.isClaim, day.isDone, day.flag1, day.flag2, day.dateStart};
	return days;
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
		expectSame(name, here[name], value);
	const auto& player = *g_client.player;
	const PlayerData kept = *ownServer()->lastPlayer();
	nlohmann::json heroes = heroesReport();
	heroes.erase("strength");
	expectSame("heroes", heroes, heroesAtServer(kept));
	expectSame("friends and mail", socialReport(player.mSocialMgr.units, player.mMailMgr.units),
		socialReport(kept.friends, kept.mails));
	expectSame("cooldowns", cooldownReport(player.mCooldownMgr.units), cooldownReport(kept.cooldowns));
	expectSame("rescue days", rescueReport(player.mMissionMgr.units), rescueReport(kept.missions));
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
		{"reads WORDS", "fails unless these words can be read, wherever they stand on the screen",
			expectWords},
		{"agree", "fails unless game and server hold the same for the player, and the queue is empty",
			expectAgreement},
		{"picture FILE.png", "draws the present frame into a file", picture},
	};
}
