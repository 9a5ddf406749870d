// Where open screens wait for what was bought or given, and what they ask about goods.
#pragma once

#include "core/callback_slot.h"
#include "rules/tables.h"

#include <cstdint>
#include <vector>

extern CallbackSlot<int, int, std::int64_t> buyPropCallback; // 1, 1, item; -1 when a payment failed
extern CallbackSlot<> buyPropCallback2;
extern CallbackSlot<std::int64_t> buyPropCallback3;
extern CallbackSlot<std::int64_t, std::int64_t> useGiftCallback; // gift, count
extern CallbackSlot<std::int64_t, std::int64_t> useGiftCallback1;
extern CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGame;
extern CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGui27;
extern CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback; // item, count
extern CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback1;
extern CallbackSlot<std::int64_t> buyItemInGameCallback;
extern CallbackSlot<std::int64_t> buyItemInGameCallback1;
extern CallbackSlot<std::int64_t> buyItemInGameWhenGameEndCallback;
extern CallbackSlot<std::int64_t> buyItemInGame_NEWCallback;

constexpr int GIFT_POWER = 6660;
constexpr int GIFT_VIP = 6661;
constexpr int GIFT_SUPER = 6662;
constexpr int GIFT_NEWBIE = 6663;

// Pieces left at the better price: -1 without such a limit, 0 when they are gone, -2 when nothing more is
// sold.
std::int64_t getRemainLimitCount(std::int64_t item);
std::int64_t getRemainLimitTime(std::int64_t item); // seconds of a timed sale; -1 without one

// A row of the mall with what it sells. Rows whose item is unknown are left out.
struct Offer
{
	const MallRow* row;
	const ItemInfo* item;
};
std::vector<Offer> getAllBillingData();                         // the item store
std::vector<Offer> getAllBillingPackageData();                  // packs
std::vector<Offer> getAllBillingLimitTimeDiscountPackageData(); // packs whose sale is running
