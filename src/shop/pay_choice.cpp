#include "shop/pay_choice.h"

#include "core/steps.h"
#include "phone/phone.h"
#include "rules/shop/products.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

#include <cstdio>
#include <cstdlib>

namespace
{
constexpr double part_by_app = 0.8;
constexpr double too_dear_for_bill = 60; // yuan
constexpr int last_gold_pack = 6;
constexpr int last_own_picture = 4;
constexpr double waves_every = 10;
constexpr double wave_seconds = 1.5;

constexpr int text_usual_price = 2386;
constexpr int text_no_alipay = 3150;
constexpr int text_no_wechat = 3151;

enum Field : std::size_t // of `PaymentInfo`
{
	index_field,
	price_field,
	name_field,
	pay_type_field,
	player_field
};

struct PayApp
{
	int channel;
	double units_in_a_yuan;
	int text_missing;
	const char *button, *missing_picture;
};
constexpr PayApp alipay{1, 1, text_no_alipay, "alipay", "Common06_48.png"};
constexpr PayApp wechat{2, 100, text_no_wechat, "wechat", "Common06_47.png"};

Popup payChoiceNode;

Value field(Field place)
{
	return place < PaymentInfo.size() ? PaymentInfo[place] : Value();
}

// The phone's side tells a number as such or as its text.
double numberIn(Field place)
{
	return field(place).number(std::strtod(field(place).text().c_str(), nullptr));
}

std::int64_t wholeIn(Field place)
{
	return field(place).whole(std::strtoll(field(place).text().c_str(), nullptr, 10));
}

std::string withCents(double yuan)
{
	char digits[32];
	std::snprintf(digits, sizeof digits, "%.2f", yuan);
	return digits;
}

bool isGoldPack()
{
	return wholeIn(index_field) >= 1 && wholeIn(index_field) <= last_gold_pack;
}

void payByBill()
{
	if (isGoldPack())
		return win07_init(gold_page);
	if (!PaymentInfo.empty())
		cBuyTheDiamond(std::to_string(wholeIn(index_field)),
			field(price_field).text(withCents(numberIn(price_field))), field(name_field).text(),
			PAY_TYPE_NONE, wholeIn(player_field));
}

void payByApp(const PayApp& app, bool installed)
{
	if (!installed)
	{
		showTip(text(app.text_missing));
		payChoiceNode.setPicture("goods", app.missing_picture);
		payChoiceNode.enable(app.button, false);
		return CloseNetWorking();
	}
	if (isGoldPack())
		return win07_init(gold_page);
	if (PaymentInfo.empty())
		return CloseNetWorking();
	cTovinZhifu(app.channel, field(name_field).text(),
		numberIn(price_field) * part_by_app * app.units_in_a_yuan, wholeIn(index_field));
}

void closeChoice()
{
	CloseNetWorking();
	payChoiceNode.remove();
	if (gui17_Table.gameLayer)
		restartTick();
}

void waveNowAndThen(Node& keeper)
{
	keeper.play("Timeline1");
	every(waves_every, keeper.lifetime(),
		[&keeper]
		{
			keeper.play("Timeline2");
			after(wave_seconds, keeper.lifetime(), [&keeper] { keeper.play("Timeline1"); });
		});
}
}

void showDiffPayChoice(Node* parent, const std::string& name, double price, int picture)
{
	Popup& choice = payChoiceNode;
	choice.open("Gui07.2", {.parent = parent, .opening = "open1", .backKey = false});
	if (!choice)
		return;
	choice.setText("name", name);
	choice.setText("usual", text(text_usual_price) + " ¥" + withCents(price));
	choice.setText("by_bill", "¥" + withCents(price));
	choice.setText("by_app", "¥" + withCents(price * part_by_app));
	choice.enable("bill", price < too_dear_for_bill);
	const int second = picture >= 1 && picture <= last_own_picture ? picture - 1 : 0;
	choice.setPicture("goods", "Common06_2" + std::to_string(picture) + ".png");
	choice.setPicture("extra", "Common06_4" + std::to_string(second) + ".png");
	choice.show("prices", !isGoldPack());
	waveNowAndThen(*choice.member("keeper"));
}

void loadPayChoice()
{
	declareVar("XCMenu0702_01", closeChoice);
	declarePurchase("XCMenu0702_02", payByBill);
	declarePurchase(
		"XCMenu0702_03", [] { payByApp(alipay, cIsAppInstalled("com.eg.android.AlipayGphone")); });
	declarePurchase("XCMenu0702_04", [] { payByApp(wechat, cIsWeChatAvilible() != 0); });
	declareVar("XCMenu0702_05", closeChoice);
}
