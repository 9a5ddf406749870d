// Builds the parts of the server's answers about a player's data. Changes always travel in a part of their
// own, as "JustUpdateData" with code 0: the game never saves what comes in an answer with an error. Their
// values are absolute.
#pragma once

#include "server/operations/operations.h"

// All of the player's data, to replace what a game holds; the game's queue begins anew.
Value::List wholeData(const PlayerData& player);
// All of the player's data as changes, over what a game holds; the game's operation count stays.
Value::List presentData(const PlayerData& player);
// The same without friends and mail, which are sent separately: they don't depend on the queue.
Value::List friendsAndMail(const PlayerData& player);
// What changed between two states of a player.
Value::List changedData(const PlayerData& before, const PlayerData& now);
// The same, as a push to a game that has not asked: added and removed mail and friends are announced as such.
Value::List newsOf(const PlayerData& before, const PlayerData& now);
bool hasLostRecords(const PlayerData& before, const PlayerData& now);
// Removals for those of a game's records, [system, [keys]] each, that the server does not hold.
Value::List unheldData(const PlayerData& player, const Value& holdings);

// The answer to a direct operation: what has changed, then the result.
Value::List answerTo(const Operation& operation, const OperationResult& result, const PlayerData& before,
	const PlayerData& now);
Value verdictOn(const Operation& operation, const OperationResult& result); // code and data
Value markOf(std::int64_t number);                                          // see rules/protocol/answers.h
Value questionForHoldings();
