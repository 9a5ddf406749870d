#include "engine/frame_loop.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/animations.h"
#include "engine/scene/scenes.h"
#include "engine/scene/watching.h"

#include <algorithm>
#include <cmath>

void playFrame(double seconds)
{
	const double start = gameTime();
	advanceGameTime(seconds);
	{
		const Moment frame_start(start); // what enters now has this whole frame before it
		changeScenes();
	}
	playAnimations();
	runDelayedSteps();
	screenWatcher().after_frame();
}

int quietFrames()
{
	if (sceneChangeWaits())
		return 0;
	constexpr double most = 60 * 60 * 24; // frames; for a game in which nothing will ever happen
	const double quiet = std::min(nextEvent() - gameTime(), secondsToNextStep()) - 2 * time_rounding;
	return static_cast<int>(std::clamp(std::floor(quiet / frame_seconds), 0.0, most));
}

void playQuickly(double seconds)
{
	int frames = static_cast<int>(std::ceil(seconds / frame_seconds - time_rounding));
	while (frames > 0)
	{
		// The last frame is always played: afterwards all stands where it should.
		const int quiet = std::min(quietFrames(), frames - 1);
		for (int i = 0; i < quiet; ++i)
			advanceGameTime(frame_seconds);
		playFrame(frame_seconds);
		frames -= quiet + 1;
	}
}
