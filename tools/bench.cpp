// How fast the game is. Each figure is printed with its name; the aims and the machine on which they were
// measured stand in docs/architecture.md.
#include "core/clock.h"
#include "engine/actions.h"
#include "engine/frame_loop.h"
#include "engine/painter.h"
#include "engine/scenes.h"
#include "engine/widgets.h"
#include "hint_player.h"

#include <benchmark/benchmark.h>

#include <array>
#include <string>

namespace
{
constexpr int side = 8;
constexpr float cell = 37;
constexpr Point board{13, 118};
constexpr std::array animals{"AnimalA01_01", "AnimalB01_01", "AnimalC01_01",
							 "AnimalD01_01", "AnimalE01_01", "AnimalF01_01"};

// All pieces fall, land and squash, over and over, each in its own time; every third turns as it falls.
ActionPtr cascade(Point place, int piece)
{
	const float start = 0.05f * static_cast<float>(piece % 7);
	auto fall =
		sequence(call([] {}), wait(start), easeIn(moveTo(0.4f, place)), scaleTo(0.08f, {1.15f, 0.85f}),
				 easeOut(scaleTo(0.12f, 1)), moveTo(0, place + Point{0, 3 * cell}));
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

// Moves as the player makes them, with all their falls and waits, while time jumps from event to event.
void wholeMoves(benchmark::State& state)
{
	constexpr int levels = 20;
	int game = 0;
	int moves = 0;
	for (auto _ : state)
	{
		HintPlayer player(MIN_MAPID + game % levels, static_cast<std::uint64_t>(game), Taste::anyHint);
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
BENCHMARK(wholeMoves)->Name("whole levels, no window")->Unit(benchmark::kMillisecond);
}

BENCHMARK_MAIN();
