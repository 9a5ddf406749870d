#include "phone/updater.h"

#include "core/files.h"
#include "core/log.h"
#include "core/outside.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "phone/web.h"
#include "rules/updates.h"

#include <algorithm>

namespace
{
constexpr double ask_again = 20; // s after a version check without an answer

constexpr std::size_t most_files = 64;
constexpr std::size_t longest_file = 1024 * 1024;
constexpr std::size_t most_promoted_pictures = 16;

// The game's own server sends everything in a moment. The progress is slowed down, so that it can be watched.
constexpr double progress_period = 0.1;
constexpr std::int64_t progress_steps = 30;

constexpr const char* announcement_file = "announcement.txt";
constexpr const char* package_file = "package";

struct UpdateFile
{
	std::string name;
	std::int64_t size = 0;
};

struct Updater
{
	int started_with = first_version;
	std::int64_t newest = 0;
	std::string address;
	std::vector<UpdateFile> files;
	std::int64_t total = 0;
	bool downloading = false;
	StepId next_check = 0;
};
Updater updater;

std::filesystem::path updateFolder()
{
	return phoneFolder() / "update";
}

std::filesystem::path numberFile()
{
	return phoneFolder() / "update_number";
}

int keptVersion()
{
	const std::int64_t kept = std::atoll(readFile(numberFile()).value_or("").c_str());
	return static_cast<int>(std::clamp(kept, first_version, last_version));
}

bool keepNewestVersion()
{
	return updater.newest <= keptVersion() || storeDownload(numberFile(), std::to_string(updater.newest));
}

void takeVersion(const Value& document)
{
	const std::int64_t newest = document["newest"].whole();
	if (newest < 1 || newest > last_version || !document["record"].isRecord())
	{
		cancelStep(updater.next_check);
		updater.next_check = after(ask_again, appLifetime(), checkVersion);
		return;
	}
	updater.newest = newest;
	Value record = document["record"];
	if (newest <= keptVersion())
		record.asRecord()["versionWarn"] = 0;
	answerGame("SerServerVersionTable", {newest, record});
}

// The pictures lie beside the list, and are there before the game hears of it.
void fetchPromotedPictures(const std::string& folder, const Value& document, std::size_t next)
{
	const Value::List& games = document["AdvertisementGameList"].list();
	for (; next < std::min(games.size(), most_promoted_pictures); ++next)
		if (const std::string name = games[next]["pic"].text(); !hasPicture(name))
			return NativeAddWeChatHeadDownload(folder + name, name,
				[=](const std::string&) { fetchPromotedPictures(folder, document, next + 1); });
	answerGame("AdvertisementGameListCallback", {Value(document)});
}

// All of the listing, or nothing.
std::vector<UpdateFile> filesIn(const Value& listing)
{
	std::vector<UpdateFile> files;
	for (const Value& entry : listing["files"].list())
	{
		const UpdateFile file{entry["name"].text(), entry["size"].whole()};
		const bool fits = file.size > 0 && file.size <= static_cast<std::int64_t>(longest_file);
		if (!isBareFileName(file.name) || !fits || files.size() == most_files)
			return {};
		files.push_back(file);
	}
	return files;
}

void giveUp()
{
	updater.downloading = false;
	updater.files.clear();
	answerGame("OnUpdateUnavailable", {});
}

void takeListing(const Value& listing)
{
	if (updater.downloading)
		return;
	updater.files = filesIn(listing);
	if (updater.files.empty())
		return giveUp();
	updater.total = 0;
	for (const UpdateFile& file : updater.files)
		updater.total += file.size;
	askWeb({updater.address + announcement_file},
		[](const WebAnswer& words)
		{
			if (words)
				storeDownload(updateFolder() / announcement_file, *words);
			answerGame("ShowPlayerTotalSizeOfDownload", {Value(updater.total)});
		});
}

void tellProgress(const std::string& entry_point, std::int64_t from, std::int64_t to, std::int64_t total,
	const std::function<void()>& then)
{
	if (from >= to)
		return then();
	const std::int64_t reached = std::min(from + total / progress_steps + 1, to);
	answerGame(entry_point, {Value(reached)});
	after(progress_period, appLifetime(), [=] { tellProgress(entry_point, reached, to, total, then); });
}

void download(std::size_t next, std::int64_t bytes_so_far)
{
	if (next == updater.files.size())
	{
		if (!keepNewestVersion())
			return giveUp();
		updater.downloading = false;
		return answerGame("ShowPlayerIfNeedToCloseGame", {});
	}
	const UpdateFile file = updater.files[next];
	askWeb({updater.address + file.name, longest_file},
		[=](const WebAnswer& bytes)
		{
			if (!bytes || std::ssize(*bytes) != file.size ||
				!storeDownload(updateFolder() / file.name, *bytes))
				return giveUp();
			const std::int64_t reached = bytes_so_far + file.size;
			tellProgress("ShowSizeOfDownFile", bytes_so_far, reached, updater.total,
				[=] { download(next + 1, reached); });
		});
}
}

void openUpdater()
{
	updater = {};
	updater.started_with = keptVersion();
}

int installedVersion()
{
	return updater.started_with;
}

void checkVersion()
{
	cancelStep(updater.next_check);
	askForRecord("/version", takeVersion);
}

void NativeRegistScriptURL(const std::string& games_address, const std::string& activities_address)
{
	const std::string folder = games_address.substr(0, games_address.rfind('/') + 1);
	if (!games_address.empty())
		askForRecord(
			games_address, [folder](const Value& document) { fetchPromotedPictures(folder, document, 0); });
	if (!activities_address.empty())
		askForRecord(activities_address,
			[](const Value& document) { answerGame("ActivityListCallback", {Value(document)}); });
}

void NativeRegistURL(const std::string& address)
{
	updater.address = address;
}

void Funciont_CheckUpdate()
{
	askForRecord(updater.address + "files", takeListing);
}

void ChooseToDownloadFile()
{
	if (updater.files.empty())
		after(0, appLifetime(), giveUp);
	else if (!std::exchange(updater.downloading, true))
		download(0, 0);
}

void DeleteDownLoadResource()
{
	if (phoneFolder().empty())
		return;
	std::error_code failed;
	std::filesystem::remove_all(updateFolder(), failed);
	std::filesystem::remove(numberFile(), failed);
}

void Native_DownLoadFile(const std::string& address, const std::string& name, const std::string& entry_point)
{
	if (!isBareFileName(name))
		return;
	askWeb({address},
		[name, entry_point](const WebAnswer& words)
		{
			if (words && storeDownload(updateFolder() / name, *words))
				answerGame(entry_point, {Value(name)});
		});
}

std::optional<std::string> GetFileDataString(const std::string& name)
{
	return isBareFileName(name) ? readFile(updateFolder() / name) : std::nullopt;
}

void cDownloadAndInstall(const std::string& address)
{
	constexpr std::int64_t whole = 100; // percent
	if (address == storePageAddress())
		return cCallURL(address);
	askWeb({address, longest_file},
		[](const WebAnswer& package)
		{
			if (!package || !storeDownload(updateFolder() / package_file, *package) || !keepNewestVersion())
				return answerGame("showDownloadFailTip", {});
			tellProgress("setDownLoadApkPercent", 0, whole, whole,
				[] { dlog("a phone would install the new app now"); });
		});
}
