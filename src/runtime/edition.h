// Which edition of the game this is: the platform, the channel that it is sold through, and its version. The
// channel id is fixed at build time and goes to the servers; the channel name is read from a file of the app
// (assets/ext_id) and decides what is offered and how it is paid.
#pragma once

#include <string>
#include <string_view>

constexpr int CHANNEL_PACKAGE_UNKNOWN = 0;
constexpr int CHANNEL_PACKAGE_NOSHARE = 5;    // shares nothing from the result screen
constexpr int CHANNEL_PACKAGE_SELFEXIT1 = 23; // leaves the game through the game's own dialog
constexpr int CHANNEL_PACKAGE_SELFEXIT2 = 24;
constexpr int CHANNEL_PACKAGE_PLAYSTORE = 33;
constexpr int CHANNEL_PACKAGE_GOOGLEPLAY = 35;
constexpr int CHANNEL_PACKAGE_KIRVA = 222; // this edition
constexpr int CHANNEL_PACKAGE_IOS = 255;

constexpr std::string_view Channel_Tovin = ""; // no such file
constexpr std::string_view Channel_PlayStore = "PlayStore";
constexpr std::string_view Channel_Unicom3Net = "Unicom3Net";

constexpr int GET_CHANNEL_PACKAGE()
{
	return CHANNEL_PACKAGE_KIRVA;
}

std::string GET_CHANNEL_NAME();
std::string GetChannel();
std::string GetPkgName();

// Read from the platform at start-up; constant for the whole run.
extern int TARGET_PLATFORM_ID;
int bookedPlatform();      // for purchases: there the Play Store's edition counts as iOS
extern int SERVER_VERSION; // see formats.h
extern bool DebugMode;
void GetClientVersionAndDebugFlag();

// The version of the program itself, from the file that came with it.
extern std::string PatchCurrExeVersion;
extern bool PatchNeedVersionTip;
void readVersionFile();
bool PatchIsGotoDownLoadAnnouncement();
