#include "rules/levels/trial_wins.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "rules/define.h"
#include "rules/levels/level_results.h"

#include <algorithm>
#include <map>

namespace
{
constexpr std::int64_t score_step = 10;
constexpr std::int64_t record_percent = 115; // of the best win that is noted: a ranking thins out at its top

struct Mark
{
	double standing;
	std::int64_t score;
};
using Marks = std::array<Mark, 7>; // between two of them scores rise evenly

Marks readMarks(std::int64_t level, const LevelTerms& terms)
{
	const auto file = readFile(assetFile("levels/" + std::to_string(level) + ".json"));
	const Value root = parseJson(file.value_or("")).value_or(Value());
	const auto noted = [&wins = root["trial"]["wins"]](std::size_t place)
	{ return Mark{noted_standings[place], wins[place].whole()}; };
	const std::int64_t poorest = noted(0).score;
	const std::int64_t one_star = terms.starCondition[0];
	const std::int64_t two_stars = terms.starCondition[1];
	const std::int64_t three_stars = terms.starCondition[2];
	Marks marks = {Mark{0, std::max(one_star, std::min(poorest, two_stars * 4 / 5))},
		Mark{miss_second_star, two_stars}, Mark{miss_third_star, std::max(three_stars, poorest)}, noted(1),
		noted(2), noted(3), Mark{1, noted(3).score * record_percent / 100}};
	for (std::size_t i = 1; i < marks.size(); ++i)
		marks[i].score = std::max(marks[i].score, marks[i - 1].score);
	return marks;
}

// The first level gives three stars for every win.
double standingAmongStars(std::int64_t level, double standing)
{
	return level == MIN_MAPID ? miss_third_star + (1 - miss_third_star) * standing : standing;
}
}

std::int64_t starsOfWin(std::int64_t level, double standing)
{
	const double at = standingAmongStars(level, standing);
	return 1 + (at >= miss_second_star) + (at >= miss_third_star);
}

std::int64_t scoreOfWin(std::int64_t level, double standing)
{
	static std::map<std::int64_t, Marks> known;
	const LevelTerms* terms = levelTerms(level);
	if (!terms)
		return 0;
	if (!known.contains(level))
		known[level] = readMarks(level, *terms);
	const Marks& marks = known[level];

	const double at = standingAmongStars(level, standing);
	const auto above = std::ranges::upper_bound(marks.begin() + 1, marks.end() - 1, at, {}, &Mark::standing);
	const Mark& below = *(above - 1);
	const double part = (at - below.standing) / (above->standing - below.standing);
	const auto gain = static_cast<std::int64_t>(part * static_cast<double>(above->score - below.score));
	return below.score + gain / score_step * score_step;
}
