// What the game can send and the server does not carry out yet. Each is refused alone, like any other "no".
// Whoever gives one its row in a table deletes its line here; in the end this file is gone.
#include "server/operations/tables.h"

namespace
{
constexpr ClosedOperation list[] = {};
}

std::span<const ClosedOperation> operationsNotOpenYet()
{
	return list;
}
