#include "shop/currency_store.h"

#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/shop/products.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/purse.h"

namespace
{
constexpr int coin_packs = 6;
constexpr int gold_packs = 5;
constexpr double payment_after = 0.5;

constexpr int text_where_gold_is_free = 1357;

// It outlives a visit: the way to pay that was chosen last is shown first.
struct StoreData
{
	int currPageIndex = gold_page;
	int currPayType = PAY_TYPE_GOOGLE_PLAY;
	SeenBalance seen;
};
StoreData win07Data;

Popup store, information;
Handle<Node> storeScene; // also while it closes

// --- The pages.

// The more coins, the higher the heap.
std::string heapOf(const Exchange& pack)
{
	int size = 0;
	for (int other = 1; other <= coin_packs; ++other)
		size += MoneyTable(other)->amount <= pack.amount;
	return "Coin_heap_" + std::to_string(size);
}

// It costs less than a pack with fewer coins.
bool isBetterBuy(const Exchange& pack)
{
	for (int other = 1; other <= coin_packs; ++other)
		if (MoneyTable(other)->amount < pack.amount && MoneyTable(other)->cost > pack.cost)
			return true;
	return false;
}

void showCoinPack(const Node& card, int pack)
{
	const Exchange& exchange = *MoneyTable(pack);
	setPicture(card, "heap", heapOf(exchange));
	setText(card, "amount", getCommaNumberString(exchange.amount));
	setNumber(card, "price/amount", exchange.cost);
	show(card, "better", isBetterBuy(exchange));
	memberOf(card, "price/button")->tag = pack;
}

struct GoldOffer
{
	std::int64_t gold, baht;
};

GoldOffer goldOffer(int pack, bool is_first)
{
	if (TARGET_PLATFORM_ID == PLATFORM_IOS)
	{
		const AppStoreProduct& product = *appStorePack(pack, is_first);
		return {product.gold, product.price};
	}
	const GoldPack& product = *PayTypeProduct(win07Data.currPayType, pack);
	return {walletGold(product, is_first, checkUpdateData.tmActivity), product.price};
}

void showGoldPack(const Node& card, int pack)
{
	const bool is_first = GetBasicInfo().isFirstPurchase(pack);
	const GoldOffer offer = goldOffer(pack, is_first);
	setPicture(card, "heap", "Gold_heap_" + std::to_string(pack));
	setText(card, "amount", getCommaNumberString(offer.gold));
	setText(card, "price/amount", inBaht(offer.baht));
	show(card, "first", is_first);
	crossOut(card, "usual", goldOffer(pack, false).gold);
	memberOf(card, "price/button")->tag = pack;
}

void redraw()
{
	if (!store)
		return;
	const bool sells_gold = win07Data.currPageIndex == gold_page;
	store.show("gold_tab/chosen", sells_gold);
	store.show("gold_page", sells_gold);
	store.show("coin_tab/chosen", !sells_gold);
	store.show("coin_page", !sells_gold);

	const bool has_choice = !isInCheck() && TARGET_PLATFORM_ID != PLATFORM_IOS;
	store.show("channels", has_choice);
	store.show("one_channel", !has_choice);
	store.show("ios", TARGET_PLATFORM_ID == PLATFORM_IOS);
	for (const NodePtr& channel : store.member("channels")->children())
		show(*channel, "chosen", channel->tag == win07Data.currPayType);

	for (int pack = 1; pack <= coin_packs; ++pack)
		showCoinPack(*store.member("coin_packs")->child(pack), pack);
	for (int pack = 1; pack <= gold_packs; ++pack)
		showGoldPack(*store.member("gold_packs")->child(pack), pack);
}

void turnToCoins()
{
	win07Data.currPageIndex = coin_page;
	redraw();
}

void turnToGold()
{
	win07Data.currPageIndex = gold_page;
	win07Data.currPayType = PAY_TYPE_GOOGLE_PLAY;
	redraw();
}

void chooseChannel(int pay_type, Button*)
{
	if (pay_type >= PAY_TYPE_SMS && pay_type <= PAY_TYPE_TRUEMONEY)
		win07Data.currPayType = pay_type;
	redraw();
}

// --- Buying.

void pressCoinPack(int pack, Button*)
{
	if (GetBasicInfo().hasGold(MoneyTable(pack)->cost))
		return buyCoinPack(pack, [] { store.close(); });
	sayGoldIsShort();
	turnToGold();
}

void pressGoldPack(int pack, Button*)
{
	if (TARGET_PLATFORM_ID == PLATFORM_IOS)
		buyIAPStart(appStorePack(pack, GetBasicInfo().isFirstPurchase(pack))->id);
	else if (TARGET_PLATFORM_ID == PLATFORM_ANDROID)
		payForGoldPack(pack, win07Data.currPayType);
}

void askForFreeGold()
{
	if (cOfferWallShowOfferwall() != 0)
		showTip(text_where_gold_is_free);
}

void purchaseHasFinished()
{
	win07Data.seen.flyGainIn();
	redraw();
	gRefreshTopBarHandler();
}

void giftWasOpened(std::int64_t, std::int64_t)
{
	win07Data.seen.look();
	redraw();
}

void explainCurrencies()
{
	information.open("Gui07.5", {.parent = store.get(), .opening = "Timeline3", .backKey = false});
}
}

void SeenBalance::look()
{
	gold = GetBasicInfo().unit.Gold;
	money = GetBasicInfo().unit.Money;
}

void SeenBalance::flyGainIn()
{
	const SeenBalance before = *this;
	look();
	if (gold > before.gold)
		dailyanimation1(middle_of_screen);
	if (money > before.money)
		dailyanimation2(middle_of_screen);
}

std::int64_t buyIndexOfPack(std::int64_t pack)
{
	return pack + (GetBasicInfo().isFirstPurchase(pack) ? first_purchase : 0);
}

void payForGoldPack(std::int64_t pack, int pay_type)
{
	ShowNetWorking(false, true);
	after(payment_after, appLifetime(),
		[index = buyIndexOfPack(pack), pay_type]
		{
			if (g_client.player)
				buyTheDiamond(index, "", pay_type);
		});
}

void buyCoinPack(std::int64_t pack, std::function<void()> close)
{
	buyFromServer("StoreBuy", [pack] { GetBasicInfo().sendStoreBuyRequest(STORE_BUY_MONEY, pack); },
		{.close = std::move(close)});
}

void win07_init(int page)
{
	if (storeScene)
		return;
	store.open("Gui07.3");
	if (!store)
		return;
	storeScene = store.layer();
	win07Data.currPageIndex = page;
	win07Data.seen.look();
	for (const NodePtr& channel : store.member("channels")->children())
		memberOf(*channel, "button")->tag = channel->tag;
	showPurse(store);
	redraw();
	followData(store, redraw);
	storeBuyCallback.borrow(store, purchaseHasFinished);
	storeBuyCallback1.set(store, purchaseHasFinished);
	useGiftCallback1.set(store, giftWasOpened);
}

void showGoldPacksOfGooglePlay(const Node& cards)
{
	win07Data.currPayType = PAY_TYPE_GOOGLE_PLAY;
	for (int pack = 1; pack <= gold_packs; ++pack)
		showGoldPack(*cards.child(pack), pack);
	redraw(); // a store that is open must show what it would sell
}

void offerGold()
{
	sayGoldIsShort();
	win07_init(gold_page);
}

void offerCoins()
{
	showTip(text_no_coins);
	win07_init(coin_page);
}

void loadCurrencyStore()
{
	win07Data = {};
	declareVar("XCmenuhomepageSelector07_01", [] { store.close(); });
	declareVar("XCmenuhomepageSelector07_03", turnToCoins);
	declareVar("XCmenuhomepageSelector07_04", turnToGold);
	declarePurchase("XCmenuhomepageSelector07_06", pressCoinPack);
	declarePurchase("XCmenuhomepageSelector07_07", pressGoldPack);
	declareVar("XCmenuhomepageSelector07_20", chooseChannel);
	declareVar("XCMenu07_02", askForFreeGold);
	declareVar("XCMenu07_001", showiOSPurchase);
	declareVar("MenuGui073_5", explainCurrencies);
	declareVar("MenuGui07_52", [] { information.remove(); });
}
