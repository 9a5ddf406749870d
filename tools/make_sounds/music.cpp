// The game's music: a calm morning on the river for the map, a light walk for the levels. Both loop for ever,
// so each ends in a breath, and what still rings then is heard under its beginning.
//
// How to read a score: bars stand between |, beats between blanks, and what shares a beat stands together.
//   1..7  step of the scale      '  ,  an octave up, down      -  held on      .  rest
// In a part that follows the chords, 1 is the root of the chord, 3 its third and so on.
// Drums and cymbals have letters: d low drum, t high drum; o ringing, x held cymbals; l a leaf.
// A part shorter than its section begins again.
#include "music.h"

#include "instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <variant>

namespace
{
using Struck = Sound (*)(double hz);
using Blown = Sound (*)(double hz, double seconds);
using Drummed = Sound (*)(char stroke);

enum class Follows
{
	tune,
	chords,
};
using enum Follows;

struct Part
{
	std::variant<Struck, Blown, Drummed> player;
	Follows follows;
	int octave;      // 0 begins at the piece's key note
	double loudness; // 1 leads
	double side;     // -1 left, 1 right
	std::string notes;
};

struct Section
{
	std::string chords; // their roots
	std::vector<Part> parts;
};

struct Score
{
	double beats_a_minute;
	std::string key;
	std::vector<Section> sections;
};

constexpr int beats_a_bar = 4;
constexpr double hand_late_by = 0.009; // seconds; nobody plays like a clock
constexpr double hand_softer_by = 0.12;
constexpr double downbeat = 1.12; // against the other beats
constexpr double off_beat = 0.88;
constexpr double music_peak = 0.32; // lower than the effects, which have something to say
constexpr double room_loudness = 0.55;

Sound drums(char stroke)
{
	switch (stroke)
	{
	case 'd':
		return lowDrum();
	case 't':
		return highDrum();
	case 'o':
		return ching(true);
	case 'x':
		return ching(false);
	case 'l':
		return leaf();
	default:
		throw std::invalid_argument(std::string("no such stroke: ") + stroke);
	}
}

// Wood can't hold a long note, so both mallets keep it alive, softly after the first stroke.
Sound rolledRanat(double hz, double seconds)
{
	constexpr double shortest_roll = 0.9;
	constexpr double apart = 0.078;
	const Sound stroke = ranat(hz);
	Sound all = stroke;
	if (seconds >= shortest_roll)
		for (double at = apart * 2; at < seconds - apart; at += apart)
			mix(all, stroke, at, 0.16 + 0.12 * std::sin(3 * at / seconds));
	return all;
}

// ---------------------------------------------------------------------------------------------------------

const std::string river_tune = "5 - 35 6 | 5 - - 3 | 2 - 12 3 | 2 - - . | 5 - 35 6 | 1' - 65 3 | ";
const std::string river_water = "15 1'3' 5'3' 53 | 15 1'3' 5' 3'1'";
const std::string river_bass = "1 - 5 - | 1 - - 5";

const Score river_morning{88, "G4",
	{
		// The tune alone, over strings that run like water.
		{"1 | 3 | 4 | 5 | 1 | 6 | 2 5 | 1",
			{{khim, tune, 0, 0.95, 0.15, river_tune + "2 35 3 2 | 1 - - ."},
				{khim, chords, -1, 0.30, -0.45, river_water},
				{marimba, chords, -2, 0.50, 0, "1 - - - | 1 - 5 -"},
				{reeds, chords, -1, 0.07, 0.4, "3 - 3 -"}, {reeds, chords, -1, 0.07, -0.4, "5 - 5 -"}}},
		// The flute takes it up and opens it; the xylophone walks around it.
		{"1 | 6 | 4 | 5 | 6 | 3 | 4 5 | 1",
			{{khlui, tune, 0, 0.23, 0.1,
				 "5 - 35 6 | 1' - 6 5 | 6 - 56 1' | 2' - - . | 3' - 2'1' 6 | 5 - 65 3 | 6 1' 2' 6 | 1' - - "
				 "."},
				{ranat, tune, 0, 0.26, 0.5,
					". . . 53 | . . . 1'6 | . . . 65 | . 65 35 62' | . . . 1'6 | . . . 53 | . . . 56 | . 53 "
					"56 1'"},
				{khim, chords, -1, 0.30, -0.45, river_water}, {marimba, chords, -2, 0.52, 0, river_bass},
				{reeds, chords, -1, 0.08, 0.4, "3 - 3 -"}, {reeds, chords, -1, 0.08, -0.4, "5 - 5 -"},
				{drums, tune, 0, 0.10, -0.2, "x . o ."}, {drums, tune, 0, 0.22, 0.2, "d - - . | d - .t ."}}},
		// The sun comes over the hills.
		{"4 | 1 | 4 | 1 | 4 | 6 | 2 | 5",
			{{khlui, tune, 0, 0.24, 0.1,
				 "1' - - 2' | 3' - 2' 1' | 6 - - 1' | 5 - - . | 1' - - 2' | 3' 5' 3' 2' | 1' - 6 1' | 2' - - "
				 "."},
				{ranat, chords, 0, 0.20, 0.5, "1 3 5 3 | 1 3 5 3 | 1 3 5 3 | 13 53 1'5 31"},
				{gong, chords, -1, 0.24, -0.3, "1 - - -"}, {khim, chords, -1, 0.28, -0.45, "15 1'5 3'5 1'5"},
				{marimba, chords, -2, 0.55, 0, river_bass}, {reeds, chords, -1, 0.10, 0.4, "3 - 3 -"},
				{reeds, chords, -1, 0.10, -0.4, "5 - 5 -"}, {drums, tune, 0, 0.12, -0.2, "x . o ."},
				{drums, tune, 0, 0.26, 0.2, "d - .t . | d .d .t ."}}},
		// Home again, wood and strings together,
		{"1 | 3 | 4 | 5 | 1 | 6",
			{{rolledRanat, tune, 0, 0.48, 0.3, river_tune}, {khim, tune, 0, 0.42, 0.05, river_tune},
				{khlui, tune, 0, 0.13, -0.2,
					". . . . | . . 3' 2' | 1' - - . | . . 5 6 | 1' - - . | . . 3' 1'"},
				{khim, chords, -1, 0.28, -0.45, river_water}, {marimba, chords, -2, 0.50, 0, river_bass},
				{reeds, chords, -1, 0.07, 0.4, "3 - 3 -"}, {reeds, chords, -1, 0.07, -0.4, "5 - 5 -"},
				{drums, tune, 0, 0.09, -0.2, "x . o ."}}},
		// and a breath.
		{"2 5 | 1",
			{{rolledRanat, tune, 0, 0.44, 0.3, "2 35 3 2 | 1 - . ."},
				{khim, tune, 0, 0.42, 0.05, "2 35 3 2 | 1 - . ."},
				{khlui, tune, 0, 0.13, -0.2, "6 - 5 - | . . . ."},
				{khim, chords, -1, 0.26, -0.45, "1 5 1 5 | 15 1'3' 5' ."},
				{marimba, chords, -2, 0.50, 0, "1 - 1 - | 1 - . ."},
				{reeds, chords, -1, 0.07, 0, "3 - 3 - | 3 - . ."},
				{drums, tune, 0, 0.09, -0.2, "x . o . | x . . ."}}},
	}};

// ---------------------------------------------------------------------------------------------------------

const std::string walk_tune = "53 56 1' - | 6 53 5 . | 61' 65 3 - | 2 35 2 . | 53 56 1' - | 2' 1'6 1' . | ";
const std::string walk_strings = ". 35 . 53 | .5 1'5 . 35";
const std::string walk_bass = "1 .1 5 . | 1 . 5 .1";
const std::string walk_drums = "d .t .d t | d .t dd t";

const Score light_steps{112, "D4",
	{
		// Off we go.
		{"1 | 6 | 4 | 5 | 1 | 4 | 6 5 | 1",
			{{ranat, tune, 0, 0.60, 0.2, walk_tune + "65 32 35 2 | 1 - - ."},
				{khim, chords, 0, 0.24, -0.4, walk_strings}, {marimba, chords, -1, 0.50, 0, walk_bass},
				{drums, tune, 0, 0.20, -0.15, walk_drums}, {drums, tune, 0, 0.07, 0.5, ".l .l .l .l"}}},
		// The tune finds another way; strings pick its main notes.
		{"1 | 6 | 4 | 1 | 1 | 2 | 4 5 | 1",
			{{ranat, tune, 0, 0.50, 0.2,
				 "53 56 1' - | 2' 3'2' 1' . | 6 1'6 5 - | 3 56 5 . |"
				 "53 56 1' - | 3' 2'1' 2' . | 1'6 56 35 2 | 1 - - ."},
				{khim, tune, 0, 0.34, -0.1,
					"5 - 1' - | 2' - 1' . | 6 - 5 - | 3 - 5 . | 5 - 1' - | 3' - 2' . | 1' 5 3 2 | 1 - - ."},
				{khim, chords, 0, 0.22, -0.4, walk_strings}, {marimba, chords, -1, 0.50, 0, walk_bass},
				{drums, tune, 0, 0.22, -0.15, walk_drums}, {drums, tune, 0, 0.08, 0.5, "xl .l ol .l"}}},
		// The flute looks out over the water.
		{"6 | 4 | 1 | 5 | 6 | 2 | 4 5 | 5",
			{{khlui, tune, 0, 0.21, 0.1,
				 "3' - - 2' | 1' - 6 - | 1' - - 6 | 5 - - . | 3' - - 5' | 2' - 1' - | 6 1' 2' 3' | 2' - - ."},
				{ranat, chords, 0, 0.24, 0.4, "1 35 1'5 3 | .5 35 1' ."},
				{gong, chords, -1, 0.16, -0.4, ". . . . | 1 - - -"},
				{marimba, chords, -1, 0.50, 0, walk_bass}, {reeds, chords, 0, 0.07, -0.4, "3 - 3 -"},
				{reeds, chords, 0, 0.07, 0.4, "5 - 5 -"},
				{drums, tune, 0, 0.18, -0.15, "d . .d t | d .t . t"},
				{drums, tune, 0, 0.07, 0.5, ".l .l .l .l"}}},
		// Strings ask, wood answers.
		{"1 | 1 | 6 | 6 | 4 | 4 | 2 | 5",
			{{khim, tune, 0, 0.52, -0.3,
				 "1' 65 6 - | . . . . | 5 32 3 - | . . . . | 6 53 5 - | . . . . | 1' 65 6 - | . . . ."},
				{ranat, tune, 0, 0.46, 0.4,
					". . . . | 1' 65 35 6 | . . . . | 5 32 12 3 | . . . . | 61' 2'1' 6 1' | . . . . | 23 56 "
					"2' ."},
				{marimba, chords, -1, 0.48, 0, "1 - - . | 1 . 5 ."}, {reeds, chords, 0, 0.05, 0, "5 - 5 -"},
				{drums, tune, 0, 0.18, -0.15, "d . t . | d .t d t"}, {drums, tune, 0, 0.07, 0.3, "x . o ."}}},
		// The tune once more, under long notes of the flute,
		{"1 | 6 | 4 | 5 | 1 | 4",
			{{ranat, tune, 0, 0.54, 0.2, walk_tune},
				{khlui, tune, 0, 0.12, -0.1, "1' - - - | 6 - 5 . | 6 - - - | 5 - - . | 1' - - - | 2' - 1' ."},
				{khim, chords, 0, 0.22, -0.4, walk_strings}, {marimba, chords, -1, 0.50, 0, walk_bass},
				{drums, tune, 0, 0.20, -0.15, walk_drums}, {drums, tune, 0, 0.07, 0.5, "xl .l ol .l"}}},
		// and a breath, without standing still.
		{"6 5 | 1",
			{{ranat, tune, 0, 0.54, 0.2, "65 32 35 2 | 1 - . ."},
				{khlui, tune, 0, 0.12, -0.1, "6 - 5 - | . . . ."},
				{khim, chords, 0, 0.22, -0.4, ". 35 . 5 | . 35 1' ."},
				{marimba, chords, -1, 0.50, 0, "1 . 1 . | 1 - 5 ."},
				{drums, tune, 0, 0.20, -0.15, "d .t d t | d .t . t"},
				{drums, tune, 0, 0.07, 0.5, "xl .l ol .l | xl .l .l ."}}},
	}};

// ---------------------------------------------------------------------------------------------------------

struct Note
{
	double beat, beats;
	char sign;
	int octave = 0;
};

std::vector<std::string> split(const std::string& text, char at)
{
	std::vector<std::string> pieces{""};
	for (char sign : text)
		if (sign == at)
			pieces.emplace_back();
		else
			pieces.back() += sign;
	std::erase_if(
		pieces, [](const std::string& piece) { return piece.find_first_not_of(' ') == piece.npos; });
	return pieces;
}

// Reads what stands between two blanks: its signs share the time evenly.
void readGroup(const std::string& group, double beat, double beats, std::vector<Note>& notes)
{
	const auto shifts_octave = [](char sign) { return sign == '\'' || sign == ','; };
	const auto octave_signs = std::count_if(group.begin(), group.end(), shifts_octave);
	const double each = beats / static_cast<double>(std::ssize(group) - octave_signs);
	for (char sign : group)
	{
		if (shifts_octave(sign))
		{
			notes.back().octave += sign == '\'' ? 1 : -1;
			continue;
		}
		if (sign == '-')
			notes.back().beats += each;
		else
			notes.push_back({beat, each, sign});
		beat += each;
	}
}

std::vector<Note> readNotes(const std::string& text)
{
	std::vector<Note> notes;
	double beat = 0;
	for (const std::string& bar : split(text, '|'))
	{
		const std::vector<std::string> groups = split(bar, ' ');
		const double beats = static_cast<double>(beats_a_bar) / static_cast<double>(groups.size());
		for (const std::string& group : groups)
		{
			readGroup(group, beat, beats, notes);
			beat += beats;
		}
	}
	return notes;
}

double endOf(const std::vector<Note>& notes)
{
	return notes.back().beat + notes.back().beats;
}

int chordAt(const std::vector<Note>& chord_roots, double beat)
{
	const auto sounds_at = [beat](const Note& chord) { return chord.beat < beat + 0.001; };
	const int root = std::find_if(chord_roots.rbegin(), chord_roots.rend(), sounds_at)->sign - '1';
	return root > 3 ? root - 7 : root; // the nearer way, so that the accompaniment stays in its place
}

double pitchOf(const std::string& key, int step, int octave)
{
	constexpr std::array half_tones{0, 2, 4, 5, 7, 9, 11};
	for (; step < 0; step += 7)
		--octave;
	return pitch(key) * std::exp2(half_tones[static_cast<std::size_t>(step % 7)] / 12.0 + step / 7 + octave);
}

Sound playNote(const Part& part, const Note& note, int root, const Score& score)
{
	if (const auto* drummed = std::get_if<Drummed>(&part.player))
		return (*drummed)(note.sign);
	const double hz = pitchOf(score.key, root + note.sign - '1', part.octave + note.octave);
	if (const auto* blown = std::get_if<Blown>(&part.player))
		return (*blown)(hz, note.beats * 60 / score.beats_a_minute);
	return std::get<Struck>(part.player)(hz);
}

double accentAt(double beat)
{
	if (std::fmod(beat, beats_a_bar) < 0.01)
		return downbeat;
	return std::fmod(beat, 1) < 0.01 ? 1 : off_beat;
}

void playPart(
	const Part& part, const std::vector<Note>& chord_roots, double begin, const Score& score, Stereo& loop)
{
	const std::vector<Note> notes = readNotes(part.notes);
	Chance hand(begin + part.side + part.octave);
	for (double round = 0; round < endOf(chord_roots); round += endOf(notes))
		for (const Note& note : notes)
		{
			if (note.sign == '.')
				continue;
			const double beat = round + note.beat;
			const int root = part.follows == chords ? chordAt(chord_roots, beat) : 0;
			const Sound sound = playNote(part, note, root, score);
			const double at = (begin + beat) * 60 / score.beats_a_minute + hand.between(0, hand_late_by);
			const double loud = part.loudness * accentAt(beat) * hand.between(1 - hand_softer_by, 1);
			mixAround(loop.left, sound, at, loud * std::sqrt((1 - part.side) / 2));
			mixAround(loop.right, sound, at, loud * std::sqrt((1 + part.side) / 2));
		}
}

Stereo play(const Score& score)
{
	double beats = 0;
	for (const Section& section : score.sections)
		beats += endOf(readNotes(section.chords));
	const auto length = static_cast<std::size_t>(beats * 60 / score.beats_a_minute * samples_per_second);
	Stereo loop{Sound(length, 0.0f), Sound(length, 0.0f)};
	double begin = 0;
	for (const Section& section : score.sections)
	{
		const std::vector<Note> chord_roots = readNotes(section.chords);
		for (const Part& part : section.parts)
			playPart(part, chord_roots, begin, score, loop);
		begin += endOf(chord_roots);
	}
	return loop;
}

// The walls need one round to fill with sound; the second round is the loop that a player hears.
void addRoom(Stereo& loop)
{
	const std::size_t length = loop.left.size();
	Sound dry(length * 2);
	for (std::size_t i = 0; i < dry.size(); ++i)
		dry[i] = loop.left[i % length] + loop.right[i % length];
	const Stereo wet = room(dry);
	for (std::size_t i = 0; i < length; ++i)
	{
		loop.left[i] += static_cast<float>(wet.left[length + i] * room_loudness);
		loop.right[i] += static_cast<float>(wet.right[length + i] * room_loudness);
	}
}

// Lifts what lies above the voices of wood and strings, so that small loudspeakers sparkle too.
void brighten(Sound& sound)
{
	constexpr double lift = 0.9;
	constexpr double from_hz = 1800;
	double body = 0;
	for (float& sample : sound)
	{
		body += (sample - body) * from_hz * 2 * std::numbers::pi / samples_per_second;
		sample += static_cast<float>((sample - body) * lift);
	}
}

// Brings the music to its loudness; the few highest peaks are rounded off rather than cut.
void master(Stereo& loop)
{
	constexpr double drive = 1.6;
	const double highest = std::max(peak(loop.left), peak(loop.right));
	for (Sound* side : {&loop.left, &loop.right})
		for (float& sample : *side)
			sample = static_cast<float>(music_peak * std::tanh(sample / highest * drive) / std::tanh(drive));
}

Stereo perform(const Score& score)
{
	Stereo loop = play(score);
	addRoom(loop);
	brighten(loop.left);
	brighten(loop.right);
	master(loop);
	return loop;
}
} // namespace

const std::vector<Piece>& music()
{
	static const std::vector<Piece> pieces{
		{"QOVA_Title1", "opening, login and world map, in a loop", [] { return perform(river_morning); }},
		{"QOVA_Title2", "in a level, in a loop", [] { return perform(light_steps); }},
	};
	return pieces;
}
