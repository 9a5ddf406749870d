// Screens, popups and effects are layouts: trees of nodes with named timelines, one JSON file each in
// assets/layouts/ (see docs/layouts.md). Buttons and members are bound while a layout is built.
#pragma once

#include "engine/node.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Button;

// How the game binds what a layout names. Set once at start.
struct LayoutHooks
{
	std::function<void(Node& root, const std::string& name, Node& node)> member;
	std::function<void(Button& button, const std::string& binding)> method;
	std::function<void(Node& layer, const std::string& key)> callback;
};
void setLayoutHooks(LayoutHooks hooks);

// Builds a layout. The name may end in ".json" or not; "folder/name" reaches a folder of layouts. Plays the
// timeline "Default Timeline" when there is one. None, and a line in the log, when there is no such layout.
NodePtr buildLayout(std::string_view name);

// The layout as the first child of a new scene.
NodePtr buildLayoutScene(std::string_view name);

bool layoutExists(std::string_view name);
std::vector<std::string> allLayouts();
