#include "tutorial/steps.h"

#include <algorithm>
#include <iterator>

namespace
{
std::vector<Opening> known_openings;
std::vector<Step> known_steps;
}

Cell TaughtMove::to() const
{
	switch (way)
	{
	case kUp:
		return from.above();
	case kRight:
		return from.right();
	case kDown:
		return from.below();
	case kLeft:
		return from.left();
	default:
		return from;
	}
}

void addOpenings(std::vector<Opening> openings)
{
	std::ranges::move(openings, std::back_inserter(known_openings));
}

void addSteps(std::vector<Step> steps)
{
	std::ranges::move(steps, std::back_inserter(known_steps));
}

void forgetSteps()
{
	known_openings.clear();
	known_steps.clear();
}

Step goalTipStep(const char* id, const char* next)
{
	return {.id = id, .ends_script = true, .shows = Shows::goalTip, .tap = true, .next = next};
}

Step endStep(const char* id, void (*also)())
{
	return {.id = id, .mask = Mask::none, .also = also};
}

const std::vector<Opening>& allOpenings()
{
	return known_openings;
}

const std::vector<Step>& allSteps()
{
	return known_steps;
}
