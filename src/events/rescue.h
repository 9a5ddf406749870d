// The rescue mission's screens: the list of its seven days, the guide that introduces it, and its button on
// the map. The days themselves are the player's (`player/progress/missions.h`).
#pragma once

#include "core/callback_slot.h"
#include "runtime/ui/popup.h"

#include <cstdint>
#include <functional>

struct RescueTable
{
	Popup gameLayer;
	std::function<void()> callback;       // what the map does next, once the list is closed
	std::int64_t account = 0;             // whose days these are
	int currentDay = 0;                   // 1 to 7: the last one that was running at an opening
	bool isshow = true;                   // false: the next opening tells the story
	CallbackSlot<> missionGuiderCallback; // ends the guide, while it stands
};
inline RescueTable gui20_Table;

void loadRescue();
void forgetOtherAccountsRescue(); // another player begins afresh
