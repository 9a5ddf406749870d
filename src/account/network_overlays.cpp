// What the player sees of the network: a lotus that turns while an answer is awaited or the link is
// rebuilt, a short word when it cannot be had, and a notice when the device's clock is wrong. While one of
// the first two shows, the back key is silent.
#include "account/network_overlays.h"

#include "account/login_screen.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/animations.h"
#include "phone/updater.h"
#include "player/client.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/link/server_clock.h"
#include "rules/calendar.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/payments.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr float waiting_seconds = 20;
constexpr float reconnect_seconds = 5;
constexpr float weak_network_seconds = 2.2f;
constexpr float veil_opacity = 100.0f / 255;
constexpr double longest_gap = 0.1; // between two requests that the player takes for one wait

Popup waiting;
bool waits_for_request = false;         // then no timer and no other message ends it
double wait_began = 0, wait_ended = -1; // in game time; of what the player sees as one wait
Popup reconnecting;
Handle<Node> weak_network_tip;
bool isNeedToShowTimeError = false;

void layOver(Popup& overlay, std::string_view layout)
{
	overlay.open(
		layout, {.at = {}, .opening = "", .backKey = false, .height = PopupOptions::Height::overlays});
}

// The invisible overlay of a payment or a video is no wait: the player looks at what the phone shows.
void noteThatPlayerWaits()
{
	if (const Node* panel = waiting ? waiting.member("panel") : nullptr; panel && panel->visible)
		wait_ended = gameTime();
}

// The overlay blocks touches at once, but its layout shows it only after half a second: most answers come sooner.
// The next request's overlay goes on where the last one's was, so what is seen already stays seen.
void showWaiting(bool show_close, bool invisible)
{
	noteThatPlayerWaits();
	if (gameTime() - wait_ended > longest_gap)
		wait_began = gameTime();
	const Moment began(wait_began);
	layOver(waiting, "Loading003");
	waiting.show("close", show_close);
	waiting.show("panel", !invisible);
	if (Node* veil = waiting.member("veil"))
		veil->opacity = invisible ? 0 : veil_opacity;
}

void stopWaiting()
{
	waits_for_request = false;
	CloseNetWorking();
}

void ShowStrongNetTip()
{
	Popup tip;
	tip.open("Help01", {.blocker = false, .backKey = false});
	if (!tip)
		return;
	weak_network_tip = tip.layer();
	removeNodeByActionTime(*tip.layer(), weak_network_seconds);
}

void CloseReloginOverTime()
{
	CloseReloginTip();
	g_client.status.bShowConTip = false;
	if (!linkCameBackForAction())
		ShowStrongNetTip();
}

void ShowTimeErrorTip()
{
	if (SceneTable.TimeErrorTip)
		showTip(537);
	SceneTable.TimeErrorTip.open("Hint008", {.backKey = false});
}

void backToLogin()
{
	CloseReloginTip();
	dropDeferredAction(); // its screen stays behind
	loadLoginScreen();
	checkVersion();
	switchScene("loadScene", [](Node&) { win01b_init(); });
}
}

void ShowNetWorking(bool show_close, bool invisible)
{
	waits_for_request = false;
	showWaiting(show_close, invisible);
	// Each one's time runs on, also when it was closed before.
	afterTimeInGame(waiting_seconds, appLifetime(), CloseNetWorking);
}

void CloseNetWorking()
{
	g_client.status.bShowConTip = false;
	if (waits_for_request)
		return;
	noteThatPlayerWaits();
	waiting.remove();
}

void ShowReloginTip()
{
	layOver(reconnecting, "Loading005");
	if (reconnecting)
		after(reconnect_seconds, reconnecting.lifetime(), CloseReloginOverTime);
}

void CloseReloginTip()
{
	reconnecting.remove();
}

// Asked of what is on the screen: a new scene takes along what lay over the old one.
bool StopShowCloseTip()
{
	return waiting || reconnecting || weak_network_tip;
}

void NetReconnectCallBack(bool ok)
{
	g_client.status.bShowConTip = false;
	CloseReloginTip();
	if (!ok)
		ShowStrongNetTip();
}

void refreshTimeError()
{
	const bool on_map = gui27_Table.gameLayer && gui27_Table.gameLayer.get() == rootLayer();
	if (isNeedToShowTimeError && on_map)
		ShowTimeErrorTip();
}

void loadNetworkOverlays()
{
	waiting = {};
	waits_for_request = false;
	reconnecting = {};
	isNeedToShowTimeError = false;
	declareVar("Loading003_01", stopWaiting);
	declareVar("Hint008_01", OnCheckServerTime);
	declareVar("XCmenuhomepageSelector01_70", backToLogin);
}

// --- what the player's data asks for ---

void showRequestOverlay(bool can_be_closed)
{
	waits_for_request = true;
	showWaiting(can_be_closed, false);
}

void closeRequestOverlay()
{
	if (waits_for_request)
		stopWaiting();
}

void waitForAnswer()
{
	ShowNetWorking();
}

void answerHasCome()
{
	CloseNetWorking();
}

void compareClocks(std::int64_t server_time)
{
	const std::int64_t now = wallSeconds(); // no difference is taken: that of a wild number would overflow
	isNeedToShowTimeError = server_time < now - clocks_may_differ || server_time > now + clocks_may_differ;
	isNeedToShowTimeError ? refreshTimeError() : clocksAreUncompared();
}

void clocksAreUncompared()
{
	isNeedToShowTimeError = false;
	SceneTable.TimeErrorTip.remove();
}
