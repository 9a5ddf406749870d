#include "player/progress/stat_set.h"

#include "core/log.h"
#include "rules/cards/repository.h"

bool statSet::addStat(std::string_view group, std::int64_t stat_id, int count, bool calculate)
{
	const Value& row = GetData("Stats", stat_id);
	if (row.isNone())
	{
		logerror("there is no such stat:", stat_id);
		return false;
	}
	groups_[std::string(group)][row["Type"].whole()] += row["Amount"].whole() * count;
	if (calculate)
		calculateStat();
	return true;
}

bool statSet::removeStatGroup(std::string_view group, bool calculate)
{
	const bool removed = groups_.erase(std::string(group)) > 0;
	if (calculate)
		calculateStat();
	return removed;
}

void statSet::calculateStat()
{
	stat.clear();
	for (const auto& [name, group] : groups_)
		for (const auto& [type, amount] : group)
			stat[type] += amount;
}
