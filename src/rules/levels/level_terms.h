// What a level asks for and gives, star by star. The game reads it with the rest of a level's file; the
// server needs nothing else of it. Field names are those of the files.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

struct LevelReward
{
	std::string icon;
	std::string type; // "Money", "Gold" or "Power"
	int value = 0;
};

struct LevelTerms
{
	std::array<int, 3> starCondition = {}; // the score for each star
	std::array<std::vector<LevelReward>, 3> awards;

	std::int64_t stars(std::int64_t score) const; // 0 to 3
};

// From a `Value`, or from the board's `Field`, which refuses what does not fit.
template <class Json>
LevelTerms readTerms(const Json& level)
{
	LevelTerms terms;
	const auto& scores = level["starCondition"].list();
	const auto& awards = level["awards"].list();
	for (std::size_t star = 0; star < terms.starCondition.size(); ++star)
	{
		if (star < scores.size())
			terms.starCondition[star] = static_cast<int>(scores[star].whole());
		if (star < awards.size())
			for (const Json& prize : awards[star].list())
				terms.awards[star].push_back(
					{prize["icon"].text(), prize["type"].text(), static_cast<int>(prize["value"].whole())});
	}
	return terms;
}
