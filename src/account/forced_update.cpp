// An update that cannot wait takes over the login's wait screen: a bar while it comes, a countdown when it is
// there, and then the game ends, to be started anew.
#include "account/update_screens.h"
#include "account/wait_screen.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/scenes.h"
#include "phone/phone.h"
#include "player/client.h"
#include "runtime/screens/account.h"
#include "runtime/screens/updates.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"

#include <optional>

namespace
{
constexpr int countdown_from = 3;
constexpr int complete = 100; // percent

constexpr int text_countdown = 1219;

struct ForcedUpdate
{
	std::int64_t total_size = 0;
	int percent = 0;
	bool ended = false;
	std::optional<int> seconds_left = {}; // once the countdown runs
	std::string countdown = {};
};
ForcedUpdate update;
Lifetime running;

void countDown()
{
	update.countdown = text(text_countdown) + std::to_string(*update.seconds_left) + "]";
	if ((*update.seconds_left)-- <= 0)
		ExitApp();
}

// The news may come before the login screen stands, and a login that fails takes its wait screen along.
void keepOnScreen()
{
	if (!isEnterGameScene || sceneChangeWaits())
		return;
	if (!SceneTable.loginWaitScene)
		goToLoadingScene();
	showDownloadOnWaitScreen(update.percent, update.countdown);
	if (update.ended && !update.seconds_left)
	{
		update.seconds_left = countdown_from;
		every(1, running, countDown);
	}
}
}

void StartForceUpdate(std::int64_t total_bytes)
{
	running.renew();
	update = {.total_size = total_bytes};
	every(frame_seconds, running, keepOnScreen);
}

void ForceUpdateCurrSize(std::int64_t bytes)
{
	const double total = static_cast<double>(update.total_size);
	update.percent = total > 0 ? static_cast<int>(static_cast<double>(bytes) / total * complete) : 0;
}

void ForceUpdateEnd()
{
	update.percent = complete;
	update.ended = true;
}

// The link was cut for the update, so a login that was under way begins again with the player's next tap.
void callOffForceUpdate()
{
	loadForcedUpdate();
	if (g_client.IsInGame())
		return;
	g_client.SetStatus(NET_NONE);
	g_client.status.netConnectTime = 0;
	takeWaitScreenOff();
}

void loadForcedUpdate()
{
	running.renew();
	update = {};
}
