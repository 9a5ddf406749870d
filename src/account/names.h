// Names that players give themselves, and the one that a new player starts with.
#pragma once

#include <string>

std::string GetRandomName();
bool CheckIsBadWords(const std::string& name); // contains a banned word
