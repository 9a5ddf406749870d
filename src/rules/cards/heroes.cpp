#include "rules/cards/heroes.h"

#include "rules/cards/repository.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/protocol/result_codes.h"
#include "rules/table_file.h"

#include <algorithm>

namespace
{
constexpr std::int64_t rows_of_a_quality = 20; // in the table `Expend`

std::int64_t recordOfLevels(std::int64_t data_id)
{
	return composedCooldown(COOL_CARD_LEVELS, slotOfCard(data_id));
}
}

CardLevels levelsOfCard(const Records<CooldownRecord>& cooldowns, std::int64_t data_id)
{
	const auto level = [](std::int64_t kept) { return std::clamp<std::int64_t>(kept, 1, CardMaxLevel); };
	const CooldownRecord* kept = rowOf(cooldowns, recordOfLevels(data_id));
	return kept ? CardLevels{level(kept->Flag1), level(kept->Flag2)} : CardLevels();
}

BasicLevels basicLevelsOf(const Records<CooldownRecord>& cooldowns)
{
	const CooldownRecord* kept = rowOf(cooldowns, COOL_BASIC_LEVELS);
	return kept ? BasicLevels{kept->Flag1, kept->Flag2, kept->Flag3, kept->Flag4} : BasicLevels();
}

int slotOfCard(std::int64_t data_id)
{
	const auto place = std::ranges::find(CardIDs, data_id);
	return place == CardIDs.end() ? 0 : static_cast<int>(place - CardIDs.begin()) + 1;
}

CardPrice priceOfRaising(std::int64_t quality, Trait trait, std::int64_t level, bool in_gold)
{
	if (level >= CardMaxLevel)
		return {in_gold, 0};
	const std::string column = trait == Trait::skill ? "CardKillExpend" : "CardHpExpend";
	const Value& prices = GetData("Expend", quality * rows_of_a_quality + level + 1);
	return {in_gold, prices[column + (in_gold ? "2" : "1")].whole()};
}

int pay(BasicRecord& purse, CardPrice price)
{
	std::int64_t& held = price.in_gold ? purse.Gold : purse.Money;
	if (held < price.amount)
		return price.in_gold ? NOT_ENOUGH_GOLD : NOT_ENOUGH_MONEY;
	held -= price.amount;
	return 0;
}

int buyCard(HeroBooks books, std::int64_t slot)
{
	if (slot < 1 || slot > std::ssize(CardIDs))
		return ERROR_INDEX;
	const std::int64_t kind = CardIDs[static_cast<std::size_t>(slot - 1)];
	if (std::ranges::any_of(books.cards, [kind](const auto& held) { return held.second.DataId == kind; }))
		return ERROR_SOLD_OUT;
	if (const int refusal = pay(books.basic, priceOfCard(slot)))
		return refusal;
	const std::int64_t card = ++books.basic.ItemUUID;
	books.cards[card] = {card, kind};
	return 0;
}

int raiseCard(HeroBooks books, std::int64_t card, std::int64_t slot, Trait trait, bool in_gold)
{
	const CardRecord* held = rowOf(books.cards, card);
	if (!held || slot != slotOfCard(held->DataId))
		return ERROR_INDEX;
	CardLevels levels = levelsOfCard(books.cooldowns, held->DataId);
	std::int64_t& level = trait == Trait::skill ? levels.StuntLv : levels.HPMaxLv;
	const CardPrice price =
		priceOfRaising(GetData("Card", held->DataId)["Quality"].whole(), trait, level, in_gold);
	if (price.amount == 0)
		return ERROR_SOLD_OUT;
	if (const int refusal = pay(books.basic, price))
		return refusal;
	++level;
	CooldownRecord& kept = lastingRecord(books.cooldowns, recordOfLevels(held->DataId));
	kept.Flag1 = levels.StuntLv;
	kept.Flag2 = levels.HPMaxLv;
	return 0;
}

int makeLeader(HeroBooks books, std::int64_t card)
{
	if (!books.cards.contains(card))
		return ERROR_INDEX;
	books.army.card = card;
	return 0;
}

CooldownRecord& lastingRecord(Records<CooldownRecord>& cooldowns, std::int64_t id)
{
	return runningCooldown(cooldowns, permanentCooldown(id, 0));
}
