// Whatever one screen asks of another, its opening function first. Screens never include each other: the one
// that is asked defines the function. What is not built yet stands in not_built_yet.cpp.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"
#include "engine/node.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// --- level ---
// Builds the map and the battle screen with all that flies over its board, once, before either is needed.
void preloadingMainResource();
// A node of this layout from the level's store of used ones; a new one when all are in use.
NodePtr getPreloadingResources(std::string_view layout, std::optional<Point> position = {});
bool PVECheckCanTouch();      // does the board take a move now?
void pauseLevel();            // the player leaves the game for a while
void startLevel(int level);   // from whatever screen: the battle screen opens on this level
void pGameStarTimeByRooke2(); // the countdown of a level against time, once a lesson has explained it

// --- login ---
void win01b_init();              // sets the login screen up on the scene that was just made
void goToLoadingScene();         // lays the wait screen over it
void takeWaitScreenOff();        // and the login screen is back
void SetLoadingDetail(int step); // 1 .. 8: what the login is doing
void refreshButton();            // shows the ways in that fit the player
void startLogin(int login_type); // LOGIN_TYPE_..., and covers the screen until the game opens
void EnterGameScene();           // the player's data is in place: on to the first lesson or the map
void openFirstPlace();           // where the player goes on from there

// --- the store's page of this game ---
inline bool goingAppStore = false;     // the player is there, to rate the game
inline CallbackSlot<> goStoreCallback; // when the player is back after long enough

// --- tutorial ---
constexpr bool ENABLE_ROOKIE2 = false; // lessons are on
void ReviewCGAnimation();              // plays the opening story again
bool checkIsRookieStep();              // is a lesson's mask on the screen?

bool IsTimerRookieStages(int level); // will a lesson start this level's countdown?
void checkRookieStage2(int level);   // a level begins that may have lessons

// --- map ---
// Sets the map up on its scene: in the completion of the switch to "gateScene". With `probeAnimate` a level
// was reached just now, and the boat sails there; `focus_level` is where the map opens instead of at the
// boat.
void gui27Init(bool probeAnimate = false, int focus_level = 0);
void goToMap(int from_level, bool opens_new_level = false);
void goToNextLevel(int from_level, bool opens_new_level); // by way of the map
void popUpGateWayView(int level, Node& parent);           // the level's entry panel
void JumpNewGateWay();                                    // a level was skipped while the map is open
void showPVEBasicInfor();                                 // energy and money over the map
void XCmenuhomepageSelector28_04();                       // skips a level

enum class Story
{
	before, // the boat goes to a new level
	after   // it has arrived
};
void playDialogue(int level, Story when, std::function<void()> done = {}); // at once when there is none

// Something that was won flies to its counters; grants nothing. An item 0 leaves its place empty.
void jumpanimation(Point from, std::int64_t money, std::int64_t gold, const std::vector<int>& items,
	std::function<void()> done = {});
void dailyanimation1(Point from); // a shower of gold
void dailyanimation2(Point from); // ... of coins
void dailyanimation3(Point from); // energy

// --- events ---
void showDailySignOnEntry(std::function<void()> then); // the calendar, when a day waits; then goes on
void gui20Init(std::function<void()> closed);          // the rescue screen
bool showRescueGuider(std::function<void()> closed);   // explains it; false when there is nothing to explain
void showStarRewardUI();

// --- friends ---
enum class FriendList
{
	all,
	choose
};
void win05_init(
	FriendList mode = FriendList::all, std::function<void(const std::vector<std::int64_t>&)> chosen = {});
void win0503_init();                                  // adds one
void win06_init();                                    // mail
void win29_init(Node& panel, int level, Point place); // who is how good at a level

// --- the player's things ---
void win03_init(); // the bag
void win22_init(); // gift codes
void win23_init(); // the sign-in calendar
void win25_init(); // settings

// --- shop ---
void showItemBuyInGame(int item);        // sells a booster while a level is played
void win07_init(int page);               // the store; page 3 sells gold
void gui04_1Init();                      // gift packs: VIP
void gui04_2Init();                      // super
void gui04_3Init();                      // for newcomers
void gui04_6Init();                      // on Sundays
void gui21_1_Init();                     // what each booster does
void win27_22_init(int tab = 2);         // boosters
void win27_25_init(bool going_to_level); // energy
void joinVip2();
void showRewardCenter();
// The lucky wheel lands on this item; then goes on.
void drawGift(int item, int turns, int spins, std::function<void()> then);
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

// On the map: what was armed in the meantime. Replaced data, a long time offline, merged progress.
void showArmedNotices();

// --- the phone ---
// An activity has something shared, and is told how that went. 0: it was.
inline CallbackSlot<std::int64_t> ActiveShareCallback;
void onEnterMainScreen();                     // the map opens: who has invited this player?
void onEnterBackToFront();                    // the app is looked at again: and now?
void requestTrueMoneyResult();                // of a payment that no answer has come to
bool getIsOpenVideo(Node* offered = nullptr); // are videos offered? Shows or hides what offers them
bool isInCheck();                             // does a store review the game?
void TrueMoneyCallback(const Value::List& result);

// --- the network ---
void ShowReloginTip(); // the player wants something that needs the link
void CloseReloginTip();
void NetReconnectCallBack(bool ok); // for the player who waits behind that
