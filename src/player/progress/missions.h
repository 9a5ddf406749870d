// The rescue chain: seven days, each with a level to pass before the day ends. It opens when the player
// passes level 8 for the first time.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"
#include "rules/events/rescue.h"

class missionMgr : public NetMultiUnit<MissionRecord>
{
public:
	explicit missionMgr(PlayerAbstract& owner);

	void onRookieLogin() { UpdateToFile(); }

	// Called when a level was passed with a star or more; the first function only at its first pass.
	void RescueMissionTrigger(std::int64_t level, std::int64_t time);
	void RescueMissionComplete(std::int64_t level, std::int64_t time, std::int64_t stars);
	std::int64_t saved_at = 0; // the level that has just saved a friend, until the map has told of it

	bool IsOffDate(std::int64_t mission) const; // its day is over, or there is none
	bool CheckRescueExist() const;

	// False when there is nothing to ask the server for.
	bool RestartRescue(std::int64_t mission, std::function<void()> close = {}); // see link/requests.h
	bool GetRewardRescue(std::int64_t mission);

	// --- Currently unused: kept as part of the interface.
	void AddMission(const MissionRecord& mission);
	bool CheckRescueComplete() const; // nothing to do, or nothing left to do
};

// The rescue screen's, while it is open: a second chance was answered,
// and a reward (which names its mission).
inline CallbackSlot<> missionReCallBack;
inline CallbackSlot<const Value&> missionCallback;
