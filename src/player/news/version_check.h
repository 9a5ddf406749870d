// The version check. `phone/` asks the server for the newest version, and the answer says how urgent an
// update is and where it lies. Accordingly the download runs silently, waits for the player's consent, or
// blocks the login. The screens are in account/.
#pragma once

#include "core/value.h"

#include <cstdint>
#include <string>

void loadVersionCheck();

void SerServerVersionTable(int newest, const Value& record); // one with a field of a wrong kind is dropped
void SerServerVersion(int newest, int level, std::int64_t folder, const std::string& address);

inline std::int64_t downloadTotalBytes = 0;
inline std::string ANNOUNCEMENT;     // what is new in the update
inline std::string BIG_ANNOUNCEMENT; // <head>, <end>, and a section <2>, <3> .. for each major version

// Its head, what the versions after `installed` up to `newest` have brought, and its end.
std::string bigAnnouncementText(const std::string& sections, int installed, int newest);
