#include "core/steps.h"

#include "core/clock.h"

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <utility>

namespace
{
// The order in which steps run: by their time, then by their age.
struct Due
{
	double time;
	StepId id;

	auto operator<=>(const Due&) const = default;
};

struct Step
{
	std::int64_t born; // frame in which it was queued
	double period;     // 0 for a step that runs once
	Lifetime::Token owner;
	std::function<void()> run;
};

// A step is taken out before it is destroyed: what it has captured may cancel others when it goes.
using Queue = std::map<Due, Step>;
Queue once;
Queue repeating;
StepId last_id = 0;

// A few dozen wait at a time, and few are ever looked for.
Queue::iterator find(Queue& queue, StepId id)
{
	return std::ranges::find(queue, id, [](const auto& entry) { return entry.first.id; });
}

StepId add(Queue& queue, double seconds, Step&& step)
{
	queue.emplace_hint(queue.end(), Due{gameTime() + std::max(seconds, 0.0), ++last_id}, std::move(step));
	return last_id;
}

// Empty when nothing more is due. What was queued in this frame waits for the next.
Queue::node_type takeDue(Queue& queue)
{
	const double now = gameTime() + time_rounding;
	for (auto next = queue.begin(); next != queue.end() && next->first.time <= now; ++next)
		if (next->second.born < gameFrame())
			return queue.extract(next);
	return {};
}

// The next round is queued first, so that a timer can cancel itself. A late one does not catch up.
void runRound(Queue::node_type timer)
{
	const std::function<void()> run = timer.mapped().run;
	timer.key().time = std::max(timer.key().time + timer.mapped().period, gameTime());
	timer.mapped().born = gameFrame();
	repeating.insert(std::move(timer));
	run();
}
}

StepId after(double seconds, const Lifetime& owner, std::function<void()> step)
{
	return add(once, seconds, {gameFrame(), 0, owner.token(), std::move(step)});
}

StepId every(double period, const Lifetime& owner, std::function<void()> step)
{
	constexpr double shortest = 1e-4;
	// Each round runs a copy; all of them share what the step remembers.
	const auto round = [shared = std::make_shared<std::function<void()>>(std::move(step))] { (*shared)(); };
	return add(repeating, period, {gameFrame(), std::max(period, shortest), owner.token(), round});
}

void cancelStep(StepId& id)
{
	const StepId unwanted = std::exchange(id, 0);
	if (unwanted == 0)
		return;
	for (Queue* queue : {&once, &repeating})
		if (const auto step = find(*queue, unwanted); step != queue->end())
			queue->extract(step);
}

void runDelayedSteps()
{
	while (const Queue::node_type step = takeDue(once))
		if (!step.mapped().owner.expired())
			step.mapped().run();
	while (Queue::node_type timer = takeDue(repeating))
		if (!timer.mapped().owner.expired())
			runRound(std::move(timer));
}

double secondsToNextStep()
{
	double next = std::numeric_limits<double>::max();
	for (const Queue* queue : {&once, &repeating})
		if (!queue->empty())
			next = std::min(next, queue->begin()->first.time - gameTime());
	return std::max(next, 0.0);
}

void forgetAllSteps()
{
	const Queue forgotten[] = {std::move(once), std::move(repeating)};
	once.clear();
	repeating.clear();
	last_id = 0;
}
