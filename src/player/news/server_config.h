// Remote configuration: promoted games, the switch for videos, the dates of limited activities. The last one
// received is stored for this version of the game, so that it applies before any server answers.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"

#include <cstdint>
#include <string>

void loadServerConfig();    // the module's load: resets to the defaults
void restoreServerConfig(); // once the database is open

// --- for the version check ---
void ADAndActivityRegister(const std::string& games_address, const std::string& activities_address); // once
void ResetSwitchControlByServer(std::int64_t word);
inline std::int64_t SwitchControlByServer = 0;

// --- promoted games ---
inline Value AdvertisementGameList;
inline Value AdvertisementGameListIDAFAClick; // those that count their taps: they have no page
inline Value ServerControlAdsList;
struct PromotionState
{
	bool callback = false; // a list has come, and the login screen has not shown it yet
};
inline PromotionState Callback_Table;

// --- limited activities; their table is in time_windows.h. Only a new start clears these ---
inline Value LIMIT_ACTIVITY_IDS;
inline bool showVersionOpen = false; // one is announced or open
inline std::string showVersionOpenTitle;
inline std::string showVersionOpenDetail;
inline bool showLimitRank = false; // one is over, and its prizes can be had
inline int limitActivityID = 0;

void ActivityListCallback(); // looks at the dates anew
inline CallbackSlot<> mainSceneActivityListCallback;
