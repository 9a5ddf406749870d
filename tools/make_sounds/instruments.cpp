// What wood, string, bell, flute, skin and water sound like. Most of it is struck: a list of the ways in
// which the thing swings (pitch against its own, loudness, seconds of ringing). High things ring shorter.
#include "instruments.h"

#include <cmath>
#include <numbers>

namespace
{
constexpr double full_turn = 2 * std::numbers::pi;

// How much longer a low note rings than one at A4.
double ringAt(double hz, double steepness)
{
	return std::pow(440 / hz, steepness);
}

Sound together(const Sound& first, const Sound& second, double second_loudness)
{
	Sound both = first;
	mix(both, second, 0, second_loudness);
	return both;
}
} // namespace

Sound ranat(double hz)
{
	const double ring = 0.95 * ringAt(hz, 0.6);
	const Sound bar =
		strike(hz, {{1, 1, ring}, {2.9, 0.2, ring * 0.3}, {5.6, 0.13, ring * 0.12}, {9.2, 0.08, 0.04}});
	return together(bar, puff(1900), 0.10);
}

Sound marimba(double hz)
{
	const double ring = 1.5 * ringAt(hz, 0.45);
	return strike(hz, {{1, 1, ring}, {2, 0.18, ring * 0.5}, {3.95, 0.22, ring * 0.22}, {9.4, 0.05, 0.05}});
}

Sound khim(double hz)
{
	constexpr double hammer_at = 0.12;   // of the string's length
	constexpr double stiffness = 0.0003; // bends the high partials up
	constexpr double apart = 1.0014;     // the two strings are never quite in tune
	const double ring = 2.8 * ringAt(hz, 0.5);
	std::vector<Mode> modes;
	for (int n = 1; n <= 16; ++n)
	{
		const double ratio = n * std::sqrt(1 + stiffness * n * n);
		const double loud = std::abs(std::sin(n * std::numbers::pi * hammer_at)) / std::pow(n, 0.85);
		const double dull = 1 + 0.3 * (n - 1) + 0.06 * (n - 1) * (n - 1);
		modes.push_back({ratio, loud, ring / dull});
		modes.push_back({ratio * apart, loud * 0.7, ring / dull * 0.85});
	}
	return strike(hz, modes);
}

Sound gong(double hz)
{
	return strike(hz,
		{{1, 1, 2.2}, {1.004, 0.5, 2.0}, {2.02, 0.35, 1.2}, {2.74, 0.22, 0.8}, {4.1, 0.10, 0.4},
			{5.5, 0.05, 0.2}});
}

Sound bell(double hz)
{
	const double ring = 1.3 * ringAt(hz, 0.4);
	return strike(
		hz, {{1, 1, ring}, {2.0, 0.3, ring * 0.6}, {3.01, 0.2, ring * 0.4}, {4.7, 0.08, ring * 0.15}});
}

Sound ching(bool open)
{
	const double ring = open ? 1.3 : 0.09;
	return strike(
		2350, {{1, 1, ring}, {1.005, 0.8, ring}, {2.62, 0.45, ring * 0.6}, {4.7, 0.25, ring * 0.3}});
}

Sound tock(double hz)
{
	const Sound wood = strike(hz, {{1, 1, 0.11}, {2.4, 0.4, 0.05}, {4.3, 0.15, 0.03}});
	return together(wood, puff(hz * 2.5), 0.15);
}

Sound stone(double hz)
{
	const Sound pebble = strike(hz, {{1, 1, 0.08}, {1.47, 0.7, 0.06}, {2.09, 0.6, 0.05}, {3.3, 0.3, 0.03}});
	return together(pebble, air(hz * 2, hz, 0.05, {0.001, 4}), 0.5);
}

Sound ice(double hz)
{
	return strike(hz, {{1, 1, 0.35}, {1.58, 0.6, 0.22}, {2.31, 0.5, 0.16}, {3.87, 0.25, 0.08}});
}

Sound khlui(double hz, double seconds)
{
	constexpr double scoop = 0.018; // each note starts this far below its pitch
	constexpr double vibrato_hz = 5.1;
	constexpr double vibrato_depth = 0.006;
	constexpr double vibrato_after = 0.35; // seconds; short notes stay straight
	constexpr double breath_in = 0.045;
	constexpr double breath_out = 0.09;
	const double whole = seconds + breath_out;
	Sound note(static_cast<std::size_t>(whole * samples_per_second));
	double turned = 0;
	for (std::size_t i = 0; i < note.size(); ++i)
	{
		const double t = static_cast<double>(i) / samples_per_second;
		const double vibrato = std::sin(full_turn * vibrato_hz * t) * smoothStep((t - vibrato_after) * 2);
		const double bend = 1 - scoop * std::exp(-t / 0.022) + vibrato_depth * vibrato;
		turned += full_turn * hz * bend / samples_per_second;
		const double breath = smoothStep(t / breath_in) * smoothStep((whole - t) / breath_out) *
			(0.86 + 0.14 * std::exp(-t * 3) + 0.09 * vibrato);
		const double overtones =
			0.24 * std::sin(2 * turned) + 0.13 * std::sin(3 * turned) + 0.04 * std::sin(4 * turned);
		// Loud is bright.
		note[i] = static_cast<float>(0.8 * breath * (std::sin(turned) + breath * overtones));
	}
	mix(note, air(hz * 2, hz * 2, whole, {0.03, 0.7}, 0.5), 0, 0.035);
	mix(note, air(hz * 3, hz * 2, 0.06, {0.008, 2}, 0.4), 0, 0.10);
	return note;
}

Sound reeds(double hz, double seconds)
{
	const double whole = seconds * 1.4; // one chord breathes into the next
	Sound tone = glide(hz, hz, whole, {whole * 0.35, 1});
	mix(tone, glide(hz * 1.003, hz * 1.003, whole, {whole * 0.4, 1}), 0, 0.7);
	mix(tone, glide(hz * 2, hz * 2, whole, {whole * 0.45, 1.2}), 0, 0.22);
	mix(tone, glide(hz * 3, hz * 3, whole, {whole * 0.5, 1.5}), 0, 0.07);
	return tone;
}

Sound lowDrum()
{
	Sound skin = glide(165, 98, 0.32, {0.003, 3});
	mix(skin, glide(330, 215, 0.12, {0.002, 3}), 0, 0.3);
	mix(skin, puff(700), 0, 0.12);
	return skin;
}

Sound highDrum()
{
	const Sound skin = strike(330, {{1, 1, 0.16}, {1.59, 0.6, 0.10}, {2.14, 0.4, 0.07}, {2.65, 0.25, 0.05}});
	return together(skin, puff(1500), 0.35);
}

Sound drop(double hz)
{
	Sound bubble = glide(hz, hz * 1.7, 0.11, {0.003, 2.5});
	mix(bubble, glide(hz * 1.6, hz * 2.5, 0.05, {0.002, 3}), 0.012, 0.25);
	return bubble;
}

Sound puff(double hz)
{
	return air(hz * 1.6, hz * 0.6, 0.09, {0.003, 3.5}, 1.2);
}

Sound leaf()
{
	return air(5200, 3400, 0.07, {0.015, 2}, 0.9);
}

Sound whoosh(double from, double to, double seconds)
{
	return air(from, to, seconds, {seconds * 0.45, 1.6}, 0.55);
}

Sound thunder(double seconds)
{
	Sound roll = air(180, 90, seconds, {0.05, 1.6}, 1.0);
	mix(roll, air(420, 160, seconds * 0.7, {0.12, 2}, 0.8), 0.05, 0.5);
	return roll;
}
