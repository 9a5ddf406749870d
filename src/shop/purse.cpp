#include "shop/purse.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/text/formats.h"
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

constexpr int text_baht = 3093;

void showEnergy(const Node& purse)
{
	basicInfo& basic = GetBasicInfo();
	const bool unlimited = basic.IsInInfiniteStamina(wallSeconds()).running;
	show(purse, "unlimited", unlimited);
	show(purse, "energy", !unlimited);
	setText(purse, "energy",
		std::to_string(basic.getStamina(wallSeconds())) + "/" + std::to_string(basic.getMaxStamina()));
}

void follow(const Node& purse, const char* counter, std::int64_t BasicRecord::* balance)
{
	auto* label = purse.member<Label>(counter);
	const auto shown = std::make_shared<std::int64_t>(GetBasicInfo().unit.*balance);
	label->setText(getCommaNumberString(*shown));
	every(look_every, purse.lifetime(),
		[label, balance, shown]
		{
			if (!g_client.player)
				return;
			if (const std::int64_t now = GetBasicInfo().unit.*balance; now != *shown)
				countTo(*label, std::exchange(*shown, now), now);
		});
}
}

void showPurse(const Popup& shop)
{
	if (!shop)
		return;
	const NodePtr purse = getLayoutNode("Shop_purse", place + Point{0, tallScreenMargin()} - shop->position);
	shop->addChild(purse);
	follow(*purse, "coins", &BasicRecord::Money);
	follow(*purse, "gold", &BasicRecord::Gold);
	showEnergy(*purse);
	every(look_every, purse->lifetime(),
		[&bar = *purse]
		{
			if (g_client.player)
				showEnergy(bar);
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
