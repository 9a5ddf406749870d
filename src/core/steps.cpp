#include "core/steps.h"

#include "core/clock.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

namespace
{
struct Due
{
	double time;
	StepId id;
	std::int64_t born; // frame in which it was queued

	bool operator<(const Due& other) const
	{
		return time < other.time || (time == other.time && id < other.id);
	}
};

struct Step
{
	Due due;
	double period; // 0 for a step that runs once
	Lifetime::Token owner;
	std::function<void()> run;
};

// Sorted lists, since a few dozen steps wait at a time and every falling piece adds some.
std::vector<std::pair<StepId, std::shared_ptr<Step>>> steps;
std::vector<Due> once;      // one-shots in the order in which they run
std::vector<Due> repeating; // timers by the time of their next round
StepId last_id = 0;

auto placeOf(StepId id)
{
	return std::partition_point(
		steps.begin(), steps.end(), [id](const auto& step) { return step.first < id; });
}

std::shared_ptr<Step> find(StepId id)
{
	const auto place = placeOf(id);
	return place != steps.end() && place->first == id ? place->second : nullptr;
}

void enqueue(const Step& step)
{
	std::vector<Due>& queue = step.period > 0 ? repeating : once;
	queue.insert(std::lower_bound(queue.begin(), queue.end(), step.due), step.due);
}

void dequeue(const Step& step)
{
	std::vector<Due>& queue = step.period > 0 ? repeating : once;
	queue.erase(std::lower_bound(queue.begin(), queue.end(), step.due));
}

StepId add(double seconds, double period, const Lifetime& owner, std::function<void()> run)
{
	const Due due{gameTime() + std::max(seconds, 0.0), ++last_id, gameFrame()};
	steps.emplace_back(due.id, std::make_shared<Step>(Step{due, period, owner.token(), std::move(run)}));
	enqueue(*steps.back().second);
	return due.id;
}

// The caller still holds the step: what it has captured may cancel others when it goes.
void forget(const Step& step)
{
	dequeue(step);
	steps.erase(placeOf(step.due.id));
}

std::vector<StepId> dueIn(const std::vector<Due>& queue)
{
	const double now = gameTime() + time_rounding;
	std::vector<StepId> due;
	for (auto next = queue.begin(); next != queue.end() && next->time <= now; ++next)
		if (next->born < gameFrame())
			due.push_back(next->id);
	return due;
}

void runOnce(StepId id)
{
	const std::shared_ptr<Step> step = find(id);
	if (!step)
		return; // cancelled by a step that ran just before
	if (step->owner.expired())
		return forget(*step);
	if (step->period > 0)
	{
		// A late timer does not catch up: it goes on from now.
		dequeue(*step);
		step->due = {std::max(step->due.time + step->period, gameTime()), id, gameFrame()};
		enqueue(*step);
	}
	else
	{
		forget(*step);
	}
	step->run();
}
}

StepId after(double seconds, const Lifetime& owner, std::function<void()> step)
{
	return add(seconds, 0, owner, std::move(step));
}

StepId every(double period, const Lifetime& owner, std::function<void()> step)
{
	constexpr double shortest = 1e-4;
	return add(period, std::max(period, shortest), owner, std::move(step));
}

void cancelStep(StepId& id)
{
	if (const std::shared_ptr<Step> step = find(std::exchange(id, 0)))
		forget(*step);
}

bool isWaiting(StepId id)
{
	const std::shared_ptr<Step> step = find(id);
	return step && !step->owner.expired();
}

void runDelayedSteps()
{
	for (const StepId id : dueIn(once))
		runOnce(id);
	for (const StepId id : dueIn(repeating))
		runOnce(id);
}

double secondsToNextStep()
{
	double next = std::numeric_limits<double>::max();
	for (const auto* queue : {&once, &repeating})
		if (!queue->empty())
			next = std::min(next, queue->front().time - gameTime());
	return std::max(next, 0.0);
}

void forgetAllSteps()
{
	const auto forgotten = std::exchange(steps, {});
	once.clear();
	repeating.clear();
	last_id = 0;
}
