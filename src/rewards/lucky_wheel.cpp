// The lucky wheel over the map. It grants nothing: it lands on what was won, shows it, and goes.
#include "rules/events/lucky_wheel.h"

#include "core/steps.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/items.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/tips.h"
#include "runtime/ui/wheel.h"

#include <algorithm>

namespace
{
constexpr double next_wheel_after = 8;
constexpr int members_turns = 3;
constexpr int members_spins = 6;

constexpr int text_not_due = 104;

void showPrize(const Node& card, int prize)
{
	if (const ItemInfo* item = itemInfo(prize))
	{
		setPicture(card, "prize", item->Icon);
		setText(card, "caption", item->Name);
		return;
	}
	const bool coins = prize == prize_of_coins;
	setPicture(card, "prize", coins ? "XCUI38_01" : "XCUI08_18");
	const std::string amount = getCommaNumberString(coins ? wheel_coins : members_gold);
	setText(card, "caption", amount + " " + text(coins ? text_coins : text_gold));
}

void showResult(Popup wheel, int prize, const std::function<void()>& then)
{
	const NodePtr card = getLayoutNode("Gui09.4");
	showPrize(*card, prize);
	wheel->addChild(card);
	card->play("Timeline1");
	after(
		card->timelineLength("Timeline1"), wheel.lifetime(), [wheel, then]() mutable { wheel.close(then); });
}

void flyPrizesIn(const std::vector<int>& prizes)
{
	const Reward reward = membersReward(prizes);
	dailyanimation3(middle_of_screen);
	jumpanimation(middle_of_screen, reward.money, reward.gold, prizes);
}
}

void drawGift(int prize, int turns, int spins, std::function<void()> then)
{
	if (!gui27_Table.gameLayer)
		return;
	const auto sector = std::ranges::find(wheel_sectors, prize, &WheelSector::prize);
	if (sector == wheel_sectors.end())
		return then ? then() : void(); // the wheel would have to point at something else
	Popup wheel;
	wheel.open("Gui09.3", {.parent = gui27_Table.gameLayer.get(), .backKey = false});
	holdScreensWhile(*wheel.layer());
	turnWheel(*wheel.member("disc"), *wheel.member("lights"), sector->angle, turns, spins,
		[wheel, prize, then = std::move(then)] { showResult(wheel, prize, then); });
}

void showVip2Reward(std::int64_t result, const Value& extra)
{
	if (result == ERROR_NO_VIP_REWARD_TIME)
		return showTip(text_not_due);
	if (!gui27_Table.gameLayer)
		return;
	std::vector<int> prizes;
	for (const Value& item : extra["items"].list())
		prizes.push_back(static_cast<int>(item.whole()));
	holdBalances();
	for (std::size_t k = 0; k < prizes.size(); ++k)
	{
		std::function<void()> then;
		if (k + 1 == prizes.size())
			then = [prizes] { flyPrizesIn(prizes); };
		after(static_cast<double>(k) * next_wheel_after, appLifetime(),
			[prize = prizes[k], then] { drawGift(prize, members_turns, members_spins, then); });
	}
}
