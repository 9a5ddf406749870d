#include "shop/gift_offers.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/touch.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/define.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"
#include "rules/shop/products.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/offer_goods.h"
#include "shop/purse.h"

#include <array>
#include <utility>

namespace
{
constexpr double membership_after = 0.4; // a pack was turned down
constexpr double payment_after = 0.5;
constexpr double greeting_rests = 1.5;
constexpr double next_step_after = 0.8; // of what follows a purchase
constexpr double vip_pack_after = 2.5;  // the newcomers' pack has begun to fly

constexpr int newbie_buy_index = 1;

Popup& vip_pack = SceneTable.VIPgiftScene;
Popup super_pack, newbie_pack, sunday_offer, sunday_success;
StepId countdown = 0;

// When several are open, a close takes the first of these.
const std::array offers{&vip_pack, &super_pack, &newbie_pack, &sunday_offer};

bool isOnOffer(int gift)
{
	return !inventory().isGiftBought(gift);
}

// --- Closing.

void closeOffer()
{
	for (Popup* offer : offers)
		if (offer->isOpen())
		{
			if (offer == &sunday_offer)
				cancelStep(countdown);
			return offer->close();
		}
}

void turnDownPack()
{
	if (std::exchange(popUpVip, false))
		after(membership_after, appLifetime(),
			[]
			{
				if (g_client.player && !GetBasicInfo().getIsVIP2())
					joinVip2();
			});
	closeOffer();
}

// --- A pack was bought.

void offerVipPackSoon()
{
	after(vip_pack_after, appLifetime(),
		[]
		{
			if (gui27_Table.gameLayer && isOnOffer(GIFT_VIP))
				gui04_1Init();
		});
}

void celebratePack(std::int64_t bought, std::int64_t)
{
	const auto gift = static_cast<int>(bought);
	const Popup offer = gift == GIFT_VIP ? vip_pack
		: gift == GIFT_SUPER             ? super_pack
		: gift == GIFT_NEWBIE            ? newbie_pack
										 : Popup{};
	offer.enable("price/button", false);
	showTip(text_pack_bought);
	gRefreshTopBarHandler();
	if (gift == GIFT_VIP)
		after(next_step_after, appLifetime(), StaminaUpAni);
	const double flies_after = gift == GIFT_VIP ? 2 * next_step_after : next_step_after;
	holdScreensFor(flies_after);
	holdBalances(flies_after);
	after(flies_after, appLifetime(),
		[gift, offer]
		{
			flyPackIn(gift, [shown = offer]() mutable { shown.close(); });
			if (gift == GIFT_NEWBIE)
				offerVipPackSoon();
		});
}

// --- Opening.

bool open(Popup& popup, std::string_view layout, std::function<void()> on_back_key = closeOffer)
{
	popup.open(layout, {.onClose = std::move(on_back_key)});
	if (!popup)
		return false;
	popup->on_exit = [] { after(0, appLifetime(), bigrewardani); }; // a calendar below has held this back
	useGiftCallback.borrow(popup, celebratePack);
	return true;
}

void openPack(Popup& offer, std::string_view layout, int gift)
{
	if (!open(offer, layout))
		return;
	const GiftPack& pack = *GiftPackage(gift);
	showGoods(offer, pack.reward, pack.stamina);
	showPurse(offer);
	if (pack.price > 0)
		offer.setNumber("price/amount", pack.price);
	followData(offer, [&offer, gift] { isOnOffer(gift) ? offer.enable("price/button") : offer.close(); });
}

void openFirstOnOffer(int gift, int other)
{
	if (const int chosen = isOnOffer(gift) ? gift : other; isOnOffer(chosen))
		chosen == GIFT_VIP ? gui04_1Init() : gui04_2Init();
}

// --- Buying.

void buyForGold(int gift)
{
	if (!GetBasicInfo().hasGold(GiftPackage(gift)->price))
		return offerGold();
	inventory().buyGiftForGold(gift);
}

void buyNewbiePack()
{
	if (!isOnOffer(GIFT_NEWBIE))
		return showTip(text_sold_out);
	if (TARGET_PLATFORM_ID != PLATFORM_ANDROID)
		return buyIAPStart(AppStoreGift1);
	ShowNetWorking(false, true);
	after(payment_after, appLifetime(),
		[]
		{
			if (g_client.player && isOnOffer(GIFT_NEWBIE)) // an earlier payment may have come meanwhile
				buyTheDiamond(newbie_buy_index, for_newbie_pack, PAY_TYPE_GOOGLE_PLAY);
			else
				CloseNetWorking();
		});
}

// --- Sunday.

const MallRow& powerMagicRow()
{
	return *mallRow(getIDWithDataId(ENERGY_ITEM));
}

void showTimeLeft(std::int64_t midnight)
{
	const auto left = static_cast<int>(midnight - wallSeconds());
	if (left <= 0)
		return XCMenu04_01();
	sunday_offer.setText("clock", text(text_ends_in) + getTimeFromSeconed(left));
}

// A player who is still tapping has not read yet what lies there.
void letSundayPriceRest(double seconds = greeting_rests)
{
	sunday_offer.enable("price/button", false);
	const auto wake = []
	{
		const double still_rests = lastTouchEnded() + greeting_rests - gameTime();
		if (still_rests > 0)
			letSundayPriceRest(still_rests);
		else
			sunday_offer.enable("price/button");
	};
	after(seconds, sunday_offer.lifetime(), wake);
}

void closeSundaySuccess()
{
	sunday_success.close();
}
}

void gui04_1Init()
{
	openPack(vip_pack, "Gui04", GIFT_VIP);
}

void gui04_2Init()
{
	openPack(super_pack, "Gui04.1", GIFT_SUPER);
}

void gui04_3Init()
{
	openPack(newbie_pack, "Gui04.4", GIFT_NEWBIE);
	newbie_pack.setText("price/amount", priceOfNewbiePack());
}

void gui04_6Init()
{
	if (!isSunday(wallSeconds()) || !open(sunday_offer, "Gui04.6"))
		return;
	showPurse(sunday_offer);
	sunday_offer.setText("name", itemInfo(ENERGY_ITEM)->Name);
	sunday_offer.setNumber("price/amount", priceOfOnePiece(powerMagicRow()));
	const std::int64_t midnight = midnightOf(wallSeconds(), 1);
	countdown = every(1, sunday_offer.lifetime(), [midnight] { showTimeLeft(midnight); });
	showTimeLeft(midnight);
	followDay(sunday_offer, [] { sunday_offer.close(); }); // also under another offer
}

void greetWithSundayOffer()
{
	gui04_6Init();
	letSundayPriceRest();
}

std::string priceOfNewbiePack()
{
	if (TARGET_PLATFORM_ID == PLATFORM_ANDROID)
		return inBaht(PayTypeProduct(PAY_TYPE_GOOGLE_PLAY, newbie_buy_index)->price);
	return inBaht(appStoreProduct(AppStoreGift1)->price);
}

void buyGiftPack(int gift)
{
	gift == GIFT_NEWBIE ? buyNewbiePack() : buyForGold(gift);
}

void buyPowerMagic(std::function<void()> close)
{
	if (!isSunday(wallSeconds()))
		return showTip(text_sale_over);
	if (!GetBasicInfo().hasGold(priceOfOnePiece(powerMagicRow())))
		return offerGold();
	inventory().BuyGoods(powerMagicRow().ID, 1, true, std::move(close));
}

void flyPackIn(std::int64_t gift, std::function<void()> done)
{
	const Reward& reward = GiftPackage(gift)->reward;
	const bool showers = gift == GIFT_NEWBIE;
	jumpanimation(middle_of_screen, showers ? reward.money : 0, showers ? reward.gold : 0,
		idsOf(reward.items), std::move(done));
}

void showBuyPowerMagicSuc()
{
	if (!sunday_success)
		open(sunday_success, "Gui04.7", closeSundaySuccess);
}

void XCMenu04_01()
{
	cancelStep(countdown);
	turnDownPack();
}

bool isShowBuyButton()
{
	return isOnOffer(GIFT_VIP) || isOnOffer(GIFT_SUPER);
}

void loadGiftOffers()
{
	popUpVip = false;
	countdown = 0;
	declareVar("XCMenu04_01", XCMenu04_01);
	declarePurchase("XCMenu04_02", [] { buyForGold(GIFT_VIP); });
	declareVar("XCMenu04_03", turnDownPack);
	declarePurchase("XCMenu04_04", [] { buyForGold(GIFT_SUPER); });
	declareVar("XCMenu04_05", closeOffer);
	declarePurchase("XCMenu04_06", buyNewbiePack);
	declarePurchase("XCMenu04_09", [] { buyPowerMagic([] { sunday_offer.close(); }); });
	declareVar("Menu47_01", closeSundaySuccess);
	declareVar("XCMenu07_01", [] { openFirstOnOffer(GIFT_VIP, GIFT_SUPER); });
	declareVar("XCMenu17_01", [] { openFirstOnOffer(GIFT_SUPER, GIFT_VIP); });
	declareVar("XCMenu1808_01",
		[]
		{
			if (isOnOffer(GIFT_NEWBIE))
				gui04_3Init();
		});
}
