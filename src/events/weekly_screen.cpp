#include "events/weekly_screen.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/touch.h"
#include "events/event_parts.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "rules/events/weekly_events.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float detail_seconds = 10; // with its fading
constexpr float detail_fades = 0.2f;
constexpr double before_reward_flies = 0.5;
constexpr float gap_begins = 154; // between the title and what the event counts
constexpr float hosts_need = 210; // of that gap, at their full size
constexpr float detail_needs = 54;
constexpr int ad_chance = 3000; // out of `all_chances`
constexpr int all_chances = 10000;

constexpr int text_prize_for_rank = 141;
constexpr int text_of_last_week = 142;
constexpr int text_reward_taken = 149;
constexpr int text_rank_prize_taken = 150;
constexpr int text_no_link_to_buy = 157;

Popup tipNode; // no plays are left

// On a tall phone the ranking keeps its size and stays with the buttons below it. The event's creatures fill
// the gap that opens under the title, and Nak's hint moves down, off the title.
void fitToHeight(const Popup& screen)
{
	const float margin = tallScreenMargin();
	const float gap = 2 * margin;
	screen.member("top")->position.y += margin;
	screen.member("middle")->position.y -= margin;
	screen.member("bottom")->position.y -= margin;
	Node& hosts = *screen.member("hosts");
	const float size = std::min(gap / hosts_need, 1.0f);
	hosts.position.y = gap_begins - margin;
	hosts.anchor.y = 0;
	hosts.scale = {size, size};
	hosts.visible = gap >= detail_needs;
	if (hosts.visible)
		screen.member("detail")->position.y -= detail_needs;
}

// --- Plays.

// They are bought, given, and gone at midnight, and not all of that passes through this screen.
void keepPlaysShown(const Popup& screen, int level)
{
	const auto refresh = [screen, level]
	{
		if (g_client.player)
			screen.setNumber("plays", activities().playsLeft(level));
	};
	refresh();
	followData(screen, refresh);
}

void closeNoPlaysLeft()
{
	tipNode.close();
}

void closeWhenPlaysCome(int level)
{
	ResultSlot& answer = level == weekday_level ? AddPlayTimeCallback : addWeekendPlayTimeCallback;
	answer.borrow(tipNode,
		[](std::int64_t error, const Value&)
		{
			if (error == event_refusal::closed) // by the clock of a friend's server
				showTip(text_closed_today);
			closeNoPlaysLeft();
		});
}

void buyPlays(int level)
{
	if (!CheckNetConnected())
		return showTip(text_no_link_to_buy);
	if (!GetBasicInfo().hasGold(plays_price))
		return offerGold();
	closeWhenPlaysCome(level); // the map may have asked for its gift in the meantime
	activities().buyPlays(level, closeNoPlaysLeft);
}

bool hasRecord(std::int64_t id)
{
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(id) != nullptr;
}

// The star battle's free plays are earned on the map, once a day.
void tellOfFreePlays()
{
	const bool were_given = hasRecord(COOL_STARWAR_FREETIME);
	tipNode.show("earn", !were_given);
	tipNode.show("spent", were_given);
}
}

actMgr& activities()
{
	return g_client.player->mActMgr;
}

void showNoPlaysLeft(int level, Node& parent)
{
	tipNode.open(level == weekday_level ? "Gui31.8" : "Gui32.8", {.parent = &parent});
	showPurse(tipNode);
	tipNode.setNumber("buy/amount", plays_price);
	if (level == weekday_level)
		tellOfFreePlays();
	closeWhenPlaysCome(level);
	followData(tipNode,
		[level]
		{
			if (activities().playsLeft(level) > 0 || !isEventDay(level, wallSeconds()))
				closeNoPlaysLeft();
			else if (level == weekday_level)
				tellOfFreePlays();
		});
}

// --- Coming and going.

void WeeklyScreen::declareHandlers()
{
	declareVar(handlers + "_05", [this] { showRules(); });
	declareVar(handlers + "_06", [this] { close(); });
	declareVar(handlers + "_07", [this] { askForRun(level, screen); });
	declareVar(handlers + "_11", [this] { desc.close(); });
	declareVar(handlers + "_12", [this] { friendAwardNode.close(); });
	declareVar(handlers + "_13", [this] { claimRankPrize(); });
	declareVar(handlers + "_14", [this] { turnRulesTo("Timeline1"); });
	declareVar(handlers + "_15", [this] { turnRulesTo("Timeline2"); });
	declareVar(handlers + "_16", [this] { goToLevels(); });
	declarePurchase(handlers + "_17", [this] { buyPlays(level); });
	declareVar(handlers + "_18", closeNoPlaysLeft);
}

bool WeeklyScreen::open(Node* parent, bool from_hub)
{
	gui27_Table.wayPoint = level;
	if (!CheckNetConnected())
	{
		showTip(text_no_link);
		return false;
	}
	screen.open(layout, {.parent = parent, .opening = "", .onClose = [this] { close(); }});
	if (!screen)
		return false;
	fitToHeight(screen);
	screen->play("Open");
	showPurse(screen);
	keepCountdown(screen, level);
	keepPlaysShown(screen, level);
	screen.show("detail", from_hub);
	screen.member("detail")->run(
		sequence(wait(detail_seconds - detail_fades), easeOut(fadeTo(detail_fades, 0)), hide()));
	GetFriendRankRewardCallback.set(screen,
		[](std::int64_t, const Value& reply)
		{
			showTip(text_rank_prize_taken);
			flyGranted(reply);
		});
	return true;
}

void WeeklyScreen::close()
{
	screen.remove();
	refrshAllTips();
}

void WeeklyScreen::goToLevels()
{
	close();
	if (gui27_Table.gameLayer)
		popUpGateWayView(getFirstMaxMapID(), *gui27_Table.gameLayer);
	else
		goToReachedLevel(); // from a run's result
}

void WeeklyScreen::advertise() const
{
	const bool is_drawn = randomUpTo(all_chances) <= ad_chance;
	if (is_drawn && activities().playsLeft(level) > 0)
		showAdBetweenScreens();
}

// --- The rules.

void WeeklyScreen::showRules()
{
	desc.open(family + ".3", {.parent = screen.get()});
	turnRulesTo("Timeline1");
}

void WeeklyScreen::turnRulesTo(std::string_view page) const
{
	if (desc)
		desc->play(page);
}

// --- Rewards.

void WeeklyScreen::showRankPrize(std::int64_t rank, const std::string& title, int text_without_prize)
{
	const std::vector<Reward>& prizes = Activity_Reward(level).ranks;
	const bool has_prize = rank >= 1 && rank <= std::ssize(prizes);
	friendAwardNode.open(family + ".4", {.parent = screen.get()});
	friendAwardNode.show("prize", has_prize);
	friendAwardNode.show("no_prize", !has_prize);
	friendAwardNode.setText("no_prize/words", text(text_without_prize));
	if (!friendAwardNode || !has_prize)
		return;
	friendAwardNode->play("Shine");
	friendAwardNode.setText("heading", title);
	showRankMedal(*friendAwardNode, static_cast<int>(rank));
	showRewardLine(
		*friendAwardNode.member("line"), prizes[static_cast<std::size_t>(rank - 1)], family + ".5");
}

void WeeklyScreen::showLastWeeksPrize(std::int64_t rank, int text_without_prize)
{
	const std::string title = text(text_prize_for_rank) + std::to_string(rank) + text(text_of_last_week);
	showRankPrize(rank, title, text_without_prize);
	const bool can_claim = friendAwardNode && friendAwardNode.member("prize")->visible;
	friendAwardNode.show("claim", can_claim);
	friendAwardNode.show("okay", !can_claim);
}

void WeeklyScreen::claimRankPrize()
{
	gui27_Table.wayPoint = level;
	activities().getFriendRankReward(level);
	if (CheckNetConnected()) // else the prize stays on offer
		friendAwardNode.close();
}

void WeeklyScreen::celebrate(const Value& reply) const
{
	showTip(text_reward_taken);
	holdScreensFor(before_reward_flies);
	holdBalances(before_reward_flies);
	after(before_reward_flies, screen.lifetime(), [reply] { flyGranted(reply); });
	otherButtonsLieHere(); // the next prize's
}

void WeeklyScreen::onceWeekIsCounted(std::function<void()> ask) const
{
	every(1, screen.lifetime(),
		[ask = std::move(ask), counts = isWeekBeingCounted(wallSeconds())]() mutable
		{
			if (std::exchange(counts, isWeekBeingCounted(wallSeconds())) && !counts)
				ask();
		});
}
