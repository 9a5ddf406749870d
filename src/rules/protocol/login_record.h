// What the game tells the account service at a login.
#pragma once

#include "rules/protocol/fields.h"

struct LoginRecord
{
	std::int64_t type = -1;         // LOGIN_TYPE_...; a login without one is refused
	std::string device = {};        // as the phone names it
	std::int64_t device_check = -1; // see login_check.h
	std::int64_t time = 0;          // by the device's clock
	std::int64_t version = 0;       // of the game
	std::int64_t unused_number = 0; // services count on its place
	std::string kept_device = {};   // as the game has named the device, and keeps in its files
	std::int64_t kept_check = -1;   // of that id
	std::string social = {};        // the social identity; none for a guest
	std::int64_t takes_over = 0;    // 1: from the device on which the account is bound
	std::int64_t is_social = 0;     // 1 for a social account
	std::int64_t kind_of_phone = 0;
	std::string unused_text = {};

	static const Fields<LoginRecord>& fields();
};
