#include "server/answers.h"

#include "rules/protocol/answers.h"
#include "rules/protocol/message_code.h"

#include <algorithm>

namespace
{
constexpr std::string_view update = "JustUpdateData";

constexpr bool some_fields = true; // of a unit with one record
constexpr int whole_list = 0;      // kinds of change, where there are many records
constexpr int whole_record = 1;
constexpr int removal = 3;

constexpr std::size_t place_of_operation = 1; // in a part
constexpr std::size_t place_of_kind = 4;
constexpr std::size_t place_of_key = 5;

constexpr std::size_t most_removals = 500; // in one answer; the device is asked again for the rest

Packet partFor(SystemId system, std::string_view operation)
{
	Packet part;
	for (const Value& value :
		Value::List{static_cast<int>(system), cGetMessageCode(operation), 0, Value::List()})
		part.write(value);
	return part;
}

Value removalOf(SystemId system, std::int64_t key)
{
	Packet part = partFor(system, update);
	part.write(removal);
	part.write(key);
	return part.dataTab;
}

// --- a unit with one record

template <class Record>
Value wholeUnit(SystemId system, std::string_view operation, const Record& record)
{
	Packet part = partFor(system, operation);
	part.write(!some_fields);
	packUnit(part, record);
	return part.dataTab;
}

// The count of operations never travels as a change: the game's own is ahead by all that waits there.
template <class Record, class Test>
void addFields(Value::List& parts, SystemId system, const Record& record, Test is_told)
{
	Value::List fields;
	int code = 0;
	for (const RecordField<Record>& field : Record::fields())
		if (++code; field.name != "PacketId" && is_told(field))
			fields.insert(fields.end(), {code, field.of(record)});
	if (fields.empty())
		return;
	Value::List part = partFor(system, update).dataTab;
	part.insert(part.end(), {some_fields, static_cast<int>(fields.size() / 2)});
	part.insert(part.end(), fields.begin(), fields.end());
	parts.push_back(std::move(part));
}

template <class Record>
void addChanges(Value::List& parts, SystemId system, const Record& before, const Record& now)
{
	addFields(parts, system, now, [&](const auto& field) { return field.of(before) != field.of(now); });
}

// Until the device has told when the player first started the game, only the device knows.
template <class Record>
void addPresent(Value::List& parts, SystemId system, const Record& record, bool has_registered)
{
	addFields(parts, system, record, [has_registered](const auto& field)
		{ return has_registered || (field.name != "RegistTime" && field.name != "PlayerFlag"); });
}

template <class Record>
bool lacks(const Record&, std::int64_t)
{
	return false;
}

// --- a unit with many

template <class Record>
Value wholeUnit(SystemId system, std::string_view operation, const Records<Record>& records)
{
	Packet part = partFor(system, operation);
	part.write(whole_list);
	part.write(static_cast<std::int64_t>(records.size()));
	for (const auto& [key, record] : records)
		packUnit(part, record);
	return part.dataTab;
}

template <class Record>
void addChanges(
	Value::List& parts, SystemId system, const Records<Record>& before, const Records<Record>& now)
{
	const auto same = [](const Record& one, const Record& other)
	{
		return std::ranges::all_of(
			Record::fields(), [&](const auto& field) { return field.of(one) == field.of(other); });
	};
	for (const auto& [key, record] : now)
		if (const auto old = before.find(key); old == before.end() || !same(old->second, record))
		{
			Packet part = partFor(system, update);
			part.write(whole_record);
			part.write(key);
			packUnit(part, record);
			parts.push_back(part.dataTab);
		}
	for (const auto& [key, record] : before)
		if (!now.contains(key))
			parts.push_back(removalOf(system, key));
}

template <class Record>
void addPresent(Value::List& parts, SystemId system, const Records<Record>& records, bool)
{
	if (!records.empty())
		parts.push_back(wholeUnit(system, update, records));
}

template <class Record>
bool lacks(const Records<Record>& records, std::int64_t key)
{
	return !records.contains(key);
}

std::string_view announcementOf(const Value& part, const PlayerData& before)
{
	const auto system = static_cast<SystemId>(part[0].whole());
	const bool goes = part[place_of_kind] == Value(removal);
	if (system == SYS_MAIL)
		return goes ? "delOneMail2" : "newMail";
	if (system == SYS_SOCIAL && goes)
		return "delFriend";
	return system == SYS_SOCIAL && lacks(before.friends, part[place_of_key].whole()) ? "acceptFriend"
																					 : update;
}

Value::List announced(Value::List parts, const PlayerData& before)
{
	for (Value& part : parts)
		part.asList()[place_of_operation] = cGetMessageCode(announcementOf(part, before));
	return parts;
}

// Where the device's copy of a unit counts (`isLeftToDevice`), the server sends only the changes that it has
// made to that unit itself, so that the device keeps the rest.
template <class Tell>
Value::List everyUnit(const PlayerData& player, Tell tell)
{
	Value::List parts;
	forEachUnit(
		[&](SystemId system, const char*, auto unit)
		{
			if (player.isLeftToDevice(system))
				addChanges(parts, system, PlayerData().*unit, player.*unit);
			else
				tell(parts, system, player.*unit);
		});
	return parts;
}
}

Value::List wholeData(const PlayerData& player)
{
	return everyUnit(player, [](Value::List& parts, SystemId system, const auto& unit)
		{ parts.push_back(wholeUnit(system, "init", unit)); });
}

Value::List presentData(const PlayerData& player)
{
	return everyUnit(player,
		[&player](Value::List& parts, SystemId system, const auto& unit)
		{
			if (system != SYS_SOCIAL && system != SYS_MAIL)
				addPresent(parts, system, unit, (player.basic.PlayerFlag & PF_ClientInfo) != 0);
		});
}

Value::List friendsAndMail(const PlayerData& player)
{
	Value::List parts;
	parts.push_back(wholeUnit(SYS_SOCIAL, "init", player.friends));
	if (!player.mails.empty())
		parts.push_back(wholeUnit(SYS_MAIL, "newMail", player.mails));
	return parts;
}

Value::List changedData(const PlayerData& before, const PlayerData& now)
{
	Value::List parts;
	forEachUnit(
		[&](SystemId system, const char*, auto unit) { addChanges(parts, system, before.*unit, now.*unit); });
	return parts;
}

Value::List newsOf(const PlayerData& before, const PlayerData& now)
{
	return announced(changedData(before, now), before);
}

bool hasLostRecords(const PlayerData& before, const PlayerData& now)
{
	return std::ranges::any_of(
		changedData(before, now), [](const Value& part) { return part[place_of_kind] == Value(removal); });
}

Value::List unheldData(const PlayerData& player, const Value& holdings)
{
	Value::List parts;
	for (const Value& held : holdings.list())
		forEachUnit(
			[&](SystemId system, const char*, auto unit)
			{
				if (static_cast<int>(system) != held[0].whole() || player.isLeftToDevice(system))
					return;
				for (const Value& key : held[1].list())
					if (parts.size() < most_removals && lacks(player.*unit, key.whole()))
						parts.push_back(removalOf(system, key.whole()));
			});
	return announced(std::move(parts), player);
}

Value::List answerTo(const Operation& operation, const OperationResult& result, const PlayerData& before,
	const PlayerData& now)
{
	Value::List parts = changedData(before, now);
	if (result.removed)
		std::erase(parts, removalOf(static_cast<SystemId>(operation.system), *result.removed));
	parts.insert(parts.end(), result.more.begin(), result.more.end());
	parts.push_back(verdictOn(operation, result));
	return parts;
}

Value verdictOn(const Operation& operation, const OperationResult& result)
{
	const int code = result.error != 0 ? result.error : result.success;
	if (result.removed)
		return Value::List{operation.system, operation.code, code, result.extra, removal, *result.removed};
	return Value::List{operation.system, operation.code, code, result.extra, some_fields, 0};
}

Value markOf(std::int64_t number)
{
	return Value::List{
		static_cast<int>(SYS_CACHE_PACKET), cGetMessageCode(answer_to), 0, Value::List{number}};
}

Value questionForHoldings()
{
	return verdictOn({static_cast<int>(SYS_BASIC), cGetMessageCode(ask_holdings), {}}, {});
}
