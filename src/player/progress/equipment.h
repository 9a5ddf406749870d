// The equipment that the player holds for the heroes. Only the server changes it. What screens show of it is
// in item_data.h.
#pragma once

#include "player/storage/unit.h"

#include <set>

class itemMgr : public NetMultiUnit<EquipmentRecord>
{
public:
	explicit itemMgr(PlayerAbstract& owner);

	std::set<std::int64_t> newItemUIds; // drawn in this run of the game, and not looked at yet

	// `close` takes the confirmation away when the answer is lost. The kinds of draw:
	// see rules/cards/equipment.h.
	void sendItemGetRequest(int draw_kind, std::function<void()> close = {});
	void sendItemLevelUpRequest(std::int64_t item, std::function<void()> close = {});

	void announceLastDraw(); // calls the callback for its result
};

itemMgr& GetItemMgr();
