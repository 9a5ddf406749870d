// What the version check and the map call of the screens that tell of updates. `account/` defines it.
#pragma once

#include <cstdint>

class Node;

// --- an update that the player may take: the offer, or the thanks for having taken it ---
void Login08_init(bool reward_form = false);
void showUpdateProgress(int percent);
void showUpdateFinished();
void showUpdateFailed();

// --- one that the player must take, on the login's wait screen ---
void StartForceUpdate(std::int64_t total_bytes);
void ForceUpdateCurrSize(std::int64_t bytes);
void ForceUpdateEnd();
void callOffForceUpdate();

// --- a newer app ---
void checkUpdateAndShowTip(Node* parent = nullptr); // the notice, if the server wants one
void showNoticeIfItsTime();  // once a run: over the login, or over the map once it is free
void RefreshUpLoadNewView(); // the big announcement has come
void openAppPage();          // where the newest app is: as the server says, or the store
void showUpdatedAwardUI(int mode, Node* parent = nullptr);
constexpr int update_award_mode = 1;
constexpr int announcement_mode = 2;
