// The equipment that the player holds for the heroes. Only the server changes it. What screens show of it is
// in item_data.h.
#pragma once

#include "player/unit.h"

#include <set>

class itemMgr : public NetMultiUnit<EquipmentRecord>
{
public:
	explicit itemMgr(PlayerAbstract& owner);

	std::set<std::int64_t> newItemUIds; // drawn in this run of the game, and not looked at yet

	void sendItemGetRequest(int draw_kind); // see rules/equipment.h
	void sendItemLevelUpRequest(std::int64_t item);

	void announceLastDraw(); // calls the callback for its result
};

itemMgr& GetItemMgr();
