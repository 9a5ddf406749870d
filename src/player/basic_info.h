// Money, energy and progress: what the player earns, spends and reaches.
#pragma once

#include "player/unit.h"

constexpr std::int64_t PF_Rookie = 1;     // the record was set up for a new player
constexpr std::int64_t PF_ClientInfo = 2; // the account knows when this player first ran on a device
constexpr std::int64_t PF_JumpMap_Free = 4;

class basicInfo : public NetSingleUnit<BasicRecord>
{
public:
	explicit basicInfo(PlayerAbstract& owner);

	void onRookieLogin();
	bool onLoaded() override; // also false when the queue does not end with this player's last operation

	std::int64_t GenerateUUID(); // for a new record
	std::int64_t GetPacketID();  // for the next queued operation; only the queue asks

	// The highest level reached. A second line of levels has its place in `MaxMap`, and no levels yet.
	std::int64_t getFirstMaxMapID() const { return unit.MaxMap % second_line; }
	std::int64_t getSecondMaxMapID() const { return unit.MaxMap / second_line; }
	void setFirstMaxMapID(std::int64_t level);
	void setSecondMaxMapID(std::int64_t level);

	void SetRookieStep(std::int64_t level);
	void FixMaxMapStartTime();
	bool CheckCodeVersion() const; // there is a reward for this version

private:
	static constexpr std::int64_t second_line = 10000;
};

basicInfo& GetBasicInfo(); // of the player who plays
