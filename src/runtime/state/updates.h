// What the version check has found about newer versions of the game.
#pragma once

#include "core/value.h"
#include "rules/define.h"

#include <filesystem>
#include <string>
#include <string_view>

// Where this edition's updates come from: the game's own server.
constexpr std::string_view update_server = "/";
inline std::string UpDateUrl; // the address that the phone was told last

// How urgent an update is.
namespace update_level
{
constexpr int none = 0;
constexpr int unnoticed = 1;
constexpr int silent = 2;     // above this it is offered on the map
constexpr int forced = 5;     // the game is not entered without it
constexpr int announced = 10; // from here on there is nothing to download
}
inline int g_currNetVersion = update_level::none;
inline int NEW_SERVER_VERSION = 0;              // none until the server has told it
inline bool VersionNotMatchStopNetwork = false; // this version is too old for the servers

// What is said about a newer app.
namespace notice_mode
{
constexpr int none = 0;
constexpr int friendly = 1;
constexpr int on_demand = 2; // only behind the map's button
constexpr int urgent = 3;    // at once, and it cannot be closed
}

// What the version check has told about this edition.
struct VersionNotice
{
	int checking = 1;   // while an app store reviews the game, only that store's payments are offered
	int tmActivity = 0; // TrueMoney's promotion, in percent
	int openAds = 70;
	int showAds = 1;
	int maxMapId = MAX_MAPID; // the last level of the newest version

	int warn = notice_mode::none;
	int type = 1; // the notice's look
	std::string announcement = {};
	int announcementHeight = 0;              // of its ground, in percent
	std::string clientUpdateURL = {};        // in place of the store's page
	std::filesystem::path fullpath = {};     // the notice's picture, if one was downloaded
	std::filesystem::path fullpathIcon = {}; // likewise

	bool setonce = false; // only the first record counts
};
inline VersionNotice checkUpdateData;
inline bool haveShowUpdateTip = false;
inline Value ServerOpenAdsDownloadedGooglePlay; // the server's video switch: see getIsOpenVideo
