#include "runtime/ui/wheel.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "runtime/ui/following.h"
#include "runtime/ui/sounds.h"

#include <array>
#include <cmath>
#include <memory>

namespace
{
constexpr float revolution = 360;
constexpr float sector = 45;
constexpr float rocks_back = 8;
constexpr int most_past = 22; // degrees by which it misses the middle of its sector
constexpr int most_short = 11;
constexpr double rests_after = 7.3;
constexpr double higher_by = 0.02;     // over the seconds since the last tick
constexpr double shortest_tick = 0.07; // when it races, no ear tells the sectors apart

constexpr std::array blink_periods = {
	0.1, 1.0 / 18, 1.0 / 18, 1.0 / 13, 0.125, 0.2, 1.0 / 3}; // a second each

float drawOffset()
{
	const bool past = randomUpTo(2) == 1;
	return static_cast<float>(past ? randomBetween(0, most_past) : -randomBetween(0, most_short));
}

void blink(Node& lights)
{
	const auto timer = std::make_shared<StepId>(0);
	double second = 0;
	for (const double period : blink_periods)
		after(second++, lights.lifetime(),
			[&lights, timer, period]
			{
				cancelStep(*timer);
				*timer = every(period, lights.lifetime(), [&lights] { lights.visible = !lights.visible; });
			});
	after(rests_after, lights.lifetime(), [timer] { cancelStep(*timer); });
}

// Sectors that flicker past can give a seizure to people who are sensitive to it. Rings lie over them until
// they pass slowly enough to be seen one by one.
void whirl(Node& disc)
{
	disc.member("whirl")->run(sequence(fadeTo(0.3f, 1), wait(3.1f), easeInOut(fadeTo(1.4f, 0))));
}

// The pointer clicks at each edge between two sectors, the faster the higher. A prize lies in the middle of
// its sector.
void tick(Node& disc)
{
	const auto sector_below = [&disc] { return std::lround(disc.rotation / sector); };
	StepId ticking = every(frame_seconds, disc.lifetime(),
		[sector_below, last = sector_below(), last_time = gameTime()]() mutable
		{
			const double since = gameTime() - last_time;
			if (since < shortest_tick || sector_below() == last)
				return;
			last = sector_below();
			last_time = gameTime();
			battlePlaySound(Sound::effect, "QV_choose.mp3", static_cast<float>(1 + higher_by / since));
		});
	after(rests_after, disc.lifetime(), [ticking]() mutable { cancelStep(ticking); });
}
}

void turnWheel(Node& disc, Node& lights, float angle, int turns, int spins, std::function<void()> at_rest)
{
	const float racing = static_cast<float>(spins) * revolution;
	const float tiring = static_cast<float>(turns) * revolution + drawOffset() - sector;
	disc.run(sequence(easeIn(rotateTo(1, angle + racing)), rotateBy(1, 2 * racing),
		easeOut(rotateBy(3, tiring)), rotateBy(1.5f, sector), rotateBy(0.5f, -rocks_back)));
	whirl(disc);
	tick(disc);
	blink(lights);
	holdScreensFor(rests_after);
	after(rests_after, disc.lifetime(), std::move(at_rest));
}
