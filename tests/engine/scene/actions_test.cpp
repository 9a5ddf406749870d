#include "engine/stage.h"

namespace
{
struct ActionsTest : Stage
{
	NodePtr node = add(*scene);
};
}

TEST_F(ActionsTest, TimeThatIsLeftFlowsOn)
{
	// Forty steps of 0.01 s take 0.4 s, not forty frames.
	std::vector<ActionPtr> steps;
	for (int i = 0; i < 40; ++i)
		steps.push_back(moveBy(0.01f, {1, 0}));
	steps.push_back(call(write("there")));
	node->run(sequenceOf(std::move(steps)));
	frames(12);
	EXPECT_NEAR(node->position.x, 20, 0.01);
	frames(11);
	EXPECT_EQ(story, "");
	frames(1);
	EXPECT_EQ(story, "there");
	EXPECT_FALSE(node->isActing());
}

TEST_F(ActionsTest, EndWhereTheyShould)
{
	struct Case
	{
		const char* what;
		ActionPtr action;
		float expected;
		float (*read)(const Node&);
	};
	const auto x = [](const Node& n) { return n.position.x; };
	const auto turn = [](const Node& n) { return n.rotation; };
	const auto width = [](const Node& n) { return n.scale.x; };
	Case cases[] = {
		{"to", moveTo(0.3f, {50, 0}), 50, x},
		{"by", moveBy(0.3f, {50, 0}), 60, x},
		{"curve", curveTo(0.3f, {0, 90}, {50, 0}), 50, x},
		{"curve by", curveBy(0.3f, {0, 90}, {40, 90}, {50, 0}), 60, x},
		{"several times round", rotateTo(0.3f, 1080), 1080, turn},
		{"eased", easeInOut(moveTo(0.3f, {50, 0}), 3), 50, x},
		{"eased sequence", easeOut(sequence(moveBy(0.1f, {20, 0}), moveBy(0.2f, {30, 0}))), 60, x},
		{"too far and back", overshoot(scaleTo(0.3f, 2)), 2, width},
		{"elastic", elastic(together(moveTo(0.3f, {50, 0}), scaleTo(0.1f, 2))), 50, x},
		{"faster, waits too", speed(2, sequence(wait(0.2f), moveBy(0.4f, {50, 0}))), 60, x},
		{"three times", repeat(3, moveBy(0.1f, {10, 0})), 40, x},
	};
	for (Case& test : cases)
	{
		const NodePtr mover = add(*scene, {10, 0});
		mover->run(std::move(test.action));
		frames(17);
		EXPECT_TRUE(mover->isActing()) << test.what;
		frames(1);
		EXPECT_FALSE(mover->isActing()) << test.what;
		EXPECT_NEAR(test.read(*mover), test.expected, 1e-3) << test.what;
	}
}

TEST_F(ActionsTest, TwoMovesAddUpAndAWayToAPlaceArrives)
{
	node->run(moveTo(0.5f, {100, 0}));
	node->run(moveBy(0.2f, {0, 30}));
	frames(6);
	EXPECT_GT(node->position.y, 5);
	node->position += {40, 40}; // somebody throws it off its way
	frames(30);
	EXPECT_NEAR(node->position.x, 100, 0.5);
	EXPECT_NEAR(node->position.y, 0, 0.5);
}

TEST_F(ActionsTest, StepsAfterTheEndOfTheirNodeAreNotTaken)
{
	struct Case
	{
		const char* what;
		std::function<void(Node&)> end;
	};
	const Case cases[] = {
		{"itself", [](Node& n) { n.remove(); }},
		{"its parent", [](Node& n) { n.parent()->remove(); }},
		{"its siblings and itself", [](Node& n) { n.parent()->removeChildren(); }},
		{"its actions", [](Node& n) { n.stopActions(); }},
		{"the scene", [](Node&) { dropAllScenes(); }},
	};
	for (const Case& test : cases)
	{
		const NodePtr home = makeNode();
		runScene(home);
		frames(1);
		const NodePtr parent = add(*home);
		Node& actor = *add(*parent);
		actor.on_exit = [&actor] { actor.on_exit = nullptr; };
		actor.run(sequence(call([&] { test.end(actor); }), call(write(test.what)), moveTo(0, {1, 1})));
		frames(3);
		EXPECT_EQ(story, "");
	}
}

TEST_F(ActionsTest, GoOnUnderAnotherParent)
{
	const NodePtr other = add(*scene, {100, 0});
	const NodePtr off_screen = makeNode();
	node->run(sequence(moveBy(0.1f, {10, 0}), call([&] { node->moveTo(*other); }), moveBy(0.1f, {10, 0}),
		call([&] { node->moveTo(*off_screen); }), call(write("back"))));
	frames(12);
	EXPECT_EQ(node->parent(), off_screen.get());
	EXPECT_NEAR(node->position.x, 20, 1e-3);
	frames(10);
	EXPECT_EQ(story, ""); // time stands still off the screen
	node->moveTo(*scene);
	frames(1);
	EXPECT_EQ(story, "back");
}

TEST_F(ActionsTest, ARoundWithoutTimeComesOnceAFrame)
{
	node->run(repeatForever(call(write("x"))));
	frames(4);
	EXPECT_EQ(story, "xxxx");
}
