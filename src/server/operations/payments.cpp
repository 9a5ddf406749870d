// Real money. The cash desk leaves each payment here before the game hears of it; an operation that claims
// paid goods uses up one that fits, and is refused without.
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "server/documents.h"
#include "server/operations/tables.h"

#include <set>

namespace
{
constexpr std::int64_t dearest_payment = 10'000;
constexpr std::int64_t last_index = 999;
constexpr std::size_t place_of_wallets_pack = 4;
constexpr std::size_t used_payments_kept = 100; // so that a payment that comes in again is recognised

template <class Visit>
void forEachPayment(Records<CooldownRecord>& cooldowns, Visit visit)
{
	const auto end = cooldowns.upper_bound(paymentRecord(last_payment_id));
	for (auto each = cooldowns.lower_bound(paymentRecord(first_payment_id)); each != end; ++each)
		visit(each->second);
}

// Drops old ones here and, with the answer, in the game: they would fill up the player's list for good.
void forgetOldPayments(Records<CooldownRecord>& cooldowns)
{
	std::set<std::pair<std::int64_t, std::int64_t>> used; // time and id, the oldest first
	forEachPayment(cooldowns,
		[&used](const CooldownRecord& payment)
		{
			if (payment.Flag1 != 0)
				used.emplace(payment.OccurTime, payment.ID);
		});
	for (; used.size() > used_payments_kept; used.erase(used.begin()))
		cooldowns.erase(used.begin()->second);
}

// Arguments: the payment, its pay type, its buy index. It may come again when the answer was lost.
OperationResult takePayment(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t payment = paymentIdIn(Value(arguments)[0]);
	const std::int64_t pay_type = wholeAt(arguments, 1);
	const std::int64_t index = wholeAt(arguments, 2);
	if (payment == 0 || pay_type < PAY_TYPE_NONE || pay_type > PAY_TYPE_APP_STORE || index < 1 ||
		index > last_index)
		return {ERROR_INDEX};
	CooldownRecord record = permanentCooldown(paymentRecord(payment), wallSeconds());
	record.Flag2 = index;
	record.Flag3 = pay_type;
	if (player.cooldowns.try_emplace(record.ID, record).second)
		forgetOldPayments(player.cooldowns);
	return {0, payment};
}

bool isFirstPurchase(const PlayerData& player, std::int64_t pack)
{
	return (open_services & SERVICE1) != 0 && !wasBoughtBefore(player.cooldowns, pack);
}

OperationResult giveGold(PlayerData& player, std::int64_t gold, std::int64_t pack)
{
	giveBoughtGold(
		player.basic, player.cooldowns, gold, isFirstPurchase(player, pack) ? pack : 0, wallSeconds());
	return {};
}

OperationResult buyCoins(PlayerData& player, std::int64_t index)
{
	const Exchange* pack = MoneyTable(index);
	if (!pack)
		return {ERROR_INDEX};
	if (!payGold(player, pack->cost))
		return {NOT_ENOUGH_GOLD};
	player.basic.Money += pack->amount;
	return {0, Value::Record{{"Money", pack->amount}}};
}

OperationResult claimGold(PlayerData& player, std::int64_t index)
{
	if (const GoldPack* pack = providersPack(PAY_TYPE_GOOGLE_PLAY, index))
		return usePayment(player, PAY_TYPE_GOOGLE_PLAY, index) || usePayment(player, PAY_TYPE_NONE, index)
			? giveGold(player, pack->amount, packOf(index))
			: OperationResult{ERROR_NOT_PAID};
	if ((index != row_of_vip2_gold && index != row_of_extra_gold) || !GoldTable(index))
		return {ERROR_INDEX};
	if (!usePayment(player, PAY_TYPE_NONE,
			index == row_of_vip2_gold ? buy_index::vip2_or_gold : buy_index::extra_gold))
		return {ERROR_NOT_PAID};
	player.basic.Gold += GoldTable(index)->amount;
	return {};
}

// Arguments: coins or gold, and which pack.
OperationResult buyInStore(PlayerData& player, const Arguments& arguments)
{
	switch (wholeAt(arguments, 0))
	{
	case STORE_BUY_MONEY:
		return buyCoins(player, wholeAt(arguments, 1));
	case STORE_BUY_GOLD:
		return claimGold(player, wholeAt(arguments, 1));
	default:
		return {ERROR_INDEX};
	}
}

OperationResult claimFromBluePay(PlayerData& player, const Arguments& arguments)
{
	const GoldPack* pack = providersPack(PAY_TYPE_SMS, wholeAt(arguments, 0));
	if (!pack || !usePayment(player, PAY_TYPE_SMS, pack->index))
		return {ERROR_NOT_PAID};
	return giveGold(player, pack->amount, packOf(pack->index));
}

// A wallet's payment is known by its price, which is the same for a pack and its first purchase.
template <int pay_type>
OperationResult claimFromWallet(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t number = packOf(wholeAt(arguments, place_of_wallets_pack));
	const GoldPack* pack = providersPack(pay_type, number);
	if (!pack ||
		!(usePayment(player, pay_type, number) || usePayment(player, pay_type, number + first_purchase)))
		return {ERROR_NOT_PAID};
	return giveGold(player, walletGold(*pack, isFirstPurchase(player, number), true_money_promotion), number);
}

// Arguments: the receipt, its digest, the product.
OperationResult claimFromAppStore(PlayerData& player, const Arguments& arguments)
{
	const Value told = arguments;
	const AppStoreProduct* product = appStoreProduct(told[2].text());
	const auto payment = player.cooldowns.find(paymentRecord(paymentIdIn(told[0])));
	if (!product || payment == player.cooldowns.end() || payment->second.Flag3 != PAY_TYPE_APP_STORE ||
		payment->second.Flag2 != product->index)
		return {ERROR_NOT_PAID};
	const bool is_gift = product->id == AppStoreGift1;
	if (std::exchange(payment->second.Flag1, 1) != 0)
		return {is_gift ? ERROR_NONE : ERROR_NOT_PAID}; // the pack has come by "gift", just before
	if (is_gift && handOutGift(player, GIFT_NEWBIE, wallSeconds()))
		return {};
	if (is_gift)
		product = appStoreProduct(AppStoreDiamond6);
	return giveGold(player, product->gold, product->tier);
}

// The first tier is free. One that was taken brings nothing again.
OperationResult claimFirstChargeGift(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t tier = wholeAt(arguments, 0);
	const FirstChargeTier* gift = FirstChargePackage(tier);
	if (!gift)
		return {ERROR_INDEX};
	const int index = tier == 2 ? buy_index::second_gift : buy_index::large_sale_or_third_gift;
	const bool is_paid = tier == 1 || usePayment(player, PAY_TYPE_NONE, index);
	const std::int64_t taken = composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, tier);
	if (player.cooldowns.contains(taken))
		return {};
	if (!is_paid)
		return {ERROR_NOT_PAID};
	addCooldown(player, permanentCooldown(taken, wallSeconds()));
	giveReward(player.basic, player.items, gift->reward(), wallSeconds());
	return {};
}

OperationResult claimFreeHour(PlayerData& player, const Arguments& arguments)
{
	if (player.basic.StaminaBuy != 0)
		return {REACH_STAMINA_BUY_COUNT};
	if (!usePayment(player, PAY_TYPE_NONE, buy_index::free_hour))
		return {ERROR_NOT_PAID};
	player.basic.StaminaBuy = 1;
	beginFreeHour(player.cooldowns, wholeAt(arguments, 0));
	return {};
}

bool isAmount(std::int64_t amount)
{
	return amount >= 0 && amount <= dearest_payment;
}

// Arguments: the amount, the time.
template <int counter>
OperationResult countTextMessage(PlayerData& player, const Arguments& arguments)
{
	if (!isAmount(wholeAt(arguments, 0)))
		return {ERROR_INDEX};
	countPayment(player.cooldowns, counter, wholeAt(arguments, 0), wholeAt(arguments, 1));
	return {};
}

OperationResult countPaid(PlayerData& player, const Arguments& arguments)
{
	if (!isAmount(wholeAt(arguments, 0)))
		return {ERROR_INDEX};
	player.basic.PayCount += wholeAt(arguments, 0);
	player.basic.PayTime = wholeAt(arguments, 1);
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "trialPayment", takePayment},
	{SYS_BASIC, "StoreBuy", buyInStore},
	{SYS_BASIC, "Bluepay", claimFromBluePay},
	{SYS_BASIC, "MolPay", claimFromWallet<PAY_TYPE_MOL>},
	{SYS_BASIC, "TrueMoney", claimFromWallet<PAY_TYPE_TRUEMONEY>},
	{SYS_BASIC, "AppStoreVertify", claimFromAppStore},
	{SYS_BASIC, "FirstCharge", claimFirstChargeGift},
	{SYS_BASIC, "StaminaInfiniteBuy", claimFreeHour},
	{SYS_BASIC, "PaySM", countTextMessage<COOL_EVENT_SM_PAY_LIMIT>},
	{SYS_BASIC, "PaySMWeek", countTextMessage<COOL_EVENT_SM_PAY_WEEK_LIMIT>},
	{SYS_BASIC, "PayCountRecord", countPaid},
	{SYS_BASIC, "PurchaseRecord", noteOnly},
};
}

OperationTable paymentOperations()
{
	return table;
}

// Of several that fit, the newest: an older one that is still open has lost its game for now.
bool usePayment(PlayerData& player, int pay_type, std::int64_t index)
{
	CooldownRecord* found = nullptr;
	forEachPayment(player.cooldowns,
		[&](CooldownRecord& payment)
		{
			const bool fits = payment.Flag1 == 0 && payment.Flag2 == index && payment.Flag3 == pay_type;
			if (fits && (!found || payment.OccurTime > found->OccurTime))
				found = &payment;
		});
	if (found)
		found->Flag1 = 1;
	return found != nullptr;
}
