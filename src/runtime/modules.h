// The game starts module by module, in one fixed order. A module's `load` declares the names that layouts and
// the phone know it by, and puts its state back to the beginning. A module that fails is reported and all
// later ones still run, but such a game does not open: it shows one notice whose only button quits.
#pragma once

#include <span>
#include <string_view>

struct Module
{
	std::string_view name;
	void (*load)(); // none: nothing to prepare
};

// True once something went wrong while the game was loading; stays so for the whole run.
extern bool ScriptExecError;

void reportLoadError(std::string_view what, std::string_view where);
void runModule(const Module& module);
void runModules(std::span<const Module> modules);
