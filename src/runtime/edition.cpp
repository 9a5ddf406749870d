#include "runtime/edition.h"

#include "board/game.h"
#include "core/log.h"
#include "phone/phone.h"
#include "runtime/text/texts.h"

#include <stdexcept>

int TARGET_PLATFORM_ID = PLATFORM_UNKNOWN;
int SERVER_VERSION = 0;
bool DebugMode = false;
std::string PatchCurrExeVersion = "1.1.1.1";
bool PatchNeedVersionTip = false;

namespace
{
constexpr std::string_view version_with_notice = "6.1.1.1"; // its players are told to fetch a newer program
constexpr int no_channel_name = 72;

struct ChannelNames
{
	int first, last; // channel ids
	int text;        // of the first one; the others follow in order
};
constexpr ChannelNames channel_names[] = {
	{1, 14, 45}, {16, 22, 59}, {26, 29, 66}, {31, 32, 70}, {33, 33, 1334}, {35, 35, 1334}};
}

bool isDebugBuild()
{
	return DebugMode;
}

std::string GET_CHANNEL_NAME()
{
	constexpr int id = GET_CHANNEL_PACKAGE();
	for (const auto& [first, last, number] : channel_names)
		if (id >= first && id <= last)
			return text(number + id - first);
	return text(no_channel_name);
}

std::string GetChannel()
{
	return packagedFile("ext_id");
}

int bookedPlatform()
{
	return GetChannel() == Channel_PlayStore ? PLATFORM_IOS : TARGET_PLATFORM_ID;
}

std::string GetPkgName()
{
	return GetPackageName();
}

void GetClientVersionAndDebugFlag()
{
	TARGET_PLATFORM_ID = TARGET_PLATFORM();
	const ClientVersion version = NativeGetClientVersion();
	SERVER_VERSION = version.resources;
	DebugMode = version.debug;
	setDebugLines(DebugMode);
	force_print("client version", SERVER_VERSION, "debug", DebugMode);
}

void readVersionFile()
{
	const std::string file = packagedFile("Version");
	const std::size_t open = file.find('[');
	const std::size_t close = file.find(']');
	if (open == std::string::npos || close == std::string::npos || close < open)
		throw std::runtime_error("the version file names no version");
	PatchCurrExeVersion = file.substr(open + 1, close - open - 1);
	PatchNeedVersionTip = PatchCurrExeVersion == version_with_notice;
}

bool PatchIsGotoDownLoadAnnouncement()
{
	return !PatchNeedVersionTip;
}
