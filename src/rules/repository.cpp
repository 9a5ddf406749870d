#include "rules/repository.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <map>
#include <stdexcept>

namespace
{
std::map<std::string, std::map<std::int64_t, Value>> Repository;

Value rowOf(const nlohmann::json& fields)
{
	Value::Record row;
	for (const auto& [name, field] : fields.items())
		row[name] = field.is_string() ? Value(field.get<std::string>()) : Value(field.get<std::int64_t>());
	return row;
}

void addToGroup(Value& group, const Value& row)
{
	const std::int64_t rate = group["totalRate"].whole() + row["ItemRate"].whole();
	group.asRecord()["items"].asList().push_back(row);
	group.asRecord()["totalRate"] = rate;
}
}

bool RepositoryInsertData(const std::string& repository, const Value& row)
{
	const bool grows = repository == "Exp" || repository == "Expend";
	const Value& key = row["ID"].isNone() && grows ? row["Level"] : row["ID"];
	if (!key.isNumber())
	{
		logerror("invalid data, repName:", repository);
		return false;
	}
	Value& place = Repository[repository][key.whole()];
	if (repository == "ItemPkg")
		addToGroup(place, row);
	else
		place = row;
	return true;
}

const Value& GetData(const std::string& repository, std::int64_t key)
{
	static const Value nothing;
	const auto rows = Repository.find(repository);
	if (rows == Repository.end())
		return nothing;
	const auto row = rows->second.find(key);
	return row == rows->second.end() ? nothing : row->second;
}

void loadRepository()
{
	Repository.clear();
	const auto file = readFile(assetFile("tables/repository.json"));
	const nlohmann::json tables = nlohmann::json::parse(file.value_or(""));
	bool complete = true;
	for (const auto& [repository, rows] : tables.items())
		for (const nlohmann::json& row : rows)
			complete = RepositoryInsertData(repository, rowOf(row)) && complete;
	if (!complete)
		throw std::runtime_error("a row of the static tables has no key");
}
