// Both prize wheels, from the push until they rest: what is heard, and that nothing large flickers.
#include "runtime/ui/wheel.h"

#include "engine/scene/layout.h"
#include "engine/sound.h"
#include "engine/stage.h"

namespace
{
constexpr float sector = 45;
constexpr double never_rests = 30; // s

struct WheelTest : Stage
{
	void turn(const char* layout)
	{
		wheel = buildLayout(layout);
		scene->addChild(wheel);
		disc = wheel->member("disc");
		turnWheel(*disc, *wheel->member("lights"), 90, 3, 6, write("rests"));
		soundsHeard();
	}
	// Is a tick heard in the next frame?
	bool ticks()
	{
		frames(1);
		return !soundsHeard().empty();
	}

	NodePtr wheel;
	Node* disc = nullptr;
};
}

TEST_F(WheelTest, TicksAsTheEdgeOfASectorPassesThePointer)
{
	turn("Gui09.3");
	double last_tick = 0;
	int heard = 0, slowly = 0;
	for (double time = 0; story.empty(); time += frame_seconds)
	{
		ASSERT_LT(time, never_rests);
		const long before = std::lround(disc->rotation / sector);
		const bool tick = ticks();
		const bool passes = std::lround(disc->rotation / sector) != before;
		if (time > 3.2) // the wheel is slow by now: each sector is heard
			EXPECT_EQ(tick, passes) << time;
		if (!tick)
			continue;
		EXPECT_GT(time - last_tick, 0.0699) << "a buzz";
		last_tick = time;
		++heard;
		slowly += time > 4;
	}
	EXPECT_GT(heard, 30);
	EXPECT_GE(slowly, 3);

	turn("Gui09.3");
	frames(60);
	wheel->remove();
	soundsHeard();
	frames(60);
	EXPECT_TRUE(soundsHeard().empty()) << "it has left the screen";
}

TEST_F(WheelTest, ShowsNoSectorsThatFlickerPast)
{
	constexpr float flickers = 300 / 60; // degrees a frame
	for (const char* layout : {"Gui09.3", "Gui27.69"})
	{
		story.clear();
		turn(layout);
		const Node& whirl = *disc->member("whirl");
		frames(15); // less than one revolution
		for (double time = 0; story.empty(); time += frame_seconds)
		{
			ASSERT_LT(time, never_rests);
			const float before = disc->rotation;
			frames(1);
			if (disc->rotation - before > flickers)
				EXPECT_GT(whirl.opacity, 0.85f) << layout;
		}
		EXPECT_EQ(whirl.opacity, 0) << layout;
	}
}
