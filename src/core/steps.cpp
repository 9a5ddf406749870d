#include "core/steps.h"

#include "core/clock.h"

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <set>
#include <utility>
#include <vector>

namespace
{
struct Step
{
	StepId id;
	double due;
	double period;     // 0 for a step that runs once
	std::int64_t born; // frame in which it was made
	Lifetime::Token owner;
	std::function<void()> run;
};

using Due = std::pair<double, StepId>;

std::map<StepId, std::shared_ptr<Step>> steps;
std::set<Due> once;      // one-shots in the order in which they run
std::set<Due> repeating; // timers by the time of their next round
StepId last_id = 0;

std::set<Due>& queueOf(const Step& step)
{
	return step.period > 0 ? repeating : once;
}

StepId add(double seconds, double period, const Lifetime& owner, std::function<void()> run)
{
	auto step = std::make_shared<Step>(Step{
		++last_id, gameTime() + std::max(seconds, 0.0), period, gameFrame(), owner.token(), std::move(run)});
	queueOf(*step).insert({step->due, step->id});
	steps.emplace(step->id, step);
	return last_id;
}

void forget(const Step& step)
{
	queueOf(step).erase({step.due, step.id});
	steps.erase(step.id);
}

std::vector<StepId> dueIn(const std::set<Due>& queue)
{
	std::vector<StepId> due;
	for (const auto& [time, id] : queue)
	{
		if (time > gameTime() + time_rounding)
			break;
		if (steps.at(id)->born < gameFrame())
			due.push_back(id);
	}
	return due;
}

void runOnce(StepId id)
{
	const auto found = steps.find(id);
	if (found == steps.end())
		return; // cancelled by a step that ran just before
	const std::shared_ptr<Step> step = found->second;
	if (step->owner.expired())
		return forget(*step);
	if (step->period > 0)
	{
		// A late timer does not catch up: it goes on from now.
		queueOf(*step).erase({step->due, id});
		step->due = std::max(step->due + step->period, gameTime());
		step->born = gameFrame();
		queueOf(*step).insert({step->due, id});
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
	if (const auto found = steps.find(std::exchange(id, 0)); found != steps.end())
		forget(*std::shared_ptr<Step>(found->second));
}

bool isWaiting(StepId id)
{
	const auto found = steps.find(id);
	return found != steps.end() && !found->second->owner.expired();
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
			next = std::min(next, queue->begin()->first - gameTime());
	return std::max(next, 0.0);
}

void forgetAllSteps()
{
	steps.clear();
	once.clear();
	repeating.clear();
	last_id = 0;
}
