// What the player sees of the network: a lantern that turns while an answer is awaited or the link is
// rebuilt, a short word when it cannot be had, and a notice when the device's clock is wrong. While any of
// them shows, the back key is silent.
#include "account/network_overlays.h"

#include "account/login_screen.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scenes.h"
#include "engine/widgets.h"
#include "player/client.h"
#include "player/data_loop.h"
#include "player/deferred_action.h"
#include "player/link.h"
#include "runtime/layouts.h"
#include "runtime/map_table.h"
#include "runtime/names.h"
#include "runtime/scenes.h"
#include "runtime/screen_fit.h"
#include "runtime/screens/account.h"
#include "runtime/tables.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

#include <cstdlib>

namespace
{
constexpr float waiting_seconds = 20;
constexpr float reconnect_seconds = 5;
constexpr float weak_network_seconds = 2.2f;
constexpr std::int64_t clock_tolerance = 3600; // s
constexpr float veil_opacity = 100.0f / 255;
constexpr int above_all = 90;
constexpr Point middle_of_screen{160, 240};

Handle<Node> waiting;
Handle<Node> reconnecting;

// Over the screen and over every popup on it, also over those that open later.
NodePtr layOver(std::string_view layout)
{
	const NodePtr scene = runningScene();
	if (!scene)
		return nullptr;
	const NodePtr overlay = getLayoutNode(layout);
	blockTouchesBehind(*overlay);
	fitToTallScreen(*overlay);
	scene->addChild(overlay, above_all);
	gui27_Table.StopShowCloseTip = true;
	return overlay;
}

void takeOff(Handle<Node>& overlay)
{
	if (!overlay)
		return;
	overlay->remove();
	overlay = nullptr;
	gui27_Table.StopShowCloseTip = false;
}

Node* rootLayer()
{
	const NodePtr scene = runningScene();
	return scene && !scene->children().empty() ? scene->children().front().get() : nullptr;
}

void ShowStrongNetTip()
{
	Node* root = rootLayer();
	if (!root)
		return;
	const NodePtr tip = getLayoutNode("Help01", middle_of_screen);
	root->addChild(tip, above_all);
	tip->play("open");
	gui27_Table.StopShowCloseTip = true;
	removeNodeByActionTime(*tip, weak_network_seconds);
	after(weak_network_seconds, appLifetime(), [] { gui27_Table.StopShowCloseTip = false; });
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
	Node* root = rootLayer();
	if (!root)
		return;
	if (SceneTable.TimeErrorTip)
	{
		SceneTable.TimeErrorTip->remove();
		showTip(text(537), TipColor::grey);
	}
	const NodePtr notice = getLayoutNode("Hint008", middle_of_screen);
	blockTouchesBehind(*notice);
	root->addChild(notice, above_all);
	notice->play("open");
	SceneTable.TimeErrorTip = notice;
}

void backToLogin()
{
	CloseReloginTip();
	dropDeferredAction(); // its screen stays behind
	loadLoginScreen();
	switchScene("loadScene", [](Node&) { win01b_init(); });
}
}

void ShowNetWorking(bool show_close, bool invisible)
{
	if (waiting)
		waiting->remove();
	const NodePtr overlay = layOver("Loading003");
	if (!overlay)
		return;
	if (Node* close = overlay->member("close"))
		close->visible = show_close;
	if (Node* panel = overlay->member("panel"))
		panel->visible = !invisible;
	if (Node* veil = overlay->member("veil"))
		veil->opacity = invisible ? 0 : veil_opacity;
	waiting = overlay;
	// Each one's time runs on, also when it was closed before.
	after(waiting_seconds, appLifetime(), CloseNetWorking);
}

void CloseNetWorking()
{
	g_client.status.bShowConTip = false;
	takeOff(waiting);
}

void ShowReloginTip()
{
	if (reconnecting)
		reconnecting->remove();
	const NodePtr overlay = layOver("Loading005");
	reconnecting = overlay;
	if (overlay)
		after(reconnect_seconds, overlay->lifetime(), CloseReloginOverTime);
}

void CloseReloginTip()
{
	takeOff(reconnecting);
}

void NetReconnectCallBack(bool ok)
{
	g_client.status.bShowConTip = false;
	CloseReloginTip();
	if (!ok)
		ShowStrongNetTip();
}

void loadNetworkOverlays()
{
	waiting = nullptr;
	reconnecting = nullptr;
	declareVar("Loading003_01", CloseNetWorking);
	declareVar("Hint008_01", OnCheckServerTime);
	declareVar("XCmenuhomepageSelector01_70", backToLogin);
}

// --- what the player's data asks for ---

void waitForAnswer(bool can_be_closed)
{
	ShowNetWorking(can_be_closed);
}

void answerHasCome()
{
	CloseNetWorking();
}

void compareClocks(std::int64_t server_time)
{
	if (std::llabs(server_time - wallSeconds()) > clock_tolerance)
		ShowTimeErrorTip();
	else if (SceneTable.TimeErrorTip)
		SceneTable.TimeErrorTip->remove();
}
