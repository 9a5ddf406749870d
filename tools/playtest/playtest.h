// What the commands of a script have in common. Each family of them has a file, which ends with its table.
#pragma once

#include "engine/scene/node.h"
#include "game.h"

#include <charconv>
#include <cstdint>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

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

	float number(std::size_t i) const { return parsed<float>(i); }
	int whole(std::size_t i) const { return parsed<int>(i); }
	std::int64_t longWhole(std::size_t i) const { return parsed<std::int64_t>(i); } // an id or an amount
	Point point(std::size_t i) const { return {number(i), number(i + 1)}; }

	// The line from this word on, blanks included.
	std::string from(std::size_t i) const
	{
		return line_.substr(line_.find(text(i), i == 0 ? 0 : line_.find(text(i - 1)) + text(i - 1).size()));
	}

private:
	template <typename Number>
	Number parsed(std::size_t i) const
	{
		const std::string& word = text(i);
		const char* end = word.data() + word.size();
		Number value{};
		if (const auto read = std::from_chars(word.data(), end, value);
			read.ec != std::errc() || read.ptr != end)
			throw Failure("this is no number: " + word);
		return value;
	}

	std::string line_;
	std::vector<std::string> words_;
};

// A row of a table of commands. The constructor demands its line for `playtest --help`.
struct Command
{
	using Run = std::function<void(const Words&)>;

	Command(const char* its_usage, const char* its_help, Run its_run)
		: usage(its_usage), help(its_help), run(std::move(its_run))
	{
	}

	std::string name() const { return usage.substr(0, usage.find(' ')); }

	std::string usage; // the name, then the arguments
	std::string help;
	Run run;
};
using Commands = std::vector<Command>;

Commands timeCommands();
Commands appCommands();
Commands fingerCommands();
Commands lookingCommands();
Commands touchCommands();
Commands serverCommands();
Commands phoneCommands();

std::string nameOf(const std::string& handler); // of the button (button_names.h)
nlohmann::json screenInNames();                 // `screenReport`, with the buttons' names

inline GameSetup setup; // of the next start
inline bool is_open = false;

// Game time passes, with a check for a frozen game every `look_every` seconds.
constexpr double look_every = 0.1;
void watchAnew();
void pass(double seconds);
void settle();
