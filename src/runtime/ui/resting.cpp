#include "runtime/ui/resting.h"

#include "core/clock.h"
#include "core/handle.h"
#include "core/steps.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "runtime/reports.h"
#include "runtime/screens/tutorial.h"
#include "runtime/ui/following.h"

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace
{
constexpr double short_rest = 0.5;      // s
constexpr double closing_seconds = 0.4; // a popup that closes after its result may uncover a button
constexpr float resting_opacity = 0.55f;

std::map<std::string, std::function<bool(int)>, std::less<>> purchases; // by handler: which buttons cost

bool costsSomething(const Button& button)
{
	const auto found = purchases.find(button.handler_name);
	return found != purchases.end() && (!found->second || found->second(button.tag));
}

// A button that rests, and looks it.
class Rest
{
public:
	Rest() = default;
	Rest(const Rest&) = delete;
	Rest& operator=(const Rest&) = delete;
	~Rest() { end(); }

	void begin(const Handle<Button>& button)
	{
		end();
		button_ = button;
		began_ = gameTime();
		if (button_)
			button_->picture().opacity = resting_opacity;
	}
	void end()
	{
		if (const Handle<Button> button = std::exchange(button_, nullptr))
			button->picture().opacity = 1;
	}
	bool holds(const Button& button) const { return button_.get() == &button; }
	bool isLongEnough() const { return gameTime() + time_rounding >= began_ + short_rest; }

private:
	Handle<Button> button_;
	double began_ = 0;
};

// From a press that has bought something until the screen has come to rest. Its next look keeps it alive.
struct Purchase
{
	Point finger;
	Handle<Button> under_finger; // when last looked at
	Rest pressed, uncovered;
	bool is_shown = false;
	double last_busy = 0;
};
std::vector<std::weak_ptr<Purchase>> under_way;

void lookUnderFinger(Purchase& purchase)
{
	const Handle<Button> now = dynamic_cast<Button*>(touchOwnerAt(purchase.finger));
	if (!now || now == std::exchange(purchase.under_finger, now) || !costsSomething(*now))
		return;
	purchase.uncovered.begin(now);
}

// False when nothing of it is left to rest.
bool goOn(Purchase& purchase)
{
	if (!purchase.is_shown)
	{
		purchase.last_busy = gameTime();
		purchase.is_shown = !areScreensHeld() && purchase.pressed.isLongEnough();
	}
	if (purchase.is_shown)
		purchase.pressed.end();
	if (purchase.uncovered.isLongEnough())
		purchase.uncovered.end();
	if (gameTime() > purchase.last_busy + closing_seconds)
		return !purchase.uncovered.isLongEnough();
	lookUnderFinger(purchase);
	return true;
}

void lookAgain(const std::shared_ptr<Purchase>& purchase)
{
	if (goOn(*purchase))
		after(0, appLifetime(), [purchase] { lookAgain(purchase); });
}

void press(const ButtonHandler& handler, int tag, Button* button)
{
	if (!button || !costsSomething(*button) || checkIsRookieStep())
		return handler(tag, button);
	if (isResting(*button))
		return;
	const auto purchase = std::make_shared<Purchase>();
	purchase->finger = button->contains(lastTouchPoint()) ? lastTouchPoint() : middleOnScreen(*button);
	purchase->under_finger = button;
	const auto purse = goldAndCoins();
	const int holds = holdsSoFar();
	handler(tag, button);
	if (goldAndCoins() == purse && holdsSoFar() == holds)
		return; // nothing was paid, and nobody was asked
	purchase->pressed.begin(purchase->under_finger);
	std::erase_if(under_way, [](const auto& other) { return other.expired(); });
	under_way.push_back(purchase);
	lookAgain(purchase);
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

bool isResting(const Button& button)
{
	const auto rests_for = [&button](const std::weak_ptr<Purchase>& one)
	{
		const auto purchase = one.lock();
		return purchase && (purchase->pressed.holds(button) || purchase->uncovered.holds(button));
	};
	return !checkIsRookieStep() && std::ranges::any_of(under_way, rests_for);
}
