// The keys of the settings (engine/settings.h) that more than one file uses. A key that only one file knows
// is named there. The texts stand in players' stored files and must not change.
#pragma once

#include <cstdint>
#include <string>

namespace setting_key
{
// How often in a row this level was lost.
inline std::string failuresAt(std::int64_t level)
{
	return "Fail" + std::to_string(level);
}

// True once the player has had the lesson that belongs to this level's panel, such as a booster's first use.
inline std::string panelLessonSeen(std::int64_t level)
{
	return "isPropBuy" + std::to_string(level);
}

// Levels won in a row; each count begins anew when it has earned its medal.
constexpr const char* wins_towards_ten = "continuityTen";
constexpr const char* wins_towards_twenty = "continuityTwenty";

// Levels started on the map earn free plays of the star battle.
constexpr const char* levels_started = "gainSWfreetime";
constexpr const char* day_of_last_start = "TodayFreeTime"; // day of the year

constexpr const char* sunday_gift_time = "buyWeekendGift"; // when Sunday's offer was last bought
constexpr const char* rescue_tip_seen = "isShowMissionTip";
constexpr const char* mails_seen = "IsMailTipbefore"; // how many lay in the mailbox when it was last open

// The day on which the player last followed a bubble on the map (`bubbleWasFollowed`).
constexpr const char* rescue_bubble_day = "IsMissionTipbefore1";
constexpr const char* rescue_reward_bubble_day = "IsMissionTipbefore2";
constexpr const char* vip_bubble_day = "IsVIPTipbefore";
constexpr const char* stars_bubble_day = "IsStarsTipbefore";
constexpr const char* sign_in_bubble_day = "IsDailyMaskTipbefore";
}
