#include "server/operations/operations.h"

#include "core/clock.h"
#include "rules/energy.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/event_standings.h"
#include "server/friendship.h"
#include "server/neighbourly.h"
#include "server/operations/tables.h"
#include "server/post.h"
#include "server/world.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr std::size_t most_cooldowns = 2000; // each operation copies the player, so nobody may grow for ever

// No number in it is so large that a sum or a difference of times could overflow.
void holdWithinBounds(Value& value)
{
	if (value.isList())
		std::ranges::for_each(value.asList(), holdWithinBounds);
	else if (value.isRecord())
		for (auto& [name, member] : value.asRecord())
			holdWithinBounds(member);
	else if (value.isNumber() && std::abs(value.number()) > static_cast<double>(any_number.most))
		value = value.number() < 0 ? any_number.least : any_number.most;
}

const KnownOperation* find(const Operation& operation)
{
	for (const OperationTable table : operationTables())
		for (const KnownOperation& known : table)
			if (static_cast<int>(known.system) == operation.system &&
				cGetMessageCode(known.name) == operation.code)
				return &known;
	return nullptr;
}
}

std::vector<OperationTable> operationTables()
{
	return {profileOperations(), updateOperations(), levelOperations(), afterLevelOperations(),
		friendOperations(), mailOperations(), eventRunOperations(), eventPrizeOperations(),
		eventRankOperations(), eventDrawOperations(), rescueOperations(), itemOperations(),
		rewardOperations(), videoOperations(), everyDayOperations(), giftCodeOperations(),
		paymentOperations(), membershipOperations(), cardOperations()};
}

std::int64_t wholeAt(const Arguments& arguments, std::size_t place)
{
	return place < arguments.size() ? arguments[place].whole() : 0;
}

PlayerBooks booksOf(PlayerData& player)
{
	return {player.basic, player.levels, player.items, player.cooldowns};
}

void addCooldown(PlayerData& player, CooldownRecord record)
{
	player.cooldowns.insert_or_assign(record.ID, record);
}

OperationResult noteOnly(PlayerData&, const Arguments&)
{
	return {};
}

bool payGold(PlayerData& player, std::int64_t price)
{
	if (price < 0 || player.basic.Gold < price)
		return false;
	player.basic.Gold -= price;
	return true;
}

std::optional<Operation> Operation::read(const Value::List& frame)
{
	constexpr std::size_t head = 3;
	if (frame.size() < head || frame[2].whole(-1) != static_cast<std::int64_t>(frame.size() - head))
		return {};
	return Operation{frame[0].whole(), frame[1].whole(), {frame.begin() + head, frame.end()}};
}

OperationResult carryOut(const Operation& operation, PlayerData& player, World& world)
{
	const KnownOperation* known = find(operation);
	if (!known)
		return {ERROR_INDEX};
	const PlayerData before = player;
	const World::Draft draft_before = world.draft;
	world.asking = &player;
	const OwnAffair* own = std::get_if<OwnAffair>(&known->carry_out);
	Arguments arguments = operation.arguments;
	std::ranges::for_each(arguments, holdWithinBounds);
	OperationResult result =
		own ? (*own)(player, arguments) : std::get<WorldAffair>(known->carry_out)(player, arguments, world);
	world.asking = nullptr;
	if (player.cooldowns.size() > std::max(most_cooldowns, before.cooldowns.size()))
		result = {ERROR_INDEX};
	if (result.error != 0)
	{
		player = before;
		world.draft = draft_before;
	}
	return result;
}

OperationResult carryOut(const Operation& operation, PlayerData& player)
{
	World neighbours_alone;
	return carryOut(operation, player, neighbours_alone);
}

void catchUp(PlayerData& player, World& world)
{
	world.asking = &player;
	mendEnergyClock(player.basic, wallSeconds()); // also while he plays: the game does so at its next look
	sendUntakenPrizes(player, wallSeconds());     // of the week that closeWeek drops
	closeWeek(player, wallSeconds());
	sendUntakenPrizes(player, wallSeconds());
	hearFromNeighbours(player, world);
	refreshFriends(player, world);
	dropNeedlessRequests(player, world);
	deliverLetters(player, wallSeconds());
	world.asking = nullptr;
}
