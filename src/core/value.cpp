#include "core/value.h"

#include <cmath>

namespace
{
const Value nothing;
const Value::List no_list;
const Value::Record no_record;
}

Value::Value() = default;
Value::Value(bool value) : data_(value) {}
Value::Value(int value) : data_(std::int64_t{value}) {}
Value::Value(std::int64_t value) : data_(value) {}
Value::Value(double value) : data_(value) {}
Value::Value(const char* text) : data_(std::string(text)) {}
Value::Value(std::string text) : data_(std::move(text)) {}
Value::Value(List list) : data_(std::move(list)) {}
Value::Value(Record record) : data_(std::move(record)) {}
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

bool Value::operator==(const Value& other) const
{
	return data_ == other.data_;
}

bool Value::boolean(bool otherwise) const
{
	const bool* value = std::get_if<bool>(&data_);
	return value ? *value : otherwise;
}

std::int64_t Value::whole(std::int64_t otherwise) const
{
	if (const auto* value = std::get_if<std::int64_t>(&data_))
		return *value;
	constexpr double limit = 9.2e18; // what 64 bits hold
	if (const double* value = std::get_if<double>(&data_); value && std::abs(*value) < limit)
		return static_cast<std::int64_t>(*value);
	return otherwise;
}

double Value::number(double otherwise) const
{
	if (const auto* value = std::get_if<std::int64_t>(&data_))
		return static_cast<double>(*value);
	const double* value = std::get_if<double>(&data_);
	return value ? *value : otherwise;
}

std::string Value::text(std::string_view otherwise) const
{
	const auto* value = std::get_if<std::string>(&data_);
	return value ? *value : std::string(otherwise);
}

const Value::List& Value::list() const
{
	const List* value = std::get_if<List>(&data_);
	return value ? *value : no_list;
}

const Value::Record& Value::record() const
{
	const Record* value = std::get_if<Record>(&data_);
	return value ? *value : no_record;
}

Value::List& Value::asList()
{
	if (!isList())
		data_ = List{};
	return std::get<List>(data_);
}

Value::Record& Value::asRecord()
{
	if (!isRecord())
		data_ = Record{};
	return std::get<Record>(data_);
}

const Value& Value::operator[](std::size_t index) const
{
	const List& values = list();
	return index < values.size() ? values[index] : nothing;
}

const Value& Value::operator[](std::string_view key) const
{
	const Record& values = record();
	const auto found = values.find(key);
	return found == values.end() ? nothing : found->second;
}
