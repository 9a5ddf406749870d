#include "runtime/names.h"

#include "core/log.h"
#include "runtime/text/texts.h"

#include <map>

namespace
{
struct Named
{
	ButtonHandler handler;
	EntryPoint entry_point;
};

std::map<std::string, Named, std::less<>> names;
bool is_sealed = false;

const Named& lookUp(std::string_view name)
{
	static const Named nothing;
	const auto found = names.find(name);
	if (found != names.end())
		return found->second;
	if (is_sealed)
		throw UndeclaredName(name);
	return nothing;
}
}

UndeclaredName::UndeclaredName(std::string_view name)
	: std::runtime_error(text(544) + std::string(name) + "  type=string")
{
}

void declareVar(std::string_view name, ButtonHandler handler)
{
	names.insert_or_assign(std::string(name), Named{std::move(handler), {}});
}

void declareVar(std::string_view name, std::function<void()> handler)
{
	declareVar(name, ButtonHandler([handler = std::move(handler)](int, Button*) { handler(); }));
}

void declareVar(std::string_view name, EntryPoint entry_point)
{
	names.insert_or_assign(std::string(name), Named{{}, std::move(entry_point)});
}

void declareVar(std::string_view name)
{
	names.insert_or_assign(std::string(name), Named{});
}

void disableUndeclaredVar()
{
	is_sealed = true;
}

void forgetNames()
{
	names.clear();
	is_sealed = false;
}

bool isDeclared(std::string_view name)
{
	return names.contains(name);
}

ButtonHandler buttonHandler(std::string_view name)
{
	return lookUp(name).handler;
}

// What the phone's side calls is outside the game: a wrong name from there must not end it.
void callEntryPoint(std::string_view name, const Value::List& arguments)
{
	try
	{
		if (const EntryPoint entry_point = lookUp(name).entry_point)
			entry_point(arguments);
	}
	catch (const UndeclaredName& error)
	{
		logMissing("entry point", error.what());
	}
}

const Value& firstOf(const Value::List& arguments)
{
	static const Value none;
	return arguments.empty() ? none : arguments.front();
}
