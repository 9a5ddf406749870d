#include "phone/cash_desk.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"

#include <algorithm>
#include <map>
#include <random>

namespace
{
constexpr double retry_period = 2; // s, until the server has heard of a payment
constexpr int approved = 0;
constexpr int cancelled = 1;
constexpr int failed = 2;
constexpr int hundredths = 100;

// These goods also cost gold: a player who bought them here would pay twice.
constexpr int never_offered[] = {buy_index::super_gift_pack, buy_index::vip2, buy_index::energy,
	buy_index::weekly_or_vip_pack, buy_index::vip2_or_gold};

enum class Stage
{
	asking,
	broken_off, // the game ended while it was asking
	under_way,  // paid, with a provider that takes its time
	paid,
	told
};

struct Entry
{
	TrialPayment payment;
	Stage stage = Stage::asking;

	bool isPaid() const { return stage != Stage::asking && stage != Stage::broken_off; }
};

DeskCallbacks callbacks;
std::map<std::int64_t, Entry> book; // by the payment's id
DeskAnswer usual_answer = DeskAnswer::ask;
double usual_delay = 0;
Lifetime desk;
Lifetime retrying;

// --- the book ---

std::filesystem::path bookFile()
{
	return phoneFolder() / "trial_payments.json";
}

bool keepBook()
{
	Value::List lines;
	for (const auto& [id, entry] : book)
	{
		const TrialPayment& payment = entry.payment;
		lines.push_back(Value::Record{{"id", std::to_string(id)}, {"player", payment.player},
			{"payType", payment.pay_type}, {"index", payment.index}, {"product", payment.product},
			{"price", payment.price}, {"byApp", payment.by_app}, {"paid", entry.isPaid()}});
	}
	return replaceFile(bookFile(), writeJson(lines));
}

void readBook()
{
	book.clear();
	const Value lines = parseJson(readFile(bookFile()).value_or("")).value_or(Value());
	for (const Value& line : lines.list())
		if (const std::int64_t id = paymentIdIn(line["id"]); id != 0 && line["player"].whole() != 0)
			book[id] = {
				{id, line["player"].whole(), static_cast<int>(line["payType"].whole()), line["index"].whole(),
					line["product"].text(), line["price"].text(), line["byApp"].boolean()},
				line["paid"].boolean() ? Stage::paid : Stage::broken_off};
}

Entry* entryAt(std::int64_t id, Stage stage)
{
	const auto found = book.find(id);
	return found != book.end() && found->second.stage == stage ? &found->second : nullptr;
}

// --- each provider answers in its own form ---

void tellForCatalogue(const TrialPayment& payment, int status)
{
	const std::string id = std::to_string(payment.id);
	const CatalogueRow* row = SHANGPIN_INFO(payment.index);
	if (status != approved || !row)
		answerGame("Single3NetBuyTheDiamondCallback", {failed, ""});
	else if (payment.by_app)
		answerGame("handleWxAliPayCallbackInfo", {id, payment.index});
	else if (packagedFile("ext_id") == "Unicom3Net")
		answerGame("Unicom3NetBuyTheDiamondCallback", {1, row->unicom, id});
	else
		answerGame("Single3NetBuyTheDiamondCallback",
			{approved,
				R"({"qz_order_status":"ZU_ORDER_STATUS_SUCCESS","qz_order_id":")" + id +
					R"(","qz_order_product_id":")" + row->id + R"("})"});
}

void tell(const TrialPayment& payment, int status)
{
	const std::string id = std::to_string(payment.id);
	const std::string time = std::to_string(wallSeconds());
	const std::int64_t baht = std::atoll(payment.price.c_str());
	switch (payment.pay_type)
	{
	case PAY_TYPE_SMS:
		return answerGame("bluePaySmsCallback", {payment.index, status, id});
	case PAY_TYPE_GOOGLE_PLAY:
		return answerGame("BuyTheDiamondCallback", {payment.index, status, id});
	case PAY_TYPE_MOL:
		return answerGame("molCallback",
			{status, id, "THB", std::to_string(baht * hundredths), time, payment.index, "", ""});
	case PAY_TYPE_TRUEMONEY:
		return answerGame("TrueMoneyCallback", {status, id, payment.price, time, "", payment.index, ""});
	case PAY_TYPE_APP_STORE:
		return answerGame("AppStoreCallback", {status, id, payment.product});
	default:
		return tellForCatalogue(payment, status);
	}
}

// A payment that was asked for without a link never began, and has no player. One that breaks off with the
// link still counts as the present player's, unless another player has come since.
bool isPresentPlayers(const TrialPayment& payment)
{
	const std::int64_t present = callbacks.player ? callbacks.player() : 0;
	return payment.player != 0 && (present == 0 || present == payment.player);
}

void decline(TrialPayment payment, int status)
{
	cFinishPayment(payment.id);
	after(0, desk,
		[payment, status]
		{
			if (status == failed && isPresentPlayers(payment))
				answerGame("GlobleSendToServerPurchaseFail", {payment.index, payment.pay_type});
			tell(payment, status);
		});
}

// Goes on with the open payments of the player who has the link now.
void carryOn()
{
	retrying.renew();
	bool waits = false;
	for (const auto& [id, entry] : std::map(book))
	{
		if (entry.stage != Stage::paid && entry.stage != Stage::broken_off)
			continue;
		waits = true;
		if (entry.payment.player != callbacks.player())
			continue;
		if (entry.stage == Stage::paid)
			callbacks.leave(entry.payment);
		else
			decline(entry.payment, cancelled);
	}
	if (waits)
		after(retry_period, retrying, carryOn);
}

void approve(Entry& entry)
{
	entry.stage = Stage::under_way;
	if (callbacks.player() != entry.payment.player || !keepBook()) // no link any more, or no room to note it
		return decline(entry.payment, failed);
	const std::int64_t id = entry.payment.id;
	if (entry.payment.pay_type == PAY_TYPE_TRUEMONEY)
		after(0, desk,
			[id] { answerGame("saveTrueMoneyArgs", {std::to_string(id), std::to_string(wallSeconds())}); });
	after(usual_delay, desk,
		[id]
		{
			if (Entry* waiting = entryAt(id, Stage::under_way))
				waiting->stage = Stage::paid;
			carryOn();
		});
}

std::int64_t begin(TrialPayment payment)
{
	std::random_device source; // not the game's chance: two installations never share an id
	payment.id = std::uniform_int_distribution(first_payment_id, last_payment_id)(source);
	payment.player = callbacks.player ? callbacks.player() : 0;
	const bool from_catalogue = payment.pay_type == PAY_TYPE_NONE;
	const bool is_offered = !from_catalogue ||
		(SHANGPIN_INFO(payment.index) && std::ranges::count(never_offered, payment.index) == 0);
	if (payment.player == 0 || !is_offered)
	{
		decline(payment, failed);
		return payment.id;
	}
	book[payment.id] = {payment};
	keepBook();
	if (usual_answer == DeskAnswer::ask)
		callbacks.ask(payment);
	else
		answerAtDesk(payment.id, usual_answer);
	return payment.id;
}
}

void openCashDesk(DeskCallbacks lent)
{
	callbacks = std::move(lent);
	desk.renew();
	readBook();
	carryOn();
}

void answerAtDesk(std::int64_t payment, DeskAnswer answer)
{
	Entry* entry = entryAt(payment, Stage::asking);
	if (!entry)
		return;
	if (answer == DeskAnswer::pay)
		approve(*entry);
	else if (answer == DeskAnswer::never)
		cFinishPayment(payment);
	else
		decline(entry->payment, answer == DeskAnswer::cancel ? cancelled : failed);
}

void serverKnowsPayment(std::int64_t payment)
{
	if (Entry* entry = entryAt(payment, Stage::paid))
	{
		entry->stage = Stage::told;
		after(0, desk, [paid = entry->payment] { tell(paid, approved); });
	}
}

bool takeOverPayment(const TrialPayment& payment)
{
	if (!book.try_emplace(payment.id, Entry{payment, Stage::told}).second)
		return false;
	keepBook();
	after(0, desk, [payment] { tell(payment, approved); });
	return true;
}

void answerPayments(DeskAnswer answer, double late)
{
	usual_answer = answer;
	usual_delay = late;
}

// --- what the game asks ---

int cIsPlayStoreAvaiable()
{
	return 0;
}

std::int64_t cBuyTheDiamond(
	const std::string& index, const std::string& price, const std::string& name, int pay_type, std::int64_t)
{
	return begin({.pay_type = pay_type, .index = std::atoll(index.c_str()), .product = name, .price = price});
}

void cTovinZhifu(int app, const std::string& name, double amount, std::int64_t index)
{
	constexpr int wechat_pay = 2; // counts in hundredths
	begin({.index = index,
		.product = name,
		.price = joinedText(app == wechat_pay ? amount / hundredths : amount),
		.by_app = true});
}

void buyIAPStart(const std::string& product)
{
	const AppStoreProduct* known = appStoreProduct(product);
	if (!known)
		return decline({.pay_type = PAY_TYPE_APP_STORE, .product = product}, failed);
	begin({.pay_type = PAY_TYPE_APP_STORE,
		.index = known->index,
		.product = product,
		.price = std::to_string(known->price)});
}

void cFinishPayment(std::int64_t payment)
{
	if (book.erase(payment) > 0)
		keepBook();
}

void cRequestTMResult(const std::string&, const std::string&)
{
	after(0, desk, carryOn);
}

void showiOSPurchase()
{
	dlog("a phone would show the player's purchases here");
}

int cOfferWallShowOfferwall()
{
	return 1;
}

bool cIsAppInstalled(const std::string&)
{
	return true; // the desk plays them all
}

int cIsWeChatAvilible()
{
	return 1;
}
