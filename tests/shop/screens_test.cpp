// Every screen of the shops opens, closes, and leaves nothing behind: also when its scene goes under it.
#include "player/goods/basic_slots.h"
#include "runtime/screens/shop.h"
#include "runtime/ui/back_key.h"
#include "shop/item_popup.h"
#include "shop_fixture.h"

namespace
{
struct ShopScreen
{
	const char* layout;
	void (*open)();
	const char* close; // its button's handler; none for one that goes by itself
};

const ShopScreen screens[] = {
	{"Gui03", win03_init, "XCmenuhomepageSelector03_01"},
	{"Gui07.1", [] { win07_1_init(); }, "XCmenuhomepageSelector07_11"},
	{"Gui07.1", [] { win07_1_init(gold_page, 140); }, "XCmenuhomepageSelector07_11"},
	{"Gui07.2", [] { showDiffPayChoice(nullptr, "", 6); }, "XCMenu0702_01"},
	{"Gui07.3", [] { win07_init(); }, "XCmenuhomepageSelector07_01"},
	{"Gui18", [] { win27_22_init(1); }, "XCmenuhomepageSelector27_115"},
	{"Gui18", [] { win27_22_init(3); }, "XCmenuhomepageSelector27_115"},
	{"Gui18.03", [] { win17_11_init(110000004); }, "XCmenuhomepageSelector17_10"},
	{"Gui27.25", [] { win27_25_init(false); }, "XCmenuhomepageSelector27_126"},
	{"Gui27.67", [] { showVideoAdTip(); }, "XCmenu27_671"},
	{"Gui04", gui04_1Init, "XCMenu04_01"},
	{"Gui04.1", gui04_2Init, "XCMenu04_03"},
	{"Gui04.4", gui04_3Init, "XCMenu04_05"},
	{"Gui04.6", gui04_6Init, "XCMenu04_01"},
	{"Gui04.7", showBuyPowerMagicSuc, "Menu47_01"},
	{"Gui06.4", apologizeForVip, "XCMenu06_02"},
	{"Gui08.1", [] { win08_init(1); }, "XCmenu08_01"},
	{"Gui09", joinVip2, "XCMenu09_01"},
	{"Gui09.7", welcomeVip2, nullptr},
	{"Gui18.09", [] { showItemBuyInGame(110000003); }, "XCMenu1809_01"},
	{"Gui18.09", [] { showItemBuyInGame(110000004); }, "XCMenu1809_01"},
	{"Gui21", gui21_Init, "XCmenuhomepageSelector21_01"},
	{"Gui21.1", gui21_1_Init, "XCmenuhomepageSelector21_02"},
};

void expectNothingLeft()
{
	EXPECT_EQ(popups(), Layouts{});
	EXPECT_FALSE(KeyCodeBack.press());
	EXPECT_FALSE(useGiftCallback || firstChangeCallback || buyVIP2Callback || getVIP2RewardCallback);
	EXPECT_FALSE(storeBuyCallback || storeBuyCallback1 || useGiftCallback1 || goldBuyStaminaCallback);
	EXPECT_FALSE(buyPropCallback || buyPropCallback2 || usePropCallback);
}
}

TEST_F(ShopTest, EveryScreenOpensAndLeavesNothingBehind)
{
	setWallTime(static_cast<double>(localTime(2026, 3, 8, 9))); // a Sunday, for its offer
	for (const ShopScreen& screen : screens)
		for (const bool scene_goes : {true, false})
		{
			SCOPED_TRACE(std::string(screen.layout) + (scene_goes ? " with its scene" : " by its button"));
			screen.open();
			playQuickly(1);
			EXPECT_TRUE(screen.close ? popups() == Layouts{screen.layout} : KeyCodeBack.press());
			if (!screen.close)
				screen.open(); // anew, after the back key
			if (scene_goes)
			{
				leaveMap();
				enterMap();
			}
			else
			{
				screen.close ? press(screen.close) : playQuickly(3);
			}
			expectNothingLeft();
		}
}
