// Helpers for layouts: load one, block touches for a while, play an effect and remove it. (Popups open
// through `popup.h`.) The delayed steps of these functions belong to the node that they concern.
#pragma once

#include "engine/scene/node.h"
#include "engine/scene/touch.h"

#include <optional>
#include <string_view>

void bindLayouts(); // buttons and members of every layout built from now on

// The root of a new layout, on no screen yet. A layout that is missing reads as an empty node.
NodePtr getLayoutNode(std::string_view layout, std::optional<Point> position = {});
NodePtr getLayoutScene(std::string_view layout); // none when it is missing

constexpr int modal_layer_tag = 2014;

// A layer that keeps every touch from what lies behind. With `panel`, it goes directly under that one.
Node& showModulLayer(Node& parent, Node* panel = nullptr, TouchHandler handler = {});
// A layer whose handler hears of the touches, but keeps none from what lies behind.
Node& touchModulLayer(Node& parent, TouchHandler handler = {});

void addEffectANode(Node& parent, std::string_view layout, Point position, std::string_view timeline);
void removeNodeByActionTime(Node& node, float seconds);
void removeNodeWhenActionEnd(Node& node, std::string_view timeline = "Default Timeline");

// --- Currently unused: kept as part of the interface.

// The one node of a layout that was built at start; whoever shows it elsewhere takes it off first.
NodePtr getGlobalPreloadingResources(std::string_view layout, std::optional<Point> position = {});
