// A developer's look into a value, for any line of code. `./play --debug` writes it to the log; without the
// option, nothing is written. A list or record is named by its address, a list's entries by their places from
// 0. Nothing secret goes into a log.
#pragma once

#include "core/value.h"

void printMore(const Value& value);  // all of it, down to eight levels below
void printTable(const Value& value); // its entries, a line each
void printMap(const Value& value);   // its entries, and those of its entries
