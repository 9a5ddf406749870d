// The popup for gift codes, from the map's menu to the gift.
#include "core/files.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"

TEST_F(WholeGameTest, APastedGiftCodeBringsItsGiftAndAWrongOneMakesRoomForAnother)
{
	startAndLogIn();
	replaceFile(folder / "gift_codes.json", R"({"LOTUS7": {"gold": 3}})");
	press("XCmenu2737", 1);
	press("XCmenuhomepageSelector27_144", 1);
	const std::int64_t gold = g_client.player->mBasicInfo.unit.Gold;
	for (const char* code : {"LOTUS8", "LOTUS7"})
	{
		setClipboardText(code);
		press("XCmenuhomepageSelector22_04");
		EXPECT_TRUE(reads(code));
		for (const double until_next_click : {0.2, 0.3})
			press("XCmenuhomepageSelector22_02", until_next_click);
		EXPECT_FALSE(says(1298) || says(1302)) << "a double click sends one code";
	}
	playQuickly(3);
	EXPECT_EQ(g_client.player->mBasicInfo.unit.Gold, gold + 3);
	press("XCmenuhomepageSelector22_01", 1);
	EXPECT_FALSE(isOpen("Gui22"));
}
