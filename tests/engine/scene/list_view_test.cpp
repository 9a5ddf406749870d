#include "engine/scene/list_view.h"
#include "engine/stage.h"

namespace
{
struct ListTest : Stage
{
	std::shared_ptr<ListView> makeList(ListView::Way way, ListView::Fill fill)
	{
		ListView::Source source;
		source.count = [this] { return count; };
		source.cell_length = [](int) { return 50.0f; };
		source.cell = [this](int index)
		{
			++built;
			auto button = std::make_shared<Button>();
			button->setBox({40, 20});
			button->position = {50, 25};
			button->on_tap = [this, index](int, Button*) { story += "button" + std::to_string(index); };
			const NodePtr cell = makeNode();
			cell->addChild(button);
			return cell;
		};
		source.tapped = [this](int index, Node&) { story += "cell" + std::to_string(index); };
		auto list = std::make_shared<ListView>(Size{100, 200}, way, source, fill);
		scene->addChild(list);
		return list;
	}
	// A finger that moves evenly and lets go.
	void drag(Point from, Point way, int steps)
	{
		touchBegan(0, from);
		for (int i = 1; i <= steps; ++i)
		{
			touchMoved(0, from + way * (static_cast<float>(i) / static_cast<float>(steps)));
			frames(1);
		}
		touchEnded(0, from + way);
	}

	int count = 20;
	int built = 0;
};
using Way = ListView::Way;
using Fill = ListView::Fill;
}

TEST_F(ListTest, BuildsOnlyWhatIsInViewBeforeTheCallReturns)
{
	const auto list = makeList(Way::vertical, Fill::from_top);
	EXPECT_EQ(built, 4);
	EXPECT_FLOAT_EQ(list->maxOffset(), 800);
	list->setOffset(425);
	EXPECT_EQ(built, 9);
	EXPECT_TRUE(list->cellAt(8));
	EXPECT_FALSE(list->cellAt(0));
	EXPECT_NEAR(list->cellAt(8)->positionIn(*scene).y, 175, 0.01);
	list->setOffset(0, 0.5f);
	frames(29);
	EXPECT_GT(list->offset(), 0);
	frames(2);
	EXPECT_EQ(list->offset(), 0);
	count = 3;
	list->reload();
	EXPECT_EQ(list->maxOffset(), 0);
	EXPECT_FALSE(list->cellAt(3));
}

TEST_F(ListTest, APressThatBecomesAScrollIsNoTap)
{
	const auto list = makeList(Way::vertical, Fill::from_bottom);
	drag({50, 25}, {0, 5}, 2);
	EXPECT_EQ(story, "button0");
	drag({10, 75}, {0, 0}, 1);
	EXPECT_EQ(story, "button0cell1");
	drag({50, 175}, {0, -100}, 10); // down: later cells come from above
	EXPECT_EQ(story, "button0cell1");
	const float at_release = list->offset();
	EXPECT_GT(at_release, 70);
	frames(20);
	EXPECT_GT(list->offset(), at_release + 20); // it flies on
	drag({50, 175}, {0, 0}, 1);                 // a touch stops it and is no tap either
	EXPECT_EQ(story, "button0cell1");
	const float stopped = list->offset();
	frames(10);
	EXPECT_EQ(list->offset(), stopped);

	list->draggable = false;
	drag({50, 125}, {0, -100}, 10);
	EXPECT_EQ(list->offset(), stopped);
}

TEST_F(ListTest, FollowsAQuickFingerFromWhereThePressBecameADrag)
{
	const auto list = makeList(Way::vertical, Fill::from_top);
	const auto scrolledBy = [&](std::vector<Point> reported)
	{
		list->setOffset(100);
		touchBegan(0, {50, 20});
		for (const Point& way : reported)
			touchMoved(0, Point{50, 20} + way);
		const float way = list->offset() - 100;
		cancelTouches();
		return way;
	};
	EXPECT_NEAR(scrolledBy({{0, 108}}), 100, 0.01); // the whole way in one report
	EXPECT_NEAR(scrolledBy({{0, 5}, {0, 58}, {0, 108}}), 100, 0.01);
	EXPECT_NEAR(scrolledBy({{0, -58}}), -50, 0.01);
	EXPECT_NEAR(scrolledBy({{40, 0}, {40, 100}}), 60, 0.01); // first across the list, then along it
	EXPECT_EQ(scrolledBy({{100, 50}}), 0);
}

TEST_F(ListTest, AWheelMovesTheListThatAFingerCouldDrag)
{
	const auto list = makeList(Way::vertical, Fill::from_top);
	const auto turn = [&](Point at, float notches)
	{
		const float before = list->offset();
		wheelTurned(at, {0, notches});
		frames(20);
		return list->offset() - before;
	};
	EXPECT_GT(turn({50, 100}, -3), 100);
	EXPECT_LT(turn({50, 175}, 1), -30); // also over a button in it
	EXPECT_EQ(turn({150, 100}, -3), 0); // beside it
	turn({50, 100}, 99);
	EXPECT_EQ(list->offset(), 0);
	EXPECT_EQ(story, "");

	// A list that lets touches through, as the map's river does for the screen behind it.
	scene->setTouch({});
	list->swallow = false;
	EXPECT_GT(turn({50, 100}, -3), 100);

	const NodePtr popup = add(*scene);
	popup->setTouch({.priority = popup_priority});
	EXPECT_EQ(turn({50, 100}, -3), 0);
}

TEST_F(ListTest, EndsGiveAndSpringBack)
{
	for (const Fill fill : {Fill::from_top, Fill::from_bottom})
	{
		const auto list = makeList(Way::horizontal, fill);
		const float backwards = fill == Fill::from_top ? 1.0f : -1.0f;
		drag({50, 100}, {backwards * 45, 0}, 10);
		EXPECT_LT(list->offset(), -5);
		EXPECT_GT(list->offset(), -40);
		frames(60);
		EXPECT_EQ(list->offset(), 0);
		list->remove();
	}
}

TEST_F(ListTest, ScrollEndsARowOfTapsInOnePlace)
{
	const auto list = makeList(Way::vertical, Fill::from_top);
	const Point finger{90, 100};
	const auto began = [&](float way)
	{
		drag(finger, {0, way}, 5);
		frames(10);
		return rowOfTapsBegan();
	};
	const double row = began(0);
	list->setOffset(300, 0.5f);
	frames(1);
	EXPECT_EQ(began(3), row); // a tap that stops the list
	EXPECT_GT(began(12), row);
}
