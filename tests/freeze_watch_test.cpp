#include "players/freeze_watch.h"

#include <gtest/gtest.h>

TEST(FreezeWatch, SpeaksUpWhenThePlayerIsShutOutForTooLong)
{
	constexpr int never = 400;
	struct Case
	{
		const char* what;
		Glance game;
		bool pieces_change, moves_are_made;
		int second;
	};
	const Glance busy{.can_press = true, .in_level = true};
	const Case cases[] = {
		{"a screen with buttons", {.can_press = true}, false, false, never},
		{"a screen without", {}, false, false, 21},
		{"the player thinks", {.can_press = true, .in_level = true, .board_ready = true}, false, false,
			never},
		{"an offer waits", {.can_press = true, .popup_open = true, .in_level = true}, false, false, never},
		{"only the pause button is left", busy, false, false, 21},
		{"an endless cascade", busy, true, false, 181},
		{"a quick player", busy, true, true, never},
	};
	for (Case each : cases)
	{
		FreezeWatch watch;
		int second = 0;
		for (; second < never && !watch.look(each.game, second); ++second)
		{
			each.game.pieces += each.pieces_change ? "." : "";
			each.game.moves += each.moves_are_made;
		}
		EXPECT_EQ(second, each.second) << each.what;
	}
}
