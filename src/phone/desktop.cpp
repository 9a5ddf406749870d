// The desktop plays the phone: it keeps what a phone would keep.
#include "phone/phone.h"

#include "core/assets.h"
#include "core/files.h"
#include "phone/data_folder.h"
#include "phone/notifications.h"
#include "phone/storage.h"
#include "phone/updater.h"
#include "rules/updates.h"

#include <algorithm>
#include <cctype>
#include <random>

namespace
{
constexpr const char* package_name = "th.lotusriver.game";
constexpr const char* device_id_file = "device_id";
constexpr std::size_t id_length = 36;

PhoneSetup phone;
std::string device_id;
bool leaving = false;

bool isId(const std::string& text)
{
	const auto fits = [](unsigned char letter) { return std::isxdigit(letter) || letter == '-'; };
	return text.size() == id_length && std::ranges::all_of(text, fits);
}

// Servers know a guest by this id. The game keeps a copy of the first one that it saw, which takes the place
// of a missing or damaged file.
std::string keptDeviceId()
{
	const std::filesystem::path file = phone.folder / device_id_file;
	if (const std::string kept = readFile(file).value_or(""); isId(kept))
		return kept;
	const std::string copy = Pack_ReadData(UUID2FILE).value_or(Value()).text();
	const std::string id = isId(copy) ? copy : newId();
	replaceFile(file, id);
	return id;
}
}

// Drawn from the machine, not from the game's own chance: two installations never share an id.
std::string newId()
{
	std::random_device source;
	std::string id = "xxxxxxxx-xxxx-4xxx-xxxx-xxxxxxxxxxxx";
	for (char& letter : id)
		if (letter == 'x')
			letter = "0123456789abcdef"[source() % 16];
	return id;
}

std::string keptId(const std::string& name)
{
	const std::filesystem::path file = phone.folder / name;
	if (const auto kept = readFile(file); kept && kept->size() == id_length)
		return *kept;
	const std::string id = newId();
	replaceFile(file, id);
	return id;
}

void answerGame(std::string_view entry_point, const Value::List& arguments)
{
	if (phone.answer)
		phone.answer(entry_point, arguments);
}

void openPhone(PhoneSetup setup)
{
	phone = std::move(setup);
	leaving = false;
	makeDataFolder(phone.folder);
	device_id = keptDeviceId();
	forgetNotifications();
	openUpdater();
}

int TARGET_PLATFORM()
{
	return phone.platform;
}

std::string GetDeviceID()
{
	return device_id;
}

std::string GetDeviceInfo()
{
	return "Linux desktop";
}

bool GetDeviceAirPlaneSetting()
{
	return false;
}

int GetSimState()
{
	return 0;
}

std::string GetPackageName()
{
	return package_name;
}

std::string cGetAndroidVersion()
{
	return cGetAppVersion();
}

std::string cGetAppVersion()
{
	std::string version;
	for (const char digit : std::to_string(appVersionOf(installedVersion())))
		version += version.empty() ? std::string{digit} : std::string{'.', digit};
	return version;
}

ClientVersion NativeGetClientVersion()
{
	return {installedVersion(), phone.debug};
}

const std::filesystem::path& phoneFolder()
{
	return phone.folder;
}

std::string packagedFile(std::string_view name)
{
	if (name == "ext_id" && phone.channel)
		return *phone.channel;
	return readFile(assetFile(name)).value_or("");
}

void ExitApp()
{
	leaving = true;
}

void cDoExit()
{
	leaving = true;
}

bool appIsLeaving()
{
	return leaving;
}
