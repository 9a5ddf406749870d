#include "button_names.h"
#include "playtest.h"

#include "runtime/reports.h"

#include <algorithm>
#include <nlohmann/json.hpp>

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
