#include "runtime/ui/resting.h"

#include "core/clock.h"
#include "engine/scene/touch.h"
#include "engine/scene/watching.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace
{
constexpr double short_rest = 0.5; // s
constexpr float resting_opacity = 0.55f;
// Points around a button: it takes touches up to 8 beside itself, and two clicks never hit quite the same spot.
constexpr float reach = 8 + 16;
constexpr float shortest_swipe = 18;   // half a cell of the board: the finger is on the next piece
constexpr float passed_by = 2 * reach; // one that springs into place beside the finger has not passed it

std::map<std::string, std::function<bool(int)>, std::less<>> purchases; // by handler: which buttons cost

// What a button sells. A list that is filled anew has new buttons for the same offers.
struct Offer
{
	std::string handler;
	int tag;
	double since; // game time

	explicit Offer(const Button& button, double seen_since = gameTime())
		: handler(button.handler_name), tag(button.tag), since(seen_since)
	{
	}
	bool operator==(const Offer& other) const { return handler == other.handler && tag == other.tag; }
};

struct Rest
{
	Offer offer;
	double began = offer.since;
	std::optional<Point> appeared_at{}; // none: it was pressed
};

std::vector<std::weak_ptr<Node>> buttons; // those that cost something, at times at least
std::vector<Rest> rests;
std::vector<Offer> under_finger; // where the player last pressed, when last looked at

// A popup that has opened by itself, or the screen below one that has vanished so, until a button is pressed.
struct Unasked
{
	std::weak_ptr<Node> popup;
	double opened = gameTime();
};
std::vector<Unasked> unasked;
int presses_under_way = 0;

bool costsSomething(const Button& button)
{
	const auto found = purchases.find(button.handler_name);
	return found != purchases.end() && (!found->second || found->second(button.tag));
}

// --- what costs something on the screen ---

std::vector<std::shared_ptr<Button>> purchasesOnScreen()
{
	std::erase_if(buttons, [](const auto& button) { return button.expired(); });
	std::vector<std::shared_ptr<Button>> shown;
	for (const auto& button : buttons)
		if (const NodePtr node = button.lock(); node->isRunning())
			shown.push_back(std::static_pointer_cast<Button>(node));
	return shown;
}

// The spot of a button that a finger there would hit, or none when it is too far away.
std::optional<Point> spotUnder(Point place, const Button& button, float within)
{
	const Transform to_screen = button.toScreen();
	const Point at = to_screen.inverse()(place);
	const Point spot{std::clamp(at.x, 0.0f, button.size.width), std::clamp(at.y, 0.0f, button.size.height)};
	return length(at - spot) <= within ? std::optional(to_screen(spot)) : std::nullopt;
}

const Unasked* unaskedPopupOf(const Button& button)
{
	for (const Node* above = &button; above; above = above->parent())
		for (const Unasked& one : unasked)
			if (one.popup.lock().get() == above)
				return &one;
	return nullptr;
}

// A press that has hit another button was not aimed at this one.
bool hitsAnother(Point place, const Button& button)
{
	const auto* hit = dynamic_cast<const Button*>(touchOwnerAt(place));
	return hit && hit != &button;
}

bool isUnder(Point place, const Button& button, float within)
{
	const std::optional<Point> spot = spotUnder(place, button, within);
	return spot && touchOwnerAt(*spot) == &button && !hitsAnother(place, button);
}

// What a press here may buy without being meant to. Whatever has come unasked counts, wherever it lies: the
// player's next touch was meant for what was there before.
std::vector<Offer> offersAt(Point place, float within = reach)
{
	std::vector<Offer> offers;
	for (const auto& button : purchasesOnScreen())
	{
		const Unasked* popup = unaskedPopupOf(*button);
		const Point middle = button->toScreen()({button->size.width / 2, button->size.height / 2});
		if (isUnder(place, *button, within) && costsSomething(*button))
			offers.emplace_back(*button);
		else if (popup && touchOwnerAt(middle) == button.get() && costsSomething(*button))
			offers.emplace_back(*button, popup->opened);
	}
	return offers;
}

bool hasButton(const Node& node)
{
	const auto* button = dynamic_cast<const Button*>(&node);
	return node.visible && node.touchable &&
		((button && button->isEnabled()) ||
			std::ranges::any_of(node.children(), [](const NodePtr& child) { return hasButton(*child); }));
}

// --- resting ---

bool isOver(const Rest& rest)
{
	if (gameTime() + time_rounding < rest.began + short_rest)
		return rest.appeared_at && !std::ranges::count(offersAt(*rest.appeared_at, passed_by), rest.offer);
	return rest.appeared_at || !areScreensHeld();
}

void look()
{
	std::vector<Offer> offers = offersAt(lastTouchPoint());
	for (const Offer& offer : offers)
		if (!std::ranges::count(under_finger, offer))
			rests.push_back({.offer = offer, .appeared_at = lastTouchPoint()});
	under_finger = std::move(offers);
	std::erase_if(rests, isOver);
	for (const auto& button : purchasesOnScreen())
		button->picture().opacity = isResting(*button) ? resting_opacity : 1;
}

// What lies there already has not appeared. A press that a resting button ignores makes the player press again:
// its rest begins anew.
void lookBeforeTouch(Point at)
{
	look();
	under_finger = offersAt(at);
	const auto* hit = dynamic_cast<const Button*>(touchOwnerAt(at));
	const bool is_ignored = !hit || isResting(*hit);
	for (Rest& rest : rests)
		if (is_ignored && std::ranges::count(under_finger, rest.offer))
		{
			rest.began = gameTime();
			if (rest.appeared_at)
				rest.appeared_at = at;
		}
}

void press(const ButtonHandler& handler, int tag, Button* button)
{
	if (!button || !costsSomething(*button) || checkIsRookieStep())
		return handler(tag, button);
	if (isResting(*button))
		return;
	const Offer offer(*button);
	const auto purse = goldAndCoins();
	const int holds = holdsSoFar();
	handler(tag, button);
	if (goldAndCoins() != purse || holdsSoFar() != holds) // else nothing was paid, and nobody was asked
		rests.push_back({offer});
}

void notePresses(Button& button)
{
	if (button.on_tap)
		button.on_tap = [tapped = button.on_tap](int tag, Button* pressed)
		{
			unasked.clear();
			++presses_under_way;
			tapped(tag, pressed);
			--presses_under_way;
		};
}

// While a level is played, a swipe is meant for the board below the button. A window of another shape than the
// design's stretches the screen, but not the board: so the swipe is measured there.
bool isSwipe(const Touch& touch)
{
	const Node* board = gui17_Table.gameViewLayer.get();
	if (!board)
		return false;
	const Transform to_board = board->toScreen().inverse();
	return length(to_board(touch.at) - to_board(touch.start)) >= shortest_swipe;
}

// A press that begins at rest is none, however late the finger is lifted. Nor is a swipe, even if it comes back.
void ignoreUnmeantPresses(Button& button)
{
	struct Press
	{
		bool ignored = false, swiped = false;
	};
	TouchHandler touch = *button.touch();
	const auto press = std::make_shared<Press>();
	touch.began = [&button, press, began = touch.began](const Touch& at)
	{
		*press = {.ignored = isResting(button)};
		return press->ignored || began(at);
	};
	touch.moved = [press, moved = touch.moved](const Touch& at)
	{
		press->swiped = press->swiped || isSwipe(at);
		if (!press->ignored)
			moved(at);
	};
	touch.ended = [press, ended = touch.ended, cancelled = touch.cancelled](const Touch& at)
	{
		if (!press->ignored)
			(press->swiped || isSwipe(at) ? cancelled : ended)(at);
	};
	button.setTouch(std::move(touch));
}
}

void declarePurchase(std::string_view name, ButtonHandler handler, std::function<bool(int)> costs)
{
	purchases.insert_or_assign(std::string(name), std::move(costs));
	declareVar(name,
		ButtonHandler(
			[handler = std::move(handler)](int tag, Button* button) { press(handler, tag, button); }));
}

void declarePurchase(std::string_view name, std::function<void()> handler, std::function<bool(int)> costs)
{
	declarePurchase(
		name, ButtonHandler([handler = std::move(handler)](int, Button*) { handler(); }), std::move(costs));
}

void guardPurchase(Button& button)
{
	notePresses(button);
	if (!purchases.contains(button.handler_name))
		return;
	screenWatcher() = {.after_frame = look, .before_touch = lookBeforeTouch};
	buttons.push_back(button.weak_from_this());
	ignoreUnmeantPresses(button);
}

void popupOpens(Node& popup)
{
	std::erase_if(unasked,
		[&popup](const Unasked& earlier)
		{
			const NodePtr node = earlier.popup.lock();
			return !node || node.get() == &popup; // the latest time counts
		});
	if (presses_under_way == 0)
		unasked.push_back({popup.weak_from_this()});
}

void popupVanishes(const Node& popup)
{
	if (Node* below = rootLayer(); below && hasButton(popup))
		popupOpens(*below);
}

bool isResting(const Button& button)
{
	return !checkIsRookieStep() && std::ranges::count(rests, Offer(button), &Rest::offer) > 0 &&
		costsSomething(button);
}
