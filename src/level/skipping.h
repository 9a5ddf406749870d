// A player who is stuck on the highest level may skip it, from the panel before the level or from the result
// of a lost attempt. The view tells how many skips are left and leads back to the levels skipped so far.
#pragma once

void loadSkipping(); // the module: its buttons
