// A dynamically typed value, for the network, the database and small files: none, a bool, an integer, a
// double, a text, a list, or a record of named values. The reader names the type that it expects and a
// default for any other type, so untrusted data never causes a type error.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Value
{
public:
	using List = std::vector<Value>;
	using Record = std::map<std::string, Value, std::less<>>;

	// Defined in value.cpp: nearly every file includes this one, and would compile them anew.
	Value();
	Value(bool value);
	Value(int value);
	Value(std::int64_t value);
	Value(double value);
	Value(const char* text);
	Value(std::string text);
	Value(List list);
	Value(Record record);
	Value(const Value&);
	Value(Value&&) noexcept;
	Value& operator=(const Value&);
	Value& operator=(Value&&) noexcept;
	~Value();

	bool isNone() const { return std::holds_alternative<std::monostate>(data_); }
	bool isBool() const { return std::holds_alternative<bool>(data_); }
	bool isNumber() const { return isWhole() || std::holds_alternative<double>(data_); }
	bool isWhole() const { return std::holds_alternative<std::int64_t>(data_); }
	bool isText() const { return std::holds_alternative<std::string>(data_); }
	bool isList() const { return std::holds_alternative<List>(data_); }
	bool isRecord() const { return std::holds_alternative<Record>(data_); }

	// Each returns `otherwise` when the value has another type. Integers and doubles convert to each other as
	// long as the number fits.
	bool boolean(bool otherwise = false) const;
	std::int64_t whole(std::int64_t otherwise = 0) const;
	double number(double otherwise = 0) const;
	std::string text(std::string_view otherwise = "") const;

	// An empty list or record when the value has another type.
	const List& list() const;
	const Record& record() const;

	// Makes this value a list or a record if it is none yet, to write into.
	List& asList();
	Record& asRecord();

	// A none value when there is no such index or key.
	const Value& operator[](std::size_t index) const;
	const Value& operator[](std::string_view key) const;

	bool operator==(const Value& other) const;

private:
	std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Record> data_;
};
