#include "account/login_screen.h"

#include "account/name_dialogs.h"
#include "account/server_list.h"
#include "account/sign_in.h"
#include "account/update_screens.h"
#include "account/wait_screen.h"
#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/animations.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/account_slots.h"
#include "player/link/device_ids.h"
#include "player/link/login.h"
#include "player/news/server_config.h"
#include "player/news/version_notice.h"
#include "player/storage/start.h"
#include "rules/define.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/tutorial.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

#include <initializer_list>

namespace
{
constexpr float top_button = 20; // in the menu; the others follow below
constexpr float button_step = 56;

constexpr float pop_seconds = 0.35f;
constexpr float next_pop = 0.08f;  // one button after the other
constexpr float pops_from = 0.01f; // of its size

constexpr float touch_lock_seconds = 5;
constexpr int facebook_wait_text = 1350;
constexpr int text_next_start = 2852;

Handle<Node> login_layer;
double sways_since = 0; // game time
StepId touch_lock = 0;

// The flag and the id lie in two files. With only one of them left, "start" would begin as a new guest, and
// nothing would lead back to the account; so the player signs in anew, and is the same person as before.
bool isSignedIn()
{
	return (checkloginInWithFacebook() || checkloginInWithWeChat()) && GetBindUUIDWithFile();
}

// The likeliest way in stands on top, the others follow.
void showButtons(Node& menu, std::initializer_list<const char*> shown)
{
	for (const NodePtr& button : menu.children())
		button->visible = false;
	float y = top_button;
	for (const char* name : shown)
		if (Node* button = menu.member(name))
		{
			button->visible = true;
			button->position.y = y;
			y -= button_step;
		}
}

// Only what is drawn on the button grows: the button itself takes presses at once, on its whole area.
void popIn(const Button& button, float delay)
{
	for (const NodePtr& part : button.children())
	{
		part->stopActions();
		part->squash = {pops_from, pops_from};
		part->run(sequence(wait(delay), overshoot(squashTo(pop_seconds, {1, 1}))));
	}
}

void popButtonsIn()
{
	float delay = 0;
	for (const char* name : {"start", "guest", "facebook", "sign_out", "feedback"})
		if (const auto* button = login_layer->member<Button>(name); button && button->visible)
			popIn(*button, std::exchange(delay, delay + next_pop));
}

void unlockLogin()
{
	cancelStep(touch_lock);
	if (login_layer)
		login_layer->touchable = true;
}

bool playsAlready(int login_type)
{
	const Identity chosen = login_type == LOGIN_TYPE_GUEST
		? Identity()
		: Identity{login_type, GetBindUUIDWithFile().value_or("")};
	return chosen == presentIdentity();
}

void pressStart()
{
	startLogin(checkloginInWithFacebook() ? LOGIN_TYPE_FACEBOOK : LOGIN_TYPE_GUEST);
}

// A tester sees which account a login would take, and may choose its server.
void showMakersCorner()
{
	if (!DebugMode || !login_layer)
		return;
	show(*login_layer, "debug");
	setText(*login_layer, "device_id", GetDeviceID2WithFile());
	setText(*login_layer, "package", GetPkgName());
}

// Also when a wait screen was taken off: whatever was under way has ended.
void showLogin()
{
	dlog("the login is on the screen"); // tools/check_start waits for this line
	refreshButton();
	DefaultServerInf();
	showMakersCorner();
	if (!login_layer)
		return;
	popButtonsIn();
	after(0, login_layer->lifetime(), showNoticeIfItsTime);
}

void signInWithFacebook()
{
	openWaitScreen(text(facebook_wait_text));
	cLoginToFacebook();
}

void signOut()
{
	cLogoutFacebook();
	ShowLoginWexin(4);
}
}

void win01b_init()
{
	if (!SceneTable.loadScene || SceneTable.loadScene->children().empty())
		return;
	login_layer = SceneTable.loadScene->children().front();
	sways_since = gameTime();
	keepSwaying(*login_layer);
	login_layer->on_enter = showLogin;
	login_layer->on_exit = unlockLogin;
	if (auto* version = login_layer->member<Label>("version"))
		version->setText(getTotalDotNumberString(SERVER_VERSION));
	isEnterGameScene = true;
	keepLayoutReady(login_layer->lifetime(), "Login_09");
	keepMapReady(login_layer->lifetime());
	if (std::exchange(Callback_Table.callback, false))
		after(0, login_layer->lifetime(), [] { login17Init(*login_layer); }); // once it is on the screen
}

void keepSwaying(Node& screen)
{
	Node* boat = memberOf(screen, "boat");
	if (!boat)
		return;
	boat->on_enter = [&screen, boat]
	{
		const Moment began(sways_since);
		screen.play("Default Timeline");
		boat->play("Default Timeline");
	};
}

void lockLogin()
{
	if (!login_layer)
		return;
	unlockLogin();
	login_layer->touchable = false;
	touch_lock = after(touch_lock_seconds, login_layer->lifetime(), unlockLogin);
}

void refreshButton()
{
	Node* menu = login_layer ? login_layer->member("sign_in") : nullptr;
	if (!menu)
		return;
	menu->visible = true;
	if (isSignedIn())
		showButtons(*menu, {"start", "sign_out"});
	else
		showButtons(*menu, {"guest", "facebook"});
}

void startLogin(int login_type)
{
	// A login can be left and come back to; the game itself opens once, for one player.
	if (g_client.IsInGame())
	{
		if (playsAlready(login_type))
			openFirstPlace();
		else
			showLastingTip(text_next_start);
		return;
	}
	beginLogin(login_type);
	goToLoadingScene();
}

void EnterGameScene()
{
	if (g_currNetVersion == update_level::forced || g_client.IsInGame())
		return;
	beginGame();
	if (beginFirstRun())
		return makeRoomForNaming();
	nameNewPlayer();
	openFirstPlace();
}

void loadLoginScreen()
{
	forgetVersionNotice();
	login_layer = nullptr;
	touch_lock = 0;
	isEnterGameScene = false;
	loadServerList();
	declareVar("menuhomepageSelector01_01", pressStart);
	declareVar("Login02_04", [] { startLogin(LOGIN_TYPE_GUEST); });
	declareVar("Login02_05", signInWithFacebook);
	declareVar("Login02_03", cLoginToWeChat);
	declareVar("Login02_02", signOut);
	declareVar("Login02_01", [] { ShowBugFeedback(); });
}
