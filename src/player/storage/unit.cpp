#include "player/storage/unit.h"

#include "player/client.h"
#include "player/player.h"
#include "runtime/ui/following.h"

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
