// Addresses that the game shows to its player (`cCallURLNoKill`) go to a browser, if it was given one. Only
// the game in a window is: no test and no `playtest` ever opens a page.
#pragma once

#include <functional>
#include <string>

using Browser = std::function<void(const std::string& address)>;
void browseWith(Browser browser); // none: the address only goes to the log

void desktopBrowser(const std::string& address); // the one that the user has chosen; does not wait for it

// A page was opened a moment ago: who turns from the game now has left it for the browser.
bool isGoingToBrowser();
