#include "rules/cards/repository.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"

#include <cstdint>
#include <map>
#include <stdexcept>

namespace
{
std::map<std::string, std::map<std::int64_t, Value>> Repository;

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
	const Value tables = parseJson(file.value_or("")).value_or(Value());
	bool complete = tables.isRecord();
	for (const auto& [repository, rows] : tables.record())
		for (const Value& row : rows.list())
			complete = RepositoryInsertData(repository, row) && complete;
	if (!complete)
		throw std::runtime_error("the static tables cannot be read, or a row has no key");
}
