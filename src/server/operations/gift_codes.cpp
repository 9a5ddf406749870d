// A player hands in a gift code.
#include "server/gift_codes.h"

#include "core/clock.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/tables.h"
#include "server/world.h"

namespace
{
// A list of gold, coins and items with a name in it: such a list travels as a record.
Value told(const GiftCode& gift)
{
	Value::List items;
	for (const ItemCount& item : gift.reward.items)
		items.emplace_back(Value::List{item.id, item.count});
	Value::Record answer = {{"1", gift.reward.gold}, {"2", gift.reward.money}, {"3", items}};
	if (!gift.context.empty())
		answer["context"] = gift.context;
	return answer;
}

OperationResult redeem(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::string code = arguments.empty() ? "" : arguments.front().text();
	const std::optional<GiftCode> gift = findGiftCode(world.folder(), code);
	if (!gift)
		return {ERR_NO_REWARD_CODE};
	if (gift->player != 0 && gift->player != player.profile.PlayerId)
		return {ERR_REWARD_CODE_NOT_YOURS};
	if (!player.notes["gift codes"].asRecord().emplace(code, wallSeconds()).second)
		return {ERR_REWARD_CODE_HAVE_USED};
	giveReward(player.basic, player.items, gift->reward, wallSeconds());
	return {.extra = told(*gift)};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "VertifyRewardCode", redeem},
};
}

OperationTable giftCodeOperations()
{
	return table;
}
