// What other modules call of the screens that give rewards. `rewards/` defines it.
#pragma once

#include "core/lifetime.h"
#include "core/value.h"
#include "engine/geometry.h"

#include <functional>

class Node;

bool showDailySignOnEntry(); // the calendar introduces itself once, when a day waits; false: not now
void keepCalendarReady(const Lifetime& until); // its pictures are made, if it will come by itself
void win23_init();                             // opens the sign-in calendar
void win22_init();                             // opens the popup for gift codes
void bigrewardani(); // an open calendar without a stamp shows off its greatest reward
void showRewardCenter();
void showMembersReward();      // the reward centre, at the page where a member takes the day's reward
void turnRewardCenterToGold(); // if it is open
void showVip2Reward(std::int64_t result, const Value& extra); // the server's answer: a wheel for each prize

struct DailySignState
{
	bool signed_today = false;
	bool none_missed = false;
};
DailySignState CheckIsGetDaily();

// The lucky wheel turns and stops at this item. `then` is called after that.
void drawGift(int item, int turns, int spins, std::function<void()> then);

// --- videos ---
// `watched` or `left` runs when the video has ended. False when there is no video; the player has been told so.
bool playVideoAdStart(std::function<void()> watched, std::function<void()> left = {});
bool isVideoPlaying();
void showAdBetweenScreens();             // to players who have never bought gold
void XCMenu10_02();                      // plays the daily video
void Login15_01();                       // opens the video tasks
void refreshDailyVideoLabel();           // the map's buttons for both
void addCinema(Node& page, Point place); // of the map, unless its video was watched

// --- rating ---
void XCMenu27_04(); // rates the game
void showScoreUsTip(Node* parent = nullptr);
void goRate(std::function<void()> back); // `back` runs when the player has stayed long enough
