// What other rooms ask of the screens that give. `rewards/` defines it.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"

#include <functional>

void showDailySignOnEntry(std::function<void()> then); // the calendar, when a day waits; then goes on
void win23_init();                                     // the sign-in calendar
void win22_init();                                     // gift codes
void bigrewardani(); // an open calendar without a stamp shows off its greatest reward
void showRewardCenter();
void turnRewardCenterToGold();                                // if it is open
void showVip2Reward(std::int64_t result, const Value& extra); // the server's answer: a wheel for each prize

struct DailySignState
{
	bool signed_today = false;
	bool none_missed = false;
};
DailySignState CheckIsGetDaily();

// The lucky wheel lands on this item; then goes on.
void drawGift(int item, int turns, int spins, std::function<void()> then);
void playVideoAdStart(std::function<void()> watched);

int cVideoAdIsAdPlayable(); // 0: there is a video
void cVideoAdPlayAd();
inline CallbackSlot<> videoAdFinished;
void sendAdsInGameReward(); // draws and grants the gift for a video in a level

void XCMenu10_02();            // the daily video
void Login15_01();             // the video tasks
void refreshDailyVideoLabel(); // the map's buttons for both
void XCMenu27_04();            // rates the game
