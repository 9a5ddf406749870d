// What other modules call of the account's screens: login, settings, notices. `account/` defines it.
#pragma once

#include "core/callback_slot.h"
#include "engine/scene/node.h"

#include <cstdint>
#include <optional>
#include <string>

void win01b_init();              // sets the login screen up on the scene that was just made
void goToLoadingScene();         // lays the wait screen over the login
void takeWaitScreenOff();        // the login screen is back
void SetLoadingDetail(int step); // 1 .. 8: what the login is doing
void refreshButton();            // shows the login buttons that fit the player
void startLogin(int login_type); // LOGIN_TYPE_..., and covers the screen until the game opens
void EnterGameScene();           // the player's data is in place: on to the first lesson or the map
void openFirstPlace();           // the map, at its highest open level; `world_map/` defines it
void win25_init();               // opens the settings

// --- the store's page of this game ---
inline bool goingAppStore = false;     // the player is there, to rate the game
inline CallbackSlot<> goStoreCallback; // when the player is back after long enough

// --- dialogs ---
void showWxPublic(Node* parent = nullptr); // opens the official account's QR code
// Asks for the player's name; over the running scene when none is given.
void Login11_init(Node* scene = nullptr);
void ShowBugFeedback(bool asSuggestion = false);

// The social account's prompt. 2 asks, 3 tells, 4: sign out? Its buttons run the slot;
// a notice has no answer.
void ShowLoginWexin(int kind, const std::string& words = "");
inline CallbackSlot<std::optional<bool>> LoginWexinCallBack;

// What became of the guest's progress, for the map to tell once the game is entered.
enum class MergeOutcome
{
	none,
	merged,
	not_merged,
	merged_and_more
};
inline MergeOutcome LoginWexinFlag = MergeOutcome::none;

// On the map: shows the notices that are pending. Replaced data, a long time offline, merged progress.
void showArmedNotices();
void refreshTimeError(); // the notice of a wrong clock, when one is due: it waits for the map

// --- the phone ---
// Gets the result of an activity's share. 0: it was shared.
inline CallbackSlot<std::int64_t> ActiveShareCallback;
void onEnterMainScreen();  // the map opens: checks for an invitation
void onEnterBackToFront(); // the app is back in the foreground: checks again
// Is the server's video switch on? Shows or hides the node. Only the settings' line about a newer version asks:
// videos are offered whatever it says.
bool getIsOpenVideo(Node* shown = nullptr);
bool isInCheck(); // is an app store reviewing the game?

// --- the network ---
// The waiting overlay: until an answer comes, or 20 s.
void ShowNetWorking(bool show_close = false, bool invisible = false);
void CloseNetWorking();
void ShowReloginTip(); // the reconnect tip: the player wants something that needs the link
void CloseReloginTip();
void NetReconnectCallBack(bool ok); // tells that tip how the reconnect ended
bool StopShowCloseTip();            // the game waits for the network: no back key
