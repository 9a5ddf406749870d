// Makes all sounds of the game as WAV files in the folder given, and a list of them for people to read.
#include "effects.h"
#include "music.h"

#include <cstdio>
#include <exception>
#include <fstream>

namespace
{
std::string listLine(const std::string& name, const std::string& when, const Sound& sound)
{
	char length[32];
	std::snprintf(length, sizeof length, "%.1f s", static_cast<double>(sound.size()) / samples_per_second);
	return "| `" + name + ".mp3` | " + when + " | " + length + " |\n";
}
} // namespace

int main(int count, char** arguments)
try
{
	if (count != 2)
	{
		std::fputs("usage: make_sounds FOLDER\n", stderr);
		return 1;
	}
	const std::string folder = std::string(arguments[1]) + "/";
	std::ofstream list(folder + "README.md");
	list << "# Sounds\n\nAll of them are our own: `tools/make_sounds/make` makes them, and this list.\n\n"
		 << "| file | plays when | length |\n|---|---|---|\n";
	for (const Piece& piece : music())
	{
		const Stereo sound = piece.play();
		writeWav(folder + piece.name + ".wav", {&sound.left, &sound.right});
		list << listLine(piece.name, piece.when, sound.left);
	}
	for (const Effect& effect : effects())
	{
		writeWav(folder + effect.name + ".wav", {&effect.sound});
		list << listLine(effect.name, effect.when, effect.sound);
	}
	return list.flush() ? 0 : 1;
}
catch (const std::exception& error)
{
	std::fprintf(stderr, "make_sounds: %s\n", error.what());
	return 1;
}
