// Delayed steps: "in 0.3 s do this", "every 0.1 s do that". Each belongs to a Lifetime and is dropped
// with it. A step of 0 s runs in the next frame, never inside the call that made it.
// Steps that are due together run by due time, then by age; repeating timers run after them, at most once a
// frame however short their period.
#pragma once

#include "core/lifetime.h"

#include <functional>

using StepId = int; // counts from 1; 0 names no step

StepId after(double seconds, const Lifetime& owner, std::function<void()> step);
StepId every(double period, const Lifetime& owner, std::function<void()> step);

// Cancels a step, also from inside a step. An id that is done or unknown is fine. Sets `id` to 0.
void cancelStep(StepId& id);

// For the frame loop: runs what is due now.
void runDelayedSteps();

// Seconds until a step is due, or a very large number. Lets a game without a window skip empty frames.
double secondsToNextStep();

// For tests that start from nothing.
void forgetAllSteps();
