// How the game tells its servers on which device it runs, and which social identity is bound to it. Two small
// files keep the first device id that this installation saw and the bound id, 36 characters each.
#pragma once

#include <optional>
#include <string>

std::string GetDeviceID2WithFile(); // the bound id when there is one, else the device's
std::string GetDeviceID3WithFile(); // the device's

// The id under which the analytics know the player.
std::string GetAnalyticsAccountDeviceID();

// When the device no longer has the id that it had at first. Noted once in a run.
struct DeviceIdChange
{
	bool changed = false;
	std::string old_id; // empty when the file could not be read
	std::string new_id;
};
const DeviceIdChange& GetUUIDErrorInfo();

// Returns the id that was bound before. A malformed id is refused.
std::optional<std::string> SetBindUUIDWithFile(const std::string& id);
std::optional<std::string> GetBindUUIDWithFile();
void forgetBoundId(); // when the player logs out of the social identity

void forgetDeviceIdChange(); // a new run
