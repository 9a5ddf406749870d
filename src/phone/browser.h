// Opens the addresses that the game shows to its player (`cCallURLNoKill`). Only the game in a window sets a
// browser: no test and no `playtest` ever opens a page.
#pragma once

#include <functional>
#include <string>

using Browser = std::function<void(const std::string& address)>;
void browseWith(Browser browser); // none: the address only goes to the log

void desktopBrowser(const std::string& address); // the user's default browser; does not block

// True just after a page was opened: a loss of focus then means that the player went to the browser.
bool isGoingToBrowser();
