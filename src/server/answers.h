// The parts of which the server's answers about a player's data are made. Changes always travel by
// themselves, as "JustUpdateData" with code 0: the game never saves what comes in an answer with an error.
// Their values are absolute.
#pragma once

#include "server/operations/operations.h"

// All of it, in place of what a game holds; its queue begins anew.
Value::List wholeData(const PlayerData& player);
// All of it as changes, over what a game holds; its count of operations stays.
Value::List presentData(const PlayerData& player);
// But friends and mail, which go by themselves: they have nothing to do with the queue, and don't wait for
// it.
Value::List friendsAndMail(const PlayerData& player);
// What changed between the two.
Value::List changedData(const PlayerData& before, const PlayerData& now);
// The same for a game that has not asked: letters and friends that come and go are announced as such.
Value::List newsOf(const PlayerData& before, const PlayerData& now);
bool hasLostRecords(const PlayerData& before, const PlayerData& now);
// Removals for those of a game's records, [system, [keys]] each, that the server does not hold.
Value::List unheldData(const PlayerData& player, const Value& holdings);

// To an operation that came at once: what has changed, then the verdict.
Value::List answerTo(const Operation& operation, const OperationResult& result, const PlayerData& before,
	const PlayerData& now);
Value verdictOn(const Operation& operation, const OperationResult& result); // code and data
Value markOf(std::int64_t number);                                          // see rules/answers.h
Value questionForHoldings();
