// The game's music: a calm morning on the river for the map, a light walk for the levels. Both loop for ever,
// so each ends in a breath, and what still rings then is heard under its beginning.
//
// How to read a score: bars stand between |, beats between blanks, and what shares a beat stands together.
//   1..7  step of the scale      '  ,  an octave up, down      -  held on      .  rest
// In a part that follows the harmony, 1 is the root of the chord, 3 its third and so on.
// Drums and cymbals have letters: d low drum, t high drum; o ringing, x held cymbals; l a leaf.
// A part shorter than its section begins again.
#include "music.h"

#include "instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

namespace
{
enum class Voice
{
	ranat,
	rolled_ranat,
	marimba,
	khim,
	gong,
	khlui,
	reeds,
	drums,
};

enum class Reads
{
	scale,
	chords,
};

struct Part
{
	Voice voice;
	Reads reads;
	int octave;      // 0 begins at the piece's key note
	double loudness; // 1 leads
	double side;     // -1 left, 1 right
	std::string notes;
};

struct Section
{
	std::string harmony; // roots of the chords
	std::vector<Part> parts;
};

struct Score
{
	double beats_a_minute;
	std::string key;
	std::vector<Section> sections;
};

struct Note
{
	double beat, beats;
	char sign;
	int octave;
};

constexpr int beats_a_bar = 4;
constexpr double hand_late_by = 0.009; // seconds; nobody plays like a clock
constexpr double hand_softer_by = 0.12;
constexpr double downbeat = 1.12; // against the other beats
constexpr double off_beat = 0.88;
constexpr double shortest_roll = 0.9; // seconds
constexpr double music_peak = 0.36;   // lower than the effects, which have something to say
constexpr double room_loudness = 0.55;

// ---------------------------------------------------------------------------------------------------------

const Score river_morning{
	88,
	"G4",
	{
		// The tune alone, over strings that run like water.
		{"1 | 3 | 4 | 5 | 1 | 6 | 2 5 | 1",
		 {
			 {Voice::khim, Reads::scale, 0, 0.80, 0.15,
			  "5 - 35 6 | 5 - - 3 | 2 - 12 3 | 2 - - . | 5 - 35 6 | 1' - 65 3 | 2 35 3 2 | 1 - - ."},
			 {Voice::khim, Reads::chords, -1, 0.30, -0.45, "15 1'3' 5'3' 1'5 | 15 1'3' 5' 3'1'"},
			 {Voice::marimba, Reads::chords, -2, 0.50, 0, "1 - - - | 1 - 5 -"},
			 {Voice::reeds, Reads::chords, -1, 0.07, 0.4, "3 - - -"},
			 {Voice::reeds, Reads::chords, -1, 0.07, -0.4, "5 - - -"},
		 }},
		// The flute takes it up and opens it; the xylophone walks around it.
		{"1 | 6 | 4 | 5 | 6 | 3 | 4 5 | 1",
		 {
			 {Voice::khlui, Reads::scale, 0, 0.26, 0.1,
			  "5 - 35 6 | 1' - 6 5 | 6 - 56 1' | 2' - - . | 3' - 2'1' 6 | 5 - 65 3 | 6 1' 2' 6 | 1' - - ."},
			 {Voice::ranat, Reads::scale, 0, 0.26, 0.5,
			  ". . . 53 | . . . 1'6 | . . . 65 | . 65 35 62' | . . . 1'6 | . . . 53 | . . . 56 | . 53 56 1'"},
			 {Voice::khim, Reads::chords, -1, 0.30, -0.45, "15 1'3' 5'3' 1'5 | 15 1'3' 5' 3'1'"},
			 {Voice::marimba, Reads::chords, -2, 0.52, 0, "1 - 5 - | 1 - - 5"},
			 {Voice::reeds, Reads::chords, -1, 0.08, 0.4, "3 - - -"},
			 {Voice::reeds, Reads::chords, -1, 0.08, -0.4, "5 - - -"},
			 {Voice::drums, Reads::scale, 0, 0.10, -0.2, "x . o ."},
			 {Voice::drums, Reads::scale, 0, 0.22, 0.2, "d - - . | d - .t ."},
		 }},
		// The sun comes over the hills.
		{"4 | 1 | 4 | 1 | 4 | 6 | 2 | 5",
		 {
			 {Voice::khlui, Reads::scale, 0, 0.27, 0.1,
			  "1' - - 2' | 3' - 2' 1' | 6 - - 1' | 5 - - . | 1' - - 2' | 3' 5' 3' 2' | 1' - 6 1' | 2' - - ."},
			 {Voice::ranat, Reads::chords, 0, 0.20, 0.5, "1 3 5 3 | 1 3 5 3 | 1 3 5 3 | 13 53 1'5 31"},
			 {Voice::gong, Reads::chords, -1, 0.24, -0.3, "1 - - -"},
			 {Voice::khim, Reads::chords, -1, 0.28, -0.45, "15 1'5 3'5 1'5"},
			 {Voice::marimba, Reads::chords, -2, 0.55, 0, "1 - 5 - | 1 - - 5"},
			 {Voice::reeds, Reads::chords, -1, 0.10, 0.4, "3 - - -"},
			 {Voice::reeds, Reads::chords, -1, 0.10, -0.4, "5 - - -"},
			 {Voice::drums, Reads::scale, 0, 0.12, -0.2, "x . o ."},
			 {Voice::drums, Reads::scale, 0, 0.26, 0.2, "d - .t . | d .d .t ."},
		 }},
		// Home again, and a breath.
		{"1 | 3 | 4 | 5 | 1 | 6 | 2 5 | 1",
		 {
			 {Voice::rolled_ranat, Reads::scale, 0, 0.48, 0.3,
			  "5 - 35 6 | 5 - - 3 | 2 - 12 3 | 2 - - . | 5 - 35 6 | 1' - 65 3 | 2 35 3 2 | 1 - . ."},
			 {Voice::khim, Reads::scale, 0, 0.42, 0.05,
			  "5 - 35 6 | 5 - - 3 | 2 - 12 3 | 2 - - . | 5 - 35 6 | 1' - 65 3 | 2 35 3 2 | 1 - . ."},
			 {Voice::khlui, Reads::scale, 0, 0.15, -0.2,
			  ". . . . | . . 1' 6 | 5 - - . | . . 5 6 | 1' - - . | . . 1' 2' | 6 - 5 - | . . . ."},
			 {Voice::khim, Reads::chords, -1, 0.28, -0.45,
			  "15 1'3' 5'3' 1'5 | 15 1'3' 5' 3'1' | 15 1'3' 5'3' 1'5 | 15 1'3' 5' 3'1' |"
			  "15 1'3' 5'3' 1'5 | 15 1'3' 5' 3'1' | 1 5 1 5 | 1 . . ."},
			 {Voice::marimba, Reads::chords, -2, 0.50, 0,
			  "1 - 5 - | 1 - - 5 | 1 - 5 - | 1 - - 5 | 1 - 5 - | 1 - - 5 | 1 - 1 - | 1 - . ."},
			 {Voice::reeds, Reads::chords, -1, 0.07, 0.4,
			  "3 - - - | 3 - - - | 3 - - - | 3 - - - | 3 - - - | 3 - - - | 3 - 3 - | 3 - . ."},
			 {Voice::reeds, Reads::chords, -1, 0.07, -0.4,
			  "5 - - - | 5 - - - | 5 - - - | 5 - - - | 5 - - - | 5 - - - | 5 - 5 - | 5 - . ."},
			 {Voice::drums, Reads::scale, 0, 0.09, -0.2,
			  "x . o . | x . o . | x . o . | x . o . | x . o . | x . o . | x . o . | x . . ."},
		 }},
	}};

// ---------------------------------------------------------------------------------------------------------

const std::string walking_strings = ". 35 . 53 | .5 1'5 . 35";
const std::string walking_bass = "1 .1 5 . | 1 . 5 .1";
const std::string walking_drums = "d .t .d t | d .t dd t";

const Score light_steps{
	112,
	"D4",
	{
		{"1 | 6 | 4 | 5 | 1 | 4 | 2 5 | 1",
		 {
			 {Voice::ranat, Reads::scale, 0, 0.60, 0.2,
			  "53 56 1' - | 6 53 5 . | 61' 65 3 - | 2 35 2 . | 53 56 1' - | 2' 1'6 1' . | 65 32 35 2 | 1 - - "
			  "."},
			 {Voice::khim, Reads::chords, 0, 0.24, -0.4, walking_strings},
			 {Voice::marimba, Reads::chords, -1, 0.50, 0, walking_bass},
			 {Voice::drums, Reads::scale, 0, 0.20, -0.15, walking_drums},
			 {Voice::drums, Reads::scale, 0, 0.07, 0.5, ".l .l .l .l"},
		 }},
		{"1 | 6 | 4 | 1 | 1 | 2 | 4 5 | 1",
		 {
			 {Voice::ranat, Reads::scale, 0, 0.50, 0.2,
			  "53 56 1' - | 2' 3'2' 1' . | 6 1'6 5 - | 3 56 5 . | 53 56 1' - | 3' 2'1' 2' . | 1'6 56 35 2 | "
			  "1 - - ."},
			 {Voice::khim, Reads::scale, 0, 0.34, -0.1,
			  "5 - 1' - | 2' - 1' . | 6 - 5 - | 3 - 5 . | 5 - 1' - | 3' - 2' . | 1' 5 3 2 | 1 - - ."},
			 {Voice::khim, Reads::chords, 0, 0.22, -0.4, walking_strings},
			 {Voice::marimba, Reads::chords, -1, 0.50, 0, walking_bass},
			 {Voice::drums, Reads::scale, 0, 0.22, -0.15, walking_drums},
			 {Voice::drums, Reads::scale, 0, 0.08, 0.5, "xl .l ol .l"},
		 }},
		// The flute looks out over the water.
		{"6 | 4 | 1 | 5 | 6 | 2 | 4 5 | 5",
		 {
			 {Voice::khlui, Reads::scale, 0, 0.24, 0.1,
			  "3' - - 2' | 1' - 6 - | 1' - - 6 | 5 - - . | 3' - - 5' | 2' - 1' - | 6 1' 2' 3' | 2' - - ."},
			 {Voice::ranat, Reads::chords, 0, 0.24, 0.4, "1 35 1'5 3 | .5 35 1' ."},
			 {Voice::gong, Reads::chords, -1, 0.16, -0.4, "1 - - - | . . . ."},
			 {Voice::marimba, Reads::chords, -1, 0.50, 0, walking_bass},
			 {Voice::reeds, Reads::chords, 0, 0.07, -0.4, "3 - - -"},
			 {Voice::reeds, Reads::chords, 0, 0.07, 0.4, "5 - - -"},
			 {Voice::drums, Reads::scale, 0, 0.18, -0.15, "d . .d t | d .t . t"},
			 {Voice::drums, Reads::scale, 0, 0.07, 0.5, ".l .l .l .l"},
		 }},
		// Strings ask, wood answers.
		{"1 | 1 | 6 | 6 | 4 | 4 | 2 | 5",
		 {
			 {Voice::khim, Reads::scale, 0, 0.52, -0.3,
			  "1' 65 6 - | . . . . | 5 32 3 - | . . . . | 6 53 5 - | . . . . | 1' 65 6 - | . . . ."},
			 {Voice::ranat, Reads::scale, 0, 0.46, 0.4,
			  ". . . . | 1' 65 35 6 | . . . . | 5 32 12 3 | . . . . | 61' 2'1' 6 1' | . . . . | 23 56 2' ."},
			 {Voice::marimba, Reads::chords, -1, 0.48, 0, "1 - - . | 1 . 5 ."},
			 {Voice::reeds, Reads::chords, 0, 0.05, 0, "5 - - -"},
			 {Voice::drums, Reads::scale, 0, 0.18, -0.15, "d . t . | d .t d t"},
			 {Voice::drums, Reads::scale, 0, 0.07, 0.3, "x . o ."},
		 }},
		{"1 | 6 | 4 | 5 | 1 | 4 | 2 5 | 1",
		 {
			 {Voice::ranat, Reads::scale, 0, 0.54, 0.2,
			  "53 56 1' - | 6 53 5 . | 61' 65 3 - | 2 35 2 . | 53 56 1' - | 2' 1'6 1' . | 65 32 35 2 | 1 - . "
			  "."},
			 {Voice::khlui, Reads::scale, 0, 0.12, -0.1,
			  "1' - - - | 6 - 5 . | 6 - - - | 5 - - . | 1' - - - | 2' - 1' . | 6 - 5 - | . . . ."},
			 {Voice::khim, Reads::chords, 0, 0.22, -0.4,
			  ". 35 . 53 | .5 1'5 . 35 | . 35 . 53 | .5 1'5 . 35 | . 35 . 53 | .5 1'5 . 35 | . 35 . 5 | . . "
			  ". ."},
			 {Voice::marimba, Reads::chords, -1, 0.50, 0,
			  "1 .1 5 . | 1 . 5 .1 | 1 .1 5 . | 1 . 5 .1 | 1 .1 5 . | 1 . 5 .1 | 1 . 1 . | 1 - . ."},
			 {Voice::drums, Reads::scale, 0, 0.20, -0.15,
			  "d .t .d t | d .t dd t | d .t .d t | d .t dd t | d .t .d t | d .t dd t | d .t d t | d . . ."},
			 {Voice::drums, Reads::scale, 0, 0.07, 0.5,
			  "xl .l ol .l | xl .l ol .l | xl .l ol .l | xl .l ol .l | xl .l ol .l | xl .l ol .l | xl .l ol "
			  ".l | x . . ."},
		 }},
	}};

// ---------------------------------------------------------------------------------------------------------

std::vector<std::string> split(const std::string& text, char at)
{
	std::vector<std::string> pieces{""};
	for (char sign : text)
		if (sign == at)
			pieces.emplace_back();
		else
			pieces.back() += sign;
	std::erase_if(pieces,
				  [](const std::string& piece) { return piece.find_first_not_of(' ') == std::string::npos; });
	return pieces;
}

// Reads what stands in one beat (or one half bar, when a bar has two groups).
void readGroup(const std::string& group, double beat, double beats, std::vector<Note>& notes)
{
	const auto is_octave = [](char sign) { return sign == '\'' || sign == ','; };
	const auto signs = std::count_if(group.begin(), group.end(), [&](char sign) { return !is_octave(sign); });
	const double each = beats / static_cast<double>(signs);
	double at = beat - each;
	for (char sign : group)
	{
		if (is_octave(sign))
		{
			notes.back().octave += sign == '\'' ? 1 : -1;
			continue;
		}
		at += each;
		if (sign == '-')
			notes.back().beats += each;
		else
			notes.push_back({at, each, sign, 0});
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

int chordAt(const std::vector<Note>& harmony, double beat)
{
	const auto next = std::find_if(harmony.begin(), harmony.end(),
								   [beat](const Note& chord) { return chord.beat > beat + 0.001; });
	const int root = std::prev(next)->sign - '1';
	return root > 3 ? root - 7 : root; // the nearer way, so that the accompaniment stays in its place
}

double pitchOf(const std::string& key, int step, int octave)
{
	constexpr std::array half_tones{0, 2, 4, 5, 7, 9, 11};
	const int up = step >= 0 ? step / 7 : (step - 6) / 7;
	return pitch(key) * std::exp2(half_tones[static_cast<std::size_t>(step - up * 7)] / 12.0 + up + octave);
}

Sound drumStroke(char sign)
{
	switch (sign)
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
		throw std::invalid_argument(std::string("no such stroke: ") + sign);
	}
}

// Wood can't hold a long note, so both mallets keep it alive, softly after the first stroke.
Sound roll(const Sound& stroke, double seconds)
{
	constexpr double apart = 0.078;
	Sound all = stroke;
	for (double at = apart * 2; at < seconds - apart; at += apart)
		mix(all, stroke, at, 0.16 + 0.12 * std::sin(3 * at / seconds));
	return all;
}

Sound playNote(Voice voice, double hz, double seconds)
{
	switch (voice)
	{
	case Voice::ranat:
		return ranat(hz);
	case Voice::rolled_ranat:
		return seconds < shortest_roll ? ranat(hz) : roll(ranat(hz), seconds);
	case Voice::marimba:
		return marimba(hz);
	case Voice::khim:
		return khim(hz);
	case Voice::gong:
		return gong(hz);
	case Voice::khlui:
		return khlui(hz, seconds);
	case Voice::reeds:
		return reeds(hz, seconds * 1.25);
	case Voice::drums:
		break;
	}
	throw std::invalid_argument("drums have no pitch");
}

double accentAt(double beat)
{
	if (std::fmod(beat, beats_a_bar) < 0.01)
		return downbeat;
	return std::fmod(beat, 1) < 0.01 ? 1 : off_beat;
}

Stereo play(const Score& score)
{
	const double beat_seconds = 60 / score.beats_a_minute;
	double all_beats = 0;
	for (const Section& section : score.sections)
		all_beats += endOf(readNotes(section.harmony));
	const auto length = static_cast<std::size_t>(all_beats * beat_seconds * samples_per_second);
	Stereo loop{Sound(length, 0.0f), Sound(length, 0.0f)};
	Chance hand(score.beats_a_minute);
	double begin = 0;
	for (const Section& section : score.sections)
	{
		const std::vector<Note> harmony = readNotes(section.harmony);
		for (const Part& part : section.parts)
		{
			const std::vector<Note> notes = readNotes(part.notes);
			for (double again = 0; again < endOf(harmony); again += endOf(notes))
				for (const Note& note : notes)
				{
					if (note.sign == '.')
						continue;
					const double beat = again + note.beat;
					const int root = part.reads == Reads::chords ? chordAt(harmony, beat) : 0;
					const Sound sound =
						part.voice == Voice::drums
							? drumStroke(note.sign)
							: playNote(part.voice,
									   pitchOf(score.key, root + note.sign - '1', part.octave + note.octave),
									   note.beats * beat_seconds);
					const double at = (begin + beat) * beat_seconds + hand.between(0, hand_late_by);
					const double loud = part.loudness * accentAt(beat) * hand.between(1 - hand_softer_by, 1);
					mixAround(loop.left, sound, at, loud * std::sqrt((1 - part.side) / 2));
					mixAround(loop.right, sound, at, loud * std::sqrt((1 + part.side) / 2));
				}
		}
		begin += endOf(harmony);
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

// Brings the music to its loudness; the few highest peaks are rounded off rather than cut.
void master(Stereo& loop)
{
	const double highest = std::max(peak(loop.left), peak(loop.right));
	constexpr double drive = 1.6;
	for (Sound* side : {&loop.left, &loop.right})
		for (float& sample : *side)
			sample = static_cast<float>(music_peak * std::tanh(sample / highest * drive) / std::tanh(drive));
}

Stereo perform(const Score& score)
{
	Stereo loop = play(score);
	addRoom(loop);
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
