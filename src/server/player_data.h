// A player as the game server keeps it: the same records as the game's own, and how far the server has come
// with the numbered operations (`basic.PacketId`). The queue and the profile cache are the device's alone.
#pragma once

#include "rules/protocol/records.h"

#include <optional>

constexpr std::int64_t first_player_id = 100000; // of the account with the number 0

struct PlayerData
{
	AccountRecord account;
	ProfileRecord profile;
	BasicRecord basic;
	Records<CardRecord> cards;
	ArmyRecord army;
	Records<MissionRecord> missions;
	Records<ReachedLevelRecord> levels;
	Records<ItemRecord> items;
	Records<FriendRecord> friends;
	Records<MailRecord> mails;
	Records<CooldownRecord> cooldowns;
	Records<ActivityRecord> activities;
	Records<EquipmentRecord> equipment;

	Records<ActivityRecord> last_week; // the activities as they stood when their week was closed
	SocialProfileRecord shown;         // on the social network, as the last login from there has told
	Value::Record notes;               // what only the server knows of this player, by subject

	bool untouched = true;    // nothing was done with this account yet, and its data was never sent
	bool merge_asked = false; // whether a device's guest progress joins this social account is settled
	std::string device;       // the one that a social account is bound to
	// The last numbered operation that came from each device. They count by themselves: when one plays on
	// while another's link is silent, both give out the same numbers.
	std::map<std::string, std::int64_t> taken;

	bool from_early_days = false;           // stored before the server kept all units: see `isLeftToDevice`
	bool owes_holdings = false;             // since an operation was refused: see rules/protocol/answers.h
	std::map<std::int64_t, Value> verdicts; // on the latest numbered operations, by number

	bool hasDoneNothing() const;              // but logged in: nobody would miss this account
	void countOperation(std::int64_t number); // it has come from the present device
	std::int64_t takenFromDevice() const;

	// Whether the device's copy of this unit counts, and not the server's.
	bool isLeftToDevice(SystemId system) const;

	Value stored() const;
	static std::optional<PlayerData> read(const Value& stored);
};

PlayerData newPlayerData(std::int64_t account_id, std::int64_t version, std::int64_t now);

// Reads a unit from the form in which server and device store it. False, and an empty unit,
// for a malformed value.
template <class Record>
bool readUnit(const Value& stored, Record& record)
{
	const std::optional<Record> read = readStoredRecord<Record>(stored);
	record = read.value_or(Record());
	return read.has_value();
}

template <class Record>
bool readUnit(const Value& stored, Records<Record>& records)
{
	const std::optional<Records<Record>> read = readStoredRecords<Record>(stored);
	records = read.value_or(Records<Record>());
	return read.has_value();
}

// Calls `visit(system, name in the store, member of PlayerData)` for each unit.
template <class Visit>
void forEachUnit(Visit visit)
{
	visit(SYS_ACC, "account", &PlayerData::account);
	visit(SYS_PLAYER, "profile", &PlayerData::profile);
	visit(SYS_BASIC, "basic", &PlayerData::basic);
	visit(SYS_CARD, "cards", &PlayerData::cards);
	visit(SYS_ARMY, "army", &PlayerData::army);
	visit(SYS_MISSION, "missions", &PlayerData::missions);
	visit(SYS_MAP, "levels", &PlayerData::levels);
	visit(SYS_PACKAGE, "items", &PlayerData::items);
	visit(SYS_SOCIAL, "friends", &PlayerData::friends);
	visit(SYS_MAIL, "mails", &PlayerData::mails);
	visit(SYS_COOLDOWN, "cooldowns", &PlayerData::cooldowns);
	visit(SYS_ACTIVITY, "activities", &PlayerData::activities);
	visit(SYS_ITEM, "equipment", &PlayerData::equipment);
}
