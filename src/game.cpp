#include "game.h"

#include "account/server_list.h"
#include "core/clock.h"
#include "core/disk_work.h"
#include "core/steps.h"
#include "engine/draw/disk_cache.h"
#include "engine/frame_loop.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/settings.h"
#include "engine/sound.h"
#include "engine/window.h"
#include "own_server.h"
#include "phone/browser.h"
#include "phone/notifications.h"
#include "phone/phone.h"
#include "phone/storage.h"
#include "phone/updater.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "player/storage/start.h"
#include "rules/protocol/login_check.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"
#include "start_up.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <thread>

namespace
{
constexpr const char* window_title = "ธารบัว · Lotus River";
constexpr auto nap_in_background = std::chrono::milliseconds(20); // friends wait so long for the own server

constexpr double time_to_rate = 20;     // s on the store's page
constexpr double time_to_update = 3600; // s away, after which a waiting update is worth a new start

bool nobody_looks = false;  // the app is in the background
double left_at = 0;         // by the device's clock
bool music_goes_on = false; // when the app comes back; the story and the switch keep it silent

// Finished pictures may be lost at any time: they are drawn anew.
std::filesystem::path cachePlace()
{
	if (const char* cache = std::getenv("XDG_CACHE_HOME"); cache && *cache)
		return std::filesystem::path(cache) / "lotus-river";
	const char* home = std::getenv("HOME");
	return home ? std::filesystem::path(home) / ".cache/lotus-river"
				: std::filesystem::temp_directory_path() / "lotus-river";
}

void chooseServer(const GameSetup& setup, const std::filesystem::path& folder)
{
	closeOwnServer();
	wantLink(!setup.offline);
	if (!setup.word.empty())
		setSetting(secret_word_setting, setup.word);
	if (!setup.server.empty())
	{
		if (setup.near_server)
			openOwnServer(folder / "servers" / setup.server, false);
		const std::size_t colon = std::min(setup.server.rfind(':'), setup.server.size());
		const std::string port = setup.server.substr(std::min(colon + 1, setup.server.size()));
		setFriendsServer(setup.server.substr(0, colon), port.empty() ? usual_port : std::atoll(port.c_str()));
	}
	else if (!setup.offline)
		openOwnServer(folder, !setup.near_server, setup.host);
}
}

void openGame(const GameSetup& setup)
{
	const std::filesystem::path folder = setup.data.empty() ? usersFolder() : setup.data;
	openPhone({.folder = folder,
		.platform = setup.platform,
		.channel = setup.channel,
		.debug = setup.debug,
		.answer = callEntryPoint});
	openSettings(folder / "settings.json");
	loadTexts();
	bindLayouts();
	GetClientVersionAndDebugFlag();
	const std::filesystem::path server_folder = setup.server_data.empty() ? folder : setup.server_data;
	chooseServer(setup, server_folder);
	loadModules();
	settleWithOwnServer(server_folder);
}

void closeGame()
{
	saveSettings();
	closePlayerData();
	abandonGame();
}

void abandonGame()
{
	nobody_looks = false;
	stopMusic();
	stopEffects();
	cancelTouches();
	dropAllScenes();
	PreLoadingGlobalResource = {};
	closeOwnServer();
	dropPlayerData();
	appLifetime().renew();
	forgetAllSteps();
}

bool isInBackground()
{
	return nobody_looks;
}

void goToBackground()
{
	nobody_looks = true;
	left_at = std::floor(wallTime());
	g_client.status.bShowConTip = false;
	cancelTouches();
	pauseLevel();
	music_goes_on = !isMusicPaused();
	battlePlaySound(Sound::pause);
	pauseEffects(); // a scene of the story has its tune among them, and stands still too
	saveSettings();
	if (g_client.IsInGame())
	{
		GetBasicInfo().refreshStaminaAlarmNotify();
		refresh7DayOffline();
	}
	saveChangedUnits();
}

void showDueNotification()
{
	const std::optional<Notification> due = takeDueNotification();
	if (due && nobody_looks)
		setWindowTitle(due->title + ": " + due->body, Attention::asked);
}

void comeToForeground()
{
	nobody_looks = false;
	beginNewRowOfTaps();
	setWindowTitle(window_title);
	if (g_client.IsInGame())
		GetBasicInfo().refreshStaminaAlarmNotify();
	onEnterBackToFront();
	resumeEffects();
	if (music_goes_on)
		battlePlaySound(Sound::resume);
	const double away = std::floor(wallTime()) - left_at;
	if (away > time_to_update && g_currNetVersion > 0)
		ExitApp();
	checkVersion();
	if (std::exchange(goingAppStore, false) && away >= time_to_rate)
		goStoreCallback();
}

void pressBackKey()
{
	if (OnKeyCodeBack() == BackKey::leave_to_phone)
		ExitApp();
}

namespace
{
// Returns once all is saved, the disk thread's jobs included.
void playUntilClosed(const GameSetup& setup)
{
	const DiskThread disk;
	openGame(setup);
	while (readInput() && !appIsLeaving())
	{
		const double seconds = frameSeconds();
		showDueNotification();
		if (isInBackground())
		{
			serveNetwork();
			std::this_thread::sleep_for(nap_in_background);
			continue;
		}
		playFrame(seconds);
		showFrame();
	}
	closeGame();
}
}

bool playInWindow(const GameSetup& setup, const std::optional<Screen>& size)
{
	const WindowEvents events = {.back_key = pressBackKey,
		.background = goToBackground,
		.foreground = comeToForeground,
		.leaves_with_focus = isGoingToBrowser};
	keepPicturesIn(cachePlace());
	if (!openWindow(window_title, events, size))
		return false;
	openAudioDevice();
	playUntilClosed(setup);
	return true;
}
