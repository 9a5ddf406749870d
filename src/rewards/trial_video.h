// What stands in for advertisements on a desktop: a clip with a countdown, which can be watched to its end or
// left, and a banner that passes by. Both say that they are a trial.
#pragma once

void loadTrialVideo();
