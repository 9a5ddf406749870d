// The workbench at work: swinging bodies, moving air, the walls of a room, and the file at the end.
#include "studio.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <complex>
#include <cstdint>
#include <fstream>
#include <numbers>
#include <stdexcept>

namespace
{
constexpr double full_turn = 2 * std::numbers::pi;
constexpr double highest_hz = 17000;
constexpr double strike_attack = 0.0012; // long enough not to click, too short to be heard as soft
constexpr double silence = 0.0008;       // -62 dB

// The room: a wooden pavilion, open to the river.
constexpr std::array echo_lengths{1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617};
constexpr std::array blur_lengths{556, 441, 341, 225};
constexpr int right_ear_later = 23;
constexpr double echo_kept = 0.80;
constexpr double echo_dullness = 0.35;

std::size_t samplesIn(double seconds)
{
	return static_cast<std::size_t>(std::max(0.0, seconds) * samples_per_second);
}

double shapeAt(const Shape& shape, double second, double length)
{
	const double gone = std::clamp((second - shape.attack) / (length - shape.attack), 0.0, 1.0);
	return smoothStep(second / shape.attack) * std::pow(1 - gone, shape.fall);
}

// Lets through what swings near one pitch; `g` says which, `width` how near.
struct Resonance
{
	double swinging = 0, resting = 0;

	double pass(double in, double g, double width)
	{
		const double push = g * (in - (g + width) * swinging - resting) / (1 + g * (g + width));
		const double band = swinging + push;
		swinging = band + push;
		resting += 2 * g * band;
		return band * width;
	}
};

Sound atFullLoudness(Sound sound)
{
	const double highest = peak(sound);
	for (float& sample : sound)
		sample = static_cast<float>(sample / (highest > 0 ? highest : 1));
	return sound;
}

Sound wallsHeardBy(const Sound& dry, int later)
{
	Sound wet(dry.size(), 0.0f);
	for (int length : echo_lengths)
	{
		Sound echo(static_cast<std::size_t>(length + later), 0.0f);
		double dull = 0;
		for (std::size_t i = 0, at = 0; i < dry.size(); ++i, at = (at + 1) % echo.size())
		{
			wet[i] += echo[at];
			dull = echo[at] * (1 - echo_dullness) + dull * echo_dullness;
			echo[at] = static_cast<float>(dry[i] * 0.06 + dull * echo_kept);
		}
	}
	for (int length : blur_lengths)
	{
		Sound blur(static_cast<std::size_t>(length + later), 0.0f);
		for (std::size_t i = 0, at = 0; i < wet.size(); ++i, at = (at + 1) % blur.size())
		{
			const float late = blur[at];
			blur[at] = wet[i] + late * 0.5f;
			wet[i] = late - wet[i];
		}
	}
	return wet;
}
} // namespace

Chance::Chance(double seed)
	: state(static_cast<unsigned long long>(std::abs(seed) * 1000) * 2 + 88172645463325253ull)
{
	for (int i = 0; i < 8; ++i)
		between(0, 1);
}

double Chance::between(double low, double high)
{
	state ^= state << 13;
	state ^= state >> 7;
	state ^= state << 17;
	return low + (high - low) * static_cast<double>(state >> 11) / 9007199254740992.0;
}

double smoothStep(double x)
{
	x = std::clamp(x, 0.0, 1.0);
	return x * x * (3 - 2 * x);
}

double pitch(const std::string& name)
{
	static const std::string letters = "C D EF G A B";
	const std::size_t step = letters.find(name.at(0));
	if (step == std::string::npos || !std::isdigit(static_cast<unsigned char>(name.back())))
		throw std::invalid_argument("no such note: " + name);
	const int bent = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
	const int octave = name.back() - '0';
	return 440 * std::exp2((static_cast<int>(step) + bent - 9) / 12.0 + octave - 4);
}

Sound strike(double hz, const std::vector<Mode>& modes)
{
	double longest = 0;
	for (const Mode& mode : modes)
		longest = std::max(longest, mode.ring);
	Sound sound(samplesIn(longest), 0.0f);
	for (const Mode& mode : modes)
	{
		if (hz * mode.ratio > highest_hz)
			continue;
		const double fade = std::pow(0.001, 1 / (mode.ring * samples_per_second));
		const auto turn = std::polar(fade, full_turn * hz * mode.ratio / samples_per_second);
		std::complex<double> swing = mode.loudness;
		for (std::size_t i = 0, end = samplesIn(mode.ring); i < end; ++i, swing *= turn)
			sound[i] += static_cast<float>(swing.imag());
	}
	for (std::size_t i = 0; i < sound.size(); ++i)
	{
		const double second = static_cast<double>(i) / samples_per_second;
		sound[i] *=
			static_cast<float>(smoothStep(second / strike_attack) * smoothStep((longest - second) / 0.02));
	}
	return atFullLoudness(std::move(sound));
}

Sound glide(double from_hz, double to_hz, double seconds, Shape shape)
{
	Sound sound(samplesIn(seconds));
	double turned = 0;
	for (std::size_t i = 0; i < sound.size(); ++i)
	{
		const double second = static_cast<double>(i) / samples_per_second;
		turned += full_turn * from_hz * std::pow(to_hz / from_hz, second / seconds) / samples_per_second;
		sound[i] = static_cast<float>(std::sin(turned) * shapeAt(shape, second, seconds));
	}
	return sound;
}

// Noise through a gap that moves from one pitch to another; a small `width` whistles, a large one hisses.
Sound air(double from_hz, double to_hz, double seconds, Shape shape, double width)
{
	Chance chance(from_hz + to_hz * 3 + seconds * 7);
	Sound sound(samplesIn(seconds));
	Resonance outer, inner;
	for (std::size_t i = 0; i < sound.size(); ++i)
	{
		const double second = static_cast<double>(i) / samples_per_second;
		const double hz = std::min(from_hz * std::pow(to_hz / from_hz, second / seconds), highest_hz);
		const double g = std::tan(std::numbers::pi * hz / samples_per_second);
		const double rushing = inner.pass(outer.pass(chance.between(-1, 1), g, width), g, width);
		sound[i] = static_cast<float>(rushing * shapeAt(shape, second, seconds));
	}
	return atFullLoudness(std::move(sound));
}

void mix(Sound& into, const Sound& sound, double at_second, double loudness)
{
	const std::size_t at = samplesIn(at_second);
	into.resize(std::max(into.size(), at + sound.size()), 0.0f);
	for (std::size_t i = 0; i < sound.size(); ++i)
		into[at + i] += static_cast<float>(sound[i] * loudness);
}

// What rings on past the end of a loop is heard at its beginning, so the seam can't be heard.
void mixAround(Sound& loop, const Sound& sound, double at_second, double loudness)
{
	std::size_t at = samplesIn(at_second) % loop.size();
	for (float sample : sound)
	{
		loop[at] += static_cast<float>(sample * loudness);
		at = at + 1 == loop.size() ? 0 : at + 1;
	}
}

Stereo room(const Sound& dry)
{
	return {wallsHeardBy(dry, 0), wallsHeardBy(dry, right_ear_later)};
}

double peak(const Sound& sound)
{
	double highest = 0;
	for (float sample : sound)
		highest = std::max(highest, std::abs(static_cast<double>(sample)));
	return highest;
}

double loudness(const Sound& sound)
{
	const std::size_t window = samplesIn(0.1);
	std::vector<double> power(sound.size() + 1, 0.0); // summed up from the start
	double deep = 0, loudest = 0;
	for (std::size_t i = 0; i < sound.size(); ++i)
	{
		deep += (sound[i] - deep) * 0.045; // below 300 Hz small loudspeakers and ears hear little
		const double heard = sound[i] - 0.8 * deep;
		power[i + 1] = power[i] + heard * heard;
		loudest = std::max(loudest, power[i + 1] - power[i + 1 > window ? i + 1 - window : 0]);
	}
	return std::sqrt(loudest / static_cast<double>(window));
}

// Lets the sound die away over its second half, and cuts what nobody hears.
void endSoftly(Sound& sound, double seconds)
{
	sound.resize(std::min(sound.size(), samplesIn(seconds)));
	for (std::size_t i = sound.size() / 2; i < sound.size(); ++i)
		sound[i] *= static_cast<float>(
			smoothStep(2 - 2 * static_cast<double>(i) / static_cast<double>(sound.size())));
	while (!sound.empty() && std::abs(sound.back()) < silence)
		sound.pop_back();
}

void writeWav(const std::string& file, const std::vector<const Sound*>& channels)
{
	std::ofstream out(file, std::ios::binary);
	const auto put = [&out](std::uint32_t value, int bytes)
	{
		for (int i = 0; i < bytes; ++i)
			out.put(static_cast<char>(value >> (8 * i) & 0xff));
	};
	const auto frame_bytes = static_cast<std::uint32_t>(channels.size() * 2);
	const auto data_bytes = static_cast<std::uint32_t>(channels[0]->size()) * frame_bytes;
	out << "RIFF";
	put(36 + data_bytes, 4);
	out << "WAVEfmt ";
	put(16, 4);
	put(1, 2);
	put(static_cast<std::uint32_t>(channels.size()), 2);
	put(samples_per_second, 4);
	put(samples_per_second * frame_bytes, 4);
	put(frame_bytes, 2);
	put(16, 2);
	out << "data";
	put(data_bytes, 4);
	for (std::size_t i = 0; i < channels[0]->size(); ++i)
		for (const Sound* channel : channels)
			put(static_cast<std::uint32_t>(std::lround(std::clamp((*channel)[i], -1.0f, 1.0f) * 32767)), 2);
	if (!out.flush())
		throw std::runtime_error("could not write " + file);
}
