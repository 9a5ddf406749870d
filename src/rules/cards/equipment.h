// How the heroes' equipment is drawn, raised and worn. The server decides by these rules,
// and the screen shows prices by them. Items and their stats are rows of the table `Item`,
// which tools/make_card_tables writes.
#pragma once

#include "rules/cards/heroes.h"

#include <array>

// A weapon, an armour and a jewel of each quality. The digits: 5, the quality, the slot, 01.
constexpr std::array<std::int64_t, 15> ItemSeriesIDs = {
	51101, 51201, 51301, 52101, 52201, 52301, 53101, 53201, 53301, 54101, 54201, 54301, 55101, 55201, 55301};
constexpr std::int64_t ItemMaxLevel = 10;
constexpr std::int64_t best_quality = 5; // C, B, A, S, SS
constexpr std::int64_t high_quality = 4; // from here on, levels are paid in gold

// An item's `Subclass`, in the order of the line-up's slots.
constexpr std::int64_t subclass_weapon = 1002;
constexpr std::int64_t subclass_armour = 1003;
constexpr std::int64_t subclass_jewellery = 1004;

constexpr std::int64_t seriesOf(std::int64_t data_id)
{
	return data_id / 10000;
}

// --- drawing ---

constexpr int plain_draw = 1; // takes a box while there is one, and then coins
constexpr int gold_draw = 2;  // has the better odds

struct DrawPrice
{
	std::int64_t Money;
	std::int64_t Gold;
};
constexpr DrawPrice ItemRandomCost{.Money = 5000, .Gold = 60};
constexpr std::int64_t costBox = 1;
constexpr std::int64_t first_boxes = 3; // everybody begins with these

// In percent, by quality. All series of a quality are equally likely.
using DrawOdds = std::array<int, best_quality>;
constexpr DrawOdds plain_odds = {50, 30, 15, 4, 1};
constexpr DrawOdds gold_odds = {0, 30, 40, 22, 8};
constexpr int draw_rolls = 300; // three make a percent: one for each series of a quality

enum class DrawResult
{
	new_item = 1,
	upgrade, // of the item of that series that is held
	coins    // that item is at its last level
};

// The last draw is kept, so that a game that has missed its answer can still tell what it brought.
struct Draws
{
	std::int64_t Box = first_boxes; // that are left
	std::int64_t made = 0;
	DrawResult result = DrawResult::new_item;
	std::int64_t item = 0; // `UId`
	std::int64_t coins = 0;
};
Draws drawsOf(const Records<CooldownRecord>& cooldowns);

// --- raising and wearing ---

CardPrice priceOfItemLevel(std::int64_t data_id); // for its next level; 0 when there is none

using ItemsWorn = std::array<std::int64_t, 3>; // `pet1` to `pet3`: the `UId` in each slot, or 0
ItemsWorn itemsWorn(const Records<CooldownRecord>& cooldowns);

// What the three give together, at the lowest of their levels; 0 when they make no suit.
std::int64_t suitStatOf(const ItemsWorn& worn, const Records<EquipmentRecord>& equipment);

// Each returns 0, or the code of a refusal: then nothing has changed.
int drawItem(HeroBooks books, std::int64_t kind, int roll); // a roll from 1 to `draw_rolls`
int raiseItem(HeroBooks books, std::int64_t item);
int wearItem(HeroBooks books, std::int64_t item, bool wear); // in place of what its slot holds
