// From launch to the first picture: every module in its order, then the opening, then the login.
#pragma once

#include "runtime/modules.h"

#include <span>

std::span<const Module> coreModules();   // constants, data units, rules, the phone's answers
std::span<const Module> screenModules(); // screens, dialogs, the level's flow

// Runs the modules and opens the game. When one of them failed, a notice is all that opens.
void loadModules(
	std::span<const Module> core = coreModules(), std::span<const Module> screens = screenModules());

// --- Currently unused: kept as part of the interface.
void exec(std::string_view module); // runs one module's load again
