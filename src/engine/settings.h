// Persistent settings of this installation: switches, once-only flags, day keys. A value keeps the type with
// which it was written; the reader gives a default for a key that was never written. `saveSettings` replaces
// the file atomically: a crash leaves the old file or the new one.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

void openSettings(const std::filesystem::path& file);

bool settingBool(std::string_view key, bool otherwise = false);
std::int64_t settingNumber(std::string_view key, std::int64_t otherwise = 0);
std::string settingText(std::string_view key, std::string_view otherwise = "");

void setSetting(std::string_view key, bool value);
void setSetting(std::string_view key, std::int64_t value);
void setSetting(std::string_view key, int value);
void setSetting(std::string_view key, const std::string& value);
void setSetting(std::string_view key, const char* value);
void dropSetting(std::string_view key);

void saveSettings();
