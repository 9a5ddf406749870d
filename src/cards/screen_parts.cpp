#include "cards/screen_parts.h"

#include "player/player.h"
#include "player/progress/card_data.h"
#include "rules/protocol/result_codes.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr Point makers_buttons{160, 420}; // on the map, under its top bar

constexpr int text_refused = 2777;
}

void openCardsScreen(Popup& screen, std::string_view layout, Node& scene, std::function<void()> redraw)
{
	screen.open(layout, {.parent = scene.children().front().get(), .backKey = false});
	screen.show("leave", DebugMode);
	GetArmyMgr().init_mod_();
	showPurse(screen);
	followData(screen,
		[redraw = std::move(redraw)]
		{
			GetArmyMgr().init_mod_();
			redraw();
		});
}

void showStrength(const Popup& screen)
{
	screen.setText("power/amount", getCommaNumberString(GetArmyMgr().totalCP()));
}

bool affords(CardPrice price)
{
	const BasicRecord& purse = GetBasicInfo().unit;
	const bool enough = (price.in_gold ? purse.Gold : purse.Money) >= price.amount;
	if (!enough)
		win07_1_init(price.in_gold ? gold_page : coin_page);
	return enough;
}

void tellRefusal(std::int64_t error)
{
	if (error == NOT_ENOUGH_GOLD || error == NOT_ENOUGH_MONEY)
		win07_1_init(error == NOT_ENOUGH_GOLD ? gold_page : coin_page);
	else
		showTip(text_refused);
}

void showPrice(const Popup& popup, const std::string& button, CardPrice price)
{
	popup.setPicture(button + "/currency", price.in_gold ? "Gold" : "Coin");
	popup.setText(button + "/amount", getCommaNumberString(price.amount));
}

std::string levelText(std::int64_t level)
{
	return "Lv." + std::to_string(level);
}

void showWayToHeroes(Node& map)
{
	if (DebugMode)
		map.addChild(getLayoutNode("Cards_makers", makers_buttons + Point{0, tallScreenMargin()}));
}

void loadCardsScreenParts()
{
	const auto fromMap = [](void (*show)())
	{
		return [show]
		{
			if (gui27_Table.canTouch)
				show();
		};
	};
	declareVar("openHeroCards", fromMap([] { showHeroCards(); }));
	declareVar("openEquipment", fromMap(showEquipment));
	declareVar("leaveCardsScreen", [] { goToMap(getFirstMaxMapID()); });
}
