// The hero cards. Everybody has the first one from the start; the others are bought, each once.
#include "rules/card_tables.h"
#include "rules/result_codes.h"
#include "server/operations/tables.h"

#include <algorithm>

namespace
{
// The card's place in the collection, from 1.
OperationResult sellCard(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t slot = wholeAt(arguments, 0);
	if (slot < 1 || slot > std::ssize(CardIDs))
		return {ERROR_INDEX};
	const std::int64_t kind = CardIDs[static_cast<std::size_t>(slot - 1)];
	if (std::ranges::any_of(player.cards, [kind](const auto& held) { return held.second.DataId == kind; }))
		return {ERROR_SOLD_OUT};

	const CardPrice price = priceOfCard(slot);
	std::int64_t& purse = price.in_gold ? player.basic.Gold : player.basic.Money;
	if (purse < price.amount)
		return {price.in_gold ? NOT_ENOUGH_GOLD : NOT_ENOUGH_MONEY};
	purse -= price.amount;
	const std::int64_t card = ++player.basic.ItemUUID;
	player.cards[card] = {card, kind};
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_CARD, "get", sellCard},
};
}

OperationTable cardOperations()
{
	return table;
}
