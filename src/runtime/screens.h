// Whatever one screen asks of another, its opening function first. Screens never include each other: the one
// that is asked defines the function. What is not built yet stands in not_built_yet.cpp.
#pragma once

#include "engine/node.h"

#include <optional>
#include <string_view>

// --- level ---
// Builds the map and the battle screen with all that flies over its board, once, before either is needed.
void preloadingMainResource();
// A node of this layout from the level's store of used ones; a new one when all are in use.
NodePtr getPreloadingResources(std::string_view layout, std::optional<Point> position = {});
bool PVECheckCanTouch(); // does the board take a move now?

// --- login ---
void win01b_init();              // sets the login screen up on the scene that was just made
void goToLoadingScene();         // lays the wait screen over it
void SetLoadingDetail(int step); // 1 .. 8: what the login is doing
void refreshButton();            // shows the ways in that fit the player
void startLogin(int login_type); // LOGIN_TYPE_..., and covers the screen until the game opens
void signInWithFacebook();
void signInWithWeChat();

// --- tutorial ---
bool checkIsRookieStep(); // is a lesson's mask on the screen?

// --- dialogs ---
void ShowBugFeedback();
void ShowLoginWexin(int kind); // 4: sign out?
