// How every prize wheel turns: it races, tires, creeps over one more sector and rocks back, while it ticks and
// its lights run along. What is won was decided before; the wheel only shows it.
#pragma once

#include "engine/scene/node.h"

#include <functional>

// `disc` comes to rest between 19 degrees before `angle` and 14 behind it: within a sector of 45. `spins` are
// its revolutions while it speeds up (at full speed it makes twice as many), `turns` those while it tires.
// Its member "whirl" shows how it looks when it races. All of it ends with the disc.
void turnWheel(Node& disc, Node& lights, float angle, int turns, int spins, std::function<void()> at_rest);
