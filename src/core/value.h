// A value as it travels: over the wire, into the database, into a small file. Nothing, a truth, a whole
// number, a fraction, a text, a list, or a record of named values. Whoever reads one says what it expects and
// what holds when something else is there: outside data never ends in arithmetic on nothing.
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

	Value() = default;
	Value(bool value) : data_(value) {}
	Value(int value) : data_(std::int64_t{value}) {}
	Value(std::int64_t value) : data_(value) {}
	Value(double value) : data_(value) {}
	Value(const char* text) : data_(std::string(text)) {}
	Value(std::string text) : data_(std::move(text)) {}
	Value(List list) : data_(std::move(list)) {}
	Value(Record record) : data_(std::move(record)) {}

	bool isNone() const { return std::holds_alternative<std::monostate>(data_); }
	bool isTruth() const { return std::holds_alternative<bool>(data_); }
	bool isNumber() const { return isWhole() || std::holds_alternative<double>(data_); }
	bool isWhole() const { return std::holds_alternative<std::int64_t>(data_); }
	bool isText() const { return std::holds_alternative<std::string>(data_); }
	bool isList() const { return std::holds_alternative<List>(data_); }
	bool isRecord() const { return std::holds_alternative<Record>(data_); }

	// Each gives `otherwise` when the value is of another kind. Whole numbers and fractions stand in for
	// each other as long as the number fits.
	bool truth(bool otherwise = false) const;
	std::int64_t whole(std::int64_t otherwise = 0) const;
	double number(double otherwise = 0) const;
	std::string text(std::string_view otherwise = "") const;

	// An empty list or record when the value is of another kind.
	const List& list() const;
	const Record& record() const;

	// Makes this value a list or a record if it is none yet, to write into.
	List& asList();
	Record& asRecord();

	// Nothing when the place is not there.
	const Value& operator[](std::size_t index) const;
	const Value& operator[](std::string_view key) const;

	bool operator==(const Value&) const = default;

private:
	std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Record> data_;
};
