// A text of any length from outside, such as an announcement. Its window is a list in the layout, whose row holds
// one line as its member `words`. What fits stands in the window's middle; a longer text is scrolled.
#pragma once

#include <string>
#include <string_view>

class Popup;

void setLongText(const Popup& popup, std::string_view window, const std::string& words);
