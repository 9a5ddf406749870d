// Plays levels many times each and tells how hard they are, or how many moves they should give.
#include "board/level.h"
#include "core/assets.h"
#include "players/hint_player.h"
#include "rules/levels/trial_wins.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <numeric>
#include <set>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace
{
constexpr const char* usage =
	R"(usage: level_trial [OPTIONS] [LEVEL, FIRST LAST, FIRST-LAST or FILE ...]     all levels when none is named

Plays levels many times each and tells how hard they are, or how many moves they should give.

  --games N     a level and player (200)
  --moves N     moves or seconds in place of the level's own
  --seconds S   that the player thinks before a move (4)
  --jobs N      levels at once (as many as there are cores)
  --propose P   finds the moves or seconds with which P percent of the games are won, and the star scores

The table's columns:

  won     by a player who looks at the goal
  any     by a clumsy one who takes any move (both in percent)
  left    moves left when the goal was met
  buried  lost with moves left, since no shuffle could bring a move (percent of both players' games)
  mixes   shuffles a game
  stars   how many of the won games reach one, two and three (percent)
  scores  star scores that would suit
  chain   matches that one move sets off
  wins    the score of the poorest win, and those that 50, 90 and 99 of 100 wins stay below
)";

constexpr int fewest_moves = 5, most_moves = 60;
constexpr int fewest_seconds = 20, most_seconds = 240, seconds_step = 5;
constexpr double near_enough = 2; // percent

constexpr double first_star_share = 0.25; // of the poorest win: without a star the next level stays shut

struct Trial
{
	int level = 0;
	std::string file; // none: the game's own
};

struct Options
{
	int games = 200;
	int moves = 0;
	double seconds = 4;
	unsigned jobs = std::thread::hardware_concurrency();
	double propose = 0;
	std::vector<Trial> trials;
};

struct Game
{
	bool won = false;
	bool broken = false; // it stood still, or hinted at what is no move
	bool buried = false; // not even a shuffle found a move
	double left = 0;
	double mixes = 0;
	double score = 0;
	double score_at_goal = 0;
	double chain = 0;
};

Game play(int level, int seed, Taste taste, double seconds_a_move)
{
	HintPlayer player(level, static_cast<std::uint64_t>(seed), taste, seconds_a_move);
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
	game.won = PGameData.PassCondition; // below the first star, too: it is these scores that set the stars
	game.broken = player.isStuck() || player.refused() > 0;
	game.buried = PGameData.gameEnd && !game.won && PGameData.matrixReseting && !PGameData.faliTip;
	game.mixes = player.shuffles();
	game.left = PGameData.gateStep ? *PGameData.gateStep - PGameData.useStep : 0;
	game.score = PGameData.PVEScore;
	game.score_at_goal = player.scoreAtGoal();
	game.chain = static_cast<double>(matches) / std::max(moves, 1);
	return game;
}

class Games
{
public:
	Games(int level, int count, Taste taste, double seconds_a_move)
	{
		for (int seed = 1; seed <= count; ++seed)
			games_.push_back(play(level, seed, taste, seconds_a_move));
	}

	double won() const
	{
		return percent(games_, [](const Game& game) { return game.won; });
	}
	double broken() const
	{
		return percent(games_, [](const Game& game) { return game.broken; });
	}
	double buried() const
	{
		return percent(games_, [](const Game& game) { return game.buried; });
	}

	double mean(double Game::* what) const
	{
		const std::vector<double> values = ofWon(what);
		return std::accumulate(values.begin(), values.end(), 0.0) /
			static_cast<double>(std::max<std::size_t>(values.size(), 1));
	}

	// What this share of the won games stays below.
	double below(double share, double Game::* what) const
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

	std::vector<double> ofWon(double Game::* what) const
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

void allow(int level, int moves_or_seconds)
{
	MapRecord record = *MapCondition(level);
	if (record.gateStep)
		record.gateStep = moves_or_seconds;
	else
		record.gateTime = moves_or_seconds;
	useLevel(std::move(record));
}

// The fewest moves or seconds that come near the wanted share of wins. Where even the most do not, because
// games are lost in other ways, the fewest that come near what the most bring.
int proposeAllowance(int level, const Options& options)
{
	const bool has_moves = MapCondition(level)->gateStep.has_value();
	const int unit = has_moves ? 1 : seconds_step;
	const auto wonWith = [&](int units)
	{
		allow(level, units * unit);
		return Games(level, options.games, Taste::goal, options.seconds).won();
	};
	int low = has_moves ? fewest_moves : fewest_seconds / unit;
	int high = has_moves ? most_moves : most_seconds / unit;
	const double wanted = std::min(options.propose, wonWith(high)) - near_enough;
	if (wanted <= 0)
		return high * unit;
	while (low < high)
	{
		const int middle = (low + high) / 2;
		if (wonWith(middle) >= wanted)
			high = middle;
		else
			low = middle + 1;
	}
	return low * unit;
}

int twoDigits(double score)
{
	int unit = 10;
	while (score >= 100 * unit)
		unit *= 10;
	return std::max(1, static_cast<int>(score / unit)) * unit;
}

std::array<int, 3> proposeStars(const MapRecord& level, const Games& games)
{
	const int first = level.goalMode == PVEPlayModelScore
		? level.passCondition[0].type
		: twoDigits(first_star_share * games.below(0, &Game::score_at_goal));
	const int third = std::max(twoDigits(games.below(miss_third_star, &Game::score)), first + 200);
	const int second = twoDigits(std::min(games.below(miss_second_star, &Game::score), 0.8 * third));
	return {first, second > first ? second : (first + third) / 2, third};
}

std::string notedWins(const Games& games)
{
	std::string columns;
	for (const double standing : noted_standings)
	{
		char column[20];
		std::snprintf(column, sizeof column, "%8d", twoDigits(games.below(standing, &Game::score)));
		columns += column;
	}
	return columns;
}

constexpr const char* heading = "level  moves   won   any   left buried mixes   stars: 1    2    3   "
								"scores: 1       2       3   chain   wins: 0      50      90      99\n";

std::string tryLevel(const Trial& trial, const Options& options)
try
{
	const int level = trial.level;
	const std::string own_file = assetFile("levels/" + std::to_string(level) + ".json");
	useLevel(readLevelFile(trial.file.empty() ? own_file : trial.file, level));
	if (options.moves || options.propose > 0)
		allow(level, options.moves ? options.moves : proposeAllowance(level, options));
	const MapRecord& record = *MapCondition(level);
	const Games keen(level, options.games, Taste::goal, options.seconds);
	const Games clumsy(level, options.games, Taste::anyHint, options.seconds);
	const std::array<int, 3> proposed = proposeStars(record, keen);
	const std::array<int, 3>& stars = options.propose > 0 ? proposed : record.starCondition;

	char line[200];
	std::snprintf(line, sizeof line,
		"%5d%6d%c%5.0f%%%5.0f%%%7.1f%6.1f%%%6.1f%10.0f%%%4.0f%%%4.0f%%%12d%8d%8d%8.2f  ", level,
		record.gateStep.value_or(record.gateTime), record.gateStep ? ' ' : 's', keen.won(), clumsy.won(),
		keen.mean(&Game::left), (keen.buried() + clumsy.buried()) / 2, keen.mean(&Game::mixes),
		keen.reached(stars[0]), keen.reached(stars[1]), keen.reached(stars[2]), proposed[0], proposed[1],
		proposed[2], keen.mean(&Game::chain));
	return line + notedWins(keen) + (keen.broken() + clumsy.broken() > 0 ? "   BROKEN GAMES\n" : "\n");
}
catch (const LevelError& error)
{
	return std::to_string(trial.level) + "   UNFIT: " + error.what() + "\n";
}

std::vector<Trial> levelsBetween(int first, int last)
{
	std::set<int> levels;
	for (const auto& file : std::filesystem::directory_iterator(assetFile("levels")))
		levels.insert(std::atoi(file.path().stem().c_str()));
	std::vector<Trial> trials;
	for (const int level : levels)
		if (level >= first && level <= last)
			trials.push_back({level, ""});
	return trials;
}

// "jumper_1110.json" is played as level 1110.
int levelOfFile(const std::filesystem::path& file)
{
	const std::string name = file.stem();
	return std::atoi(name.c_str() + (name.find_last_not_of("0123456789") + 1));
}

std::vector<Trial> readTrials(const std::vector<std::string>& names)
{
	const auto isNumber = [](const std::string& name)
	{ return name.find_first_not_of("0123456789") == std::string::npos; };
	if (names.empty())
		return levelsBetween(0, std::numeric_limits<int>::max());
	if (names.size() == 2 && std::ranges::all_of(names, isNumber))
		return levelsBetween(std::atoi(names[0].c_str()), std::atoi(names[1].c_str()));
	std::vector<Trial> trials;
	for (const std::string& name : names)
	{
		int first = 0;
		int last = 0;
		if (isNumber(name))
			trials.push_back({std::atoi(name.c_str()), ""});
		else if (!name.ends_with(".json") && std::sscanf(name.c_str(), "%d-%d", &first, &last) == 2)
			std::ranges::copy(levelsBetween(first, last), std::back_inserter(trials));
		else
			trials.push_back({levelOfFile(name), name});
	}
	return trials;
}

Options readOptions(const std::vector<std::string>& arguments)
{
	Options options;
	std::vector<std::string> names;
	for (std::size_t i = 0; i < arguments.size(); ++i)
	{
		const std::string& argument = arguments[i];
		const auto value = [&] { return ++i < arguments.size() ? std::atof(arguments[i].c_str()) : 0; };
		if (argument == "--help")
		{
			std::printf("%s", usage);
			std::exit(0);
		}
		if (argument == "--games")
			options.games = std::max(4, static_cast<int>(value()));
		else if (argument == "--moves")
			options.moves = static_cast<int>(value());
		else if (argument == "--seconds")
			options.seconds = value();
		else if (argument == "--jobs")
			options.jobs = static_cast<unsigned>(std::max(1.0, value()));
		else if (argument == "--propose")
			options.propose = value();
		else
			names.push_back(argument);
	}
	options.trials = readTrials(names);
	return options;
}

// A game lives in globals, so each level is tried in a process of its own. Gives where its line can be read.
int tryApart(const Trial& trial, const Options& options)
{
	int ends[2];
	if (pipe(ends) != 0)
		return -1;
	if (fork() == 0)
	{
		const std::string line = tryLevel(trial, options);
		_exit(write(ends[1], line.data(), line.size()) < 0);
	}
	close(ends[1]);
	return ends[0];
}
}

int main(int argc, char** argv)
{
	const Options options = readOptions({argv + 1, argv + argc});
	std::printf("%s", heading);
	std::fflush(stdout);
	std::vector<std::pair<int, int>> answers;
	for (const Trial& trial : options.trials)
	{
		if (answers.size() >= options.jobs)
			wait(nullptr);
		answers.emplace_back(trial.level, tryApart(trial, options));
	}
	bool failed = false;
	for (const auto& [level, end] : answers)
	{
		char text[400];
		const ssize_t length = read(end, text, sizeof text);
		const std::string line = length > 0 ? std::string(text, static_cast<std::size_t>(length))
											: std::to_string(level) + "   BROKEN: the game crashed\n";
		failed =
			failed || line.find("BROKEN") != std::string::npos || line.find("UNFIT") != std::string::npos;
		std::printf("%s", line.c_str());
		std::fflush(stdout);
	}
	return failed;
}
