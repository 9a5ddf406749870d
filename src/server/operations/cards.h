// Some of the heroes' requests come as world messages of their own (`hero_messages` in rules/cards/heroes.h).
#pragma once

#include "server/operations/operations.h"

std::optional<Operation> operationOfHeroMessage(const Value::List& message); // its code, then its values
