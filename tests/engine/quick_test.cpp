#include "core/chance.h"
#include "engine/scene/layout.h"
#include "engine/stage.h"

namespace
{
// A busy scene that writes down everything that a rule could notice, with its time.
struct QuickTest : Stage
{
	QuickTest()
	{
		defineLayout("Busy", R"({"nodes": [{"name": "a"}], "timelines": {
			"idle": {"length": 0.7, "loop": true, "moves": {"a": {"at": [[0, [0, 0]], [0.7, [9, 9]]]}}},
			"short": {"length": 0.31, "moves": {"a": {"by": [[0, [0, 0]], [0.31, [3, 0]]]}}},
			"long": {"length": 1.234, "moves": {"a": {"turn": [[0, 0], [1.2, 90]]}}, "sounds": [[0.5, "Button.mp3"]]}}})");
	}

	void note(int who, const Node& node)
	{
		char line[100];
		std::snprintf(line, sizeof line, "%d %.4f %.2f %.2f %.1f\n", who, gameTime() - start, node.position.x,
			node.path({1})->position.x, node.path({1})->rotation);
		story += line;
	}

	void keepBusy(int who, Node& node)
	{
		note(who, node);
		const float seconds = static_cast<float>(randomBetween(1, 900)) / 1000;
		switch (randomUpTo(7))
		{
		case 1:
			return node.play("short", [=, this, &node] { keepBusy(who, node); });
		case 2:
			return node.play("long", [=, this, &node] { keepBusy(who, node); });
		case 3:
			node.play("idle");
			after(seconds, node.lifetime(), [=, this, &node] { keepBusy(who, node); });
			return;
		case 4:
			node.run(repeat(3, sequence(moveBy(seconds / 3, {3, 1}), scaleTo(0.05f, 1))));
			node.run(speed(1.1f,
				sequence(wait(seconds), easeOut(moveBy(0.2f, {1, 1})),
					call([=, this, &node] { keepBusy(who, node); }))));
			return;
		case 5:
			node.remove();
			scene->addChild(node.shared_from_this());
			node.play("short");
			node.run(sequence(moveTo(seconds, {5, 5}), call([=, this, &node] { keepBusy(who, node); })));
			return;
		default:
			node.run(sequence(together(moveTo(seconds, {seconds, 0}), rotateBy(seconds / 2, 40)), wait(0.1f),
				call([=, this, &node] { keepBusy(who, node); })));
		}
	}

	std::string playedBy(const std::function<void(double)>& play)
	{
		story.clear();
		seedChance(7);
		scene->removeChildren();
		start = gameTime();
		std::vector<NodePtr> nodes;
		for (int i = 0; i < 12; ++i)
		{
			nodes.push_back(buildLayout("Busy"));
			scene->addChild(nodes.back());
			keepBusy(i, *nodes.back());
		}
		for (const double seconds : {0.4, 1.0, 7.5})
		{
			play(seconds);
			for (int i = 0; i < 12; ++i)
				note(100 + i, *nodes[i]);
		}
		return story;
	}

	double start = 0;
};
}

TEST_F(QuickTest, SkippingQuietFramesChangesNothing)
{
	int played = 0;
	const std::string frame_by_frame = playedBy(
		[&](double seconds)
		{
			for (int i = 0; i < std::lround(seconds * 60); ++i, ++played)
				playFrame(frame_seconds);
		});
	const std::string quickly = playedBy(playQuickly);
	EXPECT_GT(std::count(quickly.begin(), quickly.end(), '\n'), 150);
	EXPECT_EQ(frame_by_frame, quickly);
}

TEST_F(QuickTest, ALoopOfPicturesIsNoEvent)
{
	const NodePtr node = buildLayout("Busy");
	scene->addChild(node);
	node->play("idle");
	node->run(repeatForever(sequence(moveBy(0.2f, {1, 1}), moveBy(0.3f, {-1, -1}))));
	frames(2);
	EXPECT_GT(quietFrames(), 10000);
	after(0.5, node->lifetime(), [] {});
	EXPECT_EQ(quietFrames(), 29);
}
