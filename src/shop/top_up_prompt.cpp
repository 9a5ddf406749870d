#include "shop/top_up_prompt.h"

#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/shop/products.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/shop.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/currency_store.h"
#include "shop/purse.h"

namespace
{
constexpr int coin_pack = 2;
constexpr int large_gold_row = 3; // of `GoldTable`
constexpr int small_gold_row = 4;

constexpr int text_too_dear = 1264;
constexpr int text_short_of_coins = 2372;
constexpr int text_short_of_gold = 2373;

struct PromptData
{
	int currPageIndex = coin_page;
	std::int64_t cost = 0;
	SeenBalance seen;
};
PromptData win07_1Data;

Popup& prompt = SceneTable.goStoreScene;

int goldRow()
{
	const bool small_will_do = GoldTable(small_gold_row)->amount >= win07_1Data.cost;
	return GetChannel() == Channel_Tovin && small_will_do ? small_gold_row : large_gold_row;
}

void showOffer(int title, const std::string& heap, std::int64_t amount, const std::string& price)
{
	prompt.setText("frame/title", text(title));
	prompt.setPicture("heap", heap);
	prompt.setText("amount", getCommaNumberString(amount));
	prompt.setText(win07_1Data.currPageIndex == coin_page ? "in_gold/amount" : "in_baht/amount", price);
}

void showCoinPack()
{
	const Exchange& pack = *MoneyTable(coin_pack);
	showOffer(text_short_of_coins, "Coin_heap_4", pack.amount, std::to_string(pack.cost));
}

void showGoldPack()
{
	const std::int64_t pack = getBuyTypeWithIndex(goldRow());
	const std::string heap = "Gold_heap_" + std::to_string(pack);
	if (TARGET_PLATFORM_ID == PLATFORM_IOS) // where the same gold is one pack lower
		return showOffer(text_short_of_gold, heap, GoldTable(goldRow())->amount,
			inBaht(appStorePack(pack - 1, false)->price));
	const GoldPack& product = *PayTypeProduct(PAY_TYPE_GOOGLE_PLAY, buyIndexOfPack(pack));
	showOffer(text_short_of_gold, heap, product.amount, inBaht(product.price));
}

void buyCoins()
{
	if (!GetBasicInfo().hasGold(MoneyTable(coin_pack)->cost))
		return showTip(text_too_dear);
	buyCoinPack(coin_pack, [] { prompt.close(); });
}

void buyGold()
{
	if (TARGET_PLATFORM_ID == PLATFORM_ANDROID)
		payForGoldPack(getBuyTypeWithIndex(goldRow()), PAY_TYPE_GOOGLE_PLAY);
	else if (TARGET_PLATFORM_ID == PLATFORM_IOS && CheckNetConnected(true))
		GetBasicInfo().sendStoreBuyRequest(STORE_BUY_GOLD, goldRow());
}

void packHasCome()
{
	win07_1Data.seen.flyGainIn();
	gRefreshTopBarHandler();
	prompt.remove();
}
}

void win07_1_init(int page, std::int64_t cost)
{
	prompt.open("Gui07.1", {.backKey = false});
	if (!prompt)
		return;
	autoBuyItemID = 0;
	win07_1Data = {page, cost, {}};
	win07_1Data.seen.look();
	prompt.show("coin_page", page == coin_page);
	prompt.show("gold_page", page != coin_page);
	const auto show_pack = page == coin_page ? showCoinPack : showGoldPack;
	show_pack();
	followData(prompt, show_pack);
	showPurse(prompt);
	storeBuyCallback.borrow(prompt, packHasCome);
}

void loadTopUpPrompt()
{
	declarePurchase("XCmenuhomepageSelector07_10",
		[] { win07_1Data.currPageIndex == coin_page ? buyCoins() : buyGold(); });
	declareVar("XCmenuhomepageSelector07_11", [] { prompt.remove(); });
}
