#include "server/player_data.h"

#include "core/log.h"
#include "rules/define.h"
#include "rules/energy.h"
#include "rules/message_code.h"

namespace
{
constexpr std::int64_t first_player_id = 100000; // of the account with the number 0

constexpr std::int64_t rewarded_version = 1000000; // a new one of this size brings a reward

constexpr bool some_fields = true; // of a unit with one record
constexpr int whole_list = 0;      // kinds of change, where there are many records
constexpr int whole_record = 1;
constexpr int removal = 3;

Packet answerFor(SystemId system, std::string_view operation)
{
	return Packet({static_cast<int>(system), cGetMessageCode(operation), 0, Value::List()});
}

Packet atItsEnd(Packet packet)
{
	while (!packet.atEnd())
		packet.read();
	return packet;
}

template <class Record>
Value wholeRecord(SystemId system, const Record& record)
{
	Packet answer = atItsEnd(answerFor(system, "init"));
	answer.write(!some_fields);
	packUnit(answer, record);
	return answer.dataTab;
}

template <class Record>
Value wholeRecords(SystemId system, const Records<Record>& records)
{
	Packet answer = atItsEnd(answerFor(system, "init"));
	answer.write(whole_list);
	answer.write(static_cast<std::int64_t>(records.size()));
	for (const auto& [key, record] : records)
		packUnit(answer, record);
	return answer.dataTab;
}

template <class Record>
void addChanges(Value::List& answers, SystemId system, const Record& before, const Record& now)
{
	Packet answer = atItsEnd(answerFor(system, "JustUpdateData"));
	answer.write(some_fields);
	const std::size_t count_place = answer.getCurPos();
	packHalfUnit(answer, before, now);
	if (answer.dataTab[count_place - 1].whole() > 0)
		answers.push_back(answer.dataTab);
}

template <class Record>
void addChanges(
	Value::List& answers, SystemId system, const Records<Record>& before, const Records<Record>& now)
{
	const auto add = [&](int kind, std::int64_t key, const Record* record)
	{
		Packet answer = atItsEnd(answerFor(system, "JustUpdateData"));
		answer.write(kind);
		answer.write(key);
		if (record)
			packUnit(answer, *record);
		answers.push_back(answer.dataTab);
	};
	for (const auto& [key, record] : now)
		if (const auto old = before.find(key);
			old == before.end() || storedRecord(old->second) != storedRecord(record))
			add(whole_record, key, &record);
	for (const auto& [key, record] : before)
		if (!now.contains(key))
			add(removal, key, nullptr);
}
}

PlayerData newPlayerData(std::int64_t account_id, std::int64_t version, std::int64_t now)
{
	PlayerData player;
	player.account.AccountId = account_id;
	player.profile.PlayerId = first_player_id + account_id;
	player.basic.Stamina = NEW_PLAYER_STAMINA;
	player.basic.StaminaUpTime = now;
	player.basic.MaxMapStartTime = now;
	player.basic.PlayerFlag = PF_Rookie;
	player.basic.Version = version / rewarded_version;
	player.levels[MIN_MAPID] = {.mapId = MIN_MAPID};
	return player;
}

Value PlayerData::stored() const
{
	return Value::Record{{"account", storedRecord(account)}, {"profile", storedRecord(profile)},
		{"basic", storedRecord(basic)}, {"levels", storedRecords(levels)}, {"items", storedRecords(items)},
		{"cooldowns", storedRecords(cooldowns)}, {"untouched", untouched}, {"knows_all", knows_all},
		{"merge_asked", merge_asked}, {"device", device}};
}

std::optional<PlayerData> PlayerData::read(const Value& stored)
{
	const auto account = readStoredRecord<AccountRecord>(stored["account"]);
	const auto profile = readStoredRecord<ProfileRecord>(stored["profile"]);
	const auto basic = readStoredRecord<BasicRecord>(stored["basic"]);
	const auto levels = readStoredRecords<ReachedLevelRecord>(stored["levels"]);
	const auto items = readStoredRecords<ItemRecord>(stored["items"]);
	const auto cooldowns = readStoredRecords<CooldownRecord>(stored["cooldowns"]);
	if (!account || !profile || !basic || !levels || !items || !cooldowns)
		return {};
	return PlayerData{*account, *profile, *basic, *levels, *items, *cooldowns, stored["untouched"].truth(),
		stored["knows_all"].truth(), stored["merge_asked"].truth(), stored["device"].text()};
}

Value::List wholeData(const PlayerData& player)
{
	return {wholeRecord(SYS_ACC, player.account), wholeRecord(SYS_PLAYER, player.profile),
		wholeRecord(SYS_BASIC, player.basic), wholeRecords(SYS_MAP, player.levels),
		wholeRecords(SYS_PACKAGE, player.items), wholeRecords(SYS_COOLDOWN, player.cooldowns)};
}

Value::List changedData(const PlayerData& before, const PlayerData& now)
{
	Value::List answers;
	addChanges(answers, SYS_ACC, before.account, now.account);
	addChanges(answers, SYS_PLAYER, before.profile, now.profile);
	addChanges(answers, SYS_BASIC, before.basic, now.basic);
	addChanges(answers, SYS_MAP, before.levels, now.levels);
	addChanges(answers, SYS_PACKAGE, before.items, now.items);
	addChanges(answers, SYS_COOLDOWN, before.cooldowns, now.cooldowns);
	return answers;
}
