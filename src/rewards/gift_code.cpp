#include "rewards/gift_code.h"

#include "core/steps.h"
#include "engine/text/text_field.h"
#include "engine/window.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rules/protocol/result_codes.h"
#include "runtime/names.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr double open_after = 0.35;

constexpr int text_empty = 1298;
constexpr int text_received = 1299;
constexpr int text_unknown = 1301;
constexpr int text_used = 1302;
constexpr int text_not_yours = 1303;
constexpr int text_placeholder = 1304;

Popup exchangeScene;

TextField& field()
{
	return *exchangeScene.member<TextField>("iptPlyerId");
}

void send()
{
	if (field().text().empty())
		return showTip(text_empty);
	GetBasicInfo().VertifyRewardCode(field().text());
}

void flyGiftIn(const Value& gift)
{
	std::vector<int> items;
	for (const Value& item : gift["3"].list())
		items.push_back(static_cast<int>(item[0].whole()));
	const std::string message = text(text_well_done) + gift["context"].text(text(text_received));
	gRefreshTopBarHandler();
	jumpanimation(middle_of_screen, gift["2"].whole(), gift["1"].whole(), items,
		[message] { showTip(message, TipColor::grey); });
}

void tryAnother(int reason)
{
	showTip(reason);
	field().setText("");
}

void showAnswer(std::int64_t result, const Value& gift)
{
	if (!exchangeScene)
		return; // it is closing
	if (result == ERROR_NONE)
		flyGiftIn(gift);
	else if (result == ERR_NO_REWARD_CODE)
		tryAnother(text_unknown);
	else if (result == ERR_REWARD_CODE_HAVE_USED)
		tryAnother(text_used);
	else if (result == ERR_REWARD_CODE_NOT_YOURS)
		tryAnother(text_not_yours);
}

void closeGiftCode()
{
	field().close();
	exchangeScene.close();
}
}

void win22_init()
{
	exchangeScene.open("Gui22", {.onClose = closeGiftCode});
	if (!exchangeScene)
		return;
	showPurse(exchangeScene);
	vertifyRewardCodeCallback.set(exchangeScene, showAnswer);
	after(open_after, exchangeScene.lifetime(),
		[&input = field()] { input.placeholder = text(text_placeholder); });
}

void loadGiftCode()
{
	declareVar("XCmenuhomepageSelector22_01", closeGiftCode);
	declarePurchase("XCmenuhomepageSelector22_02", send); // a code works only once
	declareVar("XCmenuhomepageSelector22_04", [] { field().setText(clipboardText()); });
}
