// The figures of the hero cards: which cards there are, how far they grow, what a card earns when it is sent
// to a place by the river, and where fighters stand.
#pragma once

#include <array>
#include <cstdint>

// In the order of the collection. A card's last two digits are its own; the others name its family.
constexpr std::array<std::int64_t, 7> CardIDs = {
	4000001, 4000101, 4000201, 4000301, 4000401, 4000501, 4000601};
constexpr std::int64_t first_card = CardIDs[0]; // everybody has it

// In the same order. A card with a price in gold is sold for gold, any other for coins.
constexpr std::array<std::int64_t, 8> BuyCardGoldCost = {0, 388, 0, 1580, 0, 1980, 0, 2880};
constexpr std::array<std::int64_t, 8> BuyCardMoneyCost = {0, 0, 28888, 0, 88888, 0, 488888, 0};

struct CardPrice // of a card, of a level, or of a draw
{
	bool in_gold;
	std::int64_t amount;
};
constexpr CardPrice priceOfCard(std::int64_t slot) // its place in the collection, from 1
{
	const auto place = static_cast<std::size_t>(slot - 1);
	const bool in_gold = BuyCardGoldCost.at(place) != 0;
	return {in_gold, in_gold ? BuyCardGoldCost.at(place) : BuyCardMoneyCost.at(place)};
}

constexpr std::int64_t CardMaxLevel = 15;    // of its skill and of its health
constexpr std::int64_t TRY_PLAY_TIME = 1200; // s for which a card can be tried
constexpr int try_play_slots = 8;

// --- Currently unused: kept as part of the interface.

// A card is sent to a place for five minutes, an hour or six hours.
struct Placement
{
	std::int64_t Gain = 0;
	std::int64_t Require = 0;
};
enum PlacementPosition
{
	POS_JIN_GUANG = 1,
	POS_LV_RONG,
	POS_LIAN_SHUI_1,
	POS_LIAN_SHUI_2
};
constexpr std::int64_t TIME_5M = 300;
constexpr std::int64_t TIME_60M = 3600;
constexpr std::int64_t TIME_6H = 21600;

constexpr Placement HangConf(PlacementPosition position, std::int64_t duration)
{
	constexpr std::int64_t gains[4][3] = {
		{60, 600, 1800}, {80, 800, 2400}, {100, 1100, 3300}, {130, 1400, 4200}};
	const int length = duration == TIME_5M ? 0 : duration == TIME_60M ? 1 : 2;
	return {gains[position - 1][length], position - 1};
}

// On the design screen, both sides: the front row first, then the back row, then those across.
struct FighterPosition
{
	int x, y;
};
constexpr std::array<FighterPosition, 12> personPositionTable = {{{107, 390}, {90, 335}, {107, 280},
	{52, 382}, {39, 335}, {52, 288}, {215, 390}, {232, 335}, {215, 280}, {270, 382}, {283, 335}, {270, 288}}};
constexpr std::array<FighterPosition, 12> personEnemyPositionTable = {{{107, 390}, {90, 335}, {107, 280},
	{52, 382}, {39, 335}, {52, 288}, {210, 390}, {225, 335}, {210, 280}, {265, 382}, {270, 335}, {265, 288}}};
