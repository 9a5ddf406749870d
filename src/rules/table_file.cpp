#include "rules/table_file.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"

nlohmann::json readTable(const std::string& name, const std::string& folder)
{
	const auto file = readFile(assetFile(folder + "/" + name + ".json"));
	nlohmann::json table = nlohmann::json::parse(file.value_or(""), nullptr, false);
	if (table.is_array())
		return table;
	force_print("the table", name, "cannot be read");
	return nlohmann::json::array();
}

std::vector<ItemCount> itemsOf(const nlohmann::json& row, const char* name)
{
	std::vector<ItemCount> items;
	if (const auto list = row.find(name); list != row.end())
		for (const nlohmann::json& entry : *list)
			items.push_back({entry.at(0), entry.at(1)});
	return items;
}
