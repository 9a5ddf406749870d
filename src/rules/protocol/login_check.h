// A login names its device and proves that the game sent it, with a number computed from the device's id and
// a shared secret that only the game and its account service know. The secret is a setting.
#pragma once

#include <cstdint>
#include <string_view>

constexpr const char* secret_word_setting = "loginCheckWord";

std::int64_t loginCheckValue(std::string_view device_id, std::string_view secret_word);
