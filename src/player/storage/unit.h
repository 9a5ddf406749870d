// The player's data comes in units: money and progress, items, levels, friends and so on. A unit knows how
// its records are stored and how the server's answers change them. Code that changes a record calls
// `UpdateToFile` afterwards; the next pass of the data loop stores it. The server learns of a change by an
// operation, sent at once (`sendServer`) or through the numbered queue, which also works without a link
// (`sendServerCache`). Requests that the player waits for go through link/requests.h.
#pragma once

#include "core/log.h"
#include "player/storage/local_db.h"
#include "rules/protocol/fields.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/records.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

class PlayerAbstract;

class NetAbstract
{
public:
	NetAbstract(PlayerAbstract& owner, std::string_view name, SystemId system);
	virtual ~NetAbstract() = default;
	NetAbstract(const NetAbstract&) = delete;
	NetAbstract& operator=(const NetAbstract&) = delete;

	PlayerAbstract& player;
	const std::string_view ObjString; // the unit's name in the player: "mBasicInfo"
	const SystemId ObjType;

	// False when the unit has no such operation or it has more than 10 arguments: nothing is sent then.
	template <class... Arguments>
	bool sendServer(std::string_view operation, const Arguments&... arguments)
	{
		return send(operation, Value::List{Value(arguments)...});
	}
	bool sendServerList(std::string_view operation, const Value::List& list) { return send(operation, list); }
	template <class... Arguments>
	bool sendServerCache(std::string_view operation, const Arguments&... arguments)
	{
		return queue(operation, Value::List{Value(arguments)...});
	}

	void UpdateToFile();

	// One answer of the server. The packet's cursor is at the operation's code.
	virtual void readStream(Packet& packet) = 0;

	// Reads the account's row; no row is fine. False when there is one that cannot be read.
	virtual bool onLoaded();
	virtual Saved SaveTofile(std::int64_t account_id);

	// Only what was loaded, made for a new player or sent whole by the server is ever stored: a unit that is
	// still empty never replaces a full row.
	bool isFilled() const { return filled_; }
	void setFilled() { filled_ = true; }

	std::string_view operationOf(std::int64_t code) const; // none when the unit has no such operation
	const std::map<std::int64_t, std::string>& operations() const { return code_to_op; }
	virtual Value::List keys() const { return {}; } // of its records, where it has many

protected:
	virtual Value stored() const = 0;
	virtual bool takeStored(const Value& value) = 0;
	virtual void takeNothingStored() {}

	virtual bool send(std::string_view operation, Value::List arguments);
	bool queue(std::string_view operation, Value::List arguments);

	bool addOperation(std::string_view operation);

private:
	std::optional<Value::List> writeStream(std::string_view operation, Value::List arguments) const;

	std::map<std::int64_t, std::string> code_to_op;
	bool filled_ = false;
};

// What a server's answer brings besides the changed records, which are already in place.
template <class Record>
struct Reply
{
	std::int64_t error;        // 0 when the server has carried the operation out
	const Value& extra;        // whatever this operation's answer carries; not checked yet
	std::optional<Record> old; // the record as it was; none when there was none
};

template <class Record>
class NetUnit : public NetAbstract
{
public:
	using NetAbstract::NetAbstract;
	using Handler = std::function<void(const Reply<Record>&)>;

	void readStream(Packet& packet) override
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

protected:
	// An operation is known by the first registration of its name.
	void registerNotify(std::string_view operation, Handler handler = nullptr)
	{
		if (addOperation(operation) && handler)
			handlers_.emplace(operation, std::move(handler));
	}

	// False when the answer concerns a record that is not here; no handler is called then.
	virtual bool applyChange(Packet& packet, std::optional<Record>& old) = 0;

private:
	std::map<std::string, Handler, std::less<>> handlers_;
};

// A unit with one record.
template <class Record>
class NetSingleUnit : public NetUnit<Record>
{
public:
	using NetUnit<Record>::NetUnit;

	Record unit;

protected:
	bool applyChange(Packet& packet, std::optional<Record>& old) override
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

	Value stored() const override { return storedRecord(unit); }
	bool takeStored(const Value& value) override
	{
		std::optional<Record> record = readStoredRecord<Record>(value);
		if (record)
			unit = std::move(*record);
		return record.has_value();
	}
	void takeNothingStored() override { unit = Record(); }
};

// A unit with many records, told apart by their first field.
template <class Record>
class NetMultiUnit : public NetUnit<Record>
{
public:
	using NetUnit<Record>::NetUnit;

	Records<Record> units;

	// None when there is no such record. Good until records are added or removed.
	Record* getUnit(std::int64_t key)
	{
		const auto found = units.find(key);
		return found == units.end() ? nullptr : &found->second;
	}

	Record& addUnit(Record record)
	{
		const std::int64_t key = primaryKey(record);
		return units.insert_or_assign(key, std::move(record)).first->second;
	}

	std::optional<Record> delUnit(std::int64_t key)
	{
		auto removed = units.extract(key);
		if (!removed)
			return std::nullopt;
		this->UpdateToFile();
		return std::move(removed.mapped());
	}

	Value::List keys() const override
	{
		Value::List all;
		for (const auto& [key, record] : units)
			all.push_back(key);
		return all;
	}

protected:
	enum Kind // of a change that the server sends
	{
		whole_list,
		whole_record,
		some_fields,
		removal
	};

	bool applyChange(Packet& packet, std::optional<Record>& old) override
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

	Value stored() const override { return storedRecords(units); }
	bool takeStored(const Value& value) override
	{
		std::optional<Records<Record>> records = readStoredRecords<Record>(value);
		if (!records)
			return false;
		for (auto& [key, record] : *records)
			units.insert_or_assign(key, std::move(record));
		return true;
	}
};

// Compiled once, in unit.cpp. Without these lines they take most of the compile time of every screen.
extern template class NetUnit<AccountRecord>;
extern template class NetUnit<ArmyRecord>;
extern template class NetUnit<BasicRecord>;
extern template class NetUnit<ProfileRecord>;
extern template class NetUnit<ActivityRecord>;
extern template class NetUnit<CardRecord>;
extern template class NetUnit<CooldownRecord>;
extern template class NetUnit<EquipmentRecord>;
extern template class NetUnit<FriendRecord>;
extern template class NetUnit<ItemRecord>;
extern template class NetUnit<MailRecord>;
extern template class NetUnit<MissionRecord>;
extern template class NetUnit<ReachedLevelRecord>;
extern template class NetUnit<SocialProfileRecord>;
extern template class NetSingleUnit<AccountRecord>;
extern template class NetSingleUnit<ArmyRecord>;
extern template class NetSingleUnit<BasicRecord>;
extern template class NetSingleUnit<ProfileRecord>;
extern template class NetMultiUnit<ActivityRecord>;
extern template class NetMultiUnit<CardRecord>;
extern template class NetMultiUnit<CooldownRecord>;
extern template class NetMultiUnit<EquipmentRecord>;
extern template class NetMultiUnit<FriendRecord>;
extern template class NetMultiUnit<ItemRecord>;
extern template class NetMultiUnit<MailRecord>;
extern template class NetMultiUnit<MissionRecord>;
extern template class NetMultiUnit<ReachedLevelRecord>;
extern template class NetMultiUnit<SocialProfileRecord>;
