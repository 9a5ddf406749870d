#include "runtime/ui/layouts.h"

#include "core/log.h"
#include "core/outside.h"
#include "core/steps.h"
#include "engine/scene/layout.h"
#include "engine/scene/widgets.h"
#include "runtime/names.h"
#include "runtime/screens/level.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/timeline_keys.h"

namespace
{
constexpr int effect_depth = 10;

std::string trimmed(const std::string& text)
{
	const std::size_t start = text.find_first_not_of(' ');
	return start == std::string::npos ? "" : text.substr(start);
}

// "Login02_04,Button.mp3": who is called, and what is heard. A button sounds only when its layout says so.
void bindButton(Button& button, const std::string& binding)
{
	const std::vector<std::string> parts = Split(binding, ",");
	const std::string handler = trimmed(parts.front());
	if (handler.empty())
		return;
	if (parts.size() > 1)
		if (const std::string sound = trimmed(parts[1]); !sound.empty())
			button.sound = inLowerCase(sound) == "no" ? "" : sound;
	button.handler_name = handler;
	try
	{
		button.on_tap = buttonHandler(handler);
	}
	catch (const UndeclaredName& error)
	{
		logMissing("handler", error.what());
	}
	guardPurchase(button);
}

Node& addTouchLayer(Node& parent, TouchHandler handler, bool swallow)
{
	const NodePtr layer = makeNode();
	handler.priority = popup_priority;
	handler.swallow = swallow;
	layer->setTouch(std::move(handler));
	parent.addChild(layer, 0, modal_layer_tag);
	return *layer;
}

NodePtr placed(NodePtr node, std::optional<Point> position)
{
	if (node && position)
		node->position = *position;
	return node;
}
}

void bindLayouts()
{
	setLayoutHooks({.method = bindButton,
		.callback = GameLayer_RegistCallBack,
		.reached = reachCallbackKey,
		.text = text});
}

NodePtr getLayoutNode(std::string_view layout, std::optional<Point> position)
{
	NodePtr node = buildLayout(layout);
	if (!node)
		node = makeNode();
	node->name = layout;
	return placed(node, position);
}

NodePtr getLayoutScene(std::string_view layout)
{
	return buildLayoutScene(layout);
}

NodePtr getGlobalPreloadingResources(std::string_view layout, std::optional<Point> position)
{
	const auto kept = PreLoadingGlobalResource.layouts.find(layout);
	if (kept != PreLoadingGlobalResource.layouts.end() && !kept->second.empty())
		return placed(kept->second.front(), position);
	logMissing("kept layout", layout);
	return getLayoutNode(layout, position);
}

Node& showModulLayer(Node& parent, Node* panel, TouchHandler handler)
{
	Node& layer = addTouchLayer(parent, std::move(handler), true);
	if (panel)
		panel->moveTo(parent, panel->z());
	return layer;
}

Node& touchModulLayer(Node& parent, TouchHandler handler)
{
	return addTouchLayer(parent, std::move(handler), false);
}

void addEffectANode(Node& parent, std::string_view layout, Point position, std::string_view timeline)
{
	const NodePtr effect = getPreloadingResources(layout, position);
	parent.addChild(effect, effect_depth);
	removeNodeWhenActionEnd(*effect, timeline);
}

void removeNodeByActionTime(Node& node, float seconds)
{
	after(seconds, node.lifetime(), [&node] { node.remove(); });
}

void removeNodeWhenActionEnd(Node& node, std::string_view timeline)
{
	node.play(timeline);
	removeNodeByActionTime(node, node.timelineLength(timeline));
}
