// Lotus River in a window. `./play` builds and starts it.
#include "core/chance.h"
#include "core/clock.h"
#include "core/outside.h"
#include "engine/screen.h"
#include "game.h"
#include "own_server.h"
#include "phone/browser.h"
#include "phone/data_folder.h"
#include "phone/invitations.h"
#include "phone/sharing.h"
#include "phone/storage.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string_view>

namespace
{
constexpr const char* usage = R"(Lotus River

  ./play                     plays
  ./play --offline           plays without the built-in game server
  ./play --server HOST:PORT  plays on another server; without a port, at 21000
  ./play --word WORD         the password of all who play at one server; it is remembered
  ./play --host ADDRESS      lets other machines reach the built-in server at this IPv4 address (0.0.0.0: any)
  ./play --invitation TEXT   follows the invitation that a friend has copied in the game
  ./play --data FOLDER       keeps the player's files there
  ./play --size 450x1000     opens a window of this size, in any shape
  ./play --debug             shows the developers' buttons and log lines
  ./play --help              prints this text

The player's files are in ~/.local/share/lotus-river, and pictures drawn in advance in ~/.cache/lotus-river.
)";

struct Options
{
	GameSetup game;
	std::optional<Screen> size;
	std::optional<std::string> invitation;
	bool wants_help = false;
};

struct WrongOption : std::runtime_error
{
	using std::runtime_error::runtime_error;
};

std::string checkedServer(const std::string& server)
{
	constexpr long last_port = 65535;
	const std::size_t colon = server.rfind(':');
	if (colon == std::string::npos)
		return server;
	const std::string port = server.substr(colon + 1);
	const long number = isDigits(port) ? std::strtol(port.c_str(), nullptr, 10) : 0;
	if (colon == 0 || number < 1 || number > last_port)
		throw WrongOption(
			"--server needs HOST or HOST:PORT with a port from 1 to 65535, not \"" + server + "\".");
	return server;
}

std::string checkedHost(const std::string& host)
{
	if (!canHostAt(host))
		throw WrongOption("--host needs an IPv4 address of this machine, or 0.0.0.0, not \"" + host + "\".");
	return host;
}

Screen checkedSize(const std::string& size)
{
	const std::optional<Screen> screen = screenOfSize(size);
	if (!screen)
		throw WrongOption("--size needs a window's width and height, as in 450x1000, not \"" + size + "\".");
	return *screen;
}

Options readOptions(int count, char** words)
{
	Options options;
	for (int i = 1; i < count; ++i)
	{
		const std::string word = words[i];
		const auto value = [&]() -> std::string
		{
			if (i + 1 == count || !*words[i + 1] || std::string_view(words[i + 1]).starts_with("--"))
				throw WrongOption(word + " needs a value: ./play --help tells which.");
			return words[++i];
		};
		if (word == "--help" || word == "-h")
			options.wants_help = true;
		else if (word == "--offline")
			options.game.offline = true;
		else if (word == "--server")
			options.game.server = checkedServer(value());
		else if (word == "--word")
			options.game.word = value();
		else if (word == "--host")
			options.game.host = checkedHost(value());
		else if (word == "--invitation")
			options.invitation = value();
		else if (word == "--data")
			options.game.data = value();
		else if (word == "--size")
			options.size = checkedSize(value());
		else if (word == "--debug")
			options.game.debug = true;
		else
			throw WrongOption(
				"Lotus River has no option \"" + word + "\": ./play --help lists those it has.");
	}
	return options;
}

int endWith(int status, const std::string& sentence)
{
	std::fprintf(stderr, "%s\n", sentence.c_str());
	return status;
}

int play(const Options& options)
{
	if (options.wants_help)
	{
		std::fputs(usage, stdout);
		return 0;
	}
	if (options.invitation && !followInvitation(*options.invitation))
		throw WrongOption(no_invitation);
	const std::filesystem::path folder = options.game.data.empty() ? usersFolder() : options.game.data;
	if (!claimDataFolder(folder))
		return endWith(1,
			"Lotus River is already running on " + folder.string() +
				": a second game needs its own --data FOLDER.");
	seedChance(static_cast<std::uint64_t>(wallSeconds()));
	browseWith(desktopBrowser);
	keepSharedPicturesIn(usersPictureFolder());
	if (!playInWindow(options.game, options.size))
		return endWith(
			1, "Lotus River finds no display to open its window on: start it from a desktop session.");
	// All is saved, and nothing else is worth a wait. When the player logs out, the display may have gone, and
	// SDL would wait for its answer for ever; a worker thread may be at a large picture.
	std::_Exit(EXIT_SUCCESS);
}
} // namespace

int main(int count, char** words)
{
	try
	{
		return play(readOptions(count, words));
	}
	catch (const WrongOption& wrong)
	{
		return endWith(2, wrong.what());
	}
	catch (const std::exception& error)
	{
		return endWith(1, std::string("Lotus River cannot go on: ") + error.what());
	}
}
