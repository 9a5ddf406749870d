#include "payments/fulfilment.h"

#include "core/clock.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/shop/gifts.h"
#include "runtime/screens/payments.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
constexpr std::int64_t small_payment = 30; // below this it counts as paid by text message
constexpr int no_sim = -1;
constexpr std::int64_t plays_bought = 2;
constexpr int granted_elsewhere[] = {17, 20, 30}; // buy indexes that bring nothing here

packageMgr& bag()
{
	return g_client.player->mPackageMgr;
}

void buyWhatWasWanted(const Order& order)
{
	if (order.cpInfo != for_item_in_level || autoBuyItemID == 0)
		return;
	if (autoBuyItemID == STAMINA_ITEM_FULL)
		GetBasicInfo().BuyStamina(wallSeconds());
	else
		bag().buyItemInGame(autoBuyItemID, 1);
}

// Once, however many screens wait for it. Gold that comes after the store was left interrupts nobody.
void announceGold(std::int64_t gold, bool is_pack)
{
	const bool is_awaited = storeBuyCallback || (is_pack && storeBuyCallback1);
	storeBuyCallback();
	if (is_pack)
		storeBuyCallback1();
	if (is_awaited)
		return showGain({}, {.Gold = gold});
	gRefreshTopBarHandler();
	showTip(text(text_gold_gained) + getCommaNumberString(gold), TipColor::grey);
}

// The booking goes into the queue before anything is bought with the gold.
void grantPack(const GoldPack& pack, std::int64_t gold, const Order& order, const std::function<void()>& book)
{
	GetBasicInfo().addBoughtGold(gold, packOf(pack.index));
	book();
	buyWhatWasWanted(order);
	announceGold(gold, true);
}

std::int64_t goldFromWallet(const GoldPack& pack)
{
	return walletGold(pack, GetBasicInfo().isFirstPurchase(packOf(pack.index)), checkUpdateData.tmActivity);
}

void grantGooglesPack(const GoldPack& pack, const Order& order)
{
	// A player who has the newcomers' pack by now gets the gold that costs the same.
	if (pack.index == buy_index::smallest_pack && order.cpInfo == for_newbie_pack &&
		bag().buygift(GIFT_NEWBIE))
		return;
	grantPack(pack, pack.amount, order,
		[&] { GetBasicInfo().sendStoreBuyRequest(STORE_BUY_GOLD, pack.index, order.OurOrderId); });
}

bool grantLadderGold(int row, const Order& order)
{
	const Exchange* gold = GoldTable(row);
	if (!gold)
		return false;
	GetBasicInfo().addGold(gold->amount);
	GetBasicInfo().sendStoreBuyRequest(STORE_BUY_GOLD, row, order.OurOrderId);
	if (row == row_of_extra_gold)
		buyWhatWasWanted(order);
	announceGold(gold->amount, false);
	return true;
}

bool grantMallPiece(std::int64_t index)
{
	const std::int64_t row = getMallIdWithBuyIndex(index);
	if (index < 1 || row == -1)
		return false;
	const std::int64_t discount = index == buy_index::cheap_moves ? 3
		: index == buy_index::cheapest_moves                      ? 1
																  : 0;
	bag().buyClientPay_mode(row, 1, discount);
	return true;
}

bool grantFromCatalogue(std::int64_t index, const Order& order)
{
	basicInfo& basic = GetBasicInfo();
	const std::string& wish = order.cpInfo;
	switch (index)
	{
	case buy_index::small_sale:
		bag().BuyLimitTimeGoods(small_sale_package);
		return true;
	case buy_index::super_gift_pack:
		bag().buygift(GIFT_SUPER);
		return true;
	case buy_index::vip2:
		basic.BuyVIP2();
		return true;
	case buy_index::gate:
		UnlockMapSuccessCallback.callAndClear();
		return true;
	case buy_index::energy:
		if (wish != "BuyStamina")
			return grantMallPiece(index);
		basic.BuyStamina(wallSeconds());
		return true;
	case buy_index::weekly_or_vip_pack:
		bag().buygift(wish == "1" ? GIFT_VIP : GIFT_POWER);
		return true;
	case buy_index::super_gift:
		if (GameSuperPackage(std::atoll(wish.c_str())).empty())
			return false;
		bag().buySupergift(std::atoll(wish.c_str()), 1);
		return true;
	case buy_index::free_hour:
		basic.BuyStaminaInfinite(wallSeconds());
		return true;
	case buy_index::large_sale_or_third_gift:
		if (wish == "1")
			bag().BuyLimitTimeGoods(large_sale_package);
		else if (wish == "3")
			basic.SendGetFirstChargeGift(3);
		return true;
	case buy_index::second_gift:
		basic.SendGetFirstChargeGift(2);
		return true;
	case buy_index::activity_plays:
		waitForAnswer(); // they are paid, so they are queued with or without a link
		if (wish == "WeekendAct")
			g_client.player->mActMgr.addWeekendPlayTime(plays_bought);
		else
			g_client.player->mActMgr.addPlayTime(plays_bought);
		return true;
	case buy_index::newbie_pack:
		bag().buygift(GIFT_NEWBIE);
		return true;
	case buy_index::vip2_or_gold:
		if (wish != "1")
			return grantLadderGold(row_of_vip2_gold, order);
		basic.BuyVIP2();
		return true;
	case buy_index::extra_gold:
		return grantLadderGold(row_of_extra_gold, order);
	default:
		return std::ranges::count(granted_elsewhere, index) > 0 || grantMallPiece(index);
	}
}

void countPaid(std::int64_t amount)
{
	basicInfo& basic = GetBasicInfo();
	if (GetSimState() != no_sim && amount < small_payment)
	{
		basic.ClientPaySM(amount, wallSeconds());
		basic.ClientPaySMWeek(amount, wallSeconds());
	}
	basic.ClientPayCount(amount, wallSeconds());
}
}

bool getBuyGoolds(std::int64_t index, const Order& order)
{
	if (const GoldPack* pack = providersPack(PAY_TYPE_GOOGLE_PLAY, index))
		grantGooglesPack(*pack, order);
	else if (!grantFromCatalogue(index, order))
		return false;
	countPaid(order.currPayment);
	return true;
}

void getBluePayGoods(const GoldPack& pack, const Order& order)
{
	grantPack(pack, pack.amount, order, [&] { GetBasicInfo().sendBluepayRequest(pack.index); });
}

void getMolGoods(const GoldPack& pack, const Order& order, Value::List details)
{
	grantPack(pack, goldFromWallet(pack), order, [&] { GetBasicInfo().sendMolRequest(details); });
}

void getTrueMoneyGoods(const GoldPack& pack, const Order& order, Value::List details)
{
	grantPack(pack, goldFromWallet(pack), order, [&] { GetBasicInfo().sendTrueMoneyRequest(details); });
}
