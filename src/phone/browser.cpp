#include "phone/browser.h"

#include "core/clock.h"
#include "core/log.h"
#include "core/outside.h"
#include "phone/phone.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <thread>

namespace
{
constexpr const char* opener = "xdg-open";
constexpr double browser_comes_within = 15; // s

Browser browser;
std::optional<double> opened_at;
}

void browseWith(Browser way)
{
	browser = std::move(way);
}

void cCallURLNoKill(const std::string& address)
{
	if (!isWebAddress(address))
		return logwarn("this is no web address, and is not opened:", address);
	dlog("the browser shows", address);
	opened_at = wallTime();
	if (browser)
		browser(address);
}

bool isGoingToBrowser()
{
	return opened_at && wallTime() - *opened_at <= browser_comes_within;
}

// The address is one argument of the program, so nothing in it can be taken for a command.
void desktopBrowser(const std::string& address)
{
	std::string program = opener;
	std::string page = address;
	char* const arguments[] = {program.data(), page.data(), nullptr};
	posix_spawn_file_actions_t files;
	posix_spawn_file_actions_init(&files);
	posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1); // it may outlive the game's sockets
	pid_t child = 0;
	const int error = posix_spawnp(&child, opener, &files, nullptr, arguments, environ);
	posix_spawn_file_actions_destroy(&files);
	if (error != 0)
		return force_print("No browser could be started for", address + ":", std::strerror(error));
	std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}
