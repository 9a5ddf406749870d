// Lookup of functions by name: a layout's button names its handler, `phone/` names the entry point that takes
// its answer. The module that owns a name declares it. Once the game has started, looking up an undeclared
// name is an error that shows at once. All other calls are checked by the compiler.
#pragma once

#include "core/value.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

class Button;

using ButtonHandler = std::function<void(int tag, Button* button)>;
using EntryPoint = std::function<void(const Value::List& arguments)>;

struct UndeclaredName : std::runtime_error
{
	explicit UndeclaredName(std::string_view name);
};

// A handler for buttons. Declaring a name again puts the new function in the old one's place.
void declareVar(std::string_view name, ButtonHandler handler);
void declareVar(std::string_view name, std::function<void()> handler);
// An entry point: a function that `phone/` calls.
void declareVar(std::string_view name, EntryPoint entry_point);
void declareVar(std::string_view name); // holds nothing yet

// From now on a name must have been declared. Before, an undeclared name gives an empty function.
void disableUndeclaredVar();
void forgetNames(); // for a new start of the game: undeclared names are allowed again

bool isDeclared(std::string_view name);
ButtonHandler buttonHandler(std::string_view name); // throws UndeclaredName
void callEntryPoint(std::string_view name, const Value::List& arguments);
const Value& firstOf(const Value::List& arguments); // a none value when the list is empty
