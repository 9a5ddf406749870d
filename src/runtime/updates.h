// What the version check has found about newer versions of the game.
#pragma once

#include "core/value.h"

#include <string>
#include <string_view>

// Where this edition's updates come from. None: whoever builds the game updates it.
constexpr std::string_view update_server = "";
inline std::string UpDateUrl; // the address that the phone was told last

// 0 nothing; 1, 2 a download that nobody notices; 3, 4 an offer; 5 the player has to update; from 10 on there
// is only an announcement.
inline int g_currNetVersion = 0;
inline bool VersionNotMatchStopNetwork = false; // this version is too old for the servers

// What the version check has told about this edition.
struct VersionNotice
{
	int checking = 1;   // while a store reviews the game, it sells nothing that the store does not
	int tmActivity = 0; // TrueMoney's promotion, in percent
};
inline VersionNotice checkUpdateData;
inline Value ServerOpenAdsDownloadedGooglePlay; // only the truth value true offers videos
