// The sound effects. Everything pitched stands in the five notes of the levels' music (D E F# A B), so that
// whatever happens on the board sounds as if it belonged to the tune.
//
// An effect is a name, when it plays, how loud it is against the others (in dB), after how many seconds it is
// over, and what is heard in it: {from which second, how loud, what}.
#include "effects.h"

#include "instruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

namespace
{
struct Layer
{
	double at;
	double loudness;
	Sound sound;
};

struct Label
{
	std::string name;
	std::string when;
	double decibels;
	double seconds;
};

struct Recipe
{
	Label label;
	std::vector<Layer> layers;
};

constexpr double full_turn = 2 * std::numbers::pi;
constexpr double usual_loudness = 0.15;
constexpr double highest_peak = 0.60;  // -4.4 dB; packing adds a little
constexpr double rounded_above = 0.45; // in sounds whose peaks would be higher
constexpr double room_loudness = 0.30;
constexpr double board_bursts = 0.7; // after two colour bombs: "Timeline2" of EffectA_20 plays first

using Instrument = Sound (*)(double hz);

// Notes one after the other: run(bell, "D6 F#6 A6", 0.05).
Sound run(Instrument instrument, const std::string& notes, double apart)
{
	Sound all;
	double at = 0;
	std::istringstream names(notes);
	for (std::string name; names >> name; at += apart)
		mix(all, instrument(pitch(name)), at);
	return all;
}

// Many small things, thick at first and thinning out: splinters, pebbles, drops.
Sound scatter(Instrument thing, int many, double seconds, double lowest_hz, double highest_hz)
{
	Chance chance(many + seconds + lowest_hz + highest_hz);
	Sound all;
	for (int i = 0; i < many; ++i)
	{
		const double at = chance.between(0, 1);
		const double hz = lowest_hz * std::pow(highest_hz / lowest_hz, chance.between(0, 1));
		const double loud = chance.between(0.4, 1) * (1 - 0.6 * at);
		mix(all, thing(hz), at * at * seconds, loud);
	}
	return all;
}

Sound leaves(int many, double apart)
{
	Sound all;
	for (int i = 0; i < many; ++i)
		mix(all, leaf(), i * apart, i % 2 ? 0.6 : 1);
	return all;
}

// Something that turns: the same wind again and again, faster each time.
Sound swirl(double from_hz, double to_hz, int turns)
{
	Sound all;
	double at = 0, seconds = 0.26;
	for (int i = 0; i < turns; ++i, at += seconds * 0.6, seconds *= 0.85)
		mix(all, whoosh(from_hz * (1 + 0.25 * i), to_hz * (1 + 0.25 * i), seconds), at);
	return all;
}

// The flying saucer: a flute whose pitch wobbles.
Sound hovering(double hz, double seconds)
{
	Sound all(static_cast<std::size_t>(seconds * samples_per_second));
	double turned = 0;
	for (std::size_t i = 0; i < all.size(); ++i)
	{
		const double t = static_cast<double>(i) / samples_per_second;
		const double height = std::sin(std::numbers::pi * t / seconds);
		turned +=
			full_turn * hz * (1 + 0.35 * height + 0.09 * std::sin(full_turn * 8 * t)) / samples_per_second;
		all[i] = static_cast<float>(
			height * (std::sin(turned) + 0.25 * std::sin(2 * turned) + 0.1 * std::sin(3 * turned)));
	}
	return all;
}

// Matched pieces swell for a moment before their petals fly: until then, only the swap's own click is heard.
std::vector<Layer> withPetals(std::vector<Layer> layers)
{
	constexpr double petals_fly_at = 0.1;
	for (Layer& layer : layers)
		layer.at += petals_fly_at;
	return layers;
}

// A match: something soft bursts, and the wood names the step of the combo.
std::vector<Layer> comboStep(const std::string& note, double sparkle)
{
	const double hz = pitch(note);
	return withPetals({{0, 0.9, ranat(hz)}, {0, 0.5, marimba(hz / 2)}, {0, 0.45, puff(1100)},
		{0.01, 0.25, drop(hz)}, {0.03, sparkle, bell(hz * 2)}});
}

// A slow tune on the flute, a beat a word; a dash holds the note before it.
Sound tune(const std::string& notes, double beat)
{
	std::vector<std::string> beats;
	std::istringstream names(notes);
	for (std::string name; names >> name;)
		beats.push_back(name);
	Sound all;
	for (std::size_t from = 0, to = 1; from < beats.size(); from = to++)
	{
		while (to < beats.size() && beats[to] == "-")
			++to;
		mix(all, khlui(pitch(beats[from]), static_cast<double>(to - from) * beat),
			static_cast<double>(from) * beat);
	}
	return all;
}

std::vector<Recipe> recipes()
{
	return {
		// The opening story. The evening's tune comes back sadly in the morning, and bravely with the boat.
		{{"Story_evening", "the friends sit together on the pier", 0, 7.4},
			{{0.1, 0.4, run(bell, "A6 F#6 D6", 0.16)},
				{0.6, 0.7, tune("A4 B4 D5 - F#5 E5 D5 - B4 D5 A4 - B4 D5 - -", 0.38)},
				{0.6, 0.4, run(khim, "D4 A4 F#4 A4 D4 A4 F#4 A4 B3 F#4 D4 F#4 A3 E4 D4", 0.38)},
				{0.6, 0.35, run(marimba, "D3 D3 B2 A2", 1.52)}, {2.9, 0.3, drop(520)},
				{3.6, 0.3, run(bell, "D6 F#6 A6 D7", 0.08)}, {5.7, 0.45, whoosh(250, 800, 1.6)}}},
		{{"Story_storm", "the storm carries four of them off", 2, 7.6},
			{{0, 0.16, air(3800, 3000, 7.5, {0.6, 0.5})}, {0, 0.4, air(300, 800, 3, {1, 1}, 0.12)},
				{0.7, 1, thunder(2.2)}, {1.5, 0.4, leaves(8, 0.07)},
				{1.4, 0.35, run(marimba, "B2 B2 D3 B2 B2 E3 B2 B2 F#3 B2 A3 B3", 0.2)},
				{2.4, 0.6, swirl(300, 900, 7)}, {2.9, 0.8, lowDrum()}, {3.2, 0.6, swirl(400, 1300, 7)},
				{3, 0.45, run(ranat, "B4 D5 F#5 B5", 0.25)}, {4, 0.5, air(900, 350, 3, {0.5, 1}, 0.12)},
				{4.3, 0.9, thunder(2.8)}, {5.9, 0.25, run(bell, "B6 A6 F#6 D6", 0.15)}}},
		{{"Story_morning", "three are left by the murky river", -3, 6.8},
			{{0.3, 0.5, drop(480)}, {1.7, 0.4, drop(400)}, {3.1, 0.4, drop(440)},
				{0.3, 0.2, reeds(pitch("B3"), 4.2)}, {0.6, 0.6, tune("F#4 A4 B4 - D5 B4 F#4 - -", 0.45)},
				{1.4, 0.25, run(gong, "B4 A4 F#4 D4", 0.45)}, {4.6, 0.25, reeds(pitch("D4"), 2)},
				{4.6, 0.45, run(bell, "D6 F#6 A6", 0.22)}}},
		{{"Story_lotus", "the lotus opens", 1, 5.4},
			{{0, 0.25, reeds(pitch("D4"), 4.6)}, {0.4, 0.4, run(marimba, "D3 D3 D3", 0.3)},
				{1.2, 0.6, run(khim, "D4 F#4 A4 B4 D5 F#5 A5 B5", 0.16)}, {1.6, 0.3, whoosh(400, 4000, 1)},
				{2.5, 0.8, gong(pitch("D5"))}, {2.5, 0.2, reeds(pitch("A4"), 2.2)},
				{2.5, 0.45, run(bell, "D6 A6 F#6 D7 A6 F#6 A6 D7", 0.14)},
				{3.9, 0.4, whoosh(500, 5000, 0.9)}}},
		{{"Story_boat", "the boat sets out", 1, 5.6},
			{{0, 0.7, lowDrum()}, {0, 0.6, gong(pitch("D4"))}, {0, 0.15, ching(true)},
				{0.1, 0.7, tune("A4 B4 D5 - F#5 E5 D5 - F#5 A5 B5 A5 D6 - - -", 0.27)},
				{0.1, 0.4, run(ranat, "D4 A4 F#4 A4 D4 A4 F#4 A4 B3 F#4 A3 E4 D4", 0.27)},
				{0.1, 0.4, run(marimba, "D3 D3 B2 D3", 1.08)}, {0.4, 0.25, scatter(drop, 9, 1.2, 450, 1100)},
				{3.34, 0.6, gong(pitch("D5"))}, {3.34, 0.3, run(bell, "D6 F#6 A6 D7", 0.07)}}},

		// The screens
		{{"Button", "a button is tapped", -3, 0.15}, {{0, 1, tock(620)}, {0.012, 0.5, drop(1050)}}},
		{{"QOVA_Menu1", "the booster guide closes", -4, 0.5},
			{{0, 0.5, whoosh(1900, 600, 0.22)}, {0, 0.8, run(marimba, "A5 D5", 0.08)}}},
		{{"QV_push", "the boat sails on over the map", 0, 1},
			{{0, 0.4, tock(420)}, {0, 0.5, whoosh(400, 1300, 0.4)}, {0, 0.6, drop(420)},
				{0.17, 0.5, drop(560)}, {0.08, 0.9, run(marimba, "D4 A4 D5", 0.11)}}},
		{{"QV_consume", "energy is spent and a level begins", 0, 1.1},
			{{0, 0.8, drop(330)}, {0.08, 0.8, drop(440)}, {0.16, 0.8, drop(590)},
				{0.1, 0.3, whoosh(500, 2400, 0.4)}, {0.26, 0.7, run(khim, "A4 D5 A5", 0.06)}}},

		// A level begins and ends
		{{"QV_drop", "the board is dealt again for another try, or a panel falls in", 0, 0.9},
			{{0, 0.8, run(ranat, "D6 B5 A5 F#5 E5 D5", 0.055)}, {0.03, 0.4, scatter(drop, 9, 0.4, 500, 1100)},
				{0.33, 0.6, lowDrum()}}},
		{{"QV_Go", "a level against the clock counts down (3, 2, 1, go!) and starts", 1, 1.9},
			{{0, 0.8, highDrum()}, {0.36, 0.8, highDrum()}, {0.72, 0.8, highDrum()}, {1.08, 1, lowDrum()},
				{1.08, 0.7, gong(pitch("D5"))}, {1.08, 0.7, run(khim, "D5 A5 D6", 0.03)}}},
		{{"QV_end", "a level is won", 2, 2.2},
			{{0, 1, run(khim, "D5 D5 F#5 A5", 0.12)}, {0, 0.5, run(ranat, "D6 D6 F#6 A6", 0.12)},
				{0, 0.5, lowDrum()}, {0.24, 0.5, lowDrum()}, {0.6, 0.9, run(khim, "D5 F#5 A5 D6", 0.012)},
				{0.6, 0.6, gong(pitch("D5"))}, {0.6, 0.6, lowDrum()},
				{0.62, 0.35, run(bell, "D6 F#6 A6 D7", 0.06)}, {0.6, 0.15, ching(true)}}},
		{{"QV_end2", "a level is lost; it comforts", 0, 2},
			{{0, 0.9, run(khim, "A4 F#4 E4", 0.19)}, {0.57, 0.9, run(marimba, "D4 A4", 0.02)},
				{0.57, 0.5, khim(pitch("D4"))}, {0.75, 0.35, drop(600)}}},

		// Moves
		{{"QV_choose", "a piece is held, or a prize wheel ticks", -3, 0.15},
			{{0, 1, tock(pitch("A5"))}, {0.01, 0.5, drop(pitch("D6"))}}},
		{{"QV_exchange", "two pieces trade places", -2, 0.2},
			{{0, 0.6, whoosh(900, 2200, 0.14)}, {0, 0.8, tock(pitch("D5"))}, {0.06, 0.8, tock(pitch("A5"))}}},
		{{"QV_hint", "a possible move is shown", -4, 0.6},
			{{0, 0.8, run(bell, "F#5 A5", 0.13)}, {0, 0.3, run(ranat, "F#5 A5", 0.13)}}},

		// The combo climbs the scale and ends in joy
		{{"QV_removeA1", "first match of a move", 0, 0.68}, comboStep("D5", 0)},
		{{"QV_removeA2", "second match in a row", 0, 0.71}, comboStep("E5", 0)},
		{{"QV_removeA3", "third match in a row", 0, 0.74}, comboStep("F#5", 0.06)},
		{{"QV_removeA4", "fourth match in a row", 0.3, 0.77}, comboStep("A5", 0.10)},
		{{"QV_removeA5", "fifth match in a row", 0.6, 0.8}, comboStep("B5", 0.14)},
		{{"QV_removeA6", "sixth match in a row", 0.9, 0.83}, comboStep("D6", 0.18)},
		{{"QV_removeA7", "seventh match in a row", 1.2, 0.86}, comboStep("E6", 0.22)},
		{{"QV_removeA8", "eighth, before the ladder begins again", 2, 1.2},
			withPetals({{0, 0.45, puff(1100)}, {0, 0.9, run(ranat, "F#6 D6 A5 D5", 0.004)},
				{0.05, 0.6, run(bell, "F#6 A6 D7", 0.055)}, {0, 0.5, gong(pitch("D5"))},
				{0, 0.12, ching(true)}})},

		// Cheers
		{{"QV_yeah1", "with the third match in a row", -2, 0.8}, {{0, 0.8, run(khim, "D5 F#5 A5", 0.055)}}},
		{{"QV_yeah2", "with the fourth", -1, 0.9},
			{{0, 0.8, run(khim, "F#5 A5 D6", 0.055)}, {0.15, 0.4, bell(pitch("D6"))}}},
		{{"QV_yeah3", "with the fifth", 0, 1},
			{{0, 0.8, run(khim, "A5 B5 D6 F#6", 0.05)}, {0.15, 0.4, bell(pitch("F#6"))},
				{0.15, 0.12, ching(true)}, {0, 0.4, highDrum()}, {0.15, 0.5, lowDrum()}}},
		{{"QV_good", "small praise", 0, 1},
			{{0, 0.8, run(khim, "A4 D5", 0.1)}, {0, 0.5, run(ranat, "A5 D6", 0.1)},
				{0.1, 0.4, gong(pitch("D5"))}, {0.1, 0.3, run(bell, "A6 D7", 0.06)}}},
		{{"QV_Supergood", "great praise", 2, 1.2},
			{{0, 0.5, highDrum()}, {0.07, 0.5, highDrum()}, {0.14, 0.9, lowDrum()},
				{0, 0.9, run(khim, "D5 F#5 A5 D6 F#6", 0.07)}, {0, 0.4, run(ranat, "D6 F#6 A6 D7", 0.07)},
				{0.28, 0.6, gong(pitch("D5"))}, {0.3, 0.35, run(bell, "A6 D7 A6 D7", 0.07)},
				{0.28, 0.14, ching(true)}}},

		// Special pieces are made
		{{"QV_strengthen1", "a striped piece is made, or the wand strikes", 0, 0.6},
			{{0, 0.4, whoosh(700, 2800, 0.2)}, {0, 0.9, run(ranat, "A5 D6", 0.07)},
				{0.09, 0.3, bell(pitch("D6"))}}},
		{{"QV_strengthen2", "a wrapped piece is made", 0, 0.7},
			{{0, 0.6, drop(400)}, {0, 0.3, leaves(3, 0.05)}, {0.03, 0.9, run(marimba, "F#5 A5 D6", 0.06)},
				{0.15, 0.3, bell(pitch("F#6"))}}},
		{{"QV_strengthen3", "a colour bomb is made", 1, 1.1},
			{{0, 0.4, whoosh(500, 3500, 0.35)}, {0, 0.8, run(khim, "D5 F#5 A5 D6", 0.05)},
				{0.15, 0.5, run(bell, "D6 F#6 A6 D7", 0.055)}, {0.2, 0.5, gong(pitch("D5"))}}},

		// Special pieces go off
		{{"QV_remove1", "a stripe sweeps its line", 0, 0.6},
			{{0, 0.9, whoosh(500, 3600, 0.34)}, {0, 0.5, puff(800)},
				{0, 0.55, run(ranat, "D5 A5 D6 A6", 0.035)}}},
		{{"QV_remove2", "a wrapped piece bursts", 1, 0.8},
			{{0, 1, lowDrum()}, {0, 0.8, puff(450)}, {0.01, 0.6, whoosh(2400, 300, 0.35)},
				{0.04, 0.35, scatter(drop, 8, 0.3, 500, 1500)}, {0, 0.4, marimba(pitch("D4"))}}},
		{{"QV_remove3", "a colour bomb beams from piece to piece", 1, 0.9},
			{{0, 0.4, whoosh(900, 4200, 0.5)}, {0, 0.8, run(bell, "D6 A5 F#6 D6 A6 F#6 D7", 0.05)},
				{0, 0.4, run(khim, "D5 A5", 0.1)}, {0, 0.4, puff(700)}}},
		{{"QV_cstrengthen4", "a colour bomb charges stripes or wrapped pieces", 2, 1.2},
			{{0, 0.6, whoosh(400, 4200, 0.7)}, {0, 0.8, run(khim, "D4 A4 D5 F#5 A5 D6 F#6 A6", 0.065)},
				{0, 0.4, lowDrum()}, {0.26, 0.5, lowDrum()}, {0.52, 0.8, lowDrum()},
				{0.5, 0.4, run(bell, "D7 A6 D7", 0.06)}}},
		// The lotus opens while a wind rises; then the board bursts, the loudest moment of a level.
		{{"QV_remove4", "two colour bombs open a lotus and clear the board", 3, 2.8},
			{{0, 0.7, lowDrum()}, {0, 0.4, gong(pitch("D4"))}, {0, 0.5, air(300, 5000, 0.72, {0.6, 2})},
				{0.05, 0.4, run(khim, "D4 F#4 A4 D5 F#5 A5", 0.1)}, {board_bursts, 1.3, lowDrum()},
				{board_bursts, 0.6, puff(450)}, {board_bursts, 0.6, thunder(1.1)},
				{board_bursts, 0.8, gong(pitch("D4"))}, {board_bursts, 0.7, run(khim, "D5 F#5 A5 D6", 0.012)},
				{0.74, 0.3, scatter(drop, 12, 0.4, 500, 1500)},
				{0.8, 0.4, run(bell, "A5 D6 F#6 A6 D7", 0.06)}, {board_bursts, 0.15, ching(true)}}},

		// Bonus time
		{{"QV_bigtime", "the bonus at the end of a won level begins", 2, 1.2},
			{{0, 0.9, lowDrum()}, {0.15, 0.5, highDrum()}, {0.3, 0.9, lowDrum()},
				{0, 0.8, run(khim, "A4 D5 F#5 A5", 0.1)}, {0.3, 0.7, gong(pitch("D5"))},
				{0.3, 0.4, run(ranat, "D6 A6", 0.1)}}},
		{{"QV_beam", "light fills the board for the bonus", -1, 0.9},
			{{0, 0.6, whoosh(700, 5000, 0.7)}, {0, 0.5, run(bell, "D6 A6 F#6 D7 A6 D7", 0.085)}}},
		{{"QV_BTaerolite", "a meteor flies to a piece or a reward", -2, 0.6},
			{{0, 1, whoosh(4200, 800, 0.42)}, {0, 0.25, run(bell, "D7 A6 F#6 D6", 0.08)}}},
		{{"QV_BTstrengthen1", "a meteor lands as a row stripe, or as energy", 0, 0.5},
			{{0, 0.5, puff(900)}, {0, 0.5, tock(600)}, {0.01, 0.8, run(bell, "D6 A6", 0.06)}}},
		{{"QV_BTstrengthen2", "a meteor lands as another special piece", 0, 0.5},
			{{0, 0.5, puff(700)}, {0, 0.5, tock(500)}, {0.01, 0.8, run(bell, "B5 F#6", 0.06)}}},

		// Obstacles, and the flying saucer
		{{"QV_smash", "an ice cube breaks", 0, 0.5},
			{{0, 0.8, stone(900)}, {0, 0.4, puff(1800)}, {0.005, 0.6, scatter(ice, 14, 0.28, 1500, 4200)}}},
		{{"QV_sand", "frost thaws off a piece", -1, 0.5},
			{{0, 0.35, whoosh(5200, 2200, 0.3)}, {0, 0.4, scatter(ice, 8, 0.2, 2600, 5000)},
				{0.1, 0.8, scatter(drop, 6, 0.3, 700, 1500)}}},
		{{"QV_green", "mud or poison goes, or a flower blooms", -1, 0.6},
			{{0, 0.8, leaves(5, 0.045)}, {0.02, 0.7, run(marimba, "A4 D5", 0.07)}, {0.05, 0.3, drop(700)}}},
		{{"QV_grow", "a crate breaks, or more moves or seconds arrive", 0, 0.4},
			{{0, 1, stone(330)}, {0, 0.5, lowDrum()}, {0.03, 0.6, scatter(stone, 12, 0.3, 380, 1100)},
				{0.1, 0.3, glide(280, 560, 0.22, {0.05, 1.5})}}},
		{{"QV_tornado", "a jumper whirls away, or pieces are reshuffled", 0, 0.8},
			{{0, 0.4, drop(500)}, {0, 0.9, swirl(450, 1500, 4)}, {0.46, 0.6, drop(800)},
				{0.46, 0.4, puff(1200)}}},
		{{"QV_aerolite ", "a storm of ice cubes", 1, 1.2},
			{{0, 0.7, whoosh(2600, 700, 1.0)}, {0, 0.4, thunder(0.8)},
				{0.1, 0.6, scatter(ice, 30, 0.85, 1300, 4000)},
				{0.15, 0.4, scatter(stone, 10, 0.7, 500, 1000)}}},
		{{"QV_storm", "a storm that freezes pieces", 1, 1.2},
			{{0, 0.6, thunder(1.1)}, {0, 0.7, air(380, 900, 0.6, {0.25, 1.2}, 0.12)},
				{0.4, 0.7, air(950, 420, 0.7, {0.25, 1.2}, 0.12)},
				{0.3, 0.25, scatter(ice, 10, 0.7, 2400, 5000)}}},
		{{"QV_ufo", "the hammer's flying saucer hovers over the board and strikes", 0, 1},
			{{0, 0.35, gong(pitch("A5"))}, {0, 0.8, hovering(pitch("A4"), 0.9)},
				{0.55, 0.3, scatter(drop, 6, 0.3, 900, 1800)}}},
		{{"QV_box", "a booster is found on the board", 0, 0.7},
			{{0, 0.8, tock(420)}, {0.07, 0.8, tock(560)}, {0.12, 0.7, run(bell, "A5 D6 F#6", 0.055)}}},
	};
}

float roundedOff(double sample)
{
	constexpr double room_above = highest_peak - rounded_above;
	const double height = std::abs(sample);
	if (height <= rounded_above)
		return static_cast<float>(sample);
	return static_cast<float>(
		std::copysign(rounded_above + room_above * std::tanh((height - rounded_above) / room_above), sample));
}

// A drum's first moment is far higher than the drum is loud. Where such peaks would hold a whole sound down, they
// are rounded off; a sound that has room for them keeps them.
Sound atLoudness(double wanted, Sound sound)
{
	double gain = wanted / loudness(sound);
	if (peak(sound) * gain <= highest_peak)
	{
		for (float& sample : sound)
			sample = static_cast<float>(sample * gain);
		return sound;
	}
	constexpr int rounds = 6; // rounding takes a little loudness, for which the next round makes up
	Sound rounded = sound;
	for (int i = 0; i < rounds; ++i, gain *= wanted / loudness(rounded))
		std::ranges::transform(
			sound, rounded.begin(), [gain](float sample) { return roundedOff(sample * gain); });
	return rounded;
}

Sound cook(const Recipe& recipe)
{
	Sound sound;
	for (const Layer& layer : recipe.layers)
		mix(sound, layer.sound, layer.at, layer.loudness);
	mix(sound, room(sound).left, 0, room_loudness);
	endSoftly(sound, recipe.label.seconds);
	return atLoudness(usual_loudness * std::pow(10, recipe.label.decibels / 20), sound);
}
} // namespace

std::vector<Effect> effects()
{
	std::vector<Effect> all;
	for (const Recipe& recipe : recipes())
		all.push_back({recipe.label.name, recipe.label.when, cook(recipe)});
	return all;
}
