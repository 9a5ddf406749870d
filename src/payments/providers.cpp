#include "payments/providers.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "payments/fulfilment.h"
#include "payments/trial_sheet.h"
#include "payments/unclaimed.h"
#include "phone/analytics.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "rules/calendar.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <array>
#include <cmath>

namespace
{
constexpr double patience = 20; // s, after which Google Play may be tried again
constexpr std::size_t paycode_letters = 3;
constexpr double hundredths = 100;

constexpr int text_google_is_busy = 1332;
constexpr int text_no_play_store = 1333;

constexpr std::array<const char*, 5> channel_words = {"", "SMS", "GOOGLEPLAY", "MOL", "TRUEMONEY"};

// A TrueMoney payment that is under way: the map asks for its end whenever it opens.
constexpr const char* pending_transaction = "TrueMoneytransactionid";
constexpr const char* pending_time = "TrueMoneytimestamp";

bool isInpurchase = false; // with Google Play
Lifetime google_waits;

// Providers write numbers as numbers or as texts. -1 for anything else.
double numberIn(const Value& told)
{
	const std::string digits = told.text();
	char* end = nullptr;
	const double read = std::strtod(digits.c_str(), &end);
	return told.number(digits.empty() || *end ? -1 : read);
}

std::int64_t wholeIn(const Value& told)
{
	const double number = numberIn(told);
	return number == std::floor(number) ? Value(number).whole(-1) : -1;
}

std::string timeOfRecord()
{
	return dateInWords(wallSeconds(), "%Y-%m-%d %H:%M:%S");
}

// --- how a payment ends ---

void showPayFailTip()
{
	answerHasCome();
	after(0, appLifetime(), [] { showTip(text(text_purchase_failed), TipColor::red); });
}

// A TrueMoney payment that was begun since goes on.
void forgetOrder(const Answered& answered, const std::string& order_id)
{
	const std::int64_t pending = paymentIdIn(settingText(pending_transaction));
	const bool is_another = pending != 0 && answered.payment != 0 && pending != answered.payment;
	if (answered.pay_type == PAY_TYPE_TRUEMONEY && !is_another)
		for (const char* key : {pending_transaction, pending_time})
			setSetting(key, "");
	closeOrder(answered, order_id);
}

void buyFailHandle(const Answered& answered = {})
{
	showPayFailTip();
	forgetOrder(answered, orderFor(answered).OurOrderId);
	buyPropCallback(false, 0);
}

// False when this payment has brought its goods before. The note is stored together with them.
bool notePayment(std::int64_t payment)
{
	if (payment == 0)
		return true;
	coolDownMgr& cooldowns = g_client.player->mCooldownMgr;
	CooldownRecord& record = *cooldowns.AddCoolDownInfo(paymentRecord(payment), COOLDOWN_INFI).second;
	cooldowns.UpdateToFile();
	return std::exchange(record.Flag1, 1) == 0;
}

// Order and payment are struck off only when nothing can take the goods away any more: until then, a game
// that ends is told again.
void strikeOffWhenStored(const Answered& answered, const std::string& order_id)
{
	whenSafelyStored(appLifetime(),
		[answered, order_id]
		{
			cFinishPayment(answered.payment);
			forgetOrder(answered, order_id);
		});
}

// `grant` says whether it knew the goods.
void deliver(const Answered& answered, std::function<bool(const Order&)> grant)
{
	after(0, appLifetime(),
		[answered, grant = std::move(grant)]
		{
			if (!g_client.player)
				return;
			answerHasCome();
			const Order order = orderFor(answered);
			if (notePayment(answered.payment))
				grant(order) ? onChargeSuccess(order.OurOrderId) : showPayFailTip();
			strikeOffWhenStored(answered, order.OurOrderId);
		});
}

void deliverPack(
	const Answered& answered, const GoldPack* pack, std::function<void(const GoldPack&, const Order&)> grant)
{
	if (!pack || !providersPack(answered.pay_type, answered.index))
		return showPayFailTip();
	deliver(answered,
		[pack, grant = std::move(grant)](const Order& order)
		{
			grant(*pack, order);
			return true;
		});
}

// The publishing platform keeps a record of its own: under its order id, or else under ours.
void deliverRecorded(const CatalogueRow* row, std::int64_t payment, std::optional<std::string> their_order)
{
	if (!row)
		return showPayFailTip();
	deliver({PAY_TYPE_NONE, row->index, payment},
		[row, their_order](const Order& order)
		{
			GetBasicInfo().sendPurchaseRecord(
				their_order.value_or(order.OurOrderId), row->id, timeOfRecord());
			return getBuyGoolds(row->index, order);
		});
}

// --- the entry points; above each stands what it is told ---

// The buy index, an error, the payment.
void BuyTheDiamondCallback(const Value& told)
{
	isInpurchase = false;
	const Answered answered = {PAY_TYPE_GOOGLE_PLAY, wholeIn(told[0]), paymentIdIn(told[2])};
	if (wholeIn(told[1]) != 0)
		return buyFailHandle(answered);
	deliverPack(answered, providersPack(answered.pay_type, answered.index),
		[](const GoldPack& pack, const Order& order) { getBuyGoolds(pack.index, order); });
}

// The same.
void bluePaySmsCallback(const Value& told)
{
	const Answered answered = {PAY_TYPE_SMS, wholeIn(told[0]), paymentIdIn(told[2])};
	if (wholeIn(told[1]) != 0)
		return buyFailHandle(answered);
	deliverPack(answered, providersPack(answered.pay_type, answered.index), getBluePayGoods);
}

// A status and seven details: the first is the payment, the third what was paid, the fifth the buy index.
void molCallback(const Value& told)
{
	const Answered answered = {PAY_TYPE_MOL, wholeIn(told[5]), paymentIdIn(told[1])};
	if (wholeIn(told[0]) != 0)
		return buyFailHandle(answered);
	deliverPack(answered, packForAmount(PAY_TYPE_MOL, numberIn(told[3]) / hundredths),
		[told](const GoldPack& pack, const Order& order)
		{ getMolGoods(pack, order, {told[1], told[2], told[3], told[4], pack.index, told[6], told[7]}); });
}

// A status and six details: the first is the payment, the second what was paid, the fifth the buy index.
void TrueMoneyCallback(const Value& told)
{
	const Answered answered = {PAY_TYPE_TRUEMONEY, wholeIn(told[5]), paymentIdIn(told[1])};
	if (wholeIn(told[0]) != 0)
		return buyFailHandle(answered);
	deliverPack(answered, packForAmount(PAY_TYPE_TRUEMONEY, numberIn(told[2])),
		[told](const GoldPack& pack, const Order& order)
		{ getTrueMoneyGoods(pack, order, {told[1], pack.price, told[3], told[4], pack.index, told[6]}); });
}

// 1 for a success, a pay code whose end names the product, the payment.
void Unicom3NetBuyTheDiamondCallback(const Value& told)
{
	if (wholeIn(told[0]) != 1)
		return buyFailHandle();
	const std::string code = told[1].text(std::to_string(told[1].whole()));
	const CatalogueRow* row = code.size() < paycode_letters
		? nullptr
		: catalogueRowWithPaycode(
			  code.substr(code.size() - paycode_letters), GetChannel() == Channel_Unicom3Net);
	if (!row)
		return showPayFailTip();
	deliver({PAY_TYPE_NONE, row->index, paymentIdIn(told[2])},
		[row](const Order& order) { return getBuyGoolds(row->index, order); });
}

// A result, and the publishing platform's order as a text.
void Single3NetBuyTheDiamondCallback(const Value& told)
{
	auto info = GetPayInfoTable(told[1].text());
	if (wholeIn(told[0]) != 0 || info["qz_order_status"] != "ZU_ORDER_STATUS_SUCCESS")
		return buyFailHandle();
	const std::string order = info["qz_order_id"];
	deliverRecorded(catalogueRowWithId(info["qz_order_product_id"]), paymentIdIn(order), order);
}

// Always a success, for the purchase in `PaymentInfo`. The desk adds the payment and its buy index, since
// that list does not outlive the game.
void handleWxAliPayCallbackInfo(const Value& told)
{
	const Value index = told[1].isNone() && !PaymentInfo.empty() ? PaymentInfo.front() : told[1];
	deliverRecorded(SHANGPIN_INFO(wholeIn(index)), paymentIdIn(told[0]), std::nullopt);
}

// A status, the receipt, the product.
void AppStoreCallback(const Value& told)
{
	if (wholeIn(told[0]) != 0)
		return buyFailHandle({PAY_TYPE_APP_STORE});
	deliver({PAY_TYPE_APP_STORE, 0, paymentIdIn(told[1])},
		[told](const Order&)
		{
			GetBasicInfo().sendAppStoreVertify(told[1].text(), told[2].text()); // says itself what it lacks
			return true;
		});
}

void refuseStart(int why)
{
	answerHasCome();
	showTip(text(why), why == text_purchase_failed ? TipColor::red : TipColor::grey);
}
}

void buyTheDiamond(std::int64_t index, const std::string& cpInfo, int pay_type)
{
	const GoldPack* pack = PayTypeProduct(pay_type, index);
	if (!pack)
		return refuseStart(text_purchase_failed);
	if (pay_type == PAY_TYPE_GOOGLE_PLAY)
	{
		if (isInpurchase)
			return refuseStart(text_google_is_busy);
		if (cIsPlayStoreAvaiable() != 0)
			return refuseStart(text_no_play_store);
		isInpurchase = true;
		google_waits.renew();
		afterTimeInGame(patience, google_waits, [] { isInpurchase = false; });
	}
	waitForAnswer();
	const std::int64_t payment = cBuyTheDiamond(
		std::to_string(index), std::to_string(pack->price), pack->name(), pay_type, g_client.GetPlayerId());
	const Order order = openOrder({pay_type, index, payment}, cpInfo, pack->price);
	onChargeRequest(order.OurOrderId, pack->name(), static_cast<double>(pack->price), "THB", pack->amount,
		channel_words[static_cast<std::size_t>(pay_type)]);
}

void loadPayments()
{
	isInpurchase = false;
	autoBuyItemID = 0;
	PaymentInfo.clear();
	const std::pair<const char*, void (*)(const Value&)> entry_points[] = {
		{"BuyTheDiamondCallback", BuyTheDiamondCallback},
		{"bluePaySmsCallback", bluePaySmsCallback},
		{"molCallback", molCallback},
		{"TrueMoneyCallback", TrueMoneyCallback},
		{"Unicom3NetBuyTheDiamondCallback", Unicom3NetBuyTheDiamondCallback},
		{"Single3NetBuyTheDiamondCallback", Single3NetBuyTheDiamondCallback},
		{"handleWxAliPayCallbackInfo", handleWxAliPayCallbackInfo},
		{"AppStoreCallback", AppStoreCallback},
	};
	for (const auto& [name, entry_point] : entry_points)
		declareVar(name, EntryPoint(entry_point));
	declareVar("saveTrueMoneyArgs",
		[](const Value::List& arguments)
		{
			const Value told = arguments;
			setSetting(pending_transaction, told[0].text());
			setSetting(pending_time, told[1].text());
			saveSettings();
		});
	loadTrialSheet();
	watchUnclaimedPayments();
}

void requestTrueMoneyResult()
{
	const std::string transaction = settingText(pending_transaction);
	const std::string time = settingText(pending_time);
	if (!transaction.empty() && !time.empty())
		cRequestTMResult(transaction, time);
}
