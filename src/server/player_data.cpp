#include "server/player_data.h"

#include "rules/cards/card_tables.h"
#include "rules/define.h"
#include "rules/energy.h"
#include "server/neighbours.h"

#include <algorithm>

namespace
{
constexpr std::size_t most_devices = 20;           // of one account, whose operations are told apart
constexpr std::int64_t rewarded_version = 1000000; // a new one of this size brings a reward

template <class Record>
Value storedUnit(const Record& record)
{
	return storedRecord(record);
}

template <class Record>
Value storedUnit(const Records<Record>& records)
{
	return storedRecords(records);
}
}

PlayerData newPlayerData(std::int64_t account_id, std::int64_t version, std::int64_t now)
{
	PlayerData player;
	player.account.AccountId = account_id;
	player.profile.PlayerId = first_player_id + account_id;
	// Full since ever: the first levels that come may have been played days before there was a link.
	player.basic.Stamina = NEW_PLAYER_STAMINA;
	player.basic.StaminaUpTime = 0;
	player.basic.MaxMapStartTime = now;
	player.basic.PlayerFlag = PF_Rookie;
	player.basic.Version = version / rewarded_version;
	player.army.card = ++player.basic.ItemUUID;
	player.cards[player.army.card] = {player.army.card, first_card};
	player.levels[MIN_MAPID] = {.mapId = MIN_MAPID};
	for (std::int64_t level = MIN_ACTID; level <= MAX_ACTID; ++level)
		player.activities[level] = {.mapId = level, .week = weekOf(now)};
	return player;
}

bool PlayerData::hasDoneNothing() const
{
	const bool owns_nothing = basic.Gold == 0 && basic.Money == 0 && items.empty() && cooldowns.empty();
	return untouched || (basic.PacketId == 0 && owns_nothing && levels.size() <= 1 && friends.empty());
}

void PlayerData::countOperation(std::int64_t number)
{
	basic.PacketId = taken[device] = number;
	if (taken.size() > most_devices) // the one with the lowest number is long gone
		taken.erase(std::ranges::min_element(taken, {}, [](const auto& from) { return from.second; }));
}

std::int64_t PlayerData::takenFromDevice() const
{
	const auto present = taken.find(device);
	return present == taken.end() ? 0 : present->second;
}

bool PlayerData::isLeftToDevice(SystemId system) const
{
	return from_early_days &&
		(system == SYS_CARD || system == SYS_ARMY || system == SYS_MISSION || system == SYS_ACTIVITY);
}

Value PlayerData::stored() const
{
	Value::List latest;
	for (const auto& [number, verdict] : verdicts)
		latest.push_back(Value::List{number, verdict});
	Value::Record taken_from;
	for (const auto& [from, number] : taken)
		taken_from.emplace(from, number);
	Value::Record all = {{"untouched", untouched}, {"merge_asked", merge_asked}, {"device", device},
		{"taken", std::move(taken_from)}, {"from_early_days", from_early_days},
		{"owes_holdings", owes_holdings}, {"verdicts", latest}, {"last_week", storedRecords(last_week)},
		{"notes", notes}, {"shown", storedRecord(shown)}};
	forEachUnit([&](SystemId, const char* name, auto unit) { all.emplace(name, storedUnit(this->*unit)); });
	return all;
}

std::optional<PlayerData> PlayerData::read(const Value& stored)
{
	PlayerData player;
	player.untouched = stored["untouched"].boolean();
	player.merge_asked = stored["merge_asked"].boolean();
	player.device = stored["device"].text();
	player.from_early_days = stored["from_early_days"].boolean(true);
	player.owes_holdings = stored["owes_holdings"].boolean();
	for (const Value& verdict : stored["verdicts"].list())
		player.verdicts.emplace(verdict[0].whole(), verdict[1]);
	readUnit(stored["last_week"], player.last_week);
	readUnit(stored["shown"], player.shown);
	player.notes = stored["notes"].record();
	bool is_whole = true;
	forEachUnit(
		[&](SystemId system, const char* name, auto unit)
		{
			const bool missed_early_days = player.from_early_days &&
				(player.isLeftToDevice(system) || system == SYS_SOCIAL || system == SYS_MAIL);
			const bool came_later = stored[name].isNone() && (missed_early_days || system == SYS_ITEM);
			is_whole = is_whole && (came_later || readUnit(stored[name], player.*unit));
		});
	for (const auto& [from, number] : stored["taken"].record())
		player.taken.emplace(from, number.whole());
	if (stored["taken"].isNone()) // in early days nobody noted who else had played
		player.taken.emplace(player.device, player.basic.PacketId);
	return is_whole ? std::optional(player) : std::nullopt;
}
