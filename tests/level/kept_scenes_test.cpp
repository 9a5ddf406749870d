// The map and the battle screen are built once and kept. Whatever a visit leaves on them is seen, and drawn,
// in every later one.
#include "game_fixture.h"

#include "board/attempt.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/tables.h"
#include "runtime/ui/back_key.h"

#include <map>

namespace
{
constexpr int highest = 1036;
constexpr int against_time = 1021;
constexpr int with_moves = 1007;

// How many nodes there are, by the names on the way to them: a failure tells where the surplus lies.
using Census = std::map<std::string, int>;

void count(const Node& node, std::string way, Census& census)
{
	if (node.parent() && !node.name.empty())
		way += "/" + node.name;
	++census[way];
	for (const NodePtr& child : node.children())
		count(*child, way, census);
}

struct KeptScenesTest : WholeGameTest
{
	static Census census()
	{
		Census all;
		count(*PreLoadingGlobalResource.gateScene, "map", all);
		count(*PreLoadingGlobalResource.fightScene, "battle", all);
		return all;
	}

	static void closeAll()
	{
		for (int presses = 0; presses < 5 && !popups().empty(); ++presses)
		{
			pressBackKey();
			playQuickly(1);
		}
		ASSERT_EQ(popups(), Layouts{});
	}

	static void swapAsHinted()
	{
		const std::optional<BoardMove> move = bestMove();
		ASSERT_TRUE(move);
		const Point to = *cellOnScreen(move->to_row, move->to_column);
		touchBegan(0, *cellOnScreen(move->row, move->column));
		touchMoved(0, to);
		touchEnded(0, to);
	}

	static void playAMove(int level)
	{
		startLevel(level);
		playQuickly(12);
		swapAsHinted();
		playQuickly(12);
	}

	static void quit()
	{
		press("level.pause", 1);
		press("pause.quit", 6);
		closeAll();
	}

	static void leaveAtOnce()
	{
		goToMap(highest);
		playQuickly(6);
		closeAll();
	}

	static void goRound()
	{
		for (const int level : {with_moves, against_time, weekend_level, first_festival_level})
		{
			playAMove(level);
			quit();
		}

		// A level on the screen of another one, left while pieces fly and a shop is open.
		playAMove(against_time);
		playAMove(with_moves);
		swapAsHinted();
		playQuickly(0.6);
		win07_init(3);
		leaveAtOnce();

		// The star battle, left while its charge goes off.
		auto& cooldowns = g_client.player->mCooldownMgr;
		cooldowns.AddCoolDownInfo(COOL_ITEM_USE_NUM, COOLDOWN_INFI);
		cooldowns.GetCoolDownInfoByID(COOL_ITEM_USE_NUM)->Flag1 = 4;
		startLevel(weekday_level);
		playQuickly(25);
		press("level.energy_cell", 1);
		leaveAtOnce();

		for (const char* name : {"map.boat", "map.store", "map.gold", "map.offers", "map.calendar",
				 "map.mailbox", "map.star_rewards", "map.events"})
		{
			press(name, 2);
			closeAll();
		}
		for (const char* event : {"events.star_battle", "events.monster_road"})
		{
			press("map.events", 1);
			press(event, 2);
			closeAll();
		}
		playQuickly(15); // toasts and bubbles go
	}
};
}

TEST_F(KeptScenesTest, ASecondRoundLeavesAsManyNodesAsTheFirst)
{
	startAndLogIn();
	ownServer()->changeLastPlayer([](PlayerData& data) { data.basic.MaxMap = highest; });
	playQuickly(30);
	Census built;
	count(*PreLoadingGlobalResource.fightScene, "battle", built);

	goRound();
	const Census first = census();
	goRound();
	Census second = census();

	for (const auto& [way, nodes] : first)
		EXPECT_EQ(std::exchange(second[way], 0), nodes) << way;
	for (const auto& [way, nodes] : second)
		EXPECT_EQ(nodes, 0) << way << " came with the second round";
	for (const auto& [way, nodes] : first)
		EXPECT_TRUE(way.starts_with("map") || built[way] == nodes) << way << " is left of a level";
}
