// Reports a failed level to the analytics: how much of each goal was still missing.
#pragma once

#include <string_view>

void reportFailure(std::string_view reason); // "fail" or "quit"
