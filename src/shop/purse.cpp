#include "shop/purse.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"

#include <utility>

namespace
{
constexpr Point place{0, 460};
constexpr double look_every = 0.1;
constexpr float fades_in = 0.2f; // as the shop's veil does

constexpr float line_sticks_out = 2; // on either side of a number that it crosses out

constexpr int text_baht = 3093;

void showEnergy(const Node& purse)
{
	basicInfo& basic = GetBasicInfo();
	const bool unlimited = basic.IsInInfiniteStamina(wallSeconds()).running;
	show(purse, "unlimited", unlimited);
	show(purse, "energy", !unlimited);
	setText(purse, "energy", energyLine(basic.getStamina(wallSeconds()), basic.getMaxStamina()));
}

// What the numbers read, -1 before they read anything.
struct Shown
{
	long long coins = -1, gold = -1;
};

void showAll(const Node& purse, Shown& shown)
{
	const BasicRecord& basic = GetBasicInfo().unit;
	showBalance(*purse.member<Label>("coins"), Balance::coins, basic.Money, shown.coins);
	showBalance(*purse.member<Label>("gold"), Balance::gold, basic.Gold, shown.gold);
	showEnergy(purse);
}
}

void showPurse(const Popup& shop)
{
	if (!shop)
		return;
	const NodePtr purse = getLayoutNode("Shop_purse", place + Point{0, tallScreenMargin()} - shop->position);
	shop->addChild(purse);
	if (!gui27_Table.gameLayer) // else it takes the place of the map's own
		purse->run(easeOut(fadeTo(fades_in, std::exchange(purse->opacity, 0))));
	Shown shown;
	showAll(*purse, shown);
	every(look_every, purse->lifetime(),
		[&purse = *purse, shown]() mutable
		{
			if (g_client.player)
				showAll(purse, shown);
		});
}

packageMgr& inventory()
{
	return g_client.player->mPackageMgr;
}

std::string inBaht(std::int64_t price)
{
	return textWith(text_baht, {price});
}

void sayGoldIsShort()
{
	showTip(text_no_gold);
}

void crossOut(const Node& card, std::string_view name, std::int64_t number)
{
	const Node& part = *memberOf(card, name);
	setNumber(part, "number", number);
	const float length = memberOf(part, "number")->size.width + 2 * line_sticks_out;
	const float scale = length / memberOf(part, "line")->size.width;
	memberOf(part, "line")->scale = {scale, scale};
}
