#include "rules/table_file.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"

int TableRow::value(std::string_view field, int otherwise) const
{
	return static_cast<int>(fields_[field].whole(otherwise));
}

bool TableRow::value(std::string_view field, bool otherwise) const
{
	return fields_[field].boolean(otherwise);
}

std::string TableRow::value(std::string_view field, const char* otherwise) const
{
	return fields_[field].text(otherwise);
}

std::vector<ItemCount> TableRow::items(std::string_view field) const
{
	std::vector<ItemCount> items;
	for (const Value& entry : fields_[field].list())
		items.push_back({entry[0].whole(), entry[1].whole()});
	return items;
}

std::vector<TableRow> readTable(const std::string& name, const std::string& folder)
{
	const auto file = readFile(assetFile(folder + "/" + name + ".json"));
	const Value table = parseJson(file.value_or("")).value_or(Value());
	if (!table.isList())
		force_print("the table", name, "cannot be read");
	std::vector<TableRow> rows;
	for (const Value& row : table.list())
		rows.emplace_back(row);
	return rows;
}
