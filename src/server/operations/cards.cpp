// The hero cards. Everybody has the first one from the start; this server sells no other.
#include "rules/result_codes.h"
#include "server/operations/tables.h"

namespace
{
OperationResult sellCard(PlayerData&, const Arguments&)
{
	return {ERROR_SOLD_OUT};
}

constexpr KnownOperation table[] = {
	{SYS_CARD, "get", sellCard},
};
}

OperationTable cardOperations()
{
	return table;
}
