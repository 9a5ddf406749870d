// How fast the game is. Each figure is printed with its name; the aims and the machine on which they were
// measured stand in docs/reference.md.
#include "board/level.h"
#include "core/assets.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/disk_work.h"
#include "engine/draw/canvas.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/painter.h"
#include "engine/draw/pictures.h"
#include "engine/frame_loop.h"
#include "engine/scene/actions.h"
#include "engine/scene/list_view.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "engine/screen.h"
#include "game.h"
#include "own_server.h"
#include "players/hint_player.h"
#include "players/pupil.h"
#include "playtest/button_names.h"
#include "rules/levels/lessons.h"
#include "runtime/reports.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/social.h"
#include "runtime/state/map_table.h"
#include "server/neighbours.h"

#include <benchmark/benchmark.h>

#include <malloc.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace
{
constexpr int side = 8;
constexpr float cell = 37;
constexpr Point board{13, 118};
constexpr std::array animals{
	"AnimalA01_01", "AnimalB01_01", "AnimalC01_01", "AnimalD01_01", "AnimalE01_01", "AnimalF01_01"};

// All pieces fall, land and squash, over and over, each in its own time; every third turns as it falls.
ActionPtr cascade(Point place, int piece)
{
	const float start = 0.05f * static_cast<float>(piece % 7);
	auto fall = sequence(call([] {}), wait(start), easeIn(moveTo(0.4f, place)),
		scaleTo(0.08f, {1.15f, 0.85f}), easeOut(scaleTo(0.12f, 1)), moveTo(0, place + Point{0, 3 * cell}));
	return repeatForever(piece % 3 ? std::move(fall) : together(std::move(fall), rotateBy(0.9f, 360)));
}

NodePtr fullBoard()
{
	NodePtr scene = makeNode();
	auto ground = std::make_shared<Sprite>("B11");
	ground->position = {160, 240};
	scene->addChild(ground);
	for (int i = 0; i < side * side; ++i)
	{
		auto piece =
			std::make_shared<Sprite>(animals[static_cast<std::size_t>(i * 5 + i / side) % animals.size()]);
		const Point place =
			board + Point{static_cast<float>(i % side) + 0.5f, static_cast<float>(i / side) + 0.5f} * cell;
		piece->position = place + Point{0, 3 * cell};
		piece->run(cascade(place, i));
		scene->addChild(piece);
	}
	auto score = std::make_shared<Label>("12,345", TextStyle{.size = 24, .outline = 2});
	score->position = {160, 450};
	scene->addChild(score);
	return scene;
}

// The whole frame as a player without a graphics card gets it: movement and drawing, 640 x 960.
void frameOfAFullBoard(benchmark::State& state)
{
	runScene(fullBoard());
	Pixels window(640, 960);
	MemoryPainter painter(window);
	const auto frame = [&]
	{
		playFrame(frame_seconds);
		drawRunningScene(painter);
	};
	for (int i = 0; i < 120; ++i) // pictures are drawn from their shapes before the level begins
		frame();
	double slowest = 0;
	for (auto _ : state)
	{
		const auto begin = std::chrono::steady_clock::now();
		frame();
		const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
		slowest = std::max(slowest, time.count());
	}
	state.counters["slowest_ms"] = slowest;
	dropAllScenes();
}
BENCHMARK(frameOfAFullBoard)->Name("frame of a full board in a cascade")->Unit(benchmark::kMillisecond);

using Clock = std::chrono::steady_clock;

double millisecondsSince(Clock::time_point begin)
{
	return std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
}

double workedMilliseconds()
{
	timespec time;
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

double megabytesInUse()
{
	std::ifstream file("/proc/self/statm");
	long all = 0, resident = 0;
	file >> all >> resident;
	return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

constexpr std::size_t endless_frames = 200'000; // an hour of play
constexpr auto frame_time =
	std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frame_seconds));

// The frames that a player feels: each is printed with the screen that it held up.
class LongFrames
{
public:
	explicit LongFrames(double longest_unfelt) : longest_unfelt_(longest_unfelt) {}

	void add(double milliseconds)
	{
		worst = std::max(worst, milliseconds);
		if (milliseconds <= longest_unfelt_)
			return;
		++count;
		const nlohmann::json screen = screenReport();
		std::fprintf(stderr, "%8.1f ms  %s %s\n", milliseconds, screen["scene"].dump().c_str(),
			screen["popups"].dump().c_str());
	}

	int count = 0;
	double worst = 0;

private:
	double longest_unfelt_; // ms
};

// The real game, drawn in memory as on a computer without a graphics card.
class Player
{
public:
	explicit Player(bool linked = false)
	{
		const auto begin = Clock::now();
		open(linked);
		launch = millisecondsSince(begin);
		wait(6);
	}
	// A newcomer, who gets sixty frames a second: in between, the worker threads have time for their pictures.
	Player(const Screen& size, LongFrames& long_frames) : window_(size.width, size.height)
	{
		setScreen(size.width, size.height);
		beginPictureFrame(size.scaleX());
		open(true, true);
		long_frames_ = &long_frames;
		next_frame_ = Clock::now();
	}
	~Player()
	{
		abandonGame();
		disk_.reset(); // with what it still has to write
		stopWorkerThreads();
		forgetAllPictures(); // the next one begins with nothing
		malloc_trim(0);
		keepPicturesIn({});
		std::filesystem::remove_all(folder_);
		setScreen(Screen().width, Screen().height);
	}

	// Gives its milliseconds of work: what else the machine does at the time is no matter.
	double frame()
	{
		const double begin = workedMilliseconds();
		playFrame(frame_seconds);
		drawRunningScene(painter_);
		if (++frames_ % 60 == 0) // as the window does
			forgetUnusedPictures();
		const double worked = workedMilliseconds() - begin;
		if (long_frames_)
		{
			long_frames_->add(worked);
			next_frame_ = std::max(next_frame_ + frame_time, Clock::now());
			std::this_thread::sleep_until(next_frame_);
		}
		return worked;
	}

	void wait(double seconds)
	{
		for (double passed = 0; passed < seconds; passed += frame_seconds)
			frame();
	}

	// The best move there is, and what it costs until the board lies still. False when the level is over.
	bool move(std::vector<double>& frames)
	{
		const std::optional<BoardMove> best = bestMove();
		if (!best || !PVECheckCanTouch())
			return false;
		if (frames.size() > endless_frames)
			throw std::runtime_error("the level does not end: does a popup take the taps?");
		for (const auto& [row, column] :
			{std::pair{best->row, best->column}, {best->to_row, best->to_column}})
		{
			touchBegan(0, *cellOnScreen(row, column));
			frames.push_back(frame());
			touchEnded(0, *cellOnScreen(row, column));
		}
		do
			frames.push_back(frame());
		while (PGameData.playAnimating && !PGameData.gameEnd);
		return true;
	}

	// A quick stroke upwards, and the frames until the next.
	void fling(std::vector<double>& frames)
	{
		constexpr int stroke_frames = 6, glide_frames = 30;
		Point finger{160, 160};
		touchBegan(0, finger);
		for (int i = 0; i < stroke_frames + glide_frames; ++i)
		{
			if (i < stroke_frames)
				touchMoved(0, finger = finger + Point{0, 25});
			else if (i == stroke_frames)
				touchEnded(0, finger);
			frames.push_back(frame());
		}
	}

	void stroke(const Stroke& stroke)
	{
		touchBegan(0, stroke.from);
		frame();
		touchMoved(0, stroke.to);
		frame();
		touchEnded(0, stroke.to);
		frame();
	}

	// Waits until the button can be pressed.
	void press(const std::string& name)
	{
		constexpr int patience = 60, looks_a_second = 4;
		const std::string_view handler = handlerOf(name);
		for (int look = 0; look < patience * looks_a_second; ++look)
		{
			for (const Button* button : visibleButtons())
				if (button->handler_name == handler && canBePressed(*button))
					return stroke({middleOnScreen(*button), middleOnScreen(*button)});
			wait(1.0 / looks_a_second);
		}
		throw std::runtime_error(name + " cannot be pressed: " + screenReport().dump());
	}

	double launch = 0;

private:
	void open(bool linked, bool newcomer = false)
	{
		keepPicturesIn(folder_ / "pictures");
		startWorkerThreads();
		if (newcomer)
			drawArtAhead();
		ENABLE_ROOKIE2 = newcomer;
		openGame({.data = folder_, .server = "", .offline = !linked, .near_server = linked, .debug = false});
		frame();
	}

	std::filesystem::path folder_ =
		std::filesystem::temp_directory_path() / ("lotus-bench-" + std::to_string(getpid()));
	std::optional<DiskThread> disk_{std::in_place};
	long frames_ = 0;
	Pixels window_{640, 960};
	MemoryPainter painter_{window_};
	LongFrames* long_frames_ = nullptr;
	Clock::time_point next_frame_;
};

void tellFrames(benchmark::State& state, std::vector<double> frames)
{
	std::sort(frames.begin(), frames.end());
	state.counters["frame_ms"] =
		std::reduce(frames.begin(), frames.end()) / static_cast<double>(frames.size());
	state.counters["frame_99%_ms"] = frames[frames.size() * 99 / 100];
	state.counters["frame_worst_ms"] = frames.back();
}

struct Figures
{
	std::vector<double> frames;
	double launch = 0, opening = 0, memory = 0;
};

// Levels, one after the other, as somebody plays them who has just installed the game.
Figures playLevels(const std::vector<int>& levels)
{
	seedChance(1);
	Player player;
	Figures figures;
	figures.launch = player.launch;
	for (const int level : levels)
	{
		const auto tap = Clock::now();
		startLevel(level);
		player.frame();
		figures.opening = std::max(figures.opening, millisecondsSince(tap));
		player.wait(6);
		while (player.move(figures.frames))
			figures.memory = std::max(figures.memory, megabytesInUse());
	}
	return figures;
}

// The same game twice: of each frame the cheaper one counts, since what else the machine does hits others.
void measureFrames(benchmark::State& state, const std::vector<int>& levels)
{
	for (auto _ : state)
	{
		const Figures first = playLevels(levels), second = playLevels(levels);
		std::vector<double> frames;
		for (std::size_t i = 0; i < std::min(first.frames.size(), second.frames.size()); ++i)
			frames.push_back(std::min(first.frames[i], second.frames[i]));
		tellFrames(state, frames);
		state.counters["launch_ms"] = std::min(first.launch, second.launch);
		state.counters["tap_to_level_ms"] = std::min(first.opening, second.opening);
		state.counters["memory_mb"] = std::max(first.memory, second.memory);
	}
}

void levelsInPlay(benchmark::State& state)
{
	measureFrames(state, {1004, 1018, 1020});
}
BENCHMARK(levelsInPlay)->Name("levels in play")->Unit(benchmark::kMillisecond)->Iterations(1);

// Jumpers, frogs, flip doors and two river monsters on one board. Gives its number.
int useCrowdedLevel()
{
	constexpr int id = 1160;
	useLevel(readLevelFile(assetFile("../tests/play/obstacles/crowd_1160.json"), id));
	return id;
}

void creaturesInPlay(benchmark::State& state)
{
	measureFrames(state, {useCrowdedLevel()});
}
BENCHMARK(creaturesInPlay)
	->Name("four kinds of creatures in play")
	->Unit(benchmark::kMillisecond)
	->Iterations(1);

// The whole river, from the first level to the last, as fast as fingers fling it; after some levels, whose
// pictures are still in memory.
void riverInFlight(benchmark::State& state)
{
	constexpr float seconds = 40;
	for (auto _ : state)
	{
		seedChance(1);
		Player player;
		for (const int level : {1004, 1018, 1020, useCrowdedLevel()})
		{
			startLevel(level);
			player.wait(6);
			for (std::vector<double> unheeded; player.move(unheeded);)
				continue;
		}
		openFirstPlace();
		player.wait(2);
		ListView& river = *gui27_Table.tableView;
		river.setOffset(river.maxOffset(), seconds);
		std::vector<double> frames;
		double memory = 0;
		for (float passed = 0; passed < seconds; passed += static_cast<float>(frame_seconds))
		{
			frames.push_back(player.frame());
			memory = std::max(memory, megabytesInUse());
		}
		tellFrames(state, frames);
		state.counters["memory_mb"] = memory;
	}
}
BENCHMARK(riverInFlight)->Name("the river in flight")->Unit(benchmark::kMillisecond)->Iterations(1);

void friendsInFlight(benchmark::State& state)
{
	constexpr int friends = 200, flings = 25;
	for (auto _ : state)
	{
		Player player(true);
		player.press("login.play_as_guest");
		player.wait(6);
		ownServer()->changeLastPlayer(
			[](PlayerData& data)
			{
				for (std::int64_t id = first_neighbour; id < first_neighbour + friends; ++id)
					data.friends[id] = {.FriendId = id};
			});
		player.wait(6);
		win05_init();
		player.wait(1);
		std::vector<double> frames;
		for (int i = 0; i < flings; ++i)
			player.fling(frames);
		tellFrames(state, frames);
	}
}
BENCHMARK(friendsInFlight)->Name("200 friends in flight")->Unit(benchmark::kMillisecond)->Iterations(1);

// The first hour of somebody who has just installed the game, on a Monday evening: a name, the story, the first
// level by its lesson, the map with its calendar, and what is for sale.
void firstEvening(benchmark::State& state)
{
	constexpr double monday_evening = 1772478000;
	for (auto _ : state)
	{
		seedChance(1);
		setWallTime(monday_evening);
		LongFrames long_frames(static_cast<double>(state.range(2)));
		Player player({static_cast<int>(state.range(0)), static_cast<int>(state.range(1))}, long_frames);
		const auto press = [&player](const char* name, double then_wait)
		{
			player.press(name);
			player.wait(then_wait);
		};
		player.wait(6);
		press("login.play_as_guest", 4);
		press("name.take", 40); // the story follows
		player.stroke({middle_of_screen, middle_of_screen});
		player.wait(4);
		while (followLesson([&](double seconds) { player.wait(seconds); },
			[&](const Stroke& stroke) { player.stroke(stroke); }))
			continue;
		for (std::vector<double> unheeded; player.move(unheeded);)
			continue;
		player.wait(8); // the result, with its stars and medals
		press("result.next", 6);
		press("calendar.close", 4);
		press("dialogue.next", 1);
		press("dialogue.next", 3);
		press("level_panel.close", 1);
		press("map.store", 2); // the newcomers' pack opens over it
		press("newcomers_pack.close", 2);
		state.counters["long_frames"] = long_frames.count;
		state.counters["frame_worst_ms"] = long_frames.worst;
		state.counters["memory_mb"] = megabytesInUse();
	}
	useSystemClock();
}
BENCHMARK(firstEvening)
	->Name("a first evening")
	->ArgNames({"width", "height", "longest_ms"})
	->Args({640, 960, 16})
	->Args({880, 1320, 33})
	->Unit(benchmark::kMillisecond)
	->Iterations(1);

// Moves as the player makes them, with all their falls and waits, while time jumps from event to event.
void measureMoves(benchmark::State& state, int first_level, int levels)
{
	int game = 0;
	int moves = 0;
	for (auto _ : state)
	{
		HintPlayer player(first_level + game % levels, static_cast<std::uint64_t>(game), Taste::anyHint);
		++game;
		while (player.isPlaying())
		{
			player.move();
			++moves;
		}
	}
	state.counters["moves_per_second"] = benchmark::Counter(moves, benchmark::Counter::kIsRate);
	PgameOnTotallExit();
}

void wholeMoves(benchmark::State& state)
{
	measureMoves(state, MIN_MAPID, 20);
}
BENCHMARK(wholeMoves)->Name("whole levels, no window")->Unit(benchmark::kMillisecond);

void movesAmongCreatures(benchmark::State& state)
{
	measureMoves(state, useCrowdedLevel(), 1);
}
BENCHMARK(movesAmongCreatures)->Name("four kinds of creatures, no window")->Unit(benchmark::kMillisecond);
}

BENCHMARK_MAIN();
