// The tables that game and server share lie in assets/tables/, one JSON file each, a row a record. They are
// read when they are first asked for.
#pragma once

#include "core/value.h"
#include "rules/shop/rewards.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// `row.value("price", 0)`: the field, or the default when the row leaves it out.
class TableRow
{
public:
	explicit TableRow(Value fields) : fields_(std::move(fields)) {}

	int value(std::string_view field, int otherwise) const;
	bool value(std::string_view field, bool otherwise) const;
	std::string value(std::string_view field, const char* otherwise) const;
	std::vector<ItemCount> items(std::string_view field = "item") const; // [[110000003, 2], ...]

private:
	Value fields_;
};

// A table that cannot be read is empty, and the error is logged at every start.
std::vector<TableRow> readTable(const std::string& name, const std::string& folder = "tables");

template <class Row>
using Table = std::map<std::int64_t, Row>;

template <class Row>
const Row* rowOf(const Table<Row>& table, std::int64_t key)
{
	const auto row = table.find(key);
	return row == table.end() ? nullptr : &row->second;
}

template <class Row>
Table<Row> makeTable(const char* name, const char* key, Row (*read)(const TableRow&))
{
	Table<Row> rows;
	for (const TableRow& row : readTable(name))
		rows[row.value(key, 0)] = read(row);
	return rows;
}

// For rows whose order matters, or which are found in more than one way.
template <class Row>
std::vector<Row> makeList(const char* name, Row (*read)(const TableRow&))
{
	std::vector<Row> rows;
	for (const TableRow& row : readTable(name))
		rows.push_back(read(row));
	return rows;
}

template <class Row, class Test>
const Row* firstRow(const std::vector<Row>& rows, Test test)
{
	for (const Row& row : rows)
		if (test(row))
			return &row;
	return nullptr;
}
