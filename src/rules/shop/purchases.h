// What a purchase does to a player's records. The game applies it at once, the server by the same function.
#pragma once

#include "rules/protocol/records.h"

constexpr std::int64_t vip2_price = 305; // gold, for ever
constexpr std::int64_t vip2_month_price = 158;
constexpr std::int64_t vip2_month_days = 30;
constexpr std::int64_t STAMINA_BUY_INFINITE_TIME = 3600; // s
constexpr std::int64_t full_charge = 4;                  // boosters used for one shot of the star battle

std::int64_t refillPrice(int platform); // gold, for full energy

// The lesser membership is bought, or comes with one of the gifts for a first purchase. The greater one is
// paid for or on trial.
constexpr int tier_with_vip1 = 2;
bool isVIP1(const Records<CooldownRecord>& cooldowns, std::int64_t time);
bool isVIP2(const Records<CooldownRecord>& cooldowns, std::int64_t time);

// A membership begins with an hour in which levels cost no energy.
void beginVIP2(AccountRecord& account, Records<CooldownRecord>& cooldowns, bool for_ever, std::int64_t time);
void beginFreeHour(Records<CooldownRecord>& cooldowns, std::int64_t time); // one that runs is not extended

// Each gold pack's first purchase brings more, while the server offers that.
bool wasBoughtBefore(const Records<CooldownRecord>& cooldowns, std::int64_t pack);
// A player who has paid for gold sees no more ads. `first_of` is the pack whose first purchase this uses up,
// or 0.
void giveBoughtGold(BasicRecord& basic, Records<CooldownRecord>& cooldowns, std::int64_t gold,
	std::int64_t first_of, std::int64_t time);

// Adds to the day's or the week's payments by text message: `id` says which.
void countPayment(Records<CooldownRecord>& cooldowns, int id, std::int64_t amount, std::int64_t time);

// A payment at the cash desk is a record of its own, on both sides: Flag1 is 1 once its goods were handed
// out, Flag2 its buy index, Flag3 its pay type. Its id is a number of twelve digits.
constexpr std::int64_t first_payment_id = 100'000'000'000;
constexpr std::int64_t last_payment_id = 999'999'999'999;
std::int64_t paymentRecord(std::int64_t payment);
std::int64_t paymentIdIn(const Value& told); // 0 when this is none
