// Plays the real game without hands and without a window, as fast as it can:
// one command a line, from a file or from standard input. Scenarios in
// tests/play/ are written this way. A command that fails ends the run; so does
// a line in the log that says the game looked for something in vain, and so
// does a frozen game.
#include "core/assets.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/frame_loop.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/widgets.h"
#include "freeze_watch.h"
#include "game.h"
#include "own_server.h"
#include "phone/cash_desk.h"
#include "phone/phone.h"
#include "phone/sharing.h"
#include "phone/video_player.h"
#include "phone/web.h"
#include "pupil.h"
#include "rules/card_tables.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/weekly_events.h"
#include "runtime/map_table.h"
#include "runtime/popup.h"
#include "runtime/reports.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/tutorial.h"
#include "server/event_standings.h"
#include "server/neighbours.h"
#include "server/post.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

namespace
{
constexpr double look_every = 0.1;
constexpr int drag_frames = 8;
constexpr std::int64_t first_day = 1'772'442'000; // 2026-03-02 09:00 UTC, unless the script sets the clock

struct Failure : std::runtime_error
{
	using std::runtime_error::runtime_error;
};

// The words of a line after the command's own name.
class Words
{
public:
	explicit Words(const std::string& line) : line_(line)
	{
		std::istringstream in(line);
		for (std::string word; in >> word;)
			words_.push_back(word);
	}

	bool has(std::size_t i) const { return i < words_.size(); }

	const std::string& text(std::size_t i) const
	{
		if (!has(i))
			throw Failure("a word is missing after: " + line_);
		return words_[i];
	}

	float number(std::size_t i) const
	{
		char* end = nullptr;
		const float value = std::strtof(text(i).c_str(), &end);
		if (*end)
			throw Failure("this is no number: " + words_[i]);
		return value;
	}

	int whole(std::size_t i) const { return static_cast<int>(number(i)); }
	Point point(std::size_t i) const { return {number(i), number(i + 1)}; }

	// The line from this word on, blanks included.
	std::string from(std::size_t i) const
	{
		return line_.substr(line_.find(text(i), i == 0 ? 0 : line_.find(text(i - 1)) + text(i - 1).size()));
	}

private:
	std::string line_;
	std::vector<std::string> words_;
};

GameSetup setup;
bool is_open = false;
std::string complaint; // the first line of the log that no game may write

void listen(const std::string& line)
{
	const bool bad = line.starts_with(asked_in_vain) || line.starts_with("[SCRIPT ERROR]");
	if (bad && complaint.empty() && !line.ends_with("---")) // such lines only part one error from the next
		complaint = line;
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
		{"stamina", RefreshStamina(kept->basic, wallSeconds()).stamina}, {"items", items}};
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
		{"lesson", lessonReport}, {"app", appReport}};
	const auto found = reports.find(what);
	if (found == reports.end())
		throw Failure("nobody can show this: " + what);
	const nlohmann::json answer = found->second();
	if (answer.is_null())
		throw Failure("not built yet: show " + what);
	return answer;
}

// --- time ---

FreezeWatch watch;

// Asked ten times a second, and so it begins with the buttons on top and ends at the first.
bool canPressAnything()
{
	const std::vector<Button*> buttons = visibleButtons();
	return std::any_of(
		buttons.rbegin(), buttons.rend(), [](const Button* button) { return canBePressed(*button); });
}

Glance glance()
{
	const nlohmann::json board = boardReport();
	const bool can_press = canPressAnything();
	if (board["state"] != "playing")
		return {.can_press = can_press};
	return {.can_press = can_press,
		.popup_open = !screenReport()["popups"].empty(),
		.in_level = true,
		.board_ready = board["busy"] == false,
		.lesson = checkIsRookieStep(),
		.moves = board["made"],
		.pieces = board["rows"].dump() + board["score"].dump()}; // the same pieces may come again
}

void passAndLook(double seconds)
{
	playQuickly(seconds);
	if (const char* trouble = watch.look(glance(), gameTime()))
		throw Failure(std::string(trouble) + ": " + screenReport().dump());
}

void pass(double seconds)
{
	for (double left = seconds; left > 0; left -= look_every)
		passAndLook(std::min(left, look_every));
}

bool somebodyIsAsked()
{
	const nlohmann::json screen = screenReport();
	const nlohmann::json board = boardReport();
	if (!screen["popups"].empty())
		return true;
	if (board.is_object() && board.value("state", "none") != "none")
		return board["state"] != "playing" || !board.value("busy", true);
	return !screen["buttons"].empty();
}

void settle(const Words&)
{
	playFrame(frame_seconds);
	while (!somebodyIsAsked())
		passAndLook(look_every);
}

// Any layout as a popup, as its file has it: to look at it.
void openLayout(const Words& words)
{
	static Popup shown;
	shown.open(words.text(0));
}

// The screens to which no button leads: heroes, perhaps with the card for the middle; equipment.
void openScreen(const Words& words)
{
	if (words.text(0) == "heroes")
		showHeroCards(words.has(1) ? words.whole(1) : active_hero);
	else if (words.text(0) == "equipment")
		showEquipment();
	else
		throw Failure("there is no such screen: " + words.text(0));
	pass(1);
}

void setClock(const Words& words)
{
	std::tm day = {};
	std::istringstream in(words.text(0));
	char dash = 0, colon = 0, t = 0;
	in >> day.tm_year >> dash >> day.tm_mon >> dash >> day.tm_mday >> t >> day.tm_hour >> colon >>
		day.tm_min >> colon >> day.tm_sec;
	day.tm_year -= 1900;
	day.tm_mon -= 1;
	day.tm_isdst = -1;
	if (!in || t != 'T')
		throw Failure("write the clock as 2026-03-02T09:00:00");
	setWallTime(static_cast<double>(std::mktime(&day)));
}

// Hours east of Greenwich. `clock` is read in this zone from now on.
void setZone(const Words& words)
{
	setenv("TZ", ("HERE" + std::to_string(-words.whole(0))).c_str(), 1);
	tzset();
}

// --- the app ---

// Holds through restarts, like the clock.
void setLessons(const Words& words)
{
	if (words.text(0) != "on" && words.text(0) != "off")
		throw Failure("lessons are on or off");
	ENABLE_ROOKIE2 = words.text(0) == "on";
}

void start()
{
	openGame(setup);
	is_open = true;
	watch = FreezeWatch(gameTime());
	playFrame(frame_seconds);
}

void restart()
{
	closeGame();
	start();
}

void kill()
{
	abandonGame();
	start();
}

// Each has its files in a folder of its own, inside that of the one called "first". The same person holds
// them all: as guests they are strangers, signed in they are one account.
void changeDevice(const Words& words)
{
	namespace fs = std::filesystem;
	const std::string& name = words.text(0);
	if (name.find_first_of("/.") != std::string::npos)
		throw Failure("this is no name for a device: " + name);
	closeGame();
	const fs::path identity = setup.data / "social_id";
	setup.data = name == "first" ? setup.server_data : setup.server_data / "devices" / name;
	fs::create_directories(setup.data);
	if (const fs::path there = setup.data / identity.filename(); fs::exists(identity) && !fs::exists(there))
		fs::copy_file(identity, there);
	start();
}

void leaveForAWhile(const Words& words)
{
	const double now = wallTime();
	goToBackground();
	setWallTime(now + words.number(0));
	comeToForeground();
	playFrame(frame_seconds);
}

// --- a finger ---

void drag(Point from, Point to)
{
	touchBegan(0, from);
	playFrame(frame_seconds);
	for (int i = 1; i <= drag_frames && !(from == to); ++i)
	{
		touchMoved(0, between(from, to, static_cast<float>(i) / drag_frames));
		playFrame(frame_seconds);
	}
	touchEnded(0, to);
	playFrame(frame_seconds);
}

void press(const Words& words)
{
	const std::string& handler = words.text(0);
	std::vector<Button*> buttons = visibleButtons();
	std::erase_if(buttons, [&handler](const Button* button) { return button->handler_name != handler; });
	const std::size_t wanted = words.has(1) ? static_cast<std::size_t>(words.whole(1)) : 1;
	if (wanted < 1 || wanted > buttons.size())
		throw Failure(
			"no such button is on the screen: " + handler + ", only " + screenReport()["buttons"].dump());
	const Button& button = *buttons[wanted - 1];
	if (!button.isEnabled())
		throw Failure("this button is disabled: " + handler);
	if (!canBePressed(button))
		throw Failure("this button is covered: " + handler);
	const Point middle = middleOnScreen(button);
	drag(middle, middle);
}

void type(const Words& words)
{
	if (!openTextField())
		throw Failure("no text field is open");
	textTyped(words.from(0));
	playFrame(frame_seconds);
}

// --- the board ---

Point cell(const Words& words, std::size_t i)
{
	const std::optional<Point> place = cellOnScreen(words.whole(i), words.whole(i + 1));
	if (!place)
		throw Failure("no board is on the screen");
	return *place;
}

// Makes the move at which the game itself would hint. False when it is not the player's turn.
bool playHint()
{
	const std::optional<BoardMove> move = bestMove();
	if (!move || boardReport().value("busy", true))
		return false;
	drag(*cellOnScreen(move->row, move->column), *cellOnScreen(move->to_row, move->to_column));
	return true;
}

// Some such moves, each played to its end; fewer when the level is over before.
void playHints(const Words& words)
{
	for (int i = words.whole(0); i > 0 && playHint(); --i)
		settle(words);
}

// Does what the lesson asks: so many times, or until it asks no more.
void follow(const Words& words)
{
	const auto make = [](Stroke stroke) { drag(stroke.from, stroke.to); };
	for (int made = 0; !words.has(0) || made < words.whole(0); ++made)
		if (!followLesson(pass, make))
		{
			if (words.has(0) || checkIsRookieStep())
				throw Failure("the lesson asks for nothing: " + lessonReport().dump());
			return;
		}
}

void use(const Words& words)
{
	const Point target = cell(words, 1);
	if (!armBooster(words.whole(0)))
		throw Failure("this booster cannot be used now: " + words.text(0));
	playFrame(frame_seconds);
	drag(target, target);
}

void playLevel(const Words& words)
{
	if (!playLevelRecord(words.text(0)))
		throw Failure("this level does not open: " + words.text(0));
}

// --- looking ---

void expect(const Words& words)
{
	const std::string& path = words.text(0);
	std::string way = path.substr(std::min(path.find('.'), path.size()));
	std::replace(way.begin(), way.end(), '.', '/');
	const nlohmann::json whole = report(path.substr(0, path.find('.')));
	const nlohmann::json::json_pointer place(way);
	const nlohmann::json value = whole.contains(place) ? whole.at(place) : nlohmann::json();
	const nlohmann::json wanted = nlohmann::json::parse(words.from(1));
	if (value != wanted)
		throw Failure(path + " is " + value.dump() + ", not " + wanted.dump());
}

void picture(const Words& words)
{
	if (!takePicture(words.text(0)))
		throw Failure("the picture cannot be written: " + words.text(0));
}

// --- the server ---

void network(const Words& words)
{
	NetworkWeather weather = networkWeather();
	weather.reachable = words.text(0) == "on";
	setNetworkWeather(weather);
}

// What goes wrong between the game and its server, from now on or once.
void tellServer(const Words& words)
{
	NetworkWeather weather = networkWeather();
	const std::string& wish = words.text(0);
	if (wish == "delay")
		weather.delay = words.number(1);
	else if (wish == "disorder")
		weather.disorder = words.number(1);
	else if (wish == "drop")
		cutConnections();
	else if (wish == "refuse" && ownServer())
		ownServer()->refuseNext(words.text(1), words.whole(2));
	else
		throw Failure("the server cannot do this: " + wish);
	setNetworkWeather(weather);
}

// gold, coins, stamina or highest and a number; item, its id and a number; record, its id and for how many
// days it runs; mail and its type. On both sides.
void setPlayer(const Words& words)
{
	const auto number = [&words](std::size_t i) { return std::int64_t{std::stoll(words.text(i))}; };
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
					data.friends[id] = {.FriendId = id};
			else if (what == "hero") // the card in this place of the collection, from 1
				data.cards[number(1)] = {number(1), CardIDs.at(static_cast<std::size_t>(number(1) - 1))};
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
		});
	pass(look_every + networkWeather().delay);
	gRefreshTopBarHandler();
}

// A gift for one level leaves an empty record behind, of which the server has never heard.
nlohmann::json withoutEmptyItems(nlohmann::json player)
{
	std::erase_if(player["items"].get_ref<nlohmann::json::object_t&>(),
		[](const auto& item) { return item.second == 0; });
	return player;
}

void expectAgreement(const Words&)
{
	const nlohmann::json here = withoutEmptyItems(playerReport());
	const nlohmann::json there = withoutEmptyItems(serverReport());
	for (const auto& [name, value] : there.items())
		if (here[name] != value)
			throw Failure(name + " is " + here[name].dump() + " here and " + value.dump() + " on the server");
	if (!queueReport()["waiting"].empty())
		throw Failure("operations still wait: " + queueReport().dump());
}

// --- the phone ---

// These two hold from the next start on.
void setPlatform(const Words& words)
{
	if (words.text(0) != "android" && words.text(0) != "ios")
		throw Failure("the platform is android or ios");
	setup.platform = words.text(0) == "ios" ? PLATFORM_IOS : PLATFORM_ANDROID;
}

void setChannel(const Words& words)
{
	setup.channel = words.text(0) == "none" ? "" : words.text(0);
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

void setShareAnswer(const std::string& word)
{
	static const std::map<std::string, ShareAnswer> answers = {{"ok", ShareAnswer::shared},
		{"cancel", ShareAnswer::cancel}, {"fail", ShareAnswer::fail}, {"never", ShareAnswer::never}};
	if (!answers.contains(word))
		throw Failure("a share cannot end so: " + word);
	answerShares(answers.at(word));
}

void setVideoAnswer(const std::string& word)
{
	static const std::map<std::string, VideoAnswer> answers = {{"ask", VideoAnswer::ask},
		{"watched", VideoAnswer::watched}, {"left", VideoAnswer::left}, {"none", VideoAnswer::none}};
	if (!answers.contains(word))
		throw Failure("a video cannot end so: " + word);
	answerVideos(answers.at(word));
}

// pay, and how payments end from now on; after "ok", how many seconds late.
void setAnswer(const Words& words)
{
	if (words.text(0) == "share")
		return setShareAnswer(words.text(1));
	if (words.text(0) == "video")
		return setVideoAnswer(words.text(1));
	static const std::map<std::string, DeskAnswer> answers = {{"ask", DeskAnswer::ask},
		{"ok", DeskAnswer::pay}, {"cancel", DeskAnswer::cancel}, {"fail", DeskAnswer::fail},
		{"never", DeskAnswer::never}};
	if (words.text(0) == "internet")
		return answerInternet(words.text(1) == "on");
	if (words.text(0) != "pay" || !answers.contains(words.text(1)))
		throw Failure("the phone cannot answer so: " + words.from(0));
	answerPayments(answers.at(words.text(1)), words.has(2) ? words.number(2) : 0);
}

using Command = std::function<void(const Words&)>;

const std::map<std::string, Command> commands = {
	{"clock", setClock},
	{"zone", setZone},
	{"lessons", setLessons},
	{"start", [](const Words&) { start(); }},
	{"restart", [](const Words&) { restart(); }},
	{"kill", [](const Words&) { kill(); }},
	{"device", changeDevice},
	{"platform", setPlatform},
	{"channel", setChannel},
	{"document", setDocument},
	{"answer", setAnswer},
	{"set", setPlayer},
	{"agree", expectAgreement},
	{"network", network},
	{"server", tellServer},
	{"background", leaveForAWhile},
	{"back",
		[](const Words&)
		{
			pressBackKey();
			playFrame(frame_seconds);
		}},
	{"wait", [](const Words& words) { pass(words.number(0)); }},
	{"settle", settle},
	{"tap", [](const Words& words) { drag(words.point(0), words.point(0)); }},
	{"drag", [](const Words& words) { drag(words.point(0), words.point(2)); }},
	{"press", press},
	{"type", type},
	{"level", playLevel},
	{"swap", [](const Words& words) { drag(cell(words, 0), cell(words, 2)); }},
	{"hint", [](const Words&) { playHint(); }},
	{"hints", playHints},
	{"use", use},
	{"follow", follow},
	{"show", [](const Words& words) { std::puts(report(words.text(0)).dump().c_str()); }},
	{"expect", expect},
	{"picture", picture},
	{"popup", openLayout},
	{"open", openScreen},
};

void obey(const std::string& line)
{
	const std::size_t start_of_name = line.find_first_not_of(" \t");
	if (start_of_name == std::string::npos || line[start_of_name] == '#')
		return;
	const std::size_t end_of_name = std::min(line.find_first_of(" \t", start_of_name), line.size());
	const std::string name = line.substr(start_of_name, end_of_name - start_of_name);
	const auto command = commands.find(name);
	if (command == commands.end())
		throw Failure("there is no such command: " + name);
	static const std::set<std::string> before_start = {
		"start", "clock", "zone", "lessons", "platform", "channel", "answer", "document"};
	if (!is_open && !before_start.contains(name))
		throw Failure("the game is not open yet: begin with start");
	command->second(Words(line.substr(end_of_name)));
	if (!complaint.empty())
		throw Failure(complaint);
}

bool play(std::istream& script)
{
	int number = 0;
	for (std::string line; std::getline(script, line);)
	{
		++number;
		try
		{
			obey(line);
		}
		catch (const std::exception& error)
		{
			std::fprintf(stderr, "line %d: %s\n", number, error.what());
			return false;
		}
	}
	return true;
}

std::filesystem::path temporaryFolder()
{
	std::string name = (std::filesystem::temp_directory_path() / "lotus-playtest-XXXXXX").string();
	if (!mkdtemp(name.data()))
		throw Failure("no room for the player's files");
	return name;
}

void readSize(const std::string& size)
{
	const std::optional<Screen> wish = screenOfSize(size);
	if (!wish)
		throw Failure("write the size as 640x960");
	setScreen(wish->width, wish->height);
}
} // namespace

int main(int count, char** words)
{
	std::string script;
	std::uint64_t seed = 1;
	bool keep_data = false;
	try
	{
		for (int i = 1; i < count; ++i)
		{
			const std::string word = words[i];
			const bool has_value = i + 1 < count;
			if (word == "--data" && has_value)
			{
				setup.data = words[++i];
				keep_data = true;
			}
			else if (word == "--offline")
				setup.offline = true;
			else if (word == "--seed" && has_value)
				seed = std::strtoull(words[++i], nullptr, 10);
			else if (word == "--size" && has_value)
				readSize(words[++i]);
			else if (!word.starts_with("-") && script.empty())
				script = word;
			else
				throw Failure("usage: playtest [--data DIR] [--offline] [--seed N] [--size 640x960] [FILE]");
		}
		if (!keep_data)
			setup.data = temporaryFolder();
	}
	catch (const Failure& error)
	{
		std::fprintf(stderr, "%s\n", error.what());
		return 2;
	}

	setup.near_server = true;
	setup.server_data = setup.data;
	seedChance(seed);
	setWallTime(first_day);
	setLogListener(listen);
	std::ifstream file(script);
	if (!script.empty() && !file)
	{
		std::fprintf(stderr, "there is no such script: %s\n", script.c_str());
		return 2;
	}
	const bool passed = play(script.empty() ? std::cin : file);
	if (is_open)
		closeGame();
	if (!keep_data)
		std::filesystem::remove_all(setup.server_data);
	return passed ? 0 : 1;
}
