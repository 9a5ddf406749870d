// What the commands of a script have in common. Each family of them has a file, which ends with its table.
#pragma once

#include "engine/node.h"
#include "game.h"

#include <cstdlib>
#include <functional>
#include <map>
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

using Command = std::function<void(const Words&)>;
using Commands = std::map<std::string, Command>;

Commands timeCommands();
Commands appCommands();
Commands fingerCommands();
Commands lookingCommands();
Commands serverCommands();
Commands phoneCommands();

inline GameSetup setup; // of the next start
inline bool is_open = false;

// Game time passes, and all the while somebody watches whether the game has frozen.
constexpr double look_every = 0.1;
void watchAnew();
void pass(double seconds);
void settle();
