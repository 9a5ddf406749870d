#include "player/progress/card_data.h"

#include "core/clock.h"
#include "engine/draw/canvas.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cards/heroes.h"
#include "rules/cards/repository.h"
#include "rules/table_file.h"

#include <algorithm>
#include <set>

cardMgr& GetCardMgr()
{
	return g_client.player->mCardMgr;
}

armyMgr& GetArmyMgr()
{
	return g_client.player->mArmyMgr;
}

const CardWords& wordsOf(std::int64_t id)
{
	static const Table<CardWords> words = []
	{
		Table<CardWords> rows;
		for (const TableRow& row : readTable("cards", "texts"))
			rows[row.value("id", 0)] = {row.value("name", ""), row.value("note", "")};
		return rows;
	}();
	static const CardWords none;
	const CardWords* found = rowOf(words, id);
	return found ? *found : none;
}

namespace
{
constexpr std::int64_t familyOf(std::int64_t data_id)
{
	return data_id / 100;
}

// Cards and sets name each other in up to five numbered columns.
std::vector<std::int64_t> columnsOf(const Value& row, const std::string& name)
{
	constexpr int columns = 5;
	std::vector<std::int64_t> values;
	for (int column = 1; column <= columns; ++column)
		if (const std::int64_t value = row[name + std::to_string(column)].whole(); value > 0)
			values.push_back(value);
	return values;
}
}

std::optional<CommonCardData> getBaseCardDataWithDataId(std::int64_t data_id)
{
	const Value& row = GetData("Card", data_id);
	if (row.isNone())
		return {};
	CommonCardData card;
	card.DataId = data_id;
	card.Name = wordsOf(data_id).name;
	card.CardNote = wordsOf(data_id).note;
	card.Picture = row["Picture"].text();
	card.Mark = row["Mark"].text();
	card.AttackAttribute = row["AttackAttribute"].whole();
	card.Quality = row["Quality"].whole();
	card.StatsID = row["StatsID"].whole();
	card.HPStatsID = row["HPStatsID"].whole();
	card.SkillStatsID = row["SkillStatsID"].whole();
	card.ActiveSkillId = row["ActiveSkillId"].whole();
	card.PassiveSkillId = row["PassiveSkillId"].whole();
	card.SellMoneyType = row["SellMoneyType"].whole();
	card.SellMoneyScale = row["SellMoneyScale"].whole();
	return card;
}

std::optional<CommonCardData> getCommonCardDataWithUId(std::int64_t card)
{
	const CardRecord* held = GetCardMgr().getUnit(card);
	std::optional<CommonCardData> shown = held ? getBaseCardDataWithDataId(held->DataId) : std::nullopt;
	if (shown)
	{
		const CardLevels levels = levelsOfCard(g_client.player->mCooldownMgr.units, held->DataId);
		shown->UId = card;
		shown->StuntLv = levels.StuntLv;
		shown->HPMaxLv = levels.HPMaxLv;
		shown->IsInArmy = GetArmyMgr().getIsCardInArmy(card);
	}
	return shown;
}

std::size_t getCardsNum()
{
	return GetCardMgr().units.size();
}

std::size_t getCardIndexWithUId(std::int64_t card)
{
	const std::optional<CommonCardData> shown = getCommonCardDataWithUId(card);
	return static_cast<std::size_t>(std::max(slotOfCard(shown ? shown->DataId : 0), 1));
}

std::vector<CommonCardData> getAllCardsWithCondictionFunc(
	bool except, const std::function<bool(const CommonCardData&)>& test)
{
	std::vector<CommonCardData> cards;
	for (const auto& [id, held] : GetCardMgr().units)
		if (const auto card = getCommonCardDataWithUId(id); card && (!test || test(*card) != except))
			cards.push_back(*card);
	return cards;
}

SkillData getSkillCommonDataWithDataID(std::int64_t skill)
{
	const Value& row = GetData("Skill", skill);
	if (row.isNone())
		return {};
	return {skill, wordsOf(skill).name, row["Icon"].text(), wordsOf(skill).note, row["SkillType"].whole(),
		row["SkillRound"].whole()};
}

std::map<std::int64_t, std::vector<int>> combatUnion_getStatId(const std::array<std::int64_t, 6>& cards)
{
	std::map<std::int64_t, std::vector<int>> sets;
	std::map<std::int64_t, std::set<std::int64_t>> families; // that stand for a set
	int position = 0;
	for (const std::int64_t card : cards)
	{
		++position;
		for (const std::int64_t set : columnsOf(GetData("Card", card), "Set"))
		{
			sets[set].push_back(position);
			families[set].insert(familyOf(card));
		}
	}
	std::erase_if(sets,
		[&families](const auto& set)
		{
			const std::vector<std::int64_t> members = columnsOf(GetData("Union", set.first), "Union");
			return members.empty() ||
				!std::all_of(members.begin(), members.end(),
					[&](std::int64_t family) { return families[set.first].contains(family); });
		});
	return sets;
}

std::string getCardQualitySpriteFrame(std::int64_t quality)
{
	constexpr std::int64_t first_frame = 41;
	return "XCUI16_" + std::to_string(first_frame + std::clamp<std::int64_t>(quality, 0, 4)) + ".png";
}

std::string getCardSpriteFrame(const std::string& picture, bool avatar)
{
	constexpr std::size_t family_letters = 5;
	if (avatar)
		return picture.substr(0, family_letters) + ".png";
	return frameExists(picture) ? picture : "XCM01_01.png";
}

std::string getSkillSpriteFrame(const std::string& icon)
{
	const std::string frame = icon.substr(icon.find('/') + 1) + ".png"; // a sheet may stand before it
	return frameExists(frame) ? frame : "EffectB_01.png";
}

// --- trying a card ---

namespace
{
std::string tryPlaySetting(int slot)
{
	return "tryPlayTime" + std::to_string(slot);
}
}

void SetTryTimes(int slot)
{
	if (slot < 1 || slot > try_play_slots)
		return;
	setSetting(tryPlaySetting(slot), wallSeconds());
	saveSettings();
}

std::int64_t tryPlaySecondsLeft(int slot)
{
	return std::clamp<std::int64_t>(
		settingNumber(tryPlaySetting(slot)) + TRY_PLAY_TIME - wallSeconds(), 0, TRY_PLAY_TIME);
}
