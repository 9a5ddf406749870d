#include "player/storage/unit.h"

#include "core/log.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/ui/following.h"

#include <utility>

namespace
{
constexpr std::size_t most_arguments = 10; // whoever has more puts them into a list
}

NetAbstract::NetAbstract(PlayerAbstract& owner, std::string_view name, SystemId system)
	: player(owner), ObjString(name), ObjType(system)
{
	addOperation("JustUpdateData"); // changes records, and nothing else follows
	owner.addUnit(*this);
}

bool NetAbstract::addOperation(std::string_view operation)
{
	if (code_to_op.emplace(cGetMessageCode(operation), operation).second)
		return true;
	logwarn("registerNotify operation[", operation, "] Conflict and quit regist...", ObjString);
	return false;
}

std::string_view NetAbstract::operationOf(std::int64_t code) const
{
	const auto found = code_to_op.find(code);
	return found == code_to_op.end() ? std::string_view() : found->second;
}

std::optional<Value::List> NetAbstract::writeStream(std::string_view operation, Value::List arguments) const
{
	const std::int64_t code = cGetMessageCode(operation);
	if (operationOf(code) != operation)
	{
		logMissing("operation", operation, "of the unit", ObjString, "(registerNotify makes it known)");
		return std::nullopt;
	}
	if (arguments.size() > most_arguments)
	{
		logerror(ObjString, "writeStream error, operation:", operation, "arguments:", arguments.size());
		return std::nullopt;
	}
	Value::List frame = {static_cast<int>(ObjType), code, static_cast<int>(arguments.size())};
	frame.insert(frame.end(), arguments.begin(), arguments.end());
	return frame;
}

bool NetAbstract::send(std::string_view operation, Value::List arguments)
{
	std::optional<Value::List> frame = writeStream(operation, std::move(arguments));
	if (frame)
		player.sendWorldDirect(std::move(*frame));
	return frame.has_value();
}

bool NetAbstract::queue(std::string_view operation, Value::List arguments)
{
	std::optional<Value::List> frame = writeStream(operation, std::move(arguments));
	if (frame)
		player.sendWorld(std::move(*frame));
	return frame.has_value();
}

void NetAbstract::UpdateToFile()
{
	player.client.dirtyFlag.insert(ObjString);
	if (ObjType != SYS_CACHE_PACKET)
		dataHasChanged();
}

bool NetAbstract::onLoaded()
{
	const StoredValue row = LocalDB.GetBlobObj("SELECT data FROM " + tableOf(static_cast<int>(ObjType)) +
		" WHERE ID = " + std::to_string(player.client.getAccountId()) + ";");
	if (row.outcome == StoredValue::no_row)
		takeNothingStored();
	else if (row.outcome == StoredValue::failed || !takeStored(row.value))
	{
		logwarn("load data error", ObjString);
		return false;
	}
	setFilled();
	return true;
}

Saved NetAbstract::SaveTofile(std::int64_t account_id)
{
	const Saved saved = LocalDB.SaveBlobObj("INSERT OR REPLACE INTO " + tableOf(static_cast<int>(ObjType)) +
			" (ID, data) VALUES(" + std::to_string(account_id) + ", ?);",
		stored());
	if (saved != Saved::yes)
		logerror("save data error", ObjString);
	return saved;
}

template <class Record>
void NetUnit<Record>::readStream(Packet& packet)
{
	const std::int64_t code = packet.read().whole();
	const std::string_view operation = operationOf(code);
	if (operation.empty())
		return logerror(ObjString, "readStream unkown code", code);
	const std::int64_t error = packet.read().whole();
	const Value extra = packet.read();
	Reply<Record> reply{error, extra, std::nullopt};
	if (!applyChange(packet, reply.old))
		return;
	if (error == 0)
		UpdateToFile();
	else
		dlog("SERVER RESP ERROR >> [", error, "]", ObjString, operation);
	if (const auto handler = handlers_.find(operation); handler != handlers_.end())
		handler->second(reply);
}

template <class Record>
void NetUnit<Record>::registerNotify(std::string_view operation, Handler handler)
{
	if (addOperation(operation) && handler)
		handlers_.emplace(operation, std::move(handler));
}

template <class Record>
void NetUnit<Record>::registerNotify(std::string_view operation, const ResultSlot& screen)
{
	registerNotify(operation, [&screen](const Reply<Record>& reply) { screen(reply.error, reply.extra); });
}

template <class Record>
bool NetSingleUnit<Record>::applyChange(Packet& packet, std::optional<Record>& old)
{
	const Value part = packet.read();
	if (!part.isBool() || packet.atEnd())
	{
		logerror(this->ObjString, "an answer without its record");
		return false;
	}
	if (part.boolean())
	{
		old = unit;
		unpackHalfUnit(packet, unit);
		return true;
	}
	unit = unpackUnit<Record>(packet);
	old = unit; // a whole record tells nothing about what changed
	this->setFilled();
	return true;
}

template <class Record>
Value NetSingleUnit<Record>::stored() const
{
	return storedRecord(unit);
}

template <class Record>
bool NetSingleUnit<Record>::takeStored(const Value& value)
{
	std::optional<Record> record = readStoredRecord<Record>(value);
	if (record)
		unit = std::move(*record);
	return record.has_value();
}

template <class Record>
void NetSingleUnit<Record>::takeNothingStored()
{
	unit = Record();
}

template <class Record>
Record& NetMultiUnit<Record>::addUnit(Record record)
{
	const std::int64_t key = primaryKey(record);
	return units.insert_or_assign(key, std::move(record)).first->second;
}

template <class Record>
std::optional<Record> NetMultiUnit<Record>::delUnit(std::int64_t key)
{
	auto removed = units.extract(key);
	if (!removed)
		return std::nullopt;
	this->UpdateToFile();
	return std::move(removed.mapped());
}

template <class Record>
Value::List NetMultiUnit<Record>::keys() const
{
	Value::List all;
	for (const auto& [key, record] : units)
		all.push_back(key);
	return all;
}

template <class Record>
bool NetMultiUnit<Record>::applyChange(Packet& packet, std::optional<Record>& old)
{
	const std::int64_t kind = packet.read().whole(-1);
	if (kind == whole_list)
	{
		// Records that the list does not name stay.
		for (std::int64_t left = packet.read().whole(); left > 0 && !packet.atEnd(); --left)
			addUnit(unpackUnit<Record>(packet));
		this->setFilled();
		return true;
	}
	if (kind != whole_record && kind != some_fields && kind != removal)
		return true;
	const std::int64_t key = packet.read().whole();
	Record* record = getUnit(key);
	if (record)
		old = *record;
	if (kind == whole_record && !packet.atEnd())
		addUnit(unpackUnit<Record>(packet));
	else if (kind == removal)
		units.erase(key);
	else if (kind == some_fields && record)
		unpackHalfUnit(packet, *record);
	if (!record && kind == some_fields)
		logerror(this->ObjString, "a change for a record that is not here:", key);
	return record || kind != some_fields;
}

template <class Record>
Value NetMultiUnit<Record>::stored() const
{
	return storedRecords(units);
}

template <class Record>
bool NetMultiUnit<Record>::takeStored(const Value& value)
{
	std::optional<Records<Record>> records = readStoredRecords<Record>(value);
	if (!records)
		return false;
	for (auto& [key, record] : *records)
		units.insert_or_assign(key, std::move(record));
	return true;
}

template class NetUnit<AccountRecord>;
template class NetUnit<ArmyRecord>;
template class NetUnit<BasicRecord>;
template class NetUnit<ProfileRecord>;
template class NetUnit<ActivityRecord>;
template class NetUnit<CardRecord>;
template class NetUnit<CooldownRecord>;
template class NetUnit<EquipmentRecord>;
template class NetUnit<FriendRecord>;
template class NetUnit<ItemRecord>;
template class NetUnit<MailRecord>;
template class NetUnit<MissionRecord>;
template class NetUnit<ReachedLevelRecord>;
template class NetUnit<SocialProfileRecord>;
template class NetSingleUnit<AccountRecord>;
template class NetSingleUnit<ArmyRecord>;
template class NetSingleUnit<BasicRecord>;
template class NetSingleUnit<ProfileRecord>;
template class NetMultiUnit<ActivityRecord>;
template class NetMultiUnit<CardRecord>;
template class NetMultiUnit<CooldownRecord>;
template class NetMultiUnit<EquipmentRecord>;
template class NetMultiUnit<FriendRecord>;
template class NetMultiUnit<ItemRecord>;
template class NetMultiUnit<MailRecord>;
template class NetMultiUnit<MissionRecord>;
template class NetMultiUnit<ReachedLevelRecord>;
template class NetMultiUnit<SocialProfileRecord>;
