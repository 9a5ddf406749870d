// The callback slots through which open screens hear of changes to money, energy and rewards. A screen sets
// its slot when it opens; the slot is empty once the screen closes.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"

#include <cstdint>

// Opens the gate at which the player waits, for gold. The map sets it; a purchase made for the gate calls it.
inline CallbackSlot<> UnlockMapSuccessCallback;

inline CallbackSlot<> storeBuyCallback; // something was bought: the currency store and its prompt
inline CallbackSlot<> storeBuyCallback1;
inline CallbackSlot<std::int64_t> paymentLeftCallback; // the server has heard of this payment
inline CallbackSlot<> goldBuyStaminaCallback;
inline CallbackSlot<> staminaInfiniteBuyCallback;

inline CallbackSlot<Value> dailyCallback;    // the days that were signed
inline CallbackSlot<> dailyWithheldCallback; // just before `dailyCallback`, when the day brings nothing
inline CallbackSlot<> mainSceneDailyCallback;
inline CallbackSlot<Value> starsRewardCallback; // the rung of the ladder

inline ResultSlot vertifyRewardCodeCallback;
inline CallbackSlot<std::int64_t> setIsAcceptPowerCallback; // the server's result
inline CallbackSlot<std::int64_t> versionRewardCallback;

inline CallbackSlot<std::int64_t> firstChangeCallback; // the tier of a first-purchase gift
inline CallbackSlot<> firstChangeCallbackVIP;
inline CallbackSlot<std::int64_t> mainSceneFirstChargeCallback;
inline ResultSlot getVIP1RewardCallback;
inline ResultSlot mainScenegetVIP1RewardCallback;
inline CallbackSlot<> buyVIP2Callback;
inline CallbackSlot<> buyVIP2Callback2;
inline CallbackSlot<> mainScenebuyVIP2Callback;
inline ResultSlot getVIP2RewardCallback;
inline ResultSlot mainScenegetVIP2RewardCallback;

inline CallbackSlot<> AdsRewardGetCallBack;
inline CallbackSlot<> AdsRewardGetCallBack1;
inline CallbackSlot<> buyReliveTimesCallback;
inline CallbackSlot<> getSSAwardCallback;
inline CallbackSlot<Value> getUpdateAwardCallback; // the items that came
