// The order of a frame: input; scene changes; actions and timelines; delayed steps; repeating timers;
// drawing. The same code runs with a window and without: a game that nobody watches goes in fixed steps, as
// fast as it can, and skips frames in which nothing but a picture would change.
#pragma once

// One frame without its drawing. Input was reported before (touch.h).
void playFrame(double seconds);

// Whole frames of 1/60 s in which nothing happens that a rule could notice; 0 when the next frame matters.
int quietFrames();

// Plays `seconds` of game time without drawing, skipping quiet frames.
void playQuickly(double seconds);
