// What the player owns: boosters, energy, keepsakes. Of each item there can be copies for good, copies that
// last for the level in play, and one that lapses after 24 hours. Items are also bought here: with the
// server's consent in the shops, at once during a level or after a payment.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"

#include <optional>
#include <vector>

class packageMgr : public NetMultiUnit<ItemRecord>
{
public:
	explicit packageMgr(PlayerAbstract& owner);

	void onRookieLogin() { UpdateToFile(); }

	// An id plus `one_level_copy` or `one_day_copy` gives copies that do not last. These functions do not
	// mark the unit as changed: the caller does, once for all that it gives.
	void addItem(std::int64_t id, std::int64_t count);
	void addItems(const std::vector<ItemCount>& gifts);
	void addTempItem(std::int64_t temp_id, std::int64_t count) { addItem(temp_id, count); }
	void clearTempItem(); // the level is over

	std::int64_t getItemCount(std::int64_t id); // drops a copy whose 24 hours are over
	std::int64_t getTempItemCount(std::int64_t id);
	std::int64_t getLimitItemCount(std::int64_t id); // 1 while there is a 24-hour copy

	// Spends one copy, whatever `count` says. Copies for one level go first,
	// and the server is not told of those.
	void UseItem(std::int64_t id, std::int64_t count = 1);
	void useItemEnergy(); // spends the charge that boosters fill in the star battle

	// --- buying (purchases.cpp) ---

	// The server decides. `single` buys one piece in place of a whole row.
	void BuyGoods(std::int64_t mall_row, std::int64_t count, bool single = false,
		std::function<void()> close = {}); // `close`: see link/requests.h
	// After a payment or a video; `discount` names the tier of a purchase that is cheaper once.
	void buyClientPay_mode(std::int64_t mall_row, std::int64_t count, std::int64_t discount = 0);
	void buySupergift(std::int64_t item, std::int64_t count);
	void BuyLimitTimeGoods(std::int64_t package); // only while it is on sale

	// False, and nothing has changed, when there is too little gold or the thing is not to be had.
	bool buyItemInGame(std::int64_t item, std::int64_t count = 1, bool discount = false);
	bool buyItemInGame_NEW(std::int64_t item, bool pack);
	bool buygift(std::int64_t gift, std::int64_t count = 1);
	bool buyGiftForGold(std::int64_t gift); // at its price in gold, in every edition

	void getActivityGift(const Reward& prize, std::int64_t number); // the lucky draw's

	// --- what shops and bag show ---

	std::int64_t getRemainLimitCount(std::int64_t item); // see `purchasesLeft`
	std::int64_t getRemainLimitTime(std::int64_t item);  // seconds for which it is on sale; -1 when it is not
	bool isGiftBought(std::int64_t gift);

	struct BagItem
	{
		std::int64_t DataId = 0;
		std::int64_t Count = 0; // without those for the level in play
		const ItemInfo* info = nullptr;
		const MallRow* sold = nullptr; // none when no shop sells it
	};
	std::optional<BagItem> getCommonPackageDataWithID(std::int64_t item);
	std::vector<BagItem> getAllPackageData(); // by id

	std::vector<const MallRow*> getAllBillingData();        // those listed in the store, in order
	std::vector<const MallRow*> getAllBillingPackageData(); // packages
	std::vector<const MallRow*> getAllBillingLimitTimeDiscountPackageData(); // packages on sale now

	// --- Currently unused: kept as part of the interface.
	void addLimitItem(std::int64_t limit_id, std::int64_t count) { addItem(limit_id, count); }

protected:
	bool applyChange(Packet& packet, std::optional<ItemRecord>& old) override;

private:
	void countForActivity(std::int64_t id, std::int64_t count);
	void buy_mode(const Reply<ItemRecord>& reply);
	bool takeGift(std::int64_t gift, std::int64_t count, int platform);
	void sundayGift(std::int64_t item, std::int64_t pieces = 1);
};

// Set by the screens that show items, while they are open.
inline CallbackSlot<std::int64_t, std::int64_t> usePropCallback; // item, count
inline CallbackSlot<bool, std::int64_t> buyPropCallback;         // was it bought, and what
inline CallbackSlot<> buyPropCallback2;                          // the same, for the energy popup
inline CallbackSlot<std::int64_t> buyPropCallback3;              // the item or package that was bought
inline CallbackSlot<std::int64_t> buyItemInGameCallback;         // bought during a level or in a shop
inline CallbackSlot<std::int64_t> buyItemInGameCallback1;        // bought during a level
inline CallbackSlot<std::int64_t> buyItemInGameWhenGameEndCallback;
inline CallbackSlot<std::int64_t> buyItemInGame_NEWCallback;
inline CallbackSlot<std::int64_t, std::int64_t> useGiftCallback; // gift, count
inline CallbackSlot<std::int64_t, std::int64_t> useGiftCallback1;
inline CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGame;
inline CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGui27;
inline CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback; // item, count
inline CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback1;
