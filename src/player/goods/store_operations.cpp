// Gold, coins and energy are bought: the part of the player's basic data that the stores and the cash desk
// use. The payments' own bookings only tell the server: `payments/` has handed out their goods before.
#include "core/clock.h"
#include "phone/phone.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr const char* publisher = "TUMBRA";
constexpr std::size_t receipt_piece = 1000; // bytes

constexpr int text_unknown_product = 1377;

std::string digestOfReceipt(std::string_view receipt)
{
	std::string digests;
	for (std::size_t from = 0; from < receipt.size(); from += receipt_piece)
		digests += GetMD5(receipt.substr(from, receipt_piece));
	return GetMD5(digests);
}
}

void showRefusal(std::int64_t error)
{
	switch (error)
	{
	case NOT_ENOUGH_GOLD:
		return showTip(text_no_gold);
	case NOT_ENOUGH_MONEY:
		return showTip(text_no_coins);
	case ERROR_SOLD_OUT:
		return showTip(text_sold_out);
	default:
		return showTip(text(text_purchase_failed), TipColor::red);
	}
}

// --- coins and gold ---

void basicInfo::sendStoreBuyRequest(int kind, std::int64_t index, const std::string& order)
{
	if (kind == STORE_BUY_GOLD &&
		TARGET_PLATFORM_ID != PLATFORM_ANDROID) // on Android the gold is here already
		waitForAnswer();
	sendServerCache("StoreBuy", kind, index, wallSeconds(), order, TARGET_PLATFORM_ID, publisher);
}

// The answer names the coins that it has brought. Gold was shown when it was paid for.
void basicInfo::StoreBuyResp(const Reply<BasicRecord>& answer)
{
	UpdateToFile();
	if (answer.error != 0)
	{
		gRefreshTopBarHandler();
		return showRefusal(answer.error);
	}
	if (storeBuyCallback)
	{
		storeBuyCallback();
		showGain({}, {.Money = answer.extra["Money"].whole()});
	}
	storeBuyCallback1();
	goldBuyStaminaCallback();
}

bool basicInfo::isFirstPurchase(std::int64_t pack) const
{
	return player.mAccMgr.isServiceOpen(SERVICE1) && !wasBoughtBefore(player.mCooldownMgr.units, pack);
}

void basicInfo::addBoughtGold(std::int64_t gold, std::int64_t pack)
{
	giveBoughtGold(unit, player.mCooldownMgr.units, gold, isFirstPurchase(pack) ? pack : 0, wallSeconds());
	player.booksHaveChanged();
}

bool basicInfo::sendAppStoreVertify(const std::string& receipt, const std::string& product_id)
{
	const AppStoreProduct* product = appStoreProduct(product_id);
	// A player who has the newcomers' pack by now gets the gold that costs the same.
	if (product_id == AppStoreGift1 && !player.mPackageMgr.buygift(GIFT_NEWBIE))
		product = appStoreProduct(AppStoreDiamond6);
	if (!product)
		showTip(text_unknown_product);
	else if (product->gold > 0)
	{
		addBoughtGold(product->gold, product->tier);
		storeBuyCallback1();
		gRefreshTopBarHandler();
		showGain({}, {.Gold = product->gold});
	}
	UpdateToFile();
	sendServerCache("AppStoreVertify", receipt, digestOfReceipt(receipt), product_id);
	return product != nullptr;
}

// --- energy ---

bool basicInfo::BuyStamina(std::int64_t time)
{
	if (!hasGold(refillPrice(TARGET_PLATFORM_ID)))
		return false;
	addGold(-refillPrice(TARGET_PLATFORM_ID));
	addStamina(getMaxStamina(), time);
	sendServerCache("BuyStamina", time, TARGET_PLATFORM_ID);
	goldBuyStaminaCallback();
	return true;
}

void basicInfo::BuyStaminaInfinite(std::int64_t time)
{
	if (unit.StaminaBuy != 0)
		return;
	unit.StaminaBuy = 1;
	beginFreeHour(player.mCooldownMgr.units, time);
	player.booksHaveChanged();
	sendServerCache("StaminaInfiniteBuy", time);
	staminaInfiniteBuyCallback();
}

// --- what was paid ---

void basicInfo::ClientPaySM(std::int64_t amount, std::int64_t time)
{
	countPayment(player.mCooldownMgr.units, COOL_EVENT_SM_PAY_LIMIT, amount, time);
	player.mCooldownMgr.UpdateToFile();
	sendServerCache("PaySM", amount, time);
}

void basicInfo::ClientPaySMWeek(std::int64_t amount, std::int64_t time)
{
	countPayment(player.mCooldownMgr.units, COOL_EVENT_SM_PAY_WEEK_LIMIT, amount, time);
	player.mCooldownMgr.UpdateToFile();
	sendServerCache("PaySMWeek", amount, time);
}

void basicInfo::ClientPayCount(std::int64_t amount, std::int64_t time)
{
	unit.PayCount += amount;
	unit.PayTime = time;
	UpdateToFile();
	sendServerCache("PayCountRecord", amount, time);
}

void basicInfo::sendPurchaseRecord(
	const std::string& order, const std::string& product, const std::string& time)
{
	sendServerCache("PurchaseRecord", order, product, time);
}

void basicInfo::sendPurchaseFail(const Value& first, const Value& second)
{
	sendServerCache("purchasefail", first, second);
}

void basicInfo::sendBluepayRequest(std::int64_t index)
{
	sendServerCache("Bluepay", index);
}

void basicInfo::sendMolRequest(Value::List details)
{
	queue("MolPay", std::move(details));
}

void basicInfo::sendTrueMoneyRequest(Value::List details)
{
	queue("TrueMoney", std::move(details));
}
