#include "world_map/side_menu.h"

#include "core/chance.h"
#include "core/clock.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/levels/level_results.h"
#include "rules/shop/gifts.h"
#include "rules/updates.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/events.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/layouts.h"
#include "world_map/badges.h"
#include "world_map/map_screen.h"
#include "world_map/offers.h"
#include "world_map/star_panel.h"
#include "world_map/update_buttons.h"

#include <functional>

namespace
{
constexpr int offer_chances = 10000;
constexpr int offer_again = 3000; // out of `offer_chances`: the pack shows again on the same day

// Buttons of the map are deaf until it is ready, and no panel opens by itself once one was pressed.
ButtonHandler guarded(std::function<void()> open)
{
	return [open = std::move(open)](int, Button*)
	{
		if (!gui27_Table.canTouch)
			return;
		noteThatPlayerActs();
		open();
	};
}

// An apology is announced before the mailbox opens.
void openMail()
{
	if (CheckNetConnected() && !getAllMailsWithType({MAIL_TYPE_SYS2}).empty())
		return apologizeForVip();
	onceLinked([] { win06_init(); });
}

void openRewardCentre()
{
	removeFirstPurchaseFinger();
	showRewardCenter();
}

// --- The booster store, now and then with the newcomers' pack.

void openStore()
{
	win27_22_init();
	if (!g_client.player || g_client.player->mPackageMgr.isGiftBought(GIFT_NEWBIE))
		return;
	const std::int64_t today = wallSeconds() / ONE_DAY_SEC;
	if (settingNumber("recordDay6663") != today)
	{
		setSetting("recordDay6663", today);
		saveSettings();
		gui04_3Init();
	}
	else if (randomUpTo(offer_chances) <= offer_again)
		gui04_3Init();
}

// On a Sunday the badge also shows when nothing is on sale: then it stands for Sunday's offer.
void openSales()
{
	hasTimedSales() ? win27_22_init(timed_tab) : gui04_6Init();
}

// --- Energy, and offers for a player who has run out of it.

void openEnergy()
{
	win27_25_init(false);
	basicInfo& basic = GetBasicInfo();
	if (basic.hasStamina(level_start_stamina, wallSeconds()) ||
		gui27_Table.currentUnit <= last_level_without_offers)
		return;
	if (weekdayOf(wallSeconds()) == SUNDAY)
		gui04_6Init();
	const bool lacks_pack = !g_client.player->mPackageMgr.isGiftBought(GIFT_VIP);
	if (lacks_pack && (basic.getIsVIP2() || randomUpTo(2) == 1))
		gui04_1Init();
	else if (!basic.getIsVIP2())
		joinVip2();
}

// --- The panel with the rarer buttons.

Node* sidePanel()
{
	return gui27_Table.gameLayer ? gui27_Table.gameLayer->member("side_panel") : nullptr;
}

void toggleSidePanel()
{
	Node* panel = sidePanel();
	if (!panel)
		return;
	if (panel->visible)
		return closeSideMenu();
	panel->visible = true;
	panel->play("Timeline1");
	KeyCodeBack.push(*panel, closeSideMenu);
}

// Without an update on offer the button only shows how far the new app has come, and says so.
void openUpdate()
{
	isUpdateOffered() ? Login08_init() : showUpdatedAwardUI(announcement_mode);
}
}

void closeSideMenu()
{
	Node* panel = sidePanel();
	if (!panel || !panel->visible || panel->timelinePlaying() == "Timeline2")
		return;
	KeyCodeBack.remove(*panel);
	panel->play("Timeline2", [panel] { panel->visible = false; });
}

void loadSideMenu()
{
	declareVar("XCmenu2737", toggleSidePanel);
	declareVar("XCmenuhomepageSelector27_200", guarded(win25_init));
	declareVar("XCmenuhomepageSelector27_41", guarded(openMail));
	declareVar("XCmenuhomepageSelector27_151", guarded(chooseOffer));
	declareVar("XCmenuhomepageSelector27_142", guarded(win23_init));
	declareVar("XCmenuhomepageSelector27_01", guarded(openStore));
	declareVar("XCmenuhomepageSelector27_145", win03_init);
	declareVar("XCmenuhomepageSelector27_03", [] { onceLinked([] { win05_init(); }); });
	declareVar("XCMenu27_03", [] { win0503_init(gui27_Table.gameLayer.get()); });
	declareVar("XCmenuhomepageSelector27_144", win22_init);
	declareVar("XCmenuhomepageSelector27_152", guarded(openRewardCentre));
	declareVar("XCmenuhomepageSelector27_40", guarded(openStarRewards));
	declareVar("XCmenuhomepageSelector01_30", guarded([] { win07_init(gold_page); }));
	declareVar("XCmenuhomepageSelector01_31", guarded([] { win07_init(coin_page); }));
	declareVar("XCmenuhomepageSelector01_132", guarded(openEnergy));
	declareVar("openTimedSales", guarded(openSales));
	declareVar("XCmenuhomepageSelector27_143", guarded(openUpdate));
	declareVar("XCMenu27_41", [] { showUpdatedAwardUI(announcement_mode, gui27_Table.gameLayer.get()); });
	declareVar("XCMenu10_02", XCMenu10_02);
	declareVar("Login15_01", guarded(Login15_01));
	declareVar("XCMenu27_04", XCMenu27_04);
	declareVar("XCmenuhomepageSelector27_147", guarded(openRescueFromMap));
	declareVar("XCmenuhomepageSelector27_154", openEventsFromMap);
	declareVar("XCmenuhomepageSelector27_156", [] { showSpringFestivalUI(nullptr, true); });
	declareVar("XCmenuhomepageSelector27_148", [] {}); // Map_button's own: each button replaces it
}
