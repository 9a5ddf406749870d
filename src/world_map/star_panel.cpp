#include "world_map/star_panel.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/balance.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/following.h"
#include "world_map/map_screen.h"
#include "world_map/star_ladder.h"

#include <algorithm>
#include <string>

namespace
{
constexpr int last_level_with_few_ads = 1040;
constexpr std::int64_t ads_rest = 6 * 3600; // seconds, up to that level
constexpr double ad_after = 1;

constexpr int text_reached = 3311;
constexpr int text_stars_missing = 3312;

Popup panel;
std::pair<std::int64_t, std::int64_t> shown; // rungs claimed, stars

std::int64_t claimedRungs()
{
	return GetBasicInfo().unit.StarRewardCount;
}

void closePanel()
{
	StarKeyCodeBack.clear();
	panel.close();
}

void goToLadder()
{
	StarKeyCodeBack.clear();
	panel.close();
	showStarRewardUI();
}

// Each reward that was claimed is a lit star in the sky.
void lightConstellation()
{
	for (const NodePtr& star : panel.member("constellation")->children())
		static_cast<Sprite&>(*star).setFrame(star->tag <= claimedRungs() ? "Star_small" : "Stars_unlit");
}

void refreshStarsReward()
{
	if (!panel)
		return;
	const StarRung* rung = nextStarRung(claimedRungs());
	if (!rung)
		return goToLadder();
	const std::int64_t stars = getCurrStarsNumber();
	const bool reached = stars >= rung->num;
	shown = {claimedRungs(), stars};
	panel->play("Timeline" + std::to_string(rung->num));
	lightConstellation();
	panel.setText("stars", std::to_string(stars) + "/" + std::to_string(rung->num));
	panel.setPercent(
		"bar", std::min(100.0f, 100.0f * static_cast<float>(stars) / static_cast<float>(rung->num)));
	panel.setText("words",
		reached ? textWith(text_reached, {rung->num}) : textWith(text_stars_missing, {rung->num - stars}));
	panel.member("goods")->removeChildren();
	showGoods(*panel.member("goods"), rung->reward);
	panel.show("claim", reached);
	panel.enable("claim");
	panel.show("more", !reached);
}

void keepUpToDate()
{
	if (shown != std::pair<std::int64_t, std::int64_t>(claimedRungs(), getCurrStarsNumber()))
		refreshStarsReward();
}

// A reward that waits comes with an advertisement.
void advertise()
{
	if (!canClaimStarRung(claimedRungs(), getCurrStarsNumber()))
		return;
	const bool rested = wallSeconds() - settingNumber("lastStarAdsTime") >= ads_rest;
	if (rested || getFirstMaxMapID() > last_level_with_few_ads)
		after(ad_after, mapVisit(), showAdBetweenScreens);
	if (!rested)
		return;
	setSetting("lastStarAdsTime", wallSeconds());
	saveSettings();
}

void claim()
{
	GetBasicInfo().sendStarsRewardRequest();
}

// The button rests while the reward flies: the panel still shows the rung that was just claimed.
void flyIn(const Reward& reward)
{
	panel.enable("claim", false);
	panel.member("goods")->removeChildren(); // it is they that fly
	jumpanimation(middle_of_screen, reward.money, reward.gold, idsOf(reward.items), refreshStarsReward);
}
}

void openStarRewards()
{
	if (!nextStarRung(claimedRungs()))
		return showStarRewardUI();
	panel.open("Gui27.28", {.backKey = false});
	if (!panel)
		return;
	StarKeyCodeBack.set(*panel, closePanel);
	refreshStarCountLabel();
	refreshStarsReward();
	followData(panel, keepUpToDate);
	bubbleWasFollowed(setting_key::stars_bubble_day);
	refrshAllTips();
	advertise();
}

void onStarsRewardClaimed(const Value& extra)
{
	refreshStarCountLabel();
	refrshAllTips();
	const std::int64_t granted = extra[0].whole();
	const StarRung* rung = granted > 0 ? nextStarRung(granted - 1) : nullptr;
	if (panel && rung)
		flyIn(rung->reward);
	else
		refreshStarsReward();
}

void loadStarPanel()
{
	panel = {};
	declareVar("XCmenuhomepageSelector27_220", claim);
	declareVar("XCmenuhomepageSelector27_221", closePanel);
	declareVar("XCmenuhomepageSelector27_222", goToLadder);
}
