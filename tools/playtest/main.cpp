// Plays the real game by script, without a window, as fast as it can. Scenarios in tests/play/ are
// such scripts. A command that fails ends the run; so does a "not found" line in the log,
// and so does a frozen game.
#include "playtest.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/log.h"
#include "engine/screen.h"
#include "phone/data_folder.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <set>

namespace
{
constexpr std::int64_t first_day = 1'772'442'000; // 2026-03-02 09:00 UTC, unless the script sets the clock

constexpr const char* usage =
	"usage: playtest [--help] [--data DIR] [--offline] [--seed N] [--size 640x960] [FILE]";

std::string complaint; // the first line of the log that no game may write

void listen(const std::string& line)
{
	const bool bad = line.starts_with(not_found_prefix) || line.starts_with("[SCRIPT ERROR]");
	if (bad && complaint.empty() && !line.ends_with("---")) // such lines only part one error from the next
		complaint = line;
}

Commands allCommands()
{
	Commands all;
	for (const auto family : {timeCommands, appCommands, fingerCommands, lookingCommands, touchCommands,
			 serverCommands, phoneCommands})
		for (const Command& command : family())
			all.push_back(command);
	return all;
}

void printHelp()
{
	std::printf("%s\n\nPlays the game without a window: one command a line, from FILE or standard input. '#' "
				"begins a comment.\n"
				"A command that fails ends the run with status 1. Examples: tests/play/.\n\n",
		usage);
	for (const Command& command : allCommands())
	{
		std::istringstream help(command.help);
		const char* heading = command.usage.c_str();
		for (std::string line; std::getline(help, line); heading = "")
			std::printf("  %-27s%s\n", heading, line.c_str());
	}
}

void obey(const std::string& line)
{
	const std::size_t start_of_name = line.find_first_not_of(" \t");
	if (start_of_name == std::string::npos || line[start_of_name] == '#')
		return;
	const std::size_t end_of_name = std::min(line.find_first_of(" \t", start_of_name), line.size());
	const std::string name = line.substr(start_of_name, end_of_name - start_of_name);
	static const Commands commands = allCommands();
	const auto command = std::ranges::find(commands, name, &Command::name);
	if (command == commands.end())
		throw Failure("there is no such command: " + name);
	static const std::set<std::string> before_start = {
		"start", "clock", "zone", "lessons", "platform", "channel", "answer", "document", "debug"};
	if (!is_open && !before_start.contains(name))
		throw Failure("the game is not open yet: begin with start");
	command->run(Words(line.substr(end_of_name)));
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
		throw Failure("cannot create a temporary data folder");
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
			if (word == "--help" || word == "-h")
			{
				printHelp();
				return 0;
			}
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
				throw Failure(usage);
		}
		if (!keep_data)
			setup.data = temporaryFolder();
		else if (!claimDataFolder(setup.data))
			throw Failure("another game is running on this data folder");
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
