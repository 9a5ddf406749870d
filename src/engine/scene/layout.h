// Screens, popups and effects are layouts: trees of nodes with named timelines, one JSON file each in
// assets/layouts/ (see docs/layouts.md). Buttons and members are bound while a layout is built.
#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Button;

// How the game binds what a layout names. Set once at start.
struct LayoutHooks
{
	std::function<void(Node& root, const std::string& name, Node& node)> member{};
	std::function<void(Button& button, const std::string& binding)> method{};
	std::function<void(Node& layer, const std::string& key)> callback{}; // for every callback key, at load
	std::function<void(Node& layer, const std::string& key)> reached{};  // when a timeline comes to the key
	std::function<std::string(int number)> text{};                       // of the text table
};
void setLayoutHooks(LayoutHooks hooks);

// Builds a layout. The name may end in ".json" or not; "folder/name" reaches a folder of layouts. Plays the
// timeline "Default Timeline" when there is one. None, and a line in the log, when there is no such layout.
NodePtr buildLayout(std::string_view name);

// The layout as the first child of a new scene.
NodePtr buildLayoutScene(std::string_view name);

bool layoutExists(std::string_view name);
std::vector<std::string> allLayouts();

// The names that a layout refers to, and the errors in its file: for `check_assets`.
struct LayoutNames
{
	std::vector<std::string> frames, layouts, handlers, sounds, maps; // handlers as written, with their sound
	std::vector<std::string> members, timelines, keys;
	std::vector<int> texts;
	std::vector<std::string> problems;
};
LayoutNames layoutNames(std::string_view name);

// Defines a layout from a JSON text in place of a file. For tests.
void defineLayout(const std::string& name, std::string_view json);
