#include "runtime/reports.h"

#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "engine/text/text_field.h"
#include "runtime/ui/resting.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace
{
template <class Visit>
void visitShown(const Node& node, const Visit& visit)
{
	if (!node.visible)
		return;
	visit(node);
	for (const NodePtr& child : node.children())
		visitShown(*child, visit);
}

template <class Visit>
void visitScreen(const Visit& visit)
{
	if (const NodePtr scene = runningScene())
		visitShown(*scene, visit);
}

// The letters that a node shows now.
std::string wordsOn(const Node& node)
{
	if (const auto* label = dynamic_cast<const Label*>(&node))
		return label->text();
	if (const auto* field = dynamic_cast<const TextField*>(&node))
		return field->secret ? "" : field->text();
	return "";
}

bool canBeRead(const Node& node)
{
	for (const Node* above = &node; above; above = above->parent())
		if (above->opacity <= 0)
			return false;
	return true;
}

bool isPartOf(const Node* node, const Node& whole)
{
	while (node && node != &whole)
		node = node->parent();
	return node != nullptr;
}

// A layout that was put over a screen and wants an answer.
bool isPopup(const Node& node)
{
	if (node.name.empty() || !node.parent() || !node.touchable || !layoutExists(node.name))
		return false;
	bool asks = false;
	visitShown(node, [&asks](const Node& part) { asks = asks || dynamic_cast<const Button*>(&part); });
	return asks;
}
}

std::vector<Button*> visibleButtons()
{
	std::vector<Button*> buttons;
	visitScreen(
		[&buttons](const Node& node)
		{
			if (auto* button = dynamic_cast<const Button*>(&node); button && !button->handler_name.empty())
				buttons.push_back(const_cast<Button*>(button));
		});
	return buttons;
}

Point middleOnScreen(const Node& node)
{
	return node.toScreen()({node.size.width / 2, node.size.height / 2});
}

bool canBePressed(const Button& button)
{
	return button.isEnabled() && isPartOf(touchOwnerAt(middleOnScreen(button)), button);
}

nlohmann::json screenReport()
{
	nlohmann::json report = {{"scene", nullptr}, {"popups", nlohmann::json::array()},
		{"texts", nlohmann::json::array()}, {"buttons", nlohmann::json::array()}};
	if (const NodePtr scene = runningScene())
		report["scene"] = scene->name;
	visitScreen(
		[&report](const Node& node)
		{
			if (isPopup(node))
				report["popups"].push_back(node.name);
			if (const std::string words = wordsOn(node); !words.empty() && canBeRead(node))
				report["texts"].push_back(words);
		});
	for (const Button* button : visibleButtons())
		if (canBePressed(*button) && !isResting(*button))
			report["buttons"].push_back(button->handler_name);
	return report;
}
