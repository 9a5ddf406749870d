// Everything on the screen that takes time: running actions, playing timelines, nodes that move by
// themselves. All stand in one list in the order in which they began, and go on in that order, once a frame.
// What sleeps is not in the list and costs nothing. Each knows when it next matters to somebody other than
// the eye: that is how a game without a window finds the frames that it may skip.
#pragma once

#include "core/clock.h"

#include <limits>
#include <memory>

constexpr double never = std::numeric_limits<double>::infinity();
constexpr double every_frame = -never;

class Doing
{
public:
	virtual ~Doing() = default;
	virtual void goOn() = 0; // to the present game time

	double due = every_frame; // game time from which it has work to do
	double event = never;     // game time from which a rule may notice what it does
	bool over = false;        // leaves the list with this frame

private:
	friend void begin(const std::shared_ptr<Doing>&);
	friend void playDoings();
	friend void forgetDoings();
	bool listed_ = false;
};

// Joins the list, from the next frame on; `over` is taken back when it was about to leave.
void begin(const std::shared_ptr<Doing>& doing);
void playDoings();
double nextEvent(); // game time; never when nothing is in sight
void eventAt(double time);
void forgetDoings();

// Was what goes on right now stopped by a function that it called? Then its remaining steps are not taken.
bool wasStopped();

// The exact time of what happens now: a callback that a sequence or a timeline calls in the middle of a frame
// starts new actions from there, so that chains keep time.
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
