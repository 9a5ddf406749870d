// Lotus River in a window. `./play` builds and starts it.
#include "core/chance.h"
#include "core/clock.h"
#include "engine/screen.h"
#include "game.h"
#include "phone/browser.h"
#include "phone/invitations.h"
#include "phone/sharing.h"

#include <cstdio>
#include <exception>
#include <string_view>

namespace
{
constexpr const char* usage = R"(Lotus River

  ./play                     plays
  ./play --offline           plays without the small game server that the game brings along
  ./play --server HOST:PORT  plays on another server
  ./play --word WORD         a word that all who meet at a server agree on; it is remembered
  ./play --host ADDRESS      lets other machines reach the own server at this IPv4 address
  ./play --invitation TEXT   follows the invitation that a friend has copied in the game
  ./play --data FOLDER       keeps the player's files there
  ./play --size 450x1000     opens a window of this size, in any shape
  ./play --debug             shows what only the game's makers need
)";

struct Options
{
	GameSetup game;
	std::optional<Screen> size;
	std::optional<std::string> invitation;
	bool understood = true;
};

Options readOptions(int count, char** words)
{
	Options options;
	for (int i = 1; i < count; ++i)
	{
		const std::string_view word = words[i];
		const bool has_value = i + 1 < count;
		if (word == "--offline")
			options.game.offline = true;
		else if (word == "--server" && has_value)
			options.game.server = words[++i];
		else if (word == "--word" && has_value)
			options.game.word = words[++i];
		else if (word == "--host" && has_value)
			options.game.host = words[++i];
		else if (word == "--invitation" && has_value)
			options.invitation = words[++i];
		else if (word == "--data" && has_value)
			options.game.data = words[++i];
		else if (word == "--size" && has_value && screenOfSize(words[i + 1]))
			options.size = screenOfSize(words[++i]);
		else if (word == "--debug")
			options.game.debug = true;
		else
			options.understood = false;
	}
	return options;
}
} // namespace

int main(int count, char** words)
{
	const Options options = readOptions(count, words);
	if (!options.understood)
	{
		std::fputs(usage, stderr);
		return 2;
	}
	if (options.invitation && !followInvitation(*options.invitation))
	{
		std::fprintf(stderr, "%s\n", no_invitation);
		return 2;
	}
	seedChance(static_cast<std::uint64_t>(wallSeconds()));
	browseWith(desktopBrowser);
	keepSharedPicturesIn(usersPictureFolder());
	try
	{
		if (playInWindow(options.game, options.size))
			return 0;
		std::fputs(
			"Lotus River finds no display to open its window on: start it from a desktop session.\n", stderr);
	}
	catch (const std::exception& error)
	{
		std::fprintf(stderr, "Lotus River cannot go on: %s\n", error.what());
	}
	return 1;
}
