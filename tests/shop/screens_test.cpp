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
	const char* close; // its button; none for one that goes by itself
};

const ShopScreen screens[] = {
	{"Gui03", win03_init, "bag.close"},
	{"Gui07.1", [] { win07_1_init(); }, "top_up.close"},
	{"Gui07.1", [] { win07_1_init(gold_page, 140); }, "top_up.close"},
	{"Gui07.2", [] { showDiffPayChoice(nullptr, "", 6); }, "pay_choice.close"},
	{"Gui07.3", [] { win07_init(); }, "currency_store.close"},
	{"Gui18", [] { win27_22_init(1); }, "store.close"},
	{"Gui18", [] { win27_22_init(3); }, "store.close"},
	{"Gui18.03", [] { win17_11_init(110000004); }, "item.close"},
	{"Gui27.25", [] { win27_25_init(false); }, "energy.close"},
	{"Gui27.67", [] { showVideoAdTip(); }, "video_offer.close"},
	{"Gui04", gui04_1Init, "offers.close"},
	{"Gui04.1", gui04_2Init, "super_pack.close"},
	{"Gui04.4", gui04_3Init, "newcomers_pack.close"},
	{"Gui04.6", gui04_6Init, "offers.close"},
	{"Gui04.7", showBuyPowerMagicSuc, "free_hour.close"},
	{"Gui06.4", apologizeForVip, "vip_letter.close"},
	{"Gui08.1", [] { win08_init(1); }, "first_gift.close"},
	{"Gui09", joinVip2, "vip.close"},
	{"Gui09.7", welcomeVip2, nullptr},
	{"Gui18.09", [] { showItemBuyInGame(110000003); }, "booster_offer.close"},
	{"Gui18.09", [] { showItemBuyInGame(110000004); }, "booster_offer.close"},
	{"Gui21", gui21_Init, "level_panel_help.close"},
	{"Gui21.1", gui21_1_Init, "level_help.close"},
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
