#include "engine/stage.h"

namespace
{
struct NodeTest : Stage
{
	NodePtr told(const std::string& name)
	{
		NodePtr node = makeNode();
		node->on_enter = write("+" + name);
		node->on_exit = write("-" + name);
		return node;
	}
};
}

TEST_F(NodeTest, RemovalEndsALifeAndReaddingRestartsNothing)
{
	const NodePtr parent = add(*scene);
	const NodePtr pooled = told("p");
	parent->addChild(pooled);
	const Handle<Node> old_use = pooled.get();
	after(0.02, pooled->lifetime(), write("step"));
	pooled->run(sequence(wait(0.02f), call(write("action"))));
	parent->remove();
	EXPECT_FALSE(old_use);
	scene->addChild(parent); // the branch is still whole, with a new life
	EXPECT_EQ(pooled->parent(), parent.get());
	frames(5);
	EXPECT_EQ(story, "+p-p+p");
}

TEST_F(NodeTest, ScenesChangeWithTheNextFrame)
{
	const NodePtr a = told("a"), b = told("b"), c = told("c");
	replaceScene(a);
	EXPECT_EQ(runningScene(), scene);
	story += "(completion)";
	frames(1);
	EXPECT_EQ(story, "(completion)+a");

	story.clear();
	pushScene(b);
	frames(1);
	EXPECT_EQ(pushedScenes(), 1);
	popScene();
	frames(1);
	EXPECT_EQ(story, "-a+b-b+a");

	// Replacing drops what waits below without entering it.
	story.clear();
	pushScene(b);
	frames(1);
	replaceScene(c);
	frames(1);
	EXPECT_EQ(story, "-a+b-b+c");
	EXPECT_EQ(pushedScenes(), 0);
}

TEST_F(NodeTest, DrawsByZThenByArrival)
{
	const auto order = [&]
	{
		std::string tags;
		for (const NodePtr& child : scene->children())
			tags += std::to_string(child->tag);
		return tags;
	};
	int tag = 1;
	for (const int z : {0, 2, -1, 0, 2})
		scene->addChild(makeNode(), z, tag++);
	EXPECT_EQ(order(), "31425");
	scene->child(2)->setZ(2); // goes on top of its equals
	EXPECT_EQ(order(), "31452");
}

TEST_F(NodeTest, PlacesGoFromNodeToNode)
{
	const NodePtr left = add(*scene, {100, 100});
	left->rotation = 90; // clockwise: its right is down
	left->scale = {2, 1};
	left->visible = false;
	const NodePtr inner = add(*left, {10, 0});
	const Point on_screen = inner->positionIn(*scene);
	EXPECT_NEAR(on_screen.x, 100, 1e-3);
	EXPECT_NEAR(on_screen.y, 80, 1e-3);
	const Point back = scene->convertTo(*left, on_screen);
	EXPECT_NEAR(back.x, 10, 1e-3);
	EXPECT_NEAR(back.y, 0, 1e-3);
}
