#include "core/containers.h"

#include <gtest/gtest.h>

#include <string>

TEST(Queue, GivesTheOldestFirstAndKeepsPositions)
{
	Queue<std::string> queue;
	EXPECT_FALSE(queue.popQueue());
	EXPECT_FALSE(queue.topQueue());
	for (const char* item : {"A", "B", "C"})
		queue.pushQueue(item);
	EXPECT_EQ(queue.popQueue(), "A");
	EXPECT_EQ(*queue.topQueue(), "B");
	EXPECT_EQ(queue.allItems(), (std::map<int, std::string>{{-3, "C"}, {-2, "B"}}));
	EXPECT_EQ(queue.last() - queue.first() + 1, queue.count());
	queue.popQueue();
	queue.popQueue();
	queue.pushQueue("D");
	EXPECT_EQ(queue.allItems(), (std::map<int, std::string>{{-4, "D"}}));
}

TEST(Map, CountsEachKeyOnce)
{
	Map<int, int> map;
	EXPECT_FALSE(map.GetFirst());
	map.Insert(3, 1);
	map.Insert(3, 2);
	EXPECT_EQ(map.Count(), 1);
	EXPECT_EQ(map.GetFirst()->second, 2);
	map.Clear();
	EXPECT_EQ(map.Count(), 0);
}

TEST(MovePath, HoldsEachCellOnceAndTakesOverFlags)
{
	MovePath path;
	path.addStep({3, 4});
	path.addStep({3, 4});
	EXPECT_EQ(path.currentIndex, 1);

	MovePath other;
	other.addStep({5, 5});
	other.addStep({3, 4});
	other.isCreate = true;
	path.Append(other, 2);
	EXPECT_EQ(path.currentIndex, 1) << "the only step beyond the first is known";
	EXPECT_TRUE(path.isCreate);
	path.Append(other);
	EXPECT_EQ(path.getLastOne().key(), 55);

	MovePath way;
	for (const int col : {1, 2, 3})
		way.addObject({1, col});
	EXPECT_EQ(way.count, 3);
	EXPECT_EQ(way.currentIndex, 1);
	way.Clear();
	EXPECT_EQ(way.count + way.currentIndex, 0);
}
