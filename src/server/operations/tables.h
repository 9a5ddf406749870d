// One table a subject, each in a file of its own: an operation's name, and the function that carries it out.
#pragma once

#include "rules/levels/level_results.h"
#include "server/operations/operations.h"

#include <span>
#include <string_view>
#include <variant>

using Arguments = Value::List;

// Most operations concern their player alone; the others also get the world (server/world.h).
using OwnAffair = OperationResult (*)(PlayerData& player, const Arguments& arguments);
using WorldAffair = OperationResult (*)(PlayerData& player, const Arguments& arguments, World& world);

struct KnownOperation
{
	SystemId system;
	std::string_view name;
	std::variant<OwnAffair, WorldAffair> carry_out;
};
using OperationTable = std::span<const KnownOperation>;

OperationTable profileOperations();
OperationTable updateOperations();
OperationTable levelOperations();
OperationTable eventRunOperations();
OperationTable eventPrizeOperations();
OperationTable eventRankOperations();
OperationTable eventDrawOperations();
OperationTable friendOperations();
OperationTable mailOperations();
OperationTable afterLevelOperations();
OperationTable itemOperations();
OperationTable cardOperations();
OperationTable rescueOperations();
OperationTable rewardOperations();
OperationTable everyDayOperations();
OperationTable giftCodeOperations();
OperationTable videoOperations();
OperationTable paymentOperations();
OperationTable membershipOperations();
std::vector<OperationTable> operationTables(); // all of them

// --- What the tables' functions share.
std::int64_t wholeAt(const Arguments& arguments, std::size_t place); // 0 when there is none
PlayerBooks booksOf(PlayerData& player);
void addCooldown(PlayerData& player, CooldownRecord record);
OperationResult noteOnly(PlayerData& player, const Arguments& arguments);
bool payGold(PlayerData& player, std::int64_t price);                  // false with too little
bool hasRoomForEnergy(const PlayerData& player, std::int64_t time);    // false also in a free hour
bool usePayment(PlayerData& player, int pay_type, std::int64_t index); // false when none is open
bool useWatchedVideo(PlayerData& player); // false when none waits for its extra moves
// What was earned in the events' last week and not taken, perhaps since the week ended
// during a run, comes by mail.
void sendUntakenPrizes(PlayerData& player, std::int64_t now);
bool handOutGift(PlayerData& player, std::int64_t gift, std::int64_t time); // false when it was bought before
