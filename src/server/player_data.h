// A player as the game server keeps it: the same records as the game's own, and how far the server has come
// with the numbered operations (`basic.PacketId`).
#pragma once

#include "rules/records.h"

#include <optional>

struct PlayerData
{
	AccountRecord account;
	ProfileRecord profile;
	BasicRecord basic;
	Records<ReachedLevelRecord> levels;
	Records<ItemRecord> items;
	Records<CooldownRecord> cooldowns;

	bool untouched = true;    // nothing was done with this account yet, and nobody was sent its data
	bool knows_all = true;    // false once an operation came that this server does not know
	bool merge_asked = false; // whether a device's guest progress joins this social account is settled
	std::string device;       // the one that a social account is bound to

	Value stored() const;
	static std::optional<PlayerData> read(const Value& stored);
};

PlayerData newPlayerData(std::int64_t account_id, std::int64_t version, std::int64_t now);

// All of it, as answers that replace what a game holds.
Value::List wholeData(const PlayerData& player);
// What changed between the two, as answers that change it there as well.
Value::List changedData(const PlayerData& before, const PlayerData& now);
