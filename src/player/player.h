// A player: all fifteen data units together. Screens reach it through `g_client.player` each time and keep no
// pointer, since the server's data can replace the object while they are open.
#pragma once

#include "player/goods/basic_info.h"
#include "player/goods/cooldowns.h"
#include "player/goods/inventory.h"
#include "player/link/account.h"
#include "player/progress/activities.h"
#include "player/progress/cards.h"
#include "player/progress/equipment.h"
#include "player/progress/kept_result.h"
#include "player/progress/level_records.h"
#include "player/progress/missions.h"
#include "player/social/friends.h"
#include "player/social/mails.h"
#include "player/social/profile.h"
#include "player/social/social_profiles.h"
#include "player/storage/queue.h"
#include "rules/levels/level_results.h"

class ClientRecord;

// Why the server's data is asked for in place of what is here.
enum class ResetReason
{
	number_out_of_step = 1,
	gap_in_queue = 2,
	server_is_behind = 3,
	server_is_ahead = 4,
	server_wants_it = 5
};

class PlayerAbstract
{
private:
	// In the order of construction; declared first, since the units add themselves.
	std::vector<NetAbstract*> units_;

public:
	explicit PlayerAbstract(ClientRecord& owner);
	~PlayerAbstract();

	ClientRecord& client;

	packetCacheMgr mPacketCache{*this};
	weChatFriendMgr mWeChatFriendMgr{*this};
	accInfoMgr mAccMgr{*this};
	playerBase mPlayerBase{*this};
	basicInfo mBasicInfo{*this};
	cardMgr mCardMgr{*this};
	armyMgr mArmyMgr{*this};
	missionMgr mMissionMgr{*this};
	mapMgr mMapMgr{*this};
	packageMgr mPackageMgr{*this};
	socialMgr mSocialMgr{*this};
	mailMgr mMailMgr{*this};
	coolDownMgr mCooldownMgr{*this};
	actMgr mActMgr{*this};
	itemMgr mItemMgr{*this};
	KeptResult mKeptResult{*this};

	const std::vector<NetAbstract*>& units() const { return units_; }
	// The four units that the rules change. After a rule, `booksHaveChanged` marks them for saving.
	PlayerBooks books() { return {mBasicInfo.unit, mMapMgr.units, mPackageMgr.units, mCooldownMgr.units}; }
	void booksHaveChanged();
	NetAbstract* GetSystem(std::int64_t system_id) const; // none for a number without a unit

	std::int64_t GetUUID() { return mBasicInfo.GenerateUUID(); }
	std::int64_t GetPacketID() { return mBasicInfo.GetPacketID(); }

	void sendWorld(Value::List operation);       // by way of the queue
	void sendWorldDirect(Value::List operation); // at once; lost without a link
	void sendServer(Packet& packet);
	void ResetData(ResetReason reason);
	void ResetDataEnd();

private:
	friend NetAbstract;
	void addUnit(NetAbstract& unit) { units_.push_back(&unit); }
};

// --- answers of the world server ---
void P_C_HandlePlayerInfoEventResp(const Value& header, Packet& packet);
void P_C_HandleServerResetPlayerData(const Value& header, Packet& packet);
void P_C_HandlePlayerCooldownCache(const Value& header, Packet& packet);
void P_C_GetSelfWeChatInfoResp(const Value& header, Packet& packet);
void P_C_GetFriendWeChatInfoResp(const Value& header, Packet& packet);
void P_C_GetOtherWeChatSimpleInfoResp(const Value& header, Packet& packet);
