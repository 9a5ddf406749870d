// The order of a frame: input; scene changes; actions and timelines; delayed steps; repeating timers;
// drawing. The same code runs with a window and without. Without one, the game runs in fixed steps as fast as
// it can, and skips frames in which only the picture would change.
#pragma once

// One frame without its drawing. Input was reported before (touch.h).
void playFrame(double seconds);

// How many frames of 1/60 s will pass without any event; 0 when the next frame has one.
int quietFrames();

// Plays `seconds` of game time without drawing, skipping quiet frames.
void playQuickly(double seconds);
