#include "runtime/screens/payments.h"
#include "not_built_yet/closed_door.h"

void TrueMoneyCallback(const Value::List&)
{
	notBuiltYet("TrueMoneyCallback");
}
