// Version checks and updates. The desktop game is built from source, so an update is simulated: its files are
// downloaded into a folder and never run. Only its version number is kept, and from the next start on the
// game reports that number.
#pragma once

#include <optional>
#include <string>

void openUpdater();
int installedVersion(); // what came with the app, or the last update before this start

// Asks the game's own server, again and again until it answers: `SerServerVersionTable`.
void checkVersion();

// Fetches the two documents: `AdvertisementGameListCallback`, `ActivityListCallback`. "" for none.
void NativeRegistScriptURL(const std::string& games_address, const std::string& activities_address);

// --- an update of the game's files; whatever fails ends at `OnUpdateUnavailable` ---
void NativeRegistURL(const std::string& address); // of its folder
void Funciont_CheckUpdate();                      // `ShowPlayerTotalSizeOfDownload`
void ChooseToDownloadFile();                      // `ShowSizeOfDownFile`, `ShowPlayerIfNeedToCloseGame`
void DeleteDownLoadResource();

void Native_DownLoadFile(const std::string& address, const std::string& name, const std::string& entry_point);
std::optional<std::string> GetFileDataString(const std::string& name); // a downloaded text

// --- a new app: `setDownLoadApkPercent`, `showDownloadFailTip`. The store's page opens in the browser ---
void cDownloadAndInstall(const std::string& address);
