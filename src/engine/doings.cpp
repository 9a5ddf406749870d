#include "engine/doings.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{
std::vector<std::shared_ptr<Doing>> doings;
double next_event = never;
double moment = never; // none: nothing is being called in the middle of a frame
const Doing* going_on = nullptr;
}

void begin(const std::shared_ptr<Doing>& doing)
{
	doing->over = false;
	if (!std::exchange(doing->listed_, true))
		doings.push_back(doing);
	eventAt(doing->event);
}

void playDoings()
{
	next_event = never;
	const double now = gameTime() + time_rounding;
	const std::size_t count = doings.size(); // what begins now goes on in the next frame
	bool some_over = false;
	for (std::size_t i = 0; i < count; ++i)
	{
		Doing& doing = *doings[i]; // stays alive: only the end of this function shortens the list
		if (!doing.over && doing.due <= now)
		{
			going_on = &doing;
			doing.goOn();
		}
		if (doing.over)
			some_over = true;
		else
			eventAt(doing.event);
	}
	going_on = nullptr;
	if (!some_over)
		return;

	// What leaves is let go after the list is whole again: it may own nodes, and they may own doings.
	std::vector<std::shared_ptr<Doing>> leaving;
	auto end = doings.begin();
	for (std::shared_ptr<Doing>& doing : doings)
	{
		if (doing->over)
		{
			doing->listed_ = false;
			leaving.push_back(std::move(doing));
		}
		else if (auto& place = *end++; &place != &doing)
		{
			place = std::move(doing);
		}
	}
	doings.erase(end, doings.end());
}

bool wasStopped()
{
	return going_on && going_on->over;
}

double nextEvent()
{
	return next_event;
}

void eventAt(double time)
{
	next_event = std::min(next_event, time);
}

void forgetDoings()
{
	const auto forgotten = std::exchange(doings, {});
	for (const auto& doing : forgotten)
		doing->listed_ = false;
	next_event = never;
}

double momentNow()
{
	return moment == never ? gameTime() : moment;
}

Moment::Moment(double time) : before_(std::exchange(moment, std::min(time, gameTime()))) {}

Moment::~Moment()
{
	moment = before_;
}
