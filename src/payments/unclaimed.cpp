#include "payments/unclaimed.h"

#include "core/steps.h"
#include "payments/orders.h"
#include "phone/cash_desk.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "rules/shop/gifts.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/screens/payments.h"

#include <set>

namespace
{
constexpr double look_period = 2; // s

Lifetime looking;
std::set<std::int64_t> claimed; // in this run: a claim that the server refuses is not repeated

// Not while a claim is on its way, or the server's data is.
bool serversWordIsKnown()
{
	if (!g_client.player || !g_client.IsInGame() || !CheckNetConnected())
		return false;
	const packetCacheMgr& queue = g_client.player->mPacketCache;
	return queue.allPacketCount() == 0 && queue.unit.answers.empty() && !serverDataIsAwaited();
}

// The order, which says what was bought, lies on the device that has paid. But a pack's first purchase has an
// index of its own. So the usual index, for a pack that was never bought, means the newcomers' pack.
std::string wishBehind(const GoldPack& pack)
{
	const bool is_newbie_pack = pack.pay_type == PAY_TYPE_GOOGLE_PLAY &&
		pack.index == buy_index::smallest_pack && GetBasicInfo().isFirstPurchase(pack.index) &&
		!g_client.player->mPackageMgr.isGiftBought(GIFT_NEWBIE);
	return is_newbie_pack ? for_newbie_pack : "";
}

void claim(std::int64_t payment, const GoldPack& pack)
{
	const TrialPayment paid = {.id = payment,
		.player = g_client.GetPlayerId(),
		.pay_type = pack.pay_type,
		.index = pack.index,
		.product = pack.name(),
		.price = std::to_string(pack.price)};
	constexpr std::int64_t counted_there = 0; // baht
	if (claimed.insert(payment).second && takeOverPayment(paid))
		openOrder({pack.pay_type, pack.index, payment}, wishBehind(pack), counted_there);
}

void look()
{
	if (!serversWordIsKnown())
		return;
	const std::int64_t base = paymentRecord(first_payment_id) - first_payment_id;
	const Records<CooldownRecord>& records = g_client.player->mCooldownMgr.units;
	const auto end = records.upper_bound(paymentRecord(last_payment_id));
	for (auto each = records.lower_bound(paymentRecord(first_payment_id)); each != end; ++each)
		if (const CooldownRecord& payment = each->second; payment.Flag1 == 0)
			if (const GoldPack* pack = providersPack(static_cast<int>(payment.Flag3), payment.Flag2))
				claim(payment.ID - base, *pack);
}
}

void watchUnclaimedPayments()
{
	claimed.clear();
	looking.renew();
	every(look_period, looking, look);
}
