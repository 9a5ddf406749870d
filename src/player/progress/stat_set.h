// Stats in named groups, and what they come to together. A stat is a row of the table `Stats`.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

using Stats = std::map<std::int64_t, std::int64_t>; // amounts by `Type`: attack, health, ...

class statSet
{
public:
	Stats stat; // the sum of all groups when it was last calculated

	// With `calculate`, `stat` follows at once. False when there is no such stat, or no such group.
	bool addStat(std::string_view group, std::int64_t stat_id, int count, bool calculate);
	bool removeStatGroup(std::string_view group, bool calculate);
	void calculateStat();

private:
	std::map<std::string, Stats> groups_;
};
