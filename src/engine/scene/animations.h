// The list of running animations: actions, timelines and nodes that move by themselves. They advance once a
// frame, in the order in which they began. An idle one is not in the list and costs nothing. Each knows the
// time of its next event (a callback, a removal), so a game without a window can skip the frames in between.
#pragma once

#include "core/clock.h"

#include <limits>
#include <memory>

constexpr double never = std::numeric_limits<double>::infinity();
constexpr double every_frame = -never;

class Animation
{
public:
	virtual ~Animation() = default;
	virtual void goOn() = 0; // advances to the present game time

	double due = every_frame; // game time from which it has work to do
	double event = never;     // game time of its next event
	bool over = false;        // leaves the list with this frame

private:
	friend void startAnimation(const std::shared_ptr<Animation>&);
	friend void playAnimations();
	friend void forgetAnimations();
	bool listed_ = false;
};

// Adds the animation to the list, from the next frame on. Clears `over` if it was about to leave.
void startAnimation(const std::shared_ptr<Animation>& animation);
void playAnimations();
double nextEvent(); // game time; `never` when no event is pending
void forgetAnimations();

// Whether a callback has stopped the animation that is advancing now. It then skips its remaining steps.
bool wasStopped();

// The exact time of the current event, which may lie inside the frame. Actions that a callback starts begin
// at this time, so that chains of animations don't drift.
double momentNow();

class Moment
{
public:
	explicit Moment(double time);
	~Moment();
	Moment(const Moment&) = delete;
	Moment& operator=(const Moment&) = delete;

private:
	double before_;
};
