// Checks for untrusted input: addresses and file names that come from servers.
#pragma once

#include <string>
#include <string_view>

// http or https. Any other kind could name a file or start a program.
bool isWebAddress(std::string_view address);

// Latin letters, digits, "-", "_" and ".", with no dot in front: such a name cannot leave its folder.
bool isBareFileName(std::string_view name);

bool isDigits(std::string_view text); // false for an empty text

std::string inLowerCase(std::string text); // Latin letters: for names whose case does not count
