// The tables that game and server share lie in assets/tables/, one JSON file each, a row a record. They are
// read when they are first asked for.
#pragma once

#include "rules/rewards.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// A table that cannot be read is empty, and says so at every start.
nlohmann::json readTable(const std::string& name, const std::string& folder = "tables");

// [[110000003, 2], ...]
std::vector<ItemCount> itemsOf(const nlohmann::json& row, const char* name = "item");

template <class Row>
using Table = std::map<std::int64_t, Row>;

template <class Row>
const Row* rowOf(const Table<Row>& table, std::int64_t key)
{
	const auto row = table.find(key);
	return row == table.end() ? nullptr : &row->second;
}

template <class Row>
Table<Row> makeTable(const char* name, const char* key, Row (*read)(const nlohmann::json&))
{
	Table<Row> rows;
	for (const nlohmann::json& row : readTable(name))
		rows[row.value(key, std::int64_t{0})] = read(row);
	return rows;
}
