// The identity with which a player logs in, and how servers number their accounts.
#pragma once

#include "rules/define.h"

#include <cstdint>
#include <string>

constexpr bool isSocial(std::int64_t login_type)
{
	return login_type == LOGIN_TYPE_WECHAT || login_type == LOGIN_TYPE_FACEBOOK;
}

struct Identity
{
	int login_type = LOGIN_TYPE_GUEST;
	std::string social_id = {}; // none for a guest, who is known by the device

	bool isGuest() const { return login_type == LOGIN_TYPE_GUEST; }
	bool operator==(const Identity&) const = default;
};

// Early servers all began at the usual number. Later ones draw their first account number from this range, so
// that a number identifies its server even when the server's address has changed. A player's id has eight
// digits then.
constexpr std::int64_t usual_first_account = 20'001;
constexpr std::int64_t first_drawn_account = 10'000'000;
constexpr std::int64_t last_drawn_account = 99'000'000;
