// The names by which texts reach code: a layout's button names its handler, the phone names the entry point
// that takes its answer. Every such name is declared by the module that owns it. Once the game has started,
// asking for a name that nobody declared is a fault that shows at once. Everywhere else the compiler is the
// guard.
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
// A function that the phone's side calls.
void declareVar(std::string_view name, EntryPoint entry_point);
void declareVar(std::string_view name); // holds nothing yet

// From now on a name must have been declared. Before, one that was not reads as nothing.
void disableUndeclaredVar();
void forgetNames(); // open again: a new start of the game

bool isDeclared(std::string_view name);
ButtonHandler buttonHandler(std::string_view name); // throws UndeclaredName
void callEntryPoint(std::string_view name, const Value::List& arguments);
const Value& firstOf(const Value::List& arguments); // nothing when there are none
