#include "runtime/ui/following.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/touch.h"
#include "rules/calendar.h"
#include "rules/cooldowns.h"
#include "rules/social.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <memory>
#include <tuple>
#include <utility>
#include <vector>

namespace
{
constexpr double look_every = 0.1; // s

std::int64_t data_changes = 0;
std::vector<Handle<Node>> holding_nodes;
std::weak_ptr<const void> holding_step; // alive while the step of `holdScreensFor` waits
double held_until = 0;
int holds = 0;

// The device's own day, and the day of gifts between friends, which is the same all over the world.
std::pair<std::int64_t, std::int64_t> today()
{
	return {dayOfRecords(wallSeconds()), giftDayOf(wallSeconds())};
}

// The calendar has turned, but yesterday's records still run. No screen is redrawn from both.
bool isBetweenDays()
{
	return dayOfRecords(wallSeconds()) != midnightOf(wallSeconds());
}

// Calls `changed` whenever `look` gives something new. What `changed` itself alters is no news.
template <class Look>
void watch(const Lifetime& owner, Look look, std::function<void()> changed)
{
	every(look_every, owner,
		[look, seen = look(), changed = std::move(changed)]() mutable
		{
			if (look() == seen || !runningTimeLimits() || isBetweenDays() || areScreensHeld() ||
				isFingerDown())
				return;
			changed();
			seen = look();
		});
}
}

void followData(const Lifetime& owner, std::function<void()> redraw)
{
	const auto all_that_counts = [] { return std::tuple(data_changes, today(), runningTimeLimits()); };
	watch(owner, all_that_counts, std::move(redraw));
}

void followData(const Popup& screen, std::function<void()> redraw)
{
	followData(screen.lifetime(), std::move(redraw));
}

void followDay(const Popup& screen, std::function<void()> new_day)
{
	const auto day = [] { return midnightOf(wallSeconds()); };
	watch(screen.lifetime(), day, std::move(new_day));
}

void playUnlessPlaying(Node& node, std::string_view timeline)
{
	if (node.timelinePlaying() != timeline)
		node.play(timeline);
}

void holdScreensWhile(Node& shown)
{
	++holds;
	std::erase_if(holding_nodes, [](const Handle<Node>& node) { return !node; });
	holding_nodes.emplace_back(&shown);
}

void holdScreensFor(double seconds)
{
	++holds;
	if (!holding_step.expired() && held_until >= gameTime() + seconds)
		return;
	const auto hold = std::make_shared<const double>(held_until = gameTime() + seconds);
	holding_step = hold;
	after(seconds, appLifetime(), [hold] {});
}

bool areScreensHeld()
{
	const auto is_shown = [](const Handle<Node>& node) { return node && node->isRunning(); };
	return !holding_step.expired() || std::ranges::any_of(holding_nodes, is_shown);
}

int holdsSoFar()
{
	return holds;
}

void dataHasChanged()
{
	++data_changes;
}
