// Plays levels some hundred times each and tells how hard they are. Whoever makes a level sets its moves and
// its star scores by this table.
//
//   level_trial [--games N] [--moves N] [LEVEL, FIRST-LAST or FILE ...]      all levels when none is named
//
//   won     by a player who always takes the best hint, and by a clumsy one who takes any (percent)
//   left    moves left when the goal was met
//   needs   moves that half and nine tenths of the games need when moves never run out: set them from these
//   stars   how many of the won games reach one, two and three (percent)
//   reach   scores that all, two thirds and one third of the won games reach: set the second and third star
//           from these. The first is what the goal alone brings, because a level that is won without a star
//           opens no other
//   chain   matches that one move sets off
#include "board/level.h"
#include "core/assets.h"
#include "hint_player.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <numeric>
#include <set>
#include <string>
#include <string_view>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace
{
constexpr int endless_moves = 150;

struct Options
{
	int games = 300;
	int moves = 0; // in place of the level's own
	std::set<int> levels;
};

struct Game
{
	bool won = false;
	bool broken = false; // it stood still, or hinted at what is no move
	double moves = 0;    // until the goal was met
	double left = 0;
	double score = 0;
	double chain = 0;
};

Game play(int level, int seed, Taste taste)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), taste);
	int moves = 0;
	int matches = 0;
	while (player.isPlaying())
	{
		player.move();
		if (PGameData.PassCondition)
			continue;
		++moves;
		matches += PGameData.combat->eliminateStep;
	}
	Game game;
	game.won = PGameData.won;
	game.broken = player.isStuck() || player.refused() > 0;
	game.moves = PGameData.useStep;
	game.left = PGameData.combat->lastStep;
	game.score = PGameData.PVEScore;
	game.chain = static_cast<double>(matches) / std::max(moves, 1);
	return game;
}

class Games
{
public:
	Games(int level, int count, Taste taste)
	{
		for (int seed = 1; seed <= count; ++seed)
			games_.push_back(play(level, seed, taste));
	}

	double won() const
	{
		return percent(games_, [](const Game& game) { return game.won; });
	}
	double broken() const
	{
		return percent(games_, [](const Game& game) { return game.broken; });
	}

	double mean(double Game::*what) const
	{
		const std::vector<double> values = ofWon(what);
		return std::accumulate(values.begin(), values.end(), 0.0) /
			static_cast<double>(std::max<std::size_t>(values.size(), 1));
	}

	// What this share of the won games stays below.
	double below(double share, double Game::*what) const
	{
		const std::vector<double> values = ofWon(what);
		return values.empty()
			? 0
			: values[static_cast<std::size_t>(share * static_cast<double>(values.size() - 1))];
	}

	double reached(double score) const
	{
		return percent(ofWon(&Game::score), [score](double other) { return other >= score; });
	}

private:
	template <class List, class Test>
	static double percent(const List& list, Test test)
	{
		return 100.0 * static_cast<double>(std::count_if(list.begin(), list.end(), test)) /
			static_cast<double>(std::max<std::size_t>(list.size(), 1));
	}

	std::vector<double> ofWon(double Game::*what) const
	{
		std::vector<double> values;
		for (const Game& game : games_)
			if (game.won)
				values.push_back(game.*what);
		std::sort(values.begin(), values.end());
		return values;
	}

	std::vector<Game> games_;
};

void giveMoves(int level, int moves)
{
	MapRecord record = *MapCondition(level);
	if (record.gateStep)
		record.gateStep = moves;
	useLevel(std::move(record));
}

constexpr const char* heading = "level  moves   won: best  any   left   needs    stars: 1    2    3    "
								"reach: 1       2       3   chain\n";

std::string tryLevel(int level, const Options& options)
{
	if (!MapCondition(level))
		return std::to_string(level) + "   there is no such level, or its file is unfit\n";
	if (options.moves)
		giveMoves(level, options.moves);
	const MapRecord record = *MapCondition(level);
	const Games best(level, options.games, Taste::bestHint);
	const Games any(level, options.games, Taste::anyHint);
	giveMoves(level, endless_moves);
	const Games unlimited(level, options.games / 3, Taste::bestHint);

	char line[200];
	auto add = [&, used = std::size_t{0}](const char* format, double value) mutable
	{ used += static_cast<std::size_t>(std::snprintf(line + used, sizeof line - used, format, value)); };
	add("%5.0f", level);
	add("%7.0f", record.gateStep.value_or(record.gateTime));
	add("%10.0f%%", best.won());
	add("%4.0f%%", any.won());
	add("%7.1f", best.mean(&Game::left));
	add("%5.0f", unlimited.below(0.5, &Game::moves));
	add("%4.0f", unlimited.below(0.9, &Game::moves));
	add("%9.0f%%", best.reached(record.starCondition[0]));
	add("%4.0f%%", best.reached(record.starCondition[1]));
	add("%4.0f%%", best.reached(record.starCondition[2]));
	add("%10.0f", std::min(best.below(0, &Game::score), any.below(0, &Game::score)));
	add("%8.0f", best.below(0.33, &Game::score));
	add("%8.0f", best.below(0.67, &Game::score));
	add("%8.2f", best.mean(&Game::chain));
	const double broken = std::max({best.broken(), any.broken(), unlimited.broken()});
	return line + std::string(broken > 0 ? "   BROKEN GAMES\n" : "\n");
}

std::set<int> allLevels()
{
	std::set<int> levels;
	for (const auto& file : std::filesystem::directory_iterator(assetFile("levels")))
		levels.insert(std::atoi(file.path().stem().c_str()));
	return levels;
}

Options readOptions(const std::vector<std::string>& arguments)
{
	Options options;
	for (std::size_t i = 0; i < arguments.size(); ++i)
	{
		const std::string& argument = arguments[i];
		const std::size_t dash = argument.find('-');
		const int number = std::atoi(argument.c_str());
		if (argument == "--games" && i + 1 < arguments.size())
		{
			options.games = std::max(3, std::atoi(arguments[++i].c_str()));
		}
		else if (argument == "--moves" && i + 1 < arguments.size())
		{
			options.moves = std::atoi(arguments[++i].c_str());
		}
		else if (std::filesystem::exists(argument))
		{
			const int level = std::atoi(std::filesystem::path(argument).stem().c_str());
			useLevel(readLevelFile(argument, level));
			options.levels.insert(level);
		}
		else
		{
			const int last = dash == std::string::npos ? number : std::atoi(argument.c_str() + dash + 1);
			for (int level = number; level <= last; ++level)
				options.levels.insert(level);
		}
	}
	if (options.levels.empty())
		options.levels = allLevels();
	return options;
}

// A game lives in globals, so each level is tried in a process of its own. Gives where its line can be read.
int tryApart(int level, const Options& options)
{
	int ends[2];
	if (pipe(ends) != 0)
		return -1;
	if (fork() == 0)
	{
		const std::string line = tryLevel(level, options);
		_exit(write(ends[1], line.data(), line.size()) < 0);
	}
	close(ends[1]);
	return ends[0];
}
}

int main(int argc, char** argv)
try
{
	const Options options = readOptions({argv + 1, argv + argc});
	std::printf("%s", heading);
	std::fflush(stdout);
	std::vector<std::pair<int, int>> answers;
	unsigned running = 0;
	for (const int level : options.levels)
	{
		if (++running > std::thread::hardware_concurrency())
			wait(nullptr);
		answers.emplace_back(level, tryApart(level, options));
	}
	bool crashed = false;
	for (const auto& [level, end] : answers)
	{
		char line[240];
		const ssize_t length = read(end, line, sizeof line);
		crashed = crashed || length <= 0;
		if (length > 0)
			std::printf("%.*s", static_cast<int>(length), line);
		else
			std::printf("%5d   the game crashed\n", level);
		std::fflush(stdout);
	}
	return crashed;
}
catch (const LevelError& error)
{
	std::fprintf(stderr, "%s\n", error.what());
	return 1;
}
