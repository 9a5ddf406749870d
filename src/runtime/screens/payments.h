// What other rooms ask of the cash desk. `payments/` defines it.
#pragma once

#include "core/value.h"

void TrueMoneyCallback(const Value::List& result);
