// The player's data comes in units: money and progress, items, levels, friends and so on. A unit knows how
// its records are stored and how the server's answers change them. Code that changes a record calls
// `UpdateToFile` afterwards, and `booksHaveChanged` (player.h) after a rule; the next pass of the data loop
// stores it. The server learns of a change by an operation, sent at once (`sendServer`) or through the numbered
// queue, which also works without a link (`sendServerCache`). Requests that the player waits for go through
// link/requests.h.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/local_db.h"
#include "rules/protocol/fields.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/records.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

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

// What these templates need for a kind of record is compiled once, at the end of unit.cpp. Here it would take most of
// the compile time of every screen.
template <class Record>
class NetUnit : public NetAbstract
{
public:
	using NetAbstract::NetAbstract;
	using Handler = std::function<void(const Reply<Record>&)>;

	void readStream(Packet& packet) override;

protected:
	// An operation is known by the first registration of its name.
	void registerNotify(std::string_view operation, Handler handler = nullptr);
	void registerNotify(std::string_view operation, const ResultSlot& screen); // which waits for the answer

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
	bool applyChange(Packet& packet, std::optional<Record>& old) override;
	Value stored() const override;
	bool takeStored(const Value& value) override;
	void takeNothingStored() override;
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

	Record& addUnit(Record record);
	std::optional<Record> delUnit(std::int64_t key);

	Value::List keys() const override;

protected:
	enum Kind // of a change that the server sends
	{
		whole_list,
		whole_record,
		some_fields,
		removal
	};

	bool applyChange(Packet& packet, std::optional<Record>& old) override;
	Value stored() const override;
	bool takeStored(const Value& value) override;
};
