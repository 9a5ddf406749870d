// All that the game knows about a player, kind by kind. The game keeps these records on the device; its
// servers keep the same ones. The order of the fields in `records.cpp` is the order on the wire and on disk:
// a new field goes to the end of its list. Times are seconds since 1970.
#pragma once

#include "rules/protocol/fields.h"

#include <cstdint>
#include <string>

// The kinds of data, by the numbers that servers and stored files use.
enum class SystemId
{
	SYS_ACC = 1,
	SYS_PLAYER = 2,
	SYS_BASIC = 3,
	SYS_CARD = 4,
	SYS_ARMY = 5,
	SYS_MISSION = 6,
	SYS_MAP = 7,
	SYS_PACKAGE = 8,
	SYS_SOCIAL = 9,
	SYS_MAIL = 10,
	SYS_COOLDOWN = 11,
	SYS_ACTIVITY = 12,
	SYS_ITEM = 13, // the heroes' equipment; boosters are in SYS_PACKAGE
	SYS_CACHE_PACKET = 101,
	SYS_WECHAT_FRIEND = 102,
};
using enum SystemId;

struct AccountRecord
{
	std::int64_t AccountId = 0;
	std::string AccountName = {};
	std::int64_t VipLevel = 0; // 0, 1 or 2
	std::int64_t RemoteId = 0;
	std::int64_t LoginTime = 0;
	std::int64_t LastLogoutTime = 0;
	std::int64_t LastLoginTime = 0;
	std::int64_t RegistTime = 0; // when this player first ran on a device

	static const Fields<AccountRecord>& fields();
};

// The player's public face.
struct ProfileRecord
{
	std::int64_t PlayerId = 0;
	std::string playerName = {};
	std::int64_t sex = 0;
	std::int64_t faceImage = 0; // built-in face 1 to 6; 0 until one is chosen
	std::int64_t activity = 0;
	std::int64_t influence = 0;
	std::int64_t renameFlag = 0;
	std::int64_t serverId = 0;

	static const Fields<ProfileRecord>& fields();
};

constexpr std::int64_t second_line = 10000; // `MaxMap` counts a second line of levels in its ten-thousands

// Money, energy and progress.
struct BasicRecord
{
	std::int64_t Money = 0; // coins
	std::int64_t Gold = 0;
	std::int64_t Stamina = 30; // held at `StaminaUpTime`; what has grown since is worked out
	std::int64_t StaminaUpTime = 0;
	std::int64_t DailyWeek = 0; // day on which the 30-day sign-in began
	std::int64_t DailyMask = 0; // a bit for each day that was signed; bit 30 is the milestone
	std::int64_t RookieStep = 0;
	std::int64_t PlayerFlag = 0;
	std::int64_t StarCount = 0;
	std::int64_t MaxMap = 1001;        // read it with `highestLevel`
	std::int64_t ItemUUID = 100000000; // last record id that was handed out
	std::int64_t StarRewardCount = 0;
	std::int64_t PacketId = 0; // number of the last queued operation
	std::int64_t Version = 0;
	std::int64_t ReMask = 0;
	std::int64_t StaminaBuy = 0;
	std::int64_t MaxStamina = 30;
	std::int64_t PayCount = 0;
	std::int64_t PayTime = 0;
	std::int64_t ADClose = 0; // the server's
	std::int64_t CostSum = 0; // the server's
	std::int64_t MaxMapStartTime = 0;
	std::string PersonalWords = {};

	std::int64_t highestLevel() const { return MaxMap % second_line; } // that is open on the map
	static const Fields<BasicRecord>& fields();
};

// Bits of `PlayerFlag`.
constexpr std::int64_t PF_Rookie = 1;     // the record was set up for a new player
constexpr std::int64_t PF_ClientInfo = 2; // the account knows when this player first ran on a device
constexpr std::int64_t PF_JumpMap_Free = 4;

struct CardRecord
{
	std::int64_t UUID = 0;
	std::int64_t DataId = 0;

	static const Fields<CardRecord>& fields();
};

struct ArmyRecord
{
	std::int64_t card = 0; // `UUID` of the leader; 0 for none

	static const Fields<ArmyRecord>& fields();
};

// A piece of the heroes' equipment. A player holds at most one of each series.
struct EquipmentRecord
{
	std::int64_t UId = 0;
	std::int64_t DataId = 0; // the series, then four digits for the level

	std::int64_t Level() const { return DataId % 10000; }
	static const Fields<EquipmentRecord>& fields();
};

// A day of the rescue chain.
struct MissionRecord
{
	std::int64_t missionId = 0;
	std::int64_t count = 0;
	std::int64_t isClaim = 0;
	std::int64_t isDone = 0;
	std::int64_t flag1 = 0;
	std::int64_t flag2 = 0;
	std::int64_t dateStart = 0;
	std::int64_t dateEnd = 0;

	static const Fields<MissionRecord>& fields();
};

// A level of the world map.
struct ReachedLevelRecord
{
	std::int64_t mapId = 0;
	std::int64_t scorePve = 0;  // best score; 1 for a level that was skipped
	std::int64_t honorPve = -1; // best stars; -1 until the level was finished once
	std::int64_t IsGetPve = 0;  // 1 once a star was won or the level was skipped
	std::int64_t playCountPve = 0;

	static const Fields<ReachedLevelRecord>& fields();
};

struct ItemRecord
{
	std::int64_t DataId = 0;
	std::int64_t Count = 0;     // the 24-hour copy is one of them
	std::int64_t TempCount = 0; // for the level in play
	std::int64_t LimitTime = 0; // end of the 24-hour copy; 0 for none

	static const Fields<ItemRecord>& fields();
};

struct FriendRecord
{
	std::int64_t FriendId = 0;
	std::string FriendName = {};
	std::int64_t PeachTime = 0; // when this friend last got energy from the player
	std::int64_t MaxMapId = 0;
	std::int64_t MaxStart = 0;
	std::int64_t FriendFace = 0;
	std::int64_t VipLevel = 0;
	std::string WeChatNickname = {};
	std::string WeChatMD5 = {};
	std::int64_t Intimate = 0;
	std::int64_t Initiative = 0;
	std::string PersonalWords = {};

	static const Fields<FriendRecord>& fields();
};

struct MailRecord
{
	std::int64_t UID = 0;
	std::int64_t sender = 0;
	std::string sender_name = {};
	std::int64_t money = 0;
	std::int64_t gold = 0;
	std::int64_t itemId = 0;
	std::int64_t item_count = 0;
	std::string title = {};
	std::string content = {};
	std::int64_t type = 0;
	std::int64_t send_time = 0;

	static const Fields<MailRecord>& fields();
};

// Something that happened and counts for a while.
struct CooldownRecord
{
	std::int64_t ID = 0;
	std::int64_t OccurTime = 0;
	std::int64_t EndTime = 0; // -1 for ever
	std::int64_t Type = 0;
	std::int64_t HistoryFlag = 0;
	std::int64_t Flag1 = 0;
	std::int64_t Flag2 = 0;
	std::int64_t Flag3 = 0;
	std::int64_t Flag4 = 0;
	std::int64_t Flag5 = 0;

	static const Fields<CooldownRecord>& fields();
};

// A level of an event.
struct ActivityRecord
{
	std::int64_t mapId = 0;
	std::int64_t scorePve = 0;
	std::int64_t honorPve = -1;
	std::int64_t record = 0;
	std::int64_t week = 0;

	static const Fields<ActivityRecord>& fields();
};

// What a player shows on the social network.
struct SocialProfileRecord
{
	std::int64_t FriendId = 0;
	std::string nickname = {};
	std::string headimgurl = {};
	std::string headmd5 = {};
	std::int64_t sex = 0;
	std::string headfile = {};

	static const Fields<SocialProfileRecord>& fields();
};
