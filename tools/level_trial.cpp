// Plays levels some hundred times each and tells how hard they are: how often they are won, with how many
// moves left, with which stars. Whoever makes a level sets its moves and its scores by this table.
//
//   level_trial [--games N] [--moves N] [LEVEL, FIRST-LAST or FILE ...]
//
// Two players try: one always takes the best hint, a clumsy one takes any. `needs` says how many moves half
// and nine tenths of the games take when the moves never end; set them from these. `scores` are the points
// that nearly all, two thirds and one third of the won games reach: good star scores.
#include "board/level.h"
#include "core/log.h"
#include "hint_player.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace
{
constexpr int first_level = 1001;
constexpr int last_level = 1020;
constexpr int endless = 150; // moves

struct Options
{
	int games = 300;
	int moves = 0; // in place of the level's own
	std::vector<int> levels;
};

struct Game
{
	bool won = false;
	bool broken = false;
	int moves = 0; // until the goal was met
	int left = 0;
	int score = 0;
	double matches = 0; // a move
};

Game play(int level, int seed, Taste taste)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), taste);
	Game game;
	int moves = 0;
	int matches = 0;
	while (player.isPlaying())
	{
		player.move();
		if (!PGameData.PassCondition)
		{
			++moves;
			matches += PGameData.combat->eliminateStep;
		}
	}
	game.won = PGameData.won;
	game.broken = player.isStuck() || player.refused() > 0;
	game.moves = PGameData.useStep;
	game.left = PGameData.combat->lastStep;
	game.score = PGameData.PVEScore;
	game.matches = moves ? static_cast<double>(matches) / moves : 0;
	return game;
}

std::vector<Game> playMany(int level, int games, Taste taste)
{
	std::vector<Game> played;
	for (int seed = 1; seed <= games; ++seed)
		played.push_back(play(level, seed, taste));
	return played;
}

template <class Read>
std::vector<double> wonGames(const std::vector<Game>& games, Read read)
{
	std::vector<double> values;
	for (const Game& game : games)
		if (game.won)
			values.push_back(read(game));
	std::sort(values.begin(), values.end());
	return values;
}

// The value that this share of the games stays below.
double quantile(const std::vector<double>& sorted, double share)
{
	return sorted.empty() ? 0
						  : sorted[static_cast<std::size_t>(share * static_cast<double>(sorted.size() - 1))];
}

double mean(const std::vector<double>& values)
{
	double sum = 0;
	for (const double value : values)
		sum += value;
	return values.empty() ? 0 : sum / static_cast<double>(values.size());
}

void giveMoves(int level, int moves)
{
	MapRecord record = *MapCondition(level);
	if (record.gateStep)
		record.gateStep = moves;
	useLevel(std::move(record));
}

std::string describe(int level, const Options& options)
{
	if (!MapCondition(level))
		return std::to_string(level) + "  no such level\n";
	if (options.moves)
		giveMoves(level, options.moves);
	const MapRecord record = *MapCondition(level);
	const std::vector<Game> best = playMany(level, options.games, Taste::bestHint);
	const std::vector<Game> clumsy = playMany(level, options.games, Taste::anyHint);
	giveMoves(level, endless);
	const std::vector<Game> unlimited = playMany(level, options.games / 3, Taste::bestHint);

	const auto percent = [&](const std::vector<Game>& games)
	{
		return 100.0 * static_cast<double>(wonGames(games, [](const Game&) { return 1; }).size()) /
			   options.games;
	};
	const auto scores = wonGames(best, [](const Game& game) { return game.score; });
	const auto needs = wonGames(unlimited, [](const Game& game) { return game.moves; });
	double all_matches = 0;
	for (const Game& game : best)
		all_matches += game.matches / options.games;
	const auto starred = [&](int stars)
	{
		const auto reached =
			std::count_if(scores.begin(), scores.end(),
						  [&](double score) { return score >= record.starCondition[stars - 1]; });
		return scores.empty() ? 0 : 100.0 * static_cast<double>(reached) / static_cast<double>(scores.size());
	};
	const auto broken =
		std::count_if(best.begin(), best.end(), [](const Game& game) { return game.broken; }) +
		std::count_if(clumsy.begin(), clumsy.end(), [](const Game& game) { return game.broken; });

	char line[240];
	std::snprintf(line, sizeof line,
				  "%5d %5d  %4.0f%% %4.0f%%  %5.1f  %3.0f/%3.0f  %3.0f%% %3.0f%% %3.0f%%  %8.0f  %6.0f %6.0f "
				  "%6.0f  %5.2f%s\n",
				  level, record.gateStep.value_or(record.gateTime), percent(best), percent(clumsy),
				  mean(wonGames(best, [](const Game& game) { return game.left; })), quantile(needs, 0.5),
				  quantile(needs, 0.9), starred(1), starred(2), starred(3), mean(scores),
				  quantile(scores, 0.03), quantile(scores, 0.33), quantile(scores, 0.67), all_matches,
				  broken ? ("  BROKEN: " + std::to_string(broken)).c_str() : "");
	return line;
}

Options readOptions(int argc, char** argv)
{
	Options options;
	for (int i = 1; i < argc; ++i)
	{
		if (!std::strcmp(argv[i], "--games") && i + 1 < argc)
			options.games = std::max(3, std::atoi(argv[++i]));
		else if (!std::strcmp(argv[i], "--moves") && i + 1 < argc)
			options.moves = std::atoi(argv[++i]);
		else if (std::filesystem::exists(argv[i]))
		{
			const int level = std::atoi(std::filesystem::path(argv[i]).stem().c_str());
			useLevel(readLevelFile(argv[i], level));
			options.levels.push_back(level);
		}
		else
		{
			const int first = std::atoi(argv[i]);
			const char* dash = std::strchr(argv[i], '-');
			for (int level = first; level <= (dash ? std::atoi(dash + 1) : first); ++level)
				options.levels.push_back(level);
		}
	}
	if (options.levels.empty())
		for (int level = first_level; level <= last_level; ++level)
			options.levels.push_back(level);
	return options;
}
}

// One process a level, as many at a time as there are cores: a game lives in globals.
int main(int argc, char** argv)
{
	const Options options = readOptions(argc, argv);
	std::printf("level moves  best  any   left  needs    stars 1   2   3     score  scores for 1, 2, 3    "
				"matches a move\n");
	std::map<int, int> answers; // level -> where its line is to be read
	int running = 0;
	for (const int level : options.levels)
	{
		if (running == static_cast<int>(std::thread::hardware_concurrency()))
		{
			wait(nullptr);
			--running;
		}
		int ends[2];
		if (pipe(ends) != 0)
			return 1;
		std::fflush(stdout);
		if (fork() == 0)
		{
			const std::string line = describe(level, options);
			_exit(write(ends[1], line.data(), line.size()) < 0);
		}
		close(ends[1]);
		answers[level] = ends[0];
		++running;
	}
	for (const auto& [level, end] : answers)
	{
		char line[240];
		const ssize_t length = read(end, line, sizeof line);
		if (length > 0)
			std::printf("%.*s", static_cast<int>(length), line);
		else
			std::printf("%5d  the game crashed\n", level);
		std::fflush(stdout);
	}
}
