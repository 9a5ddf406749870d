// A scene without a window, and in `story` a record of what has happened on it. For tests of things that take
// time.
#pragma once

#include "core/clock.h"
#include "core/steps.h"
#include "engine/frame_loop.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>

struct Stage : testing::Test
{
	Stage()
	{
		forgetAllSteps();
		runScene(scene);
		frames(1);
	}
	~Stage() override
	{
		cancelTouches();
		dropAllScenes();
		forgetAllSteps();
	}

	void frames(int count)
	{
		for (int i = 0; i < count; ++i)
			playFrame(frame_seconds);
	}
	std::function<void()> write(std::string word)
	{
		return [this, word] { story += word; };
	}
	NodePtr add(Node& parent, Point position = {}, int z = 0)
	{
		NodePtr node = makeNode(position);
		parent.addChild(node, z);
		return node;
	}

	NodePtr scene = makeNode();
	std::string story;
};
