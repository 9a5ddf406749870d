// "Level 12", as the top bar, the pause menu and the result screen say it.
#pragma once

#include <string>

std::string levelTitle(int level);
