// Buttons that cost something, on a bare scene: the second of two clicks buys nothing that the first one has
// brought.
#include "core/steps.h"
#include "engine/frame_loop.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"

#include <gtest/gtest.h>

namespace
{
constexpr Point finger{160, 240};
constexpr Point elsewhere{160, 40};

struct RestingTest : testing::Test
{
	RestingTest()
	{
		declarePurchase("buy", [this] { ++bought; }, [this](int) { return costs; });
		scene->addChild(makeNode()); // the root layer
		runScene(scene);
		playQuickly(1);
	}
	~RestingTest() override
	{
		dropAllScenes();
		forgetAllSteps();
		forgetNames();
	}

	std::shared_ptr<Button> addButton(Point at) const
	{
		const auto button = std::make_shared<Button>();
		button->setBox({100, 40});
		button->position = at;
		button->handler_name = "buy";
		button->on_tap = buttonHandler("buy");
		guardPurchase(*button);
		scene->addChild(button);
		return button;
	}

	// How often has it bought after a press here, so many seconds after the last one?
	int press(Point at, double later = 0.15)
	{
		playQuickly(later);
		touchBegan(0, at);
		touchEnded(0, at);
		return bought;
	}

	NodePtr scene = makeNode();
	int bought = 0;
	bool costs = true;
};
}

TEST_F(RestingTest, WhatAppearsUnderTheFingerTakesNoPressForHalfASecond)
{
	const auto shown = addButton(finger);
	const auto cover = std::make_shared<Node>();
	cover->setTouch({.priority = popup_priority});
	const struct
	{
		const char* how;
		std::function<void()> hide, appear;
	} ways[] = {
		{"it is built", [&] { shown->visible = false; }, [&] { addButton(finger); }},
		{"it is shown",
			[&]
			{
				scene->removeChildren(), scene->addChild(shown);
				shown->visible = false;
			},
			[&] { shown->visible = true; }},
		{"it comes along", [&] { shown->position = elsewhere; }, [&] { shown->run(moveTo(0.1f, finger)); }},
		{"what covered it goes", [&] { scene->addChild(cover); }, [&] { cover->remove(); }},
		{"it was free", [&] { costs = false; }, [&] { costs = true; }},
	};
	for (const auto& way : ways)
	{
		SCOPED_TRACE(way.how);
		way.hide();
		playQuickly(1);
		press(finger);
		bought = 0;
		way.appear();
		EXPECT_EQ(press(finger), 0);
		EXPECT_EQ(press(finger + Point{5, 0}), 0);
		EXPECT_EQ(press(finger, 0.4), 0) << "the ignored press has made him click again";
		EXPECT_EQ(press(finger + Point{0, 30}, 0.4), 0) << "beside it";
		EXPECT_EQ(press(finger, 0.4), 0);
		EXPECT_EQ(press(finger, 0.6), 1);
	}
}

TEST_F(RestingTest, WhatOpensByItselfRestsWhereverTheFingerWas)
{
	const auto open = [this]
	{
		const NodePtr popup = makeNode();
		scene->addChild(popup);
		popupOpens(*popup);
		addButton(finger)->moveTo(*popup);
	};
	press(elsewhere);
	open();
	EXPECT_EQ(press(finger, 0.2), 0);
	EXPECT_EQ(press(elsewhere, 0.4), 0);
	EXPECT_EQ(press(finger, 0.4), 0) << "he still makes his moves on the board";
	EXPECT_EQ(press(finger, 0.6), 1);

	scene->removeChildren();
	const auto opens = std::make_shared<Button>();
	opens->setBox({100, 40});
	opens->position = elsewhere;
	opens->on_tap = [&open](int, Button*) { open(); };
	guardPurchase(*opens);
	scene->addChild(opens);
	playQuickly(1);
	press(elsewhere);
	EXPECT_EQ(press(finger, 0.1), 2) << "he has asked for it";
}

TEST_F(RestingTest, WhatAVanishedPopupUncoversRestsIfThePlayerMayHaveAimedAtTheButtonAbove)
{
	addButton(finger)->moveTo(*rootLayer());
	const auto comeAndVanish = [](bool has_button)
	{
		const NodePtr content = makeNode();
		const auto above = std::make_shared<Button>();
		above->visible = has_button;
		content->addChild(above);
		Popup popup;
		popup.open(content);
		playQuickly(1);
		popup.remove();
	};
	for (const auto& [popups, has_button] : {std::pair(1, true), {2, true}, {1, false}})
	{
		SCOPED_TRACE(popups);
		press(elsewhere);
		for (int popup = 0; popup < popups; ++popup)
			comeAndVanish(has_button);
		bought = 0;
		EXPECT_EQ(press(finger, 0.1), has_button ? 0 : 1);
		EXPECT_EQ(press(finger, 0.6), has_button ? 1 : 2);
	}
}

TEST_F(RestingTest, APurchaseThatWasAimedAtIsMadeAtOnce)
{
	press(finger);
	auto button = addButton(elsewhere);
	EXPECT_EQ(press(elsewhere, 0.02), 1) << "it has come to another place";
	EXPECT_EQ(press(elsewhere, 0.02), 2) << "it was there before";
	button->remove();
	button = addButton(elsewhere);
	EXPECT_EQ(press(elsewhere, 0.02), 3) << "only its list was filled anew";
	button->run(moveTo(0.1f, {160, 400})); // past the finger
	press(finger, 0);
	EXPECT_EQ(press({160, 400}, 0.12), 4) << "it has only passed the finger";
}
