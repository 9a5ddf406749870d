// Both prize wheels, from the push until they rest: nothing large flickers.
#include "runtime/ui/wheel.h"

#include "engine/scene/layout.h"
#include "engine/stage.h"

namespace
{
struct WheelTest : Stage
{
	void turn(const char* layout)
	{
		wheel = buildLayout(layout);
		scene->addChild(wheel);
		disc = wheel->member("disc");
		turnWheel(*disc, *wheel->member("lights"), 90, 3, 6, write("rests"));
	}

	NodePtr wheel;
	Node* disc = nullptr;
};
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
		while (story.empty())
		{
			const float before = disc->rotation;
			frames(1);
			if (disc->rotation - before > flickers)
				EXPECT_GT(whirl.opacity, 0.85f) << layout;
		}
		EXPECT_EQ(whirl.opacity, 0) << layout;
	}
}
