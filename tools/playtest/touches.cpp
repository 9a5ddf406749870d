// Does a touch on a button's picture press that button? Each picture is tried at many points. Which of them
// can be seen follows from the order in which things are drawn, not from the game's own choice among buttons.
#include "playtest.h"

#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "runtime/reports.h"
#include "runtime/ui/screen_fit.h"

#include <algorithm>

namespace
{
constexpr float rim = 8; // of a small button that lies on a larger one
constexpr float places[] = {0.03f, 0.15f, 0.3f, 0.5f, 0.7f, 0.85f, 0.97f}; // across a picture, and up

// All that takes touches, the lowest first.
void collectDrawn(const Node& node, std::vector<const Node*>& drawn)
{
	if (!node.visible || !node.touchable)
		return;
	auto child = node.children().begin();
	for (; child != node.children().end() && (*child)->z() < 0; ++child)
		collectDrawn(**child, drawn);
	if (node.touch())
		drawn.push_back(&node);
	for (; child != node.children().end(); ++child)
		collectDrawn(**child, drawn);
}

bool hasRimAt(const Node& button, Point at)
{
	const Point own = button.toScreen().inverse()(at);
	return Rect{-rim, -rim, button.size.width + 2 * rim, button.size.height + 2 * rim}.contains(own);
}

bool hides(const Node& above, const Node& button, Point at)
{
	if (dynamic_cast<const Button*>(&above))
		return above.contains(at) || (hasRimAt(above, at) && button.contains(middleOnScreen(above)));
	const TouchHandler& touch = *above.touch();
	return (!touch.covers || touch.covers(at)) && touch.swallow;
}

bool isInSight(const Node& node, Point at)
{
	const float margin = tallScreenMargin();
	if (!Rect{0, -margin, 320, 480 + 2 * margin}.contains(at))
		return false;
	for (const Node* above = &node; above; above = above->parent())
		if (!above->letsTouchIn(at))
			return false;
	return true;
}

std::string wordFor(const Button& button)
{
	return button.handler_name.empty() ? button.picture().frame() : nameOf(button.handler_name);
}

void expectOwner(const Button& button, Point at)
{
	const auto* owner = dynamic_cast<const Button*>(touchOwnerAt(at));
	const bool right = button.isEnabled() ? owner == &button : !owner || owner->contains(at);
	if (!right)
		throw Failure("a touch on " + wordFor(button) + " at " + std::to_string(std::lround(at.x)) + " " +
			std::to_string(std::lround(at.y)) + " presses " + (owner ? wordFor(*owner) : "nothing"));
}

void expectTouches(const Words&)
{
	std::vector<const Node*> drawn;
	collectDrawn(*runningScene(), drawn);
	for (auto node = drawn.begin(); node != drawn.end(); ++node)
	{
		const auto* button = dynamic_cast<const Button*>(*node);
		if (!button)
			continue;
		const Transform place = button->toScreen();
		for (const float across : places)
			for (const float up : places)
			{
				const Point at = place({across * button->size.width, up * button->size.height});
				const auto hidesIt = [&](const Node* above) { return hides(*above, *button, at); };
				if (isInSight(*button, at) && std::none_of(node + 1, drawn.end(), hidesIt))
					expectOwner(*button, at);
			}
	}
}
}

Commands touchCommands()
{
	return {
		{"touches", "fails unless each button is pressed where its picture can be seen", expectTouches},
	};
}
