// The phone's side of news and updates. The desktop's game is made by whoever builds it, so an update is a
// trial: its files are fetched into a folder and nothing in them is ever run. Only its number is kept, and
// from the next start on the game goes by that number.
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
