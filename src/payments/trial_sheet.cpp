#include "payments/trial_sheet.h"

#include "core/clock.h"
#include "core/steps.h"
#include "payments/orders.h"
#include "phone/cash_desk.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/shop/products.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"

namespace
{
constexpr int over_overlays = 95;   // a depth on the scene
constexpr double look_period = 0.1; // s

constexpr int text_first_provider = 2346; // one for each pay type
constexpr int text_gold = 2352;
constexpr int text_newbie_pack = 2353;
constexpr int text_baht = 2354;
constexpr int text_yuan = 2355;

Popup sheet;
std::optional<TrialPayment> asked;
Lifetime asking;
double opened_at = 0;
double seconds_before = 0; // for which earlier sheets were open

double timeInGame()
{
	return (asked ? opened_at : gameTime()) - seconds_before;
}

void answer(DeskAnswer given)
{
	if (!asked)
		return;
	const std::int64_t payment = std::exchange(asked, std::nullopt)->id;
	seconds_before += gameTime() - opened_at;
	asking.renew();
	sheet.close();
	answerAtDesk(payment, given);
}

std::string goodsOf(const TrialPayment& payment)
{
	if (payment.product == AppStoreGift1 ||
		orderFor({payment.pay_type, payment.index, payment.id}).cpInfo == for_newbie_pack)
		return text(text_newbie_pack);
	if (const AppStoreProduct* product = appStoreProduct(payment.product))
		return textWith(text_gold, {product->gold});
	if (const CatalogueRow* row = SHANGPIN_INFO(payment.index); row && payment.pay_type == PAY_TYPE_NONE)
		return text(row->name);
	const GoldPack* pack = providersPack(payment.pay_type, payment.index);
	return pack ? textWith(text_gold, {pack->amount}) : payment.product;
}

std::string priceOf(const TrialPayment& payment)
{
	if (payment.pay_type == PAY_TYPE_NONE)
		return payment.price + " " + text(text_yuan);
	return getCommaNumberString(std::atoll(payment.price.c_str())) + " " + text(text_baht);
}

// Also when the scene has changed below it: the question stands until it is answered.
void showSheet()
{
	if (sheet)
		return;
	sheet.open("TrialPayment",
		{.onClose = [] { answer(DeskAnswer::cancel); }, .height = PopupOptions::Height::overlays});
	if (!sheet)
		return;
	sheet.layer()->setZ(over_overlays);
	sheet.setText("provider", text(text_first_provider + asked->pay_type));
	sheet.setText("goods", goodsOf(*asked));
	sheet.setText("price", priceOf(*asked));
}

void ask(const TrialPayment& payment)
{
	if (asked) // one at a time
		return answerAtDesk(payment.id, DeskAnswer::cancel);
	asked = payment;
	opened_at = gameTime();
	after(0, asking, showSheet); // the game notes what the payment is for once it has begun
	every(look_period, asking, showSheet);
}

std::int64_t playerWithLink()
{
	return g_client.player && g_client.IsInGame() && CheckNetConnected() ? g_client.GetPlayerId() : 0;
}

void leaveAtServer(const TrialPayment& payment)
{
	GetBasicInfo().sendServer("trialPayment", std::to_string(payment.id), payment.pay_type, payment.index);
}
}

bool isCashDeskOpen()
{
	return asked.has_value();
}

void afterTimeInGame(double seconds, const Lifetime& owner, std::function<void()> step)
{
	after(seconds, owner,
		[&owner, step = std::move(step), due = timeInGame() + seconds]
		{
			const double left = due - timeInGame();
			if (left > frame_seconds)
				afterTimeInGame(left, owner, step);
			else
				step();
		});
}

void loadTrialSheet()
{
	sheet = {};
	asked.reset();
	asking.renew();
	declarePurchase("TrialPayment_pay", [] { answer(DeskAnswer::pay); });
	declareVar("TrialPayment_cancel", [] { answer(DeskAnswer::cancel); });
	declareVar("TrialPayment_fail", [] { answer(DeskAnswer::fail); });
	declareVar("TrialPayment_never", [] { answer(DeskAnswer::never); });
	paymentLeftCallback.set(appLifetime(), serverKnowsPayment);
	openCashDesk({.player = playerWithLink, .ask = ask, .leave = leaveAtServer});
}
