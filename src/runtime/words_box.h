// A few lines that a player has written for others to read: the layout `Part_words`. A field holds only one
// line, so it takes the keys unseen, and the label shows what it holds.
#pragma once

#include <functional>
#include <string>

class Node;
class TextField;

// From now on a tap on the box lets the player write. While the field is empty, the hint stands there, pale.
void letWordsBeWritten(Node& box, std::function<std::string()> hint);

// What was written is read here, never from the label.
TextField& wordsField(const Node& box);
