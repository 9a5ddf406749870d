// A player who logs in with a social account can take over the progress of the device's guest. The game and
// its server both compute the result here.
#pragma once

#include "rules/protocol/records.h"

// The highest of these that lies on the map; the map's first level when there is none.
std::int64_t highestLevel(const Records<ReachedLevelRecord>& levels);
std::int64_t starsOnMap(const Records<ReachedLevelRecord>& levels);

// False when the account is as far already: then nothing changes.
bool takeOverLevels(BasicRecord& basic, Records<ReachedLevelRecord>& levels,
	const Records<ReachedLevelRecord>& guest, std::int64_t guest_highest);
