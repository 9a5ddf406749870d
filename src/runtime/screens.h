// Whatever one screen asks of another, its opening function first. Screens never include each other: the one
// that is asked defines the function. What is not built yet stands in not_built_yet.cpp.
#pragma once

#include "core/callback_slot.h"
#include "engine/node.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// --- level ---
// Builds the map and the battle screen with all that flies over its board, once, before either is needed.
void preloadingMainResource();
// A node of this layout from the level's store of used ones; a new one when all are in use.
NodePtr getPreloadingResources(std::string_view layout, std::optional<Point> position = {});
bool PVECheckCanTouch();      // does the board take a move now?
void pauseLevel();             // the player leaves the game for a while
void startLevel(int level);   // from whatever screen: the battle screen opens on this level
void pGameStarTimeByRooke2(); // the countdown of a level against time, once a lesson has explained it

// --- login ---
void win01b_init();              // sets the login screen up on the scene that was just made
void goToLoadingScene();         // lays the wait screen over it
void SetLoadingDetail(int step); // 1 .. 8: what the login is doing
void refreshButton();            // shows the ways in that fit the player
void startLogin(int login_type); // LOGIN_TYPE_..., and covers the screen until the game opens
void EnterGameScene();           // the player's data is in place: on to the first lesson or the map
void openFirstPlace();           // where the player goes on from there

// --- the store's page of this game ---
inline bool goingAppStore = false;     // the player is there, to rate the game
inline CallbackSlot<> goStoreCallback; // when the player is back after long enough

// --- tutorial ---
void ReviewCGAnimation(); // plays the opening story again
bool checkIsRookieStep(); // is a lesson's mask on the screen?

bool IsTimerRookieStages(int level); // will a lesson start this level's countdown?
void checkRookieStage2(int level);   // a level begins that may have lessons

// --- map ---
void goToMap(int from_level, bool opens_new_level = false);
void goToNextLevel(int from_level, bool opens_new_level); // by way of the map
void popUpGateWayView(int level, Node& parent);           // the level's entry panel
void XCmenuhomepageSelector28_04();                       // skips a level

// --- shop ---
void showItemBuyInGame(int item); // sells a booster while a level is played
void win07_init(int page);        // the store; page 3 sells gold
void gui04_2Init();               // the super gift
void gui21_1_Init();              // what each booster does
void playVideoAdStart(std::function<void()> watched);

// --- dialogs ---
void ShowBugFeedback();

// The social account's prompt. 2 asks, 3 tells, 4: sign out? Its buttons run the slot; a notice has no
// answer.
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

// --- the network ---
void ShowReloginTip(); // the player wants something that needs the link
void CloseReloginTip();
void NetReconnectCallBack(bool ok); // for the player who waits behind that
