// The player's friends, as the server reports them, and everything that is asked about other players: who
// they are, how they rank, whether they want to be friends. Nothing here works without a link.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"
#include "rules/social.h"

#include <deque>
#include <optional>
#include <vector>

class socialMgr : public NetMultiUnit<FriendRecord>
{
public:
	explicit socialMgr(PlayerAbstract& owner);

	void onRookieLogin() {}

	bool isFriendFull() const { return units.size() >= most_friends; }

	// --- friends ---
	void QueryPlayer(std::int64_t id);
	void MakeFriend(std::int64_t id); // once in two minutes
	void MakeIntimate(std::int64_t id);
	void DelFriends(const std::vector<std::int64_t>& ids);
	void SendPower(std::int64_t id); // energy
	void SendAllPower(const std::vector<std::int64_t>& ids);
	void RecommandFriend();

	// --- ranks ---
	void RequestGetTopmapPlayer();
	void RequestGetFriendMapRank(std::int64_t level);
	void RequestGetGlobleMapRank(std::int64_t level);
	void getGlobleMapRankLimitActivity(std::int64_t activity);
	void RequestGetFriendActRank(std::int64_t activity);
	void RequestGetFriendLastActRank(std::int64_t activity);
	void RequestGetGlobleActRank(std::int64_t activity);
	void RequestGetGlobleLastActRank(std::int64_t activity);

	void forgetOpenQuestions(); // the link that they were asked over is gone

	// --- Currently unused: kept as part of the interface.
	void DelFriend(std::int64_t id);
	void RequestGetFriendList(); // anew

private:
	// The levels whose rankings were requested. An answer does not name its level, but answers come in order.
	std::deque<std::int64_t> asked_of_friends_;
	std::deque<std::int64_t> asked_of_all_;
};

// A player as lists and cards show one.
struct CommonSocialData
{
	std::int64_t FriendId = 0;
	std::string FriendName;
	std::int64_t FriendFace = 0;
	std::int64_t PeachTime = 0;
	std::int64_t MaxMapId = 0;
	std::int64_t MaxStart = 0;
	std::int64_t VipLevel = 0;
	std::string PersonalWords = {};
};
std::optional<CommonSocialData> getCommonSocialDataWithPlayerID(std::int64_t id); // of a friend
std::vector<CommonSocialData> getAllSocials();
CommonSocialData getMyCommonSocialData();
std::size_t getFriendsNum();
const char* getVIPicon(std::int64_t vip_level); // a frame of art; none for most players

// Energy that can still be given to friends today, or taken from them.
struct DaysGifts
{
	std::int64_t left = 0;
	std::int64_t cap = 0;
};
DaysGifts getRemainStaminaSendCount();
DaysGifts getRemainStaminaReceiveCount();

// Filled by the screens that wait for an answer: the server's code, and what came with it.
using RankAnswer = CallbackSlot<const Value&>;
using LevelRankAnswer = CallbackSlot<std::int64_t, const Value&>; // the level, and its ranking

inline CallbackSlot<std::int64_t> getFriendListCallback;
inline ResultSlot searchPlayerCallback;
inline CallbackSlot<std::int64_t> makeFriendCallback;
inline CallbackSlot<std::int64_t> deleteFriendCallback;
inline ResultSlot sendPowerCallback;  // friend list
inline ResultSlot sendPowerCallback2; // mailbox
inline ResultSlot sendPowerCallback3; // player card
inline ResultSlot sendAllPowerCallback;
inline ResultSlot recommandFriendCallback;
inline ResultSlot GetGlobleTopMapPlayerCallback;
inline LevelRankAnswer getFriendMapRankCallback;
inline LevelRankAnswer getGlobleMapRank;
inline RankAnswer getGlobleMapRankLimitActivityCallback;
inline RankAnswer getFriendActRankCallback;
inline RankAnswer getFriendLastActRankCallback;
inline RankAnswer getGlobleActRankCallback;
inline RankAnswer getGlobleLastActRankCallback;  // the monster road
inline RankAnswer getGlobleLastActRankCallback1; // last weekend's champion
