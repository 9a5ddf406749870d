// The popup for gift codes, from the map's menu to the gift.
#include "core/files.h"
#include "engine/window.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"

TEST_F(WholeGameTest, APastedGiftCodeBringsItsGiftAndAWrongOneMakesRoomForAnother)
{
	startAndLogIn();
	replaceFile(folder / "gift_codes.json", R"({"LOTUS7": {"gold": 3}})");
	press("map.menu", 1);
	press("map.gift_code", 1);
	const std::int64_t gold = g_client.player->mBasicInfo.unit.Gold;
	for (const char* code : {"LOTUS8", "LOTUS7"})
	{
		setClipboardText(code);
		press("gift_code.paste");
		EXPECT_TRUE(reads(code));
		for (const double until_next_click : {0.2, 0.3})
			press("gift_code.redeem", until_next_click);
		EXPECT_FALSE(says(1298) || says(1302)) << "a double click sends one code";
	}
	playQuickly(3);
	EXPECT_EQ(g_client.player->mBasicInfo.unit.Gold, gold + 3);
	press("gift_code.close", 1);
	EXPECT_FALSE(isOpen("Gui22"));
}
