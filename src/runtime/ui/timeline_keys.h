// The callback keys of a layout's timelines ("calls" in docs/layouts.md). A key's first character tells its
// kind: "&" resets, "@" is a hit, "$" names a mask, and any other key only marks a moment. A screen that goes
// on after a timeline waits for the timeline's end, not for a key.
#pragma once

#include <string>

class Node;

// For each key, when the layout is built. False for a key that resets: it binds nothing.
bool GameLayer_RegistCallBack(Node& layer, const std::string& key);

void reachCallbackKey(Node& layer, const std::string& key); // a timeline has come to the key
