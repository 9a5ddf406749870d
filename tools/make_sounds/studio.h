// The workbench: a sound is a row of samples, and a few plain functions strike it, blow it, mix it,
// put it into a room and store it. Nothing here knows an instrument, a tune or the game.
#pragma once

#include <string>
#include <vector>

constexpr int samples_per_second = 44100;

using Sound = std::vector<float>; // one channel

struct Stereo
{
	Sound left, right;
};

// One way in which a struck thing swings.
struct Mode
{
	double ratio;    // its pitch, as a multiple of the thing's own
	double loudness; // against the others
	double ring;     // seconds until it can't be heard any more
};

// How loudness runs over a sound: up in `attack` seconds, then down to nothing at its end.
// A `fall` of 1 is a straight line; the higher, the more it sounds like a blow.
struct Shape
{
	double attack = 0.002;
	double fall = 2;
};

// Chance with a memory: the same seed gives the same sound on every machine.
class Chance
{
public:
	explicit Chance(double seed);
	double between(double low, double high);

private:
	unsigned long long state;
};

double smoothStep(double x);           // 0 up to 0, 1 from 1, and no corner between
double pitch(const std::string& name); // "A4" is 440, "F#5" and "Bb3" work too

// These three come out at full loudness, 1 at their highest peak.
Sound strike(double hz, const std::vector<Mode>& modes);
Sound glide(double from_hz, double to_hz, double seconds, Shape shape = {});
Sound air(double from_hz, double to_hz, double seconds, Shape shape = {}, double width = 0.7);

void mix(Sound& into, const Sound& sound, double at_second, double loudness = 1);
void mixAround(Sound& loop, const Sound& sound, double at_second, double loudness = 1);
Stereo room(const Sound& dry); // only what the walls give back

double peak(const Sound& sound);
double loudness(const Sound& sound); // of its loudest tenth of a second, as an ear weighs it
void endSoftly(Sound& sound, double seconds);
void writeWav(const std::string& file, const std::vector<const Sound*>& channels);
