#include "player/news/version_check.h"

#include "core/clock.h"
#include "core/log.h"
#include "phone/updater.h"
#include "player/client.h"
#include "player/news/server_config.h"
#include "player/news/version_notice.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/updates.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"

#include <algorithm>
#include <map>
#include <optional>

namespace
{
constexpr std::int64_t check_pause = 60; // s between two looks for files
constexpr const char* special_folder = "QOVA/update_qz/";
constexpr const char* makers_special_folder = "QOVA_qz/";
constexpr const char* BIG_ANNOUNCEMENT_FILE = "bigannouncement.txt";

// Each of these update levels means a usual one whose files lie in the special folder.
const std::map<int, int> special_levels = {{6, 1}, {7, 2}, {8, 3}, {9, 5}};

constexpr std::int64_t largest_number = 999'999'999;
constexpr std::size_t longest_text = 64 * 1024; // of an announcement
constexpr const char* number_fields[] = {"versionWarn", "newVersion", "warn", "type", "announcementHeight",
	"maxMapId", "openAds", "showAds", "checking", "tmActivity", "versionCount", "showCount"};
constexpr const char* text_fields[] = {"downloadURL", "gamelistURL", "activityURL", "announcement",
	"clientUpdateURL", "picture", "icon", "urlPath"};

std::int64_t lastUpdateCheckTime = 0;
std::optional<std::string> updateFolderBase;

bool isSound(const Value& record)
{
	const auto is_number = [&record](const char* name)
	{
		const std::int64_t number = record[name].whole(-1);
		return record[name].isNone() || (number >= 0 && number <= largest_number);
	};
	const auto is_text = [&record](const char* name)
	{
		return record[name].isNone() || (record[name].isText() && record[name].text().size() <= longest_text);
	};
	return record.isRecord() && std::ranges::all_of(number_fields, is_number) &&
		std::ranges::all_of(text_fields, is_text);
}

void useAddress(const std::string& address)
{
	if (std::exchange(UpDateUrl, address) != address)
		NativeRegistURL(address);
}

void chooseAddress(int level, std::int64_t folder, const std::string& address)
{
	const std::string subfolder = folder == 0 ? "" : "v" + std::to_string(folder) + "/";
	if (!address.empty())
		return useAddress(address + subfolder);
	const std::string special =
		std::string(update_server) + (DebugMode ? makers_special_folder : special_folder);
	if (special_levels.contains(level) && (folder == 0 || UpDateUrl != special + subfolder))
	{
		useAddress(special);
		updateFolderBase.reset();
	}
	if (folder == 0)
		return;
	if (!updateFolderBase)
		updateFolderBase = UpDateUrl;
	useAddress(*updateFolderBase + subfolder);
}

void lookForFiles()
{
	if (wallSeconds() - lastUpdateCheckTime <= check_pause)
		return;
	lastUpdateCheckTime = wallSeconds();
	Funciont_CheckUpdate();
	if (g_currNetVersion == update_level::forced)
		g_client.DisconnectServer();
}

void GotoDownLoadAnnouncement()
{
	Native_DownLoadFile(
		UpDateUrl + BIG_ANNOUNCEMENT_FILE + ".mtp", BIG_ANNOUNCEMENT_FILE, "EXTERN_DOWNLOAD_SUCC");
}

std::string section(const std::string& sections, const std::string& name)
{
	const std::string opening = "<" + name + ">";
	const std::size_t from = sections.find(opening);
	const std::size_t to = sections.find("</" + name + ">");
	if (from == std::string::npos || to == std::string::npos || to < from)
		return "";
	return sections.substr(from + opening.size(), to - from - opening.size());
}

// --- what the phone reports ---

void ShowPlayerTotalSizeOfDownload(const Value::List& arguments)
{
	downloadTotalBytes = firstOf(arguments).whole();
	if (g_currNetVersion <= update_level::silent)
		return ChooseToDownloadFile();
	ANNOUNCEMENT = GetFileDataString("announcement.txt").value_or(ANNOUNCEMENT);
	if (g_currNetVersion != update_level::forced)
		return;
	ChooseToDownloadFile();
	if (g_client.IsInGame())
		g_currNetVersion = update_level::silent; // nobody is pulled out of a level
	else
		StartForceUpdate(downloadTotalBytes);
}

void ShowSizeOfDownFile(const Value::List& arguments)
{
	constexpr std::int64_t whole = 100;
	const std::int64_t bytes = firstOf(arguments).whole();
	if (g_currNetVersion == update_level::forced)
		return ForceUpdateCurrSize(bytes);
	if (g_currNetVersion <= update_level::silent)
		return;
	const std::int64_t total = downloadTotalBytes = std::max<std::int64_t>(downloadTotalBytes, 1);
	showUpdateProgress(static_cast<int>(std::min((bytes * whole + total - 1) / total, whole)));
}

void ShowPlayerIfNeedToCloseGame(const Value::List&)
{
	if (g_currNetVersion == update_level::forced)
		ForceUpdateEnd();
	else if (g_currNetVersion > update_level::unnoticed)
		showUpdateFinished();
}

// An update that cannot be had keeps nobody from playing.
void OnUpdateUnavailable(const Value::List&)
{
	if (g_currNetVersion >= update_level::announced)
		return;
	lastUpdateCheckTime = 0; // the next answer may force it again, and must then find out again
	if (std::exchange(g_currNetVersion, update_level::none) == update_level::forced)
		callOffForceUpdate();
	showUpdateFailed();
}

void EXTERN_DOWNLOAD_SUCC(const Value::List&)
{
	if (const std::optional<std::string> words = GetFileDataString(BIG_ANNOUNCEMENT_FILE))
	{
		BIG_ANNOUNCEMENT = *words;
		RefreshUpLoadNewView();
	}
}
}

void SerServerVersionTable(int newest, const Value& record)
{
	if (!isSound(record))
		return logwarn("this is no record of a version check");
	const int level = static_cast<int>(record["versionWarn"].whole());
	SerServerVersion(newest, level, record["newVersion"].whole(), record["downloadURL"].text());
	VersionCheckCallback(record);
	ResetSwitchControlByServer(record["SwtichControl"].whole());
	if (record["warn"].whole() == notice_mode::urgent || level >= update_level::announced)
		VersionNotMatchStopNetwork = true;
	else
		ADAndActivityRegister(record["gamelistURL"].text(), record["activityURL"].text());
}

void SerServerVersion(int newest, int level, std::int64_t folder, const std::string& address)
{
	NEW_SERVER_VERSION = newest;
	chooseAddress(level, folder, address);
	g_currNetVersion = special_levels.contains(level) ? special_levels.at(level) : level;
	if (g_currNetVersion >= update_level::announced)
	{
		if (PatchIsGotoDownLoadAnnouncement())
			GotoDownLoadAnnouncement();
	}
	else if (g_currNetVersion > update_level::none)
		lookForFiles();
}

std::string bigAnnouncementText(const std::string& sections, int installed, int newest)
{
	const auto major = [](int version) { return std::stoi(getBigVersionString(version)); };
	std::string words = section(sections, "head");
	for (int version = major(newest); version > major(installed); --version)
		words += section(sections, std::to_string(version));
	return words + section(sections, "end");
}

void loadVersionCheck()
{
	g_currNetVersion = update_level::none;
	NEW_SERVER_VERSION = 0;
	VersionNotMatchStopNetwork = false;
	lastUpdateCheckTime = downloadTotalBytes = 0;
	updateFolderBase.reset();
	ANNOUNCEMENT = BIG_ANNOUNCEMENT = "";
	declareVar("SerServerVersionTable", [](const Value::List& arguments)
		{ SerServerVersionTable(static_cast<int>(firstOf(arguments).whole()), Value(arguments)[1]); });
	declareVar("ShowPlayerTotalSizeOfDownload", ShowPlayerTotalSizeOfDownload);
	declareVar("ShowSizeOfDownFile", ShowSizeOfDownFile);
	declareVar("ShowPlayerIfNeedToCloseGame", ShowPlayerIfNeedToCloseGame);
	declareVar("OnUpdateUnavailable", OnUpdateUnavailable);
	declareVar("EXTERN_DOWNLOAD_SUCC", EXTERN_DOWNLOAD_SUCC);
}
