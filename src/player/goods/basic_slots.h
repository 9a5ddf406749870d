// The callback slots through which open screens hear of changes to money, energy and rewards. A screen sets
// its slot when it opens; the slot is empty once the screen closes.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"

#include <cstdint>

// Opens the gate at which the player waits, for gold. The map sets it; a purchase made for the gate calls it.
extern CallbackSlot<> UnlockMapSuccessCallback;

extern CallbackSlot<> storeBuyCallback; // something was bought: the currency store and its prompt
extern CallbackSlot<> storeBuyCallback1;
extern CallbackSlot<std::int64_t> paymentLeftCallback; // the server has heard of this payment
extern CallbackSlot<> goldBuyStaminaCallback;
extern CallbackSlot<> staminaInfiniteBuyCallback;

extern CallbackSlot<Value> dailyCallback;    // the days that were signed
inline CallbackSlot<> dailyWithheldCallback; // just before that: the day has brought nothing
extern CallbackSlot<> mainSceneDailyCallback;
extern CallbackSlot<Value> starsRewardCallback; // the rung of the ladder

extern ResultSlot vertifyRewardCodeCallback;
inline CallbackSlot<std::int64_t> setIsAcceptPowerCallback; // the server's result
extern CallbackSlot<std::int64_t> versionRewardCallback;

extern CallbackSlot<std::int64_t> firstChangeCallback; // the tier of a first-purchase gift
extern CallbackSlot<> firstChangeCallbackVIP;
extern CallbackSlot<std::int64_t> mainSceneFirstChargeCallback;
extern ResultSlot getVIP1RewardCallback;
extern ResultSlot mainScenegetVIP1RewardCallback;
extern CallbackSlot<> buyVIP2Callback;
extern CallbackSlot<> buyVIP2Callback2;
extern CallbackSlot<> mainScenebuyVIP2Callback;
extern ResultSlot getVIP2RewardCallback;
extern ResultSlot mainScenegetVIP2RewardCallback;

extern CallbackSlot<> AdsRewardGetCallBack;
extern CallbackSlot<> AdsRewardGetCallBack1;
extern CallbackSlot<> buyReliveTimesCallback;
extern CallbackSlot<> getSSAwardCallback;
extern CallbackSlot<Value> getUpdateAwardCallback; // the items that came
