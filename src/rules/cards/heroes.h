// How heroes are bought, raised and made the leader. The server decides by these rules, and the screens show
// prices and levels by them. A card's levels are kept in a cooldown record that never ends; without one they
// are 1.
#pragma once

#include "rules/cards/card_tables.h"
#include "rules/protocol/records.h"

// References to all records of a player that heroes and equipment change.
struct HeroBooks
{
	BasicRecord& basic;
	Records<CardRecord>& cards;
	ArmyRecord& army;
	Records<EquipmentRecord>& equipment;
	Records<CooldownRecord>& cooldowns;
};

// These requests travel as world messages of their own. The server answers each as an operation of a unit.
struct HeroMessage
{
	std::string_view message;
	SystemId system;
	std::string_view operation;
};
constexpr HeroMessage hero_messages[] = {
	{"C_W_CARD_GET", SYS_CARD, "get"},
	{"C_W_CARD_STUNT_LEVEL_UP", SYS_CARD, "stuntLevelUp"},
	{"C_W_CARD_HPMAX_LEVEL_UP", SYS_CARD, "HPMaxLevelUp"},
	{"C_W_SET_CARD", SYS_ARMY, "setCard"},
	{"C_W_EQUIP_ITEM", SYS_ARMY, "EquipItem"},
};

enum class Trait
{
	skill,
	health
};

struct CardLevels
{
	std::int64_t StuntLv = 1;
	std::int64_t HPMaxLv = 1;
};
CardLevels levelsOfCard(const Records<CooldownRecord>& cooldowns, std::int64_t data_id);

// The player's own levels, each a row of the table `Exp`. Nothing raises them today.
struct BasicLevels
{
	std::int64_t MagAtkLv = 1;
	std::int64_t PhyAtkLv = 1;
	std::int64_t HealLv = 1;
	std::int64_t MagicLv = 1;
};
BasicLevels basicLevelsOf(const Records<CooldownRecord>& cooldowns);

int slotOfCard(std::int64_t data_id); // its place in the collection, from 1; 0 for no card of ours

// The last four digits of a stat's id are its level.
constexpr std::int64_t statAtLevel(std::int64_t stat, std::int64_t level)
{
	return stat / 10000 * 10000 + level;
}

// For the step from `level` to the next; 0 when there is no such step.
CardPrice priceOfRaising(std::int64_t quality, Trait trait, std::int64_t level, bool in_gold);

// Each returns 0, or the code of a refusal: then nothing has changed.
int pay(BasicRecord& purse, CardPrice price);
int buyCard(HeroBooks books, std::int64_t slot);
int raiseCard(HeroBooks books, std::int64_t card, std::int64_t slot, Trait trait, bool in_gold);
int makeLeader(HeroBooks books, std::int64_t card);

// A cooldown record that never ends, made when it is first needed.
CooldownRecord& lastingRecord(Records<CooldownRecord>& cooldowns, std::int64_t id);
