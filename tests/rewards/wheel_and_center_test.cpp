// The lucky wheel and the reward centre, over the map.
#include "shop/shop_fixture.h"

#include "player/goods/basic_slots.h"
#include "rules/events/lucky_wheel.h"
#include "runtime/screens/rewards.h"
#include "runtime/state/map_table.h"

namespace
{
struct RewardScreensTest : ShopTest
{
	static std::vector<Node*> wheels()
	{
		std::vector<Node*> discs;
		for (const NodePtr& layer : rootLayer()->children())
			if (Node* disc = layer->member("disc"))
				discs.push_back(disc);
		return discs;
	}

	// The picture on the disc that stands highest.
	static std::string underThePointer(const Node& disc)
	{
		const auto height = [](const NodePtr& prize) { return prize->positionIn(*gui27_Table.gameLayer).y; };
		return dynamic_cast<Sprite&>(**std::ranges::max_element(disc.children(), {}, height)).frame();
	}

	static std::vector<int> tabs()
	{
		std::vector<int> pages;
		for (const Button* tab : allPressable("reward_centre.tab"))
			pages.push_back(tab->tag);
		return pages;
	}
};
}

TEST_F(RewardScreensTest, EightWheelsAtOnceEachRestOnTheirOwnPrize)
{
	const std::vector<std::pair<int, std::string>> prizes = {{110000009, "Draw02_16"},
		{110000011, "Draw02_02"}, {110000005, "Draw02_03"}, {110000006, "Draw02_04"},
		{110000002, "Draw02_06"}, {110000003, "Draw02_05"}, {prize_of_coins, "Draw02_17"},
		{prize_of_gold, "Draw02_18"}};
	int closed = 0;
	for (const auto& [prize, picture] : prizes)
	{
		drawGift(prize, 3, 6, [&closed] { ++closed; });
		playQuickly(0.1);
	}
	playQuickly(7.2);
	ASSERT_EQ(wheels().size(), prizes.size());
	for (std::size_t i = 0; i < prizes.size(); ++i)
		EXPECT_EQ(underThePointer(*wheels()[i]), prizes[i].second);
	EXPECT_EQ(closed, 0);
	playQuickly(2);
	EXPECT_EQ(closed, 8);
	EXPECT_TRUE(wheels().empty());
}

TEST_F(RewardScreensTest, WheelsAreDroppedWithTheMap)
{
	showVip2Reward(0, Value::Record{{"items", Value::List{prize_of_gold, 110000002}}});
	playQuickly(1);
	EXPECT_EQ(wheels().size(), 1u);
	leaveMap();
	playQuickly(9);
	EXPECT_TRUE(wheels().empty());
}

TEST_F(RewardScreensTest, TheTabsFollowThePageAndSundayLeavesAtMidnight)
{
	setWallTime(localTime(2026, 3, 8, 23, 59));
	showRewardCenter();
	playQuickly(1);
	const std::vector<std::vector<int>> strips = {{7, 6, 5}, {7, 6, 5}, {4, 2, 3}, {2, 3, 8}, {3, 8}, {8}};
	for (const std::vector<int>& strip : strips)
	{
		press("reward_centre.next");
		EXPECT_EQ(tabs(), strip);
	}
	EXPECT_TRUE(allPressable("reward_centre.next").empty());
	playQuickly(60);
	EXPECT_EQ(tabs(), (std::vector<int>{7, 6, 5}));
	EXPECT_TRUE(allPressable("reward_centre.previous").empty());

	for (int page = 1; page < 6; ++page)
		press("reward_centre.next");
	EXPECT_EQ(tabs(), (std::vector<int>{4, 2, 3}));
	GetBasicInfo().addMoney(1); // the screen is redrawn
	playQuickly(1);
	EXPECT_EQ(tabs(), (std::vector<int>{4, 2, 3}));
}

TEST_F(RewardScreensTest, ACalendarTornDownInItsPreviewDoesNotLockTheNext)
{
	win23_init();
	playQuickly(0.5);
	pressBackKey();
	playQuickly(0.3);
	EXPECT_EQ(popups(), Layouts{"Gui23"});
	leaveMap();
	enterMap();
	win23_init();
	playQuickly(0.5);
	pressBackKey();
	playQuickly(0.5);
	EXPECT_EQ(popups(), Layouts{});
}
