#include "button_names.h"
#include "playtest.h"

#include "runtime/names.h"
#include "runtime/reports.h"

#include <algorithm>
#include <nlohmann/json.hpp>

std::string handlerOf(const std::string& name)
{
	const auto* found = std::ranges::find(button_names, name, &ButtonName::name);
	if (found != std::end(button_names))
		return std::string(found->handler);
	if (!isDeclared(name))
		throw Failure("there is no button of this name: " + name);
	return name;
}

std::string nameOf(const std::string& handler)
{
	const auto* found = std::ranges::find(button_names, handler, &ButtonName::handler);
	return found != std::end(button_names) ? std::string(found->name) : handler;
}

nlohmann::json screenInNames()
{
	nlohmann::json screen = screenReport();
	for (nlohmann::json& button : screen["buttons"])
		button = nameOf(button);
	return screen;
}
