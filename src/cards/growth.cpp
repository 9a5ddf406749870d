#include "cards/growth.h"

#include "rules/cards/repository.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"

Growth growthOf(const CommonCardData& card, Trait trait)
{
	const bool skill = trait == Trait::skill;
	const std::int64_t level = skill ? card.StuntLv : card.HPMaxLv;
	const std::int64_t stat = skill ? card.SkillStatsID : card.HPStatsID;
	if (level >= CardMaxLevel)
		return {.level = level, .complete = true, .change = statText(statAtLevel(stat, level))};
	return {.level = level,
		.change = statChangeText(statAtLevel(stat, level), statAtLevel(stat, level + 1)),
		.coins = priceOfRaising(card.Quality, trait, level, false).amount,
		.gold = priceOfRaising(card.Quality, trait, level, true).amount};
}

std::string passiveStatOf(const CommonCardData& card)
{
	const std::int64_t buff = GetData("Skill", card.PassiveSkillId)["BuffID1"].whole();
	return statText(GetData("Buff", buff)["StatsID"].whole());
}

std::string statText(std::int64_t stat)
{
	const Value& row = GetData("Stats", stat);
	return row.isNone() ? "" : textWith(static_cast<int>(row["Explain"].whole()), {row["Amount"].whole()});
}

std::string statChangeText(std::int64_t from, std::int64_t to)
{
	const std::string then = statText(to);
	const std::size_t plus = then.find('+');
	return statText(from) + text(text_becomes) + (plus == std::string::npos ? then : then.substr(plus));
}
