// Every record of the player's data lists its fields once, in order. That list drives how a record is sent
// (whole or as changes) and how it is stored. A field that an older record lacks gets the default in the
// record's own declaration.
#pragma once

#include "core/log.h"
#include "rules/protocol/packet.h"

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// Numbers from servers and files are untrusted. Each is clamped as it is read, so that no sum or product that
// the game makes of it overflows.
struct Bounds
{
	std::int64_t least;
	std::int64_t most;
};
constexpr Bounds any_number = {-999'999'999'999'999, 999'999'999'999'999}; // ids, times, masks
constexpr Bounds an_amount = {0, 999'999'999};                             // what is owned, and shown
constexpr Bounds a_balance = {-an_amount.most, an_amount.most};

template <class Record>
struct RecordField
{
	std::string_view name;
	std::variant<std::int64_t Record::*, std::string Record::*> place;
	Bounds bounds = any_number;

	Value of(const Record& record) const
	{
		return std::visit([&](auto member) { return Value(record.*member); }, place);
	}

	// A value of the wrong kind is dropped, and the field keeps what it holds.
	void set(Record& record, const Value& value) const
	{
		if (const auto* number = std::get_if<std::int64_t Record::*>(&place); number && value.isNumber())
			record.*(*number) = std::clamp(value.whole(record.*(*number)), bounds.least, bounds.most);
		else if (!setText(record, value) && !value.isNone())
			logwarn("a value of the wrong kind is dropped, key:", name);
	}

	// False when the field or the value is no text. A record that is too small for a text gets no code that
	// writes one: an optimising compiler would warn of the write.
	bool setText([[maybe_unused]] Record& record, [[maybe_unused]] const Value& value) const
	{
		if constexpr (sizeof(Record) >= sizeof(std::string))
		{
			const auto* text = std::get_if<std::string Record::*>(&place);
			const bool means_no_text = value.isNumber() && value.number() == 0; // as older servers write it
			if (text && (value.isText() || means_no_text))
			{
				record.*(*text) = value.text();
				return true;
			}
		}
		return false;
	}
};

template <class Record>
using Fields = std::vector<RecordField<Record>>;

template <class Record>
using Records = std::map<std::int64_t, Record>;

// Where there are many records of a kind, the first field tells them apart.
template <class Record>
std::int64_t primaryKey(const Record& record)
{
	return Record::fields().front().of(record).whole();
}

// A whole record on the wire: one value for each field, in order.
template <class Record>
void packUnit(Packet& packet, const Record& record)
{
	for (const RecordField<Record>& field : Record::fields())
		packet.write(field.of(record));
}

template <class Record>
Record unpackUnit(Packet& packet)
{
	Record record;
	for (const RecordField<Record>& field : Record::fields())
		field.set(record, packet.read());
	return record;
}

// Some fields of a record: their count, then each field's place in the list (from 1) and its new value.
template <class Record>
void unpackHalfUnit(Packet& packet, Record& record)
{
	const Fields<Record>& fields = Record::fields();
	for (std::int64_t left = packet.read().whole(); left > 0 && !packet.atEnd(); --left)
	{
		const std::int64_t code = packet.read().whole();
		const Value& value = packet.read();
		if (code >= 1 && code <= static_cast<std::int64_t>(fields.size()))
			fields[static_cast<std::size_t>(code) - 1].set(record, value);
		else
			logerror("unpackHalfUnit error, unknown key:", code);
	}
}

// A unit with one record is stored by the names of its fields.
template <class Record>
Value storedRecord(const Record& record)
{
	Value::Record stored;
	for (const RecordField<Record>& field : Record::fields())
		stored.emplace(field.name, field.of(record));
	return stored;
}

template <class Record>
std::optional<Record> readStoredRecord(const Value& stored)
{
	if (!stored.isRecord())
		return std::nullopt;
	Record record;
	for (const RecordField<Record>& field : Record::fields())
		field.set(record, stored[field.name]);
	return record;
}

// A unit with many records is stored as one list: the count, then for each record its key and all its fields.
// The length tells how many fields a record had when it was written: fields that came later read their
// defaults, and fields that are gone are passed over.
template <class Record>
Value storedRecords(const Records<Record>& records)
{
	Packet packet;
	packet.write(static_cast<std::int64_t>(records.size()));
	for (const auto& [key, record] : records)
	{
		packet.write(key);
		packUnit(packet, record);
	}
	return std::move(packet.dataTab);
}

template <class Record>
std::optional<Records<Record>> readStoredRecords(const Value& stored)
{
	const std::int64_t count = stored[0].whole(-1);
	const auto values = static_cast<std::int64_t>(stored.list().size()) - 1;
	if (count < 0 || values < count || (count == 0 ? values != 0 : values % count != 0))
		return std::nullopt;
	Records<Record> records;
	for (std::int64_t i = 0; i < count; ++i)
	{
		const auto start = static_cast<std::size_t>(1 + i * (values / count));
		const auto end = start + static_cast<std::size_t>(values / count);
		Record record;
		std::size_t place = start;
		for (const RecordField<Record>& field : Record::fields())
			if (++place < end)
				field.set(record, stored[place]);
		if (!stored[start].isNumber())
			return std::nullopt;
		records.insert_or_assign(stored[start].whole(), std::move(record));
	}
	return records;
}
