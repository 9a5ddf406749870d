// The heroes' equipment as screens show it, and what screens hear of the server's answers about it.
#pragma once

#include "core/callback_slot.h"
#include "rules/protocol/records.h"

#include <array>
#include <optional>
#include <string>

struct CommonItemData
{
	std::int64_t UId = 0; // 0 for an item that the player does not hold
	std::int64_t DataId = 0;
	std::string Name;
	std::string Note;
	std::string Icon;
	std::int64_t Quality = 0; // 1 to 5
	std::int64_t Subclass = 0;
	std::int64_t Level = 0;
	bool IsNew = false;
	bool IsInArmy = false;
	std::int64_t BaseStatsID = 0;
	std::int64_t StatsID = 0;
	std::int64_t ExclusiveCard = 0; // the hero to whom it gives one more stat; 0 for none
	std::int64_t ExclusiveStatsID = 0;
};
std::optional<CommonItemData> getBaseItemDataWithDataId(std::int64_t data_id);
std::optional<CommonItemData> getCommonItemDataWithUId(std::int64_t item); // one of the player's
std::size_t getItemsNum();

// Frames of art.
std::string getItemSpriteFrame(const std::string& icon);
std::string getItemQualitySpriteFrame(std::int64_t quality);

// What a draw has brought.
inline CallbackSlot<const EquipmentRecord&> itemGetAddCallback;          // a new item
inline CallbackSlot<const EquipmentRecord&> itemGetModCallback;          // a level more for one that is held
inline CallbackSlot<const BasicRecord&> itemGetMoneyCallback;            // coins: the purse before them
inline CallbackSlot<const EquipmentRecord&> itemGetMoneyForItemCallback; // then the item that they replace

inline CallbackSlot<const EquipmentRecord&> levelUpItemCallback;
inline CallbackSlot<const std::array<std::int64_t, 3>&> equipItemCallback; // what was worn before
