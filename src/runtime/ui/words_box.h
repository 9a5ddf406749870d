// A box for a few lines that a player writes for others to read: the layout `Part_words`. A text field holds
// only one line, so a hidden field takes the keys, and a label shows its text.
#pragma once

#include "engine/text/text_field.h"

#include <functional>
#include <string>

// From now on a tap on the box lets the player write. While the field is empty, the hint stands there, pale.
void letWordsBeWritten(Node& box, std::function<std::string()> hint);

// What was written is read here, never from the label.
TextField& wordsField(const Node& box);
