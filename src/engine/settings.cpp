#include "engine/settings.h"

#include "core/disk_work.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"

#include <algorithm>
#include <utility>

namespace
{
// A damaged file may hold any number. Within this limit, none makes a sum overflow.
constexpr std::int64_t largest_number = 999'999'999'999'999;

std::filesystem::path store;
Value::Record settings;
bool changed = false;
DiskJob writing;

const Value& setting(std::string_view key)
{
	static const Value never_written;
	const auto found = settings.find(key);
	return found == settings.end() ? never_written : found->second;
}

void change(std::string_view key, Value value)
{
	Value& kept = settings[std::string(key)];
	changed = changed || kept != value;
	kept = std::move(value);
}
}

void openSettings(const std::filesystem::path& file)
{
	std::exchange(writing, {}).wait();
	store = file;
	settings.clear();
	changed = false;
	const std::optional<std::string> text = readFile(file);
	if (!text)
		return;
	if (const std::optional<Value> found = parseJson(*text); found && found->isRecord())
	{
		settings = found->record();
		return;
	}
	// Kept for whoever wants to know what happened; the game begins with fresh settings.
	std::error_code failed;
	std::filesystem::rename(file, file.string() + ".damaged", failed);
	force_print("The settings could not be read and begin anew:", file.string());
}

bool settingBool(std::string_view key, bool otherwise)
{
	return setting(key).boolean(otherwise);
}

std::int64_t settingNumber(std::string_view key, std::int64_t otherwise)
{
	return std::clamp(setting(key).whole(otherwise), -largest_number, largest_number);
}

std::string settingText(std::string_view key, std::string_view otherwise)
{
	return setting(key).text(otherwise);
}

void setSetting(std::string_view key, bool value)
{
	change(key, value);
}

void setSetting(std::string_view key, std::int64_t value)
{
	change(key, value);
}

void setSetting(std::string_view key, int value)
{
	change(key, value);
}

void setSetting(std::string_view key, const std::string& value)
{
	change(key, value);
}

void setSetting(std::string_view key, const char* value)
{
	change(key, value);
}

void dropSetting(std::string_view key)
{
	if (const auto found = settings.find(key); found != settings.end())
	{
		settings.erase(found);
		changed = true;
	}
}

void saveSettings()
{
	if ((!changed && !writing.hasFailed()) || store.empty())
		return;
	changed = false;
	writing = DiskJob([file = store, text = writeJson(settings)] { return replaceFile(file, text); });
}
