#include "cards/growth.h"

#include "player/client.h"
#include "player/player.h"
#include "rules/card_tables.h"
#include "rules/repository.h"
#include "runtime/texts.h"

namespace
{
constexpr std::int64_t levels_of_a_stat = 10000; // the last four digits of a stat's id are its level
constexpr std::int64_t costs_of_a_quality = 20;

constexpr int text_becomes = 1266;

const Value& statAt(std::int64_t stat, std::int64_t level)
{
	return GetData("Stats", stat / levels_of_a_stat * levels_of_a_stat + level);
}

std::string explain(const Value& stat)
{
	if (stat.isNone())
		return "";
	return textWith(static_cast<int>(stat["Explain"].whole()), {stat["Amount"].whole()});
}

std::string fromThePlus(const std::string& words)
{
	const std::size_t plus = words.find('+');
	return plus == std::string::npos ? words : words.substr(plus);
}
}

Growth growthOf(const CommonCardData& card, Trait trait)
{
	const bool skill = trait == Trait::skill;
	const std::int64_t level = skill ? card.StuntLv : card.HPMaxLv;
	const std::int64_t stat = skill ? card.SkillStatsID : card.HPStatsID;
	const std::string now = explain(statAt(stat, level));
	if (level >= CardMaxLevel)
		return {.level = level, .complete = true, .change = now};

	const Value& costs = GetData("Expend", card.Quality * costs_of_a_quality + level + 1);
	return {.level = level,
		.change = now + text(text_becomes) + fromThePlus(explain(statAt(stat, level + 1))),
		.coins = costs[skill ? "CardKillExpend1" : "CardHpExpend1"].whole(),
		.gold = costs[skill ? "CardKillExpend2" : "CardHpExpend2"].whole()};
}

std::string passiveStatOf(const CommonCardData& card)
{
	const std::int64_t buff = GetData("Skill", card.PassiveSkillId)["BuffID1"].whole();
	return explain(GetData("Stats", GetData("Buff", buff)["StatsID"].whole()));
}

std::int64_t totalCP()
{
	const auto card = getCommonCardDataWithUId(g_client.player->mArmyMgr.unit.card);
	if (!card)
		return 0;
	return statAt(card->SkillStatsID, card->StuntLv)["Amount"].whole() +
		statAt(card->HPStatsID, card->HPMaxLv)["Amount"].whole();
}
