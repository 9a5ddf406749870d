// The honest list of what is missing. What one room asks of another is declared in a header; until the other
// one is built, the function stands in this folder, in the file of its room: it says a friendly word when the
// player asked for the thing, goes on, and answers no. The folder shrinks, and in the end it is gone.
#pragma once

#include <string_view>

// The player hears that this is not open yet; its name goes to the log.
void notBuiltYet(std::string_view name);
