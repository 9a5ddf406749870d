// How the line-up's stats are counted: see `armyMgr` in cards.h.
#include "player/player.h"
#include "player/progress/card_data.h"
#include "player/progress/item_data.h"
#include "rules/cards/equipment.h"
#include "rules/cards/repository.h"

#include <algorithm>

namespace
{
constexpr std::string_view basic_group = "basic";
constexpr std::string_view card_group = "card";
constexpr std::string_view item_group = "item";
constexpr std::string_view suit_group = "suit";
constexpr int buffs_of_a_skill = 5;

constexpr bool at_once = true; // the set is calculated after the change
constexpr bool later = false;

const Stats* statOf(const statSet* set)
{
	return set ? &set->stat : nullptr;
}

bool calculated(statSet* set)
{
	if (set)
		set->calculateStat();
	return set != nullptr;
}

std::int64_t sumOf(const std::optional<statSet>& set)
{
	std::int64_t sum = 0;
	if (set)
		for (const auto& [type, amount] : set->stat)
			sum += amount;
	return sum;
}

constexpr std::size_t placeOf(int slot)
{
	return static_cast<std::size_t>(slot - 1);
}
}

void armyMgr::init_mod_()
{
	basicStat.emplace();
	cardStat.emplace();
	itemStat.fill(statSet());
	suitStat.emplace();
	addBasicAllStats();
	recountCard();
	for (int slot = 1; slot <= slots; ++slot)
		recountSlot(slot);
	updateArmySuitStat();
}

std::int64_t armyMgr::totalCP() const
{
	std::int64_t total = sumOf(basicStat) + sumOf(cardStat) + sumOf(suitStat);
	for (const std::optional<statSet>& set : itemStat)
		total += sumOf(set);
	return total;
}

// --- the server has changed the line-up ---

// The items are counted anew too: one may give more to the hero who has gone, or to the one who has come.
void armyMgr::setCard_mod_(const ArmyRecord& old)
{
	recountCard();
	for (int slot = 1; slot <= slots; ++slot)
		recountSlot(slot);
	setArmyCallback(old);
}

void armyMgr::EquipItem_mod(const Pets& old)
{
	const Pets now = pets();
	for (int slot = 1; slot <= slots; ++slot)
		if (now[placeOf(slot)] != old[placeOf(slot)])
			recountSlot(slot);
	updateArmySuitStat();
	equipItemCallback(old);
}

// --- one source anew ---

void armyMgr::recountCard()
{
	removeCardStatGroup(card_group, at_once);
	if (const CardRecord* card = player.mCardMgr.getUnit(unit.card))
		addCardAllStats(*card);
}

void armyMgr::recountSlot(int slot)
{
	removeItemStatGroup(slot, item_group, at_once);
	if (const EquipmentRecord* item = player.mItemMgr.getUnit(pets()[placeOf(slot)]))
		addItemAllStats(slot, *item);
}

void armyMgr::updateArmyBasicStat()
{
	removeBasicStatGroup(basic_group, at_once);
	addBasicAllStats();
}

void armyMgr::updateArmyCardStat(std::int64_t card)
{
	if (!getIsCardInArmy(card))
		return dlog("this card is not in the line-up:", card);
	recountCard();
}

void armyMgr::updateArmyItemStat(std::int64_t item)
{
	const Pets worn = pets();
	const auto place = std::ranges::find(worn, item);
	if (place == worn.end() || !player.mItemMgr.getUnit(item))
		return dlog("this item is not in the line-up:", item);
	recountSlot(static_cast<int>(place - worn.begin()) + 1);
	updateArmySuitStat();
}

// A suit counts once, and only while all its three pieces are worn.
void armyMgr::updateArmySuitStat()
{
	removeSuitStatGroup(suit_group, at_once);
	if (const std::int64_t stat = suitStatOf(pets(), player.mItemMgr.units))
		addSuitStat(suit_group, stat, 1, at_once);
}

// --- what each source gives ---

void armyMgr::addBasicAllStats()
{
	const BasicLevels levels = basicLevelsOf(player.mCooldownMgr.units);
	for (const auto& [level, column] :
		{std::pair{levels.MagAtkLv, "MagicattackStatsID"}, {levels.PhyAtkLv, "PhyattackStatsID"},
			{levels.HealLv, "HealStatsID"}, {levels.MagicLv, "MagicStatsID"}})
	{
		const Value& row = GetData("Exp", level);
		if (row.isNone())
			return logerror("there is no such basic level:", level);
		addBasicStat(basic_group, row[column].whole(), 1, later);
	}
	calculateBasicStat();
}

void armyMgr::addCardAllStats(const CardRecord& card)
{
	const Value& row = GetData("Card", card.DataId);
	if (row.isNone())
		return logerror("there is no such card:", card.DataId);
	const CardLevels levels = levelsOfCard(player.mCooldownMgr.units, card.DataId);
	const auto add = [this](std::int64_t stat) { addCardStat(card_group, stat, 1, later); };

	add(row["StatsID"].whole());
	if (const Value& passive = GetData("Skill", row["PassiveSkillId"].whole()); !passive.isNone())
	{
		const Value& buff = GetData("Buff", passive["BuffID1"].whole());
		if (buff.isNone())
			return logerror("the passive skill of this card has no buff:", card.DataId);
		add(buff["StatsID"].whole());
	}
	add(statAtLevel(row["SkillStatsID"].whole(), levels.StuntLv));

	const Value& active = GetData("Skill", row["ActiveSkillId"].whole());
	if (active.isNone())
		return logerror("this card has no active skill:", card.DataId);
	for (int column = 1; column <= buffs_of_a_skill; ++column)
	{
		const std::int64_t id = active["BuffID" + std::to_string(column)].whole();
		if (id == 0)
			break;
		const Value& buff = GetData("Buff", id);
		if (buff.isNone())
			return logerror("there is no such buff:", id);
		add(statAtLevel(buff["StatsID"].whole(), levels.StuntLv));
	}
	add(statAtLevel(row["HPStatsID"].whole(), levels.HPMaxLv));
	calculateCardStat();
}

void armyMgr::addItemAllStats(int slot, const EquipmentRecord& item)
{
	const Value& row = GetData("Item", item.DataId);
	if (row.isNone())
		return;
	addItemStat(slot, item_group, row["BaseStatsID"].whole(), 1, later);
	addItemStat(slot, item_group, row["StatsID"].whole(), 1, later);
	const CardRecord* leader = player.mCardMgr.getUnit(unit.card);
	if (const std::int64_t owner = row["ExclusiveCard"].whole();
		owner != 0 && leader && leader->DataId == owner)
		addItemStat(slot, item_group, row["ExclusiveStatsID"].whole(), 1, later);
	calculateItemStat(slot);
}

// --- the sets ---

statSet* armyMgr::getBasicStatSet()
{
	return basicStat ? &*basicStat : nullptr;
}

statSet* armyMgr::getCardStatSet()
{
	return cardStat ? &*cardStat : nullptr;
}

statSet* armyMgr::getItemStatSet(int slot)
{
	return slot >= 1 && slot <= slots && itemStat[placeOf(slot)] ? &*itemStat[placeOf(slot)] : nullptr;
}

const Stats* armyMgr::getBasicStat()
{
	return statOf(getBasicStatSet());
}

const Stats* armyMgr::getCardStat()
{
	return statOf(getCardStatSet());
}

const Stats* armyMgr::getItemStat(int slot)
{
	return statOf(getItemStatSet(slot));
}

bool armyMgr::calculateBasicStat()
{
	return calculated(getBasicStatSet());
}

bool armyMgr::calculateCardStat()
{
	return calculated(getCardStatSet());
}

bool armyMgr::calculateItemStat(int slot)
{
	return calculated(getItemStatSet(slot));
}

bool armyMgr::addBasicStat(std::string_view group, std::int64_t stat, int count, bool calculate)
{
	return basicStat && basicStat->addStat(group, stat, count, calculate);
}

bool armyMgr::addCardStat(std::string_view group, std::int64_t stat, int count, bool calculate)
{
	return cardStat && cardStat->addStat(group, stat, count, calculate);
}

bool armyMgr::addItemStat(int slot, std::string_view group, std::int64_t stat, int count, bool calculate)
{
	statSet* set = getItemStatSet(slot);
	return set && set->addStat(group, stat, count, calculate);
}

bool armyMgr::addSuitStat(std::string_view group, std::int64_t stat, int count, bool calculate)
{
	return suitStat && suitStat->addStat(group, stat, count, calculate);
}

bool armyMgr::removeBasicStatGroup(std::string_view group, bool calculate)
{
	return basicStat && basicStat->removeStatGroup(group, calculate);
}

bool armyMgr::removeCardStatGroup(std::string_view group, bool calculate)
{
	return cardStat && cardStat->removeStatGroup(group, calculate);
}

bool armyMgr::removeItemStatGroup(int slot, std::string_view group, bool calculate)
{
	statSet* set = getItemStatSet(slot);
	return set && set->removeStatGroup(group, calculate);
}

bool armyMgr::removeSuitStatGroup(std::string_view group, bool calculate)
{
	return suitStat && suitStat->removeStatGroup(group, calculate);
}
