// The map draws the eye with dots on its buttons, and with one bubble at most. A bubble comes back at every
// refresh until the player opens what it points to; then it stays away for the rest of the day.
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/mails.h"
#include "rules/balance.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/events/rescue.h"
#include "rules/events/weekly_events.h"
#include "rules/levels/lessons.h"
#include "rules/levels/level_results.h"
#include "runtime/player.h"
#include "runtime/screens/rewards.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"
#include "world_map/badges.h"
#include "world_map/edge.h"
#include "world_map/map_screen.h"
#include "world_map/offers.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

namespace
{
constexpr std::int64_t shown_unheeded = 0; // in a day key; else it holds the day on which it was followed

constexpr int text_animal_waits = 123;
constexpr int text_reward_waits = 124;
constexpr int text_vip_reward = 125;
constexpr int text_sign_in = 126;
constexpr int text_new_mail = 3309;

constexpr Point beside_button{-25, 0};
constexpr Point beside_stars{116, -4};
constexpr int above_siblings = 100;
constexpr float mail_bubble_seconds = 2; // with its fading
constexpr float fade_seconds = 0.2f;     // of a bubble that comes or goes
constexpr float sway = 3;                // points
constexpr float sway_seconds = 0.6f;
constexpr double ask_again_after = 60; // s

Handle<Node> bubble;
std::pair<const Node*, int> shown_hint; // its button and its words; the mail's bubble goes by itself
std::int64_t day_of_free_plays = 0;     // for which the server has last answered
StepId next_question = 0;               // for free plays that have not come

std::int64_t today()
{
	return wallSeconds() / ONE_DAY_SEC;
}

Node* starCounter()
{
	return gui27_Table.gameLayer->member("star_counter");
}

// --- Dots. Each tells whether something waits behind its button.

void markRescue()
{
	const bool waits = gui27_Table.missionTip == RescueTip::reward_waits;
	showMapButtonDot(MapButton::rescue, waits);
	letMapButtonCall(MapButton::rescue, waits);
	if (const Node* button = mapButton(MapButton::rescue))
		show(*button, "glow", waits);
}

bool markStars()
{
	const bool waits = canClaimStarRung(GetBasicInfo().unit.StarRewardCount, getCurrStarsNumber());
	show(*starCounter(), "star_dot", waits);
	show(*starCounter(), "star_glow", waits);
	playUnlessPlaying(*memberOf(*starCounter(), "star_glow"), "Timeline1");
	return waits;
}

bool markSignIn()
{
	const bool waits = !CheckIsGetDaily().signed_today;
	showMapButtonDot(MapButton::sign_in, waits);
	letMapButtonCall(MapButton::sign_in, waits);
	return waits;
}

bool hasPlaysLeft(int record)
{
	const CooldownRecord* plays = g_client.player->mCooldownMgr.GetCoolDownInfoByID(record);
	return plays && plays->Flag1 > 0;
}

void markEvents()
{
	const bool star_war_is_open =
		getFirstMaxMapID() >= star_battle_opens_at && weekdayOf(wallSeconds()) != MONDAY;
	const bool had_free_plays = g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_STARWAR_FREETIME);
	const bool star_war_waits = star_war_is_open && (hasPlaysLeft(COOL_STARWAR) || !had_free_plays);
	showMapButtonDot(MapButton::events, star_war_waits || hasPlaysLeft(COOL_WEEKENDACT));
}

void askForWeekendPlays();

// A friend's server may be a moment behind: as the day begins here, it may still be yesterday there.
void askAgainUntilPlaysCome()
{
	next_question = after(ask_again_after, mapVisit(),
		[]
		{
			const CooldownRecord* plays = g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_WEEKENDACT);
			const bool free_ones_came = plays && plays->Flag2 == 1;
			if (!free_ones_came && isEventDay(weekend_level, wallSeconds()))
				CheckNetConnected() ? askForWeekendPlays() : askAgainUntilPlaysCome();
		});
}

// The server gives them once a day, however often it is asked.
void askForWeekendPlays()
{
	day_of_free_plays = 0;
	cancelStep(next_question);
	if (getFirstMaxMapID() < monster_road_opens_at)
		return;
	addWeekendPlayTimeCallback.set(mapVisit(),
		[day = dayOfRecords(wallSeconds())](std::int64_t, const Value&) // the answer may come after midnight
		{
			day_of_free_plays = day;
			markEvents();
		});
	if (!isEventDay(weekend_level, wallSeconds()))
		return;
	g_client.player->mActMgr.addWeekendPlayTime(free_weekend_plays, true);
	askAgainUntilPlaysCome();
}

// --- The bubble.

struct Hint
{
	bool is_due;
	Node* at;
	int words;
	const char* day_key = nullptr;
};

// The first that is due, and was not followed today, is shown. Most rewards are pointed out only to a player
// without the energy for a level.
std::vector<Hint> hintsInOrder(bool stars_wait, bool sign_in_waits)
{
	const bool tired =
		GetBasicInfo().getStaminaAndRemainFullTimeAndNextRemainTime().stamina < level_start_stamina;
	const bool animal_waits =
		gui27_Table.missionTip == RescueTip::friend_waits && gui27_Table.currentUnit > rescue_lesson_level;
	const bool rescue_pays = gui27_Table.missionTip == RescueTip::reward_waits;
	const MissionRecord* first_friend = g_client.player->mMissionMgr.getUnit(first_mission);
	const bool first_can_be_saved = first_friend && canBeSaved(*first_friend, wallSeconds());
	const bool rescue_unseen = (rescue_pays || first_can_be_saved) &&
		settingBool(setting_key::panelLessonSeen(rescue_lesson_level)) &&
		!settingBool(setting_key::rescue_tip_seen);
	const bool new_mail = settingNumber(setting_key::mails_seen) < getAllMailCount();
	Node* rescue = mapButton(MapButton::rescue);
	return {
		{animal_waits, rescue, text_animal_waits, setting_key::rescue_bubble_day},
		{rescue_unseen, rescue, text_reward_waits},
		{!tired && new_mail, mapButton(MapButton::mail), text_new_mail},
		{tired && vipRewardWaits(), mapButton(MapButton::vip), text_vip_reward, setting_key::vip_bubble_day},
		{tired && rescue_pays, rescue, text_reward_waits, setting_key::rescue_reward_bubble_day},
		{tired && stars_wait, starCounter(), text_reward_waits, setting_key::stars_bubble_day},
		{tired && sign_in_waits, mapButton(MapButton::sign_in), text_sign_in,
			setting_key::sign_in_bubble_day},
	};
}

// A bubble at a hidden button would only keep the others away.
bool canShow(const Hint& hint)
{
	const bool was_followed = hint.day_key && settingNumber(hint.day_key, today() - 1) == today();
	return hint.is_due && !was_followed && hint.at && hint.at->visible;
}

void fadeIn(Node& tip)
{
	tip.opacity = 0;
	tip.run(fadeTo(fade_seconds, 1));
}

ActionPtr fadeAway()
{
	return sequence(fadeTo(fade_seconds, 0), removeNode());
}

void showBubble(const Hint& hint)
{
	const bool at_stars = hint.at == starCounter();
	const NodePtr tip = CreateClickTip(at_stars, text(hint.words), at_stars ? beside_stars : beside_button);
	hint.at->addChild(tip, above_siblings, map_bubble_tag);
	bubble = tip.get();
	tip->run(repeatForever(
		sequence(easeInOut(moveBy(sway_seconds, {-sway, 0})), easeInOut(moveBy(sway_seconds, {sway, 0})))));
	if (hint.words == text_new_mail)
		tip->run(sequence(wait(mail_bubble_seconds - fade_seconds), fadeAway()));
	if (!hint.day_key)
		return;
	setSetting(hint.day_key, shown_unheeded);
	saveSettings();
}

// None when no bubble is due.
std::optional<Hint> markButtons()
{
	markRescue();
	const bool stars_wait = markStars();
	const bool sign_in_waits = markSignIn();
	letMapButtonCall(MapButton::mail, getAllMailCount() > 0);
	markEvents();
	const std::vector<Hint> hints = hintsInOrder(stars_wait, sign_in_waits);
	const auto first = std::ranges::find_if(hints, canShow);
	return first == hints.end() ? std::nullopt : std::optional(*first);
}

void replaceBubble(const std::optional<Hint>& hint)
{
	const Handle<Node> old = std::exchange(bubble, {});
	const auto before = std::exchange(shown_hint, {});
	if (hint)
	{
		shown_hint = {hint->at, hint->words};
		showBubble(*hint);
	}
	if (old && shown_hint == before)
		return old->remove(); // the new one says the same
	if (old)
	{
		old->name.clear(); // what still fades is no bubble of its button any more
		old->run(fadeAway());
	}
	if (bubble)
		fadeIn(*bubble);
}
}

void refrshAllTips()
{
	if (!gui27_Table.gameLayer || !g_client.player)
		return;
	replaceBubble(markButtons());
	askForWeekendPlays();
}

void keepTipsUpToDate()
{
	const std::optional<Hint> hint = markButtons();
	if (!hint || shown_hint != std::pair<const Node*, int>(hint->at, hint->words))
		replaceBubble(isMapCovered() ? std::nullopt : hint);
	if (day_of_free_plays != dayOfRecords(wallSeconds()) && CheckNetConnected())
		askForWeekendPlays();
}

void bubbleWasFollowed(const char* day_key)
{
	if (settingNumber(day_key, 1) != shown_unheeded)
		return;
	setSetting(day_key, today());
	saveSettings();
}
