#include "engine/scene/touch.h"

#include "core/clock.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"
#include "engine/scene/watching.h"
#include "engine/text/text_field.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace
{
constexpr float smallest_scale = 0.05f; // what is smaller cannot be seen, so nobody means it
constexpr double double_click = 0.5;    // s from the end of one press to the next
constexpr double longest_pause = 1.5;   // s between two taps of a row
constexpr float same_place = 24;        // points: two taps never hit quite the same spot

struct Owner
{
	NodePtr node;
	bool taken; // by something inside it
};

struct Held
{
	Touch touch;
	std::vector<Owner> owners;
};

std::optional<Held> held;
Point last_touch;
double last_touch_ended = -double_click; // game time
bool others_since = false;               // buttons, since that touch began
double row_began = 0;                    // game time, see `rowOfTapsBegan`

bool isLargeEnough(const Node& node)
{
	const Transform place = node.toScreen();
	return std::min(std::hypot(place.a, place.b), std::hypot(place.c, place.d)) >= smallest_scale;
}

// All nodes that might take a touch here, from the top down.
void collect(const NodePtr& node, Point at, std::vector<NodePtr>& found)
{
	if (!node->visible || !node->touchable || !node->letsTouchIn(at))
		return;
	const std::vector<NodePtr>& children = node->children();
	for (auto child = children.rbegin(); child != children.rend(); ++child)
		collect(*child, at, found);
	if (node->touch() && isLargeEnough(*node))
		found.push_back(node);
}

bool covers(const Node& node, Point at)
{
	const auto area = node.touch()->covers;
	return !area || area(at);
}

// --- which button is meant ---

bool isButton(const NodePtr& node)
{
	return node->touch()->distance != nullptr;
}

float areaOnScreen(const Node& node)
{
	const Transform place = node.toScreen();
	return std::abs(place.a * place.d - place.b * place.c) * node.size.width * node.size.height;
}

bool liesOn(const Node& small, const Node& large)
{
	const Point middle = small.toScreen()({small.size.width / 2, small.size.height / 2});
	return areaOnScreen(small) < areaOnScreen(large) && large.touch()->distance(middle) <= 0;
}

// Which of these buttons is meant? The first one lies on top. None where the finger is only on disabled ones.
NodePtr meantButton(const std::vector<NodePtr>& buttons, Point at)
{
	std::vector<NodePtr> pictures; // under the finger, from the lowest up
	NodePtr seen, beside;
	for (auto next = buttons.rbegin(); next != buttons.rend(); ++next)
	{
		const NodePtr& button = *next;
		const float distance = button->touch()->distance(at);
		const auto carries = [&button](const NodePtr& picture) { return liesOn(*button, *picture); };
		if (distance <= 0)
		{
			pictures.push_back(button);
			beside = nullptr;
			if (covers(*button, at))
				seen = button;
		}
		else if (covers(*button, at) && std::ranges::all_of(pictures, carries) &&
			(!beside || distance <= beside->touch()->distance(at)))
		{
			beside = button;
		}
	}
	return beside ? beside : seen;
}

// Takes out the buttons that are not meant. Whatever else may keep the touch, such as a list, a panel or a
// veil, parts the buttons in front of it from those behind: of each group at most one stays. Mere listeners
// all stay.
void dropUnmeantButtons(std::vector<NodePtr>& asked, Point at)
{
	const auto mayKeep = [at](const NodePtr& node)
	{ return !isButton(node) && covers(*node, at) && node->touch()->swallow; };
	for (auto from = asked.begin(); from != asked.end();)
	{
		const auto keeper = std::find_if(from, asked.end(), mayKeep);
		std::vector<NodePtr> buttons;
		std::copy_if(from, keeper, std::back_inserter(buttons), isButton);
		const NodePtr meant = meantButton(buttons, at);
		const auto others = std::remove_if(
			from, keeper, [&meant](const NodePtr& node) { return isButton(node) && node != meant; });
		from = asked.erase(others, keeper);
		if (from != asked.end())
			++from;
	}
}

std::vector<NodePtr> askedAt(Point at)
{
	std::vector<NodePtr> found;
	if (const NodePtr scene = runningScene())
		collect(scene, at, found);
	std::stable_sort(found.begin(), found.end(),
		[](const NodePtr& a, const NodePtr& b) { return a->touch()->priority < b->touch()->priority; });
	dropUnmeantButtons(found, at);
	return found;
}

bool isWhereLastTouchBegan(Point at)
{
	return length(at - last_touch) <= same_place;
}

// The second click of two was meant for what lay there at the first.
bool isStrayClick(Point at)
{
	return others_since && gameTime() < last_touch_ended + double_click && isWhereLastTouchBegan(at);
}

// --- who has the touch ---

bool takesTouch(const Node& node)
{
	if (!node.isRunning() || !node.touch() || !node.isShown() || !isLargeEnough(node))
		return false;
	for (const Node* above = &node; above; above = above->parent())
		if (!above->touchable)
			return false;
	return true;
}

bool isInside(const Node& node, const Node& outer)
{
	const Node* above = node.parent();
	while (above && above != &outer)
		above = above->parent();
	return above != nullptr;
}

using Told = std::function<void(const Touch&)> TouchHandler::*;

void tell(const Owner& owner, Touch touch, Told what)
{
	if (!owner.node->touch())
		return;
	touch.taken = owner.taken;
	if (const auto function = owner.node->touch()->*what) // a copy: it may replace its own handler
		function(touch);
}

void cancel(const std::vector<Owner>& owners, const Touch& touch)
{
	for (const Owner& owner : owners)
		tell(owner, touch, &TouchHandler::cancelled);
}
}

ScreenWatcher& screenWatcher()
{
	static ScreenWatcher watcher;
	return watcher;
}

void touchBegan(int finger, Point at)
{
	if (held && held->touch.finger != finger)
		return;
	cancelTouches();
	if (TextField* field = openTextField(); field && !field->contains(at))
		textDone();

	screenWatcher().before_touch(at);
	const bool is_stray = isStrayClick(at);
	others_since = false;
	if (gameTime() > last_touch_ended + longest_pause || !isWhereLastTouchBegan(at))
		beginNewRowOfTaps();
	last_touch = at;
	held = Held{{finger, at, at, gameTime()}, {}};
	const Touch touch = held->touch;
	NodePtr keeper; // the node that keeps the touch from all behind it
	for (const NodePtr& node : askedAt(at))
	{
		// A node that was asked before may have changed the screen.
		if (!takesTouch(*node))
			continue;
		const bool follows = keeper && node->touch()->follows && isInside(*keeper, *node);
		if ((keeper && !follows) || !covers(*node, at))
			continue;
		if (is_stray && isButton(node))
		{
			keeper = node; // it does nothing, but a list can be dragged by it
			continue;
		}
		Touch told = touch;
		told.taken = follows;
		const auto began = node->touch()->began;
		if (began && !began(told))
			continue;
		if (!held || !node->isRunning())
			return;
		held->owners.push_back({node, follows});
		if (!keeper && node->touch() && node->touch()->swallow)
			keeper = node;
	}
}

void touchMoved(int finger, Point at)
{
	if (!held || held->touch.finger != finger || held->touch.at == at)
		return;
	held->touch.at = at;
	const Held now = *held;
	for (const Owner& owner : now.owners)
	{
		const auto owns = [&](const Owner& other) { return other.node == owner.node; };
		if (held && std::any_of(held->owners.begin(), held->owners.end(), owns))
			tell(owner, now.touch, &TouchHandler::moved);
	}
}

void touchEnded(int finger, Point at)
{
	if (!held || held->touch.finger != finger)
		return;
	touchMoved(finger, at);
	if (!held)
		return;
	last_touch_ended = gameTime();
	const Held ended = *std::exchange(held, std::nullopt);
	for (const Owner& owner : ended.owners)
		if (owner.node->isRunning())
			tell(owner, ended.touch,
				takesTouch(*owner.node) ? &TouchHandler::ended : &TouchHandler::cancelled);
}

void cancelTouches()
{
	if (!held)
		return;
	const Held lost = *std::exchange(held, std::nullopt);
	cancel(lost.owners, lost.touch);
}

bool isFingerDown()
{
	return held.has_value();
}

Point lastTouchPoint()
{
	return last_touch;
}

double lastTouchEnded()
{
	return last_touch_ended;
}

double rowOfTapsBegan()
{
	return row_began;
}

void beginNewRowOfTaps()
{
	row_began = gameTime();
}

void otherButtonsLieHere()
{
	others_since = true;
}

void takeTouchOver(const Touch& touch, const Node& by)
{
	if (!held || held->touch.finger != touch.finger)
		return;
	std::vector<Owner> lost, kept;
	for (const Owner& owner : held->owners)
		(owner.node.get() == &by ? kept : lost).push_back(owner);
	held->owners = kept;
	cancel(lost, touch);
}

void touchesLeave(const Node& node)
{
	if (!held || !node.touch())
		return;
	const auto owner = std::find_if(held->owners.begin(), held->owners.end(),
		[&](const Owner& candidate) { return candidate.node.get() == &node; });
	if (owner == held->owners.end())
		return;
	const Owner lost = *owner;
	held->owners.erase(owner);
	tell(lost, held->touch, &TouchHandler::cancelled);
}

Node* touchOwnerAt(Point at)
{
	for (const NodePtr& node : askedAt(at))
		if (covers(*node, at) && node->touch()->swallow)
			return node.get();
	return nullptr;
}
