#include "core/clock.h"
#include "core/steps.h"

#include <gtest/gtest.h>

#include <string>

namespace
{
struct StepsTest : testing::Test
{
	StepsTest() { forgetAllSteps(); }
	~StepsTest() override { forgetAllSteps(); }

	void frames(int count)
	{
		for (int i = 0; i < count; ++i)
		{
			advanceGameTime(frame_seconds);
			runDelayedSteps();
		}
	}
	std::function<void()> write(char letter)
	{
		return [this, letter] { story += letter; };
	}

	Lifetime owner;
	std::string story;
};
}

TEST_F(StepsTest, RunInOrderOfDueTimeThenAge)
{
	after(0.05, owner, write('c'));
	after(0.02, owner, write('a'));
	after(0.02, owner, write('b'));
	frames(1);
	EXPECT_EQ(story, "");
	frames(3);
	EXPECT_EQ(story, "abc");
}

TEST_F(StepsTest, AStepOfNoTimeWaitsForTheNextFrame)
{
	advanceGameTime(frame_seconds);
	after(0, owner,
		[this]
		{
			story += 'a';
			after(0, owner, write('b'));
		});
	runDelayedSteps(); // still the frame in which it was made
	EXPECT_EQ(story, "");
	frames(1);
	EXPECT_EQ(story, "a");
	frames(1);
	EXPECT_EQ(story, "ab");
}

TEST_F(StepsTest, ATimerRunsOnceAFrameAtMostAndStopsFromInside)
{
	StepId timer = 0;
	timer = every(0.0001, owner,
		[&]
		{
			story += 'x';
			if (story.size() == 3)
				cancelStep(timer);
		});
	EXPECT_GE(timer, 1);
	frames(2);
	EXPECT_EQ(story, "xx");
	frames(5);
	EXPECT_EQ(story, "xxx");
}

TEST_F(StepsTest, GoWithTheirOwner)
{
	after(0.01, owner, write('a'));
	every(0.01, owner, write('b'));
	owner.renew();
	after(0.01, owner, write('c'));
	frames(3);
	EXPECT_EQ(story, "c");
}
