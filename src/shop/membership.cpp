#include "shop/membership.h"

#include "engine/scene/actions.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rules/shop/purchases.h"
#include "runtime/names.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "shop/purse.h"

namespace
{
constexpr int apology_tab = 2; // of the mailbox
constexpr int text_is_member = 3074;

Popup offer, welcome, apology;

// --- The offer.

// A member reads how long he stays one, and is sold nothing more.
void showWhatIsSold()
{
	const bool is_member = GetBasicInfo().getIsVIP2();
	const std::int64_t days = GetBasicInfo().getVip2LeftTime();
	offer.show("for_good", !is_member);
	offer.enable("month/price/button", !is_member);
	offer.show("member", is_member);
	offer.setText(
		"member/words", days > 0 ? textWith(text_days_of_membership, {days}) : text(text_is_member));
	if (!is_member)
		offer.show("month");
}

void closeOffer()
{
	offer.close(refrshAllTips);
}

void buy(std::int64_t price, bool (basicInfo::*purchase)())
{
	if (GetBasicInfo().hasGold(price))
	{
		(GetBasicInfo().*purchase)();
		return;
	}
	sayGoldIsShort();
	turnRewardCenterToGold();
}

// --- What the greeting and the notice listen to.

// A player who sees one of them needs no bubble at the members' badge for the rest of the day.
void attend(const Popup& screen)
{
	if (!screen)
		return;
	bubbleWasFollowed(setting_key::vip_bubble_day);
	getVIP2RewardCallback.borrow(screen, showVip2Reward);
	buyVIP2Callback.borrow(screen, hideVip2Buttons);
}

void goToMail()
{
	apology.close();
	win06_init(apology_tab);
}

// Currently unused: no layout has its button. A chapter gate may wait with its opening until the offer has gone.
void closeOfferBeforeGate()
{
	closeOffer();
	if (gui27_Table.isOpeningTunnel)
		gui27_Table.tunnelopenCallback.callAndClear();
}
}

void joinVip2()
{
	offer.open("Gui09", {.onClose = closeOffer});
	showPurse(offer);
	offer.setNumber("month/price/amount", vip2_month_price);
	offer.setNumber("for_good/price/amount", vip2_price);
	showWhatIsSold();
	followData(offer, showWhatIsSold);
}

void hideVip2Buttons()
{
	constexpr float pop_seconds = 0.4f;
	constexpr float large = 1.25f;
	showWhatIsSold();
	offer.show("month", false);
	if (Node* note = offer.member("member"))
	{
		note->position.x = 0;
		note->scale = {};
		note->run(overshoot(scaleTo(pop_seconds, large)));
	}
}

void welcomeVip2()
{
	const auto leave = []
	{
		welcome.remove();
		refrshAllTips();
	};
	welcome.open("Gui09.7", {.opening = "", .blocker = false, .onClose = leave});
	attend(welcome);
	if (welcome)
		welcome->play("Timeline1", leave);
}

void apologizeForVip()
{
	apology.open("Gui06.4");
	attend(apology);
	if (basicInfo& basic = GetBasicInfo(); apology && (basic.getIsVIP2() || basic.getIsVIP1()))
		apology->play(basic.getIsVIP2() ? "Timeline2" : "Timeline1");
}

void loadMembership()
{
	declareVar("XCMenu09_01", closeOffer);
	declareVar("XCMenu09_20", closeOfferBeforeGate);
	declarePurchase("XCMenu09_02", [] { buy(vip2_price, &basicInfo::BuyVIP2); });
	declarePurchase("XCMenu09_07", [] { buy(vip2_month_price, &basicInfo::BuyVIP2Limit); });
	declareVar("XCMenu06_01", goToMail);
	declareVar("XCMenu06_02", [] { apology.close(refrshAllTips); });
}
