// The hero cards and their equipment. The game does none of this ahead of the server: it asks, and waits.
#include "server/operations/cards.h"

#include "core/chance.h"
#include "rules/cards/equipment.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/tables.h"

namespace
{
constexpr int in_coins = 1;
constexpr int in_gold = 2;

HeroBooks heroBooksOf(PlayerData& player)
{
	return {player.basic, player.cards, player.army, player.equipment, player.cooldowns};
}

// Argument: the card's place in the collection, from 1.
OperationResult sellCard(PlayerData& player, const Arguments& arguments)
{
	return {buyCard(heroBooksOf(player), wholeAt(arguments, 0))};
}

// Arguments: the card, its place in the collection, the currency. The answer names the card.
template <Trait trait>
OperationResult raise(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t card = wholeAt(arguments, 0);
	const std::int64_t currency = wholeAt(arguments, 2);
	if (currency != in_coins && currency != in_gold)
		return {ERROR_INDEX};
	return {raiseCard(heroBooksOf(player), card, wholeAt(arguments, 1), trait, currency == in_gold),
		Value::List{Value(card)}};
}

// Argument: the card. The answer names the leader before it.
OperationResult changeLeader(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t before = player.army.card;
	return {makeLeader(heroBooksOf(player), wholeAt(arguments, 0)), Value::List{Value(before)}};
}

// Arguments: 1 to put on or 0 to take off, the item. The answer names what was worn before.
OperationResult equip(PlayerData& player, const Arguments& arguments)
{
	const ItemsWorn before = itemsWorn(player.cooldowns);
	return {wearItem(heroBooksOf(player), wholeAt(arguments, 1), wholeAt(arguments, 0) != 0),
		Value::List(before.begin(), before.end())};
}

// Argument: the kind of draw.
OperationResult draw(PlayerData& player, const Arguments& arguments)
{
	return {drawItem(heroBooksOf(player), wholeAt(arguments, 0), randomUpTo(draw_rolls))};
}

// Argument: the item, which the answer names.
OperationResult levelUpItem(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t item = wholeAt(arguments, 0);
	return {raiseItem(heroBooksOf(player), item), Value::List{Value(item)}};
}

constexpr KnownOperation table[] = {
	{SYS_CARD, "get", sellCard},
	{SYS_CARD, "stuntLevelUp", raise<Trait::skill>},
	{SYS_CARD, "HPMaxLevelUp", raise<Trait::health>},
	{SYS_ARMY, "setCard", changeLeader},
	{SYS_ARMY, "EquipItem", equip},
	{SYS_ITEM, "get", draw},
	{SYS_ITEM, "levelUp", levelUpItem},
};
}

OperationTable cardOperations()
{
	return table;
}

std::optional<Operation> operationOfHeroMessage(const Value::List& message)
{
	for (const HeroMessage& known : hero_messages)
		if (!message.empty() && message[0].whole() == cGetMessageCode(known.message))
			return Operation{static_cast<int>(known.system), cGetMessageCode(known.operation),
				{message.begin() + 1, message.end()}};
	return {};
}
