// The game's static records that come as plain rows, by table and key: hero cards, their skills and their
// sets, steps of growth, what a package may draw. Read once at the start, never changed afterwards. Items,
// missions and prices have typed tables of their own.
#pragma once

#include "core/value.h"

#include <string>

// Reads assets/tables/repository.json. Throws when it cannot, or when a row has no key; the others are there
// all the same.
void loadRepository();

// Files a row under its `ID`, steps of "Exp" and "Expend" under their `Level`; a later row replaces an
// earlier one. False when it has no key. Rows of "ItemPkg" with the same `ID` are drawn from together: they
// make one record, with a list `items` and `totalRate`, the sum of their `ItemRate`.
bool RepositoryInsertData(const std::string& repository, const Value& row);

const Value& GetData(const std::string& repository, std::int64_t key); // nothing where there is no such row
