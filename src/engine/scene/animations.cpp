#include "engine/scene/animations.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{
std::vector<std::shared_ptr<Animation>> animations;
double next_event = never;
double moment = never; // none: nothing is being called in the middle of a frame
const Animation* going_on = nullptr;

void noteEvent(const Animation& animation)
{
	next_event = std::min(next_event, animation.event);
}
}

void startAnimation(const std::shared_ptr<Animation>& animation)
{
	animation->over = false;
	if (!std::exchange(animation->listed_, true))
		animations.push_back(animation);
	noteEvent(*animation);
}

void playAnimations()
{
	next_event = never;
	const double now = gameTime() + time_rounding;
	const std::size_t count = animations.size(); // what begins now goes on in the next frame
	bool some_over = false;
	for (std::size_t i = 0; i < count; ++i)
	{
		Animation& animation = *animations[i]; // stays alive: only the end of this function shortens the list
		if (!animation.over && animation.due <= now)
		{
			going_on = &animation;
			animation.goOn();
		}
		if (animation.over)
			some_over = true;
		else
			noteEvent(animation);
	}
	going_on = nullptr;
	if (!some_over)
		return;

	// What leaves is let go after the list is whole again: it may own nodes, and they may own animations.
	std::vector<std::shared_ptr<Animation>> leaving;
	auto end = animations.begin();
	for (std::shared_ptr<Animation>& animation : animations)
	{
		if (animation->over)
		{
			animation->listed_ = false;
			leaving.push_back(std::move(animation));
		}
		else if (auto& place = *end++; &place != &animation)
		{
			place = std::move(animation);
		}
	}
	animations.erase(end, animations.end());
}

bool wasStopped()
{
	return going_on && going_on->over;
}

double nextEvent()
{
	return next_event;
}

void forgetAnimations()
{
	const auto forgotten = std::exchange(animations, {});
	for (const auto& animation : forgotten)
		animation->listed_ = false;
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
