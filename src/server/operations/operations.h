// What the numbered and the direct operations of the game do to a player's data on the server. The game has
// carried most of them out already when they arrive; the server does the same by the same rules.
#pragma once

#include "server/player_data.h"

class World;

struct Operation
{
	std::int64_t system = 0;
	std::int64_t code = 0;
	Value::List arguments;

	static std::optional<Operation> read(const Value::List& frame); // [system, code, count, arguments...]
};

struct OperationResult
{
	int error = 0; // then nothing was changed
	Value extra = Value::List();
	Value::List more = {}; // parts of the answer besides what has changed here
	int success = 0;       // the code that says so, where it is not 0
	// A record whose removal travels with the verdict, so that the game's handler still sees it.
	std::optional<std::int64_t> removed = {};
};

// An operation that stands in no table is refused.
OperationResult carryOut(const Operation& operation, PlayerData& player, World& world);
OperationResult carryOut(const Operation& operation, PlayerData& player); // among the neighbours alone

// Applies what time alone brings about. Called at the login, before operations, and every few seconds.
void catchUp(PlayerData& player, World& world);
