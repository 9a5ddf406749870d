#include "world_map/top_bar.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/balance.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/energy_wait.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "world_map/map_screen.h"

#include <string>
#include <utility>

namespace
{
constexpr int all_stars = (MAX_MAPID - MIN_MAPID + 1) * 3;
constexpr double look_every = 0.1;
constexpr double counts_after = 0.35; // the eye has found the map

// A number on the map, and what it showed last.
struct Counter
{
	const char* member;
	Balance balance;
	long long shown = -1;
};
Counter coins{"coins", Balance::coins}, gold{"gold", Balance::gold};

void showNumber(Counter& counter, long long owned)
{
	if (auto* label = gui27_Table.gameLayer->member<Label>(counter.member))
		showBalance(*label, counter.balance, owned, counter.shown);
}

void setText(const char* member, const std::string& words)
{
	if (auto* label = gui27_Table.gameLayer->member<Label>(member); label && label->text() != words)
		label->setText(words);
}

void show(const char* member, bool shown)
{
	if (Node* part = gui27_Table.gameLayer->member(member))
		part->visible = shown;
}

void showEnergy()
{
	basicInfo& basic = GetBasicInfo();
	const auto unlimited = basic.IsInInfiniteStamina(wallSeconds());
	const auto clock = basic.getStaminaAndRemainFullTimeAndNextRemainTime();
	show("energy", !unlimited.running);
	show("unlimited", unlimited.running);
	show("unlimited_wait", unlimited.running);
	if (unlimited.running)
		setText("unlimited_clock", getTimeFromSeconed(static_cast<int>(unlimited.seconds_left)));
	else
		setText("energy", energyLine(clock.stamina, basic.getMaxStamina()));
	const std::string wait = unlimited.running ? "" : energyWaitLine();
	setText("energy_clock", wait);
	show("energy_wait", !wait.empty());
}

void showAll()
{
	if (!gui27_Table.gameLayer || !g_client.player)
		return;
	const BasicRecord& basic = GetBasicInfo().unit;
	showNumber(coins, basic.Money);
	showNumber(gold, basic.Gold);
	refreshStarCountLabel();
	showEnergy();
}
}

// In the next frame: what has just been won has set off by then, and its number waits.
void showPVEBasicInfor()
{
	after(0, mapVisit(), showAll);
}

// The stars that the player has, and those that the next reward takes; after the last one, all there are.
void refreshStarCountLabel()
{
	if (!gui27_Table.gameLayer || !g_client.player)
		return;
	const StarRung* next = nextStarRung(GetBasicInfo().unit.StarRewardCount);
	setText("star_count",
		std::to_string(getCurrStarsNumber()) + "/" + std::to_string(next ? next->num : all_stars));
}

void startTopBar()
{
	const BasicRecord& basic = GetBasicInfo().unit;
	for (auto& [counter, owned] : {std::pair{&coins, basic.Money}, {&gold, basic.Gold}})
		if (auto* label = gui27_Table.gameLayer->member<Label>(counter->member))
		{
			label->squash = {1, 1}; // the last visit may have ended while it grew
			if (counter->shown < 0)
				showNumber(*counter, owned);
			else
				label->setText(getCommaNumberString(counter->shown));
		}
	showEnergy();
	refreshStarCountLabel();
	after(counts_after, mapVisit(), [] { every(look_every, mapVisit(), showAll); });
}

void forgetTopBar()
{
	for (Counter* counter : {&coins, &gold})
		counter->shown = -1;
	forgetBalances();
}

Point counterIn(const Node& space, const char* counter)
{
	const Node* icon = gui27_Table.gameLayer->member(counter);
	return icon ? icon->positionIn(space) : Point{};
}
