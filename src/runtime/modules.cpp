#include "runtime/modules.h"

#include "core/log.h"

#include <exception>
#include <string>

bool ScriptExecError = false;

void reportLoadError(std::string_view what, std::string_view where)
{
	ScriptExecError = true;
	tlog(std::string(40, '-'));
	tlog("SCRIPT ERROR:", what);
	tlog("in", where);
}

void runModule(const Module& module)
{
	if (!module.load)
		return;
	try
	{
		module.load();
	}
	catch (const std::exception& error)
	{
		reportLoadError(error.what(), module.name);
	}
}

void runModules(std::span<const Module> modules)
{
	for (const Module& module : modules)
		runModule(module);
}
