#include "player/social/friends.h"

#include "core/clock.h"
#include "player/client.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/names.h"
#include "runtime/edition.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
constexpr std::int64_t between_requests = 120; // s, to the same player
constexpr std::int64_t first_face = 1;         // of those who have chosen none

Value::List listOf(const std::vector<std::int64_t>& ids)
{
	return Value::List(ids.begin(), ids.end());
}

std::int64_t faceOf(std::int64_t face)
{
	return face == 0 ? first_face : face;
}

// A refusal answers its question too.
void takeLevelRanking(
	const Reply<FriendRecord>& reply, std::deque<std::int64_t>& asked, const LevelRankAnswer& slot)
{
	if (asked.empty())
		return logwarn("a ranking that nobody asked for is dropped");
	const std::int64_t level = asked.front();
	asked.pop_front();
	if (reply.error == level_ranks_follow)
		slot(level, reply.extra);
}

DaysGifts giftsLeft(std::int64_t counter)
{
	const CooldownRecord* today = g_client.player->mCooldownMgr.GetCoolDownInfoByID(counter);
	return {std::max<std::int64_t>(gifts_a_day - (today ? today->Flag1 : 0), 0), gifts_a_day};
}
}

socialMgr::socialMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mSocialMgr", SYS_SOCIAL)
{
	const auto refreshProfiles = [this](const auto&) { player.mWeChatFriendMgr.updateList(); };
	registerNotify("init", refreshProfiles);
	registerNotify("getList",
		[this](const auto& reply)
		{
			player.mWeChatFriendMgr.updateList();
			getFriendListCallback(reply.error);
		});
	registerNotify("acceptFriend", refreshProfiles);
	registerNotify("makeFriend",
		[this](const auto& reply)
		{
			if (reply.error == SEND_MAKE_SUCC)
				player.mCooldownMgr.AddCoolDownInfo_cache(
					reply.extra["playerId"].whole(), COOLDOWN_SEC, between_requests);
			makeFriendCallback(reply.error);
		});
	registerNotify("makeIntimate",
		[this](const auto& reply)
		{
			if (DebugMode && (reply.error == 0 || reply.error == cannot_be_intimate))
				showTip(reply.error == 0 ? 1389 : 501);
			if (reply.error == SEND_MAKE_SUCC) // a stranger has to say yes first
				showTip(1244);
			if (reply.error == 0)
				player.mWeChatFriendMgr.updateList();
		});
	for (const char* operation : {"delFriend", "delFriends"})
		registerNotify(operation,
			[this](const auto& reply)
			{
				deleteFriendCallback(reply.error);
				player.mWeChatFriendMgr.updateList();
			});
	registerNotify("sendPower",
		[this](const auto& reply)
		{
			player.mCooldownMgr.UpdateToFile();
			for (const auto* slot : {&sendPowerCallback, &sendPowerCallback2, &sendPowerCallback3})
				(*slot)(reply.error, reply.extra);
		});
	registerNotify("sendAllPower",
		[this](const auto& reply)
		{
			player.mCooldownMgr.UpdateToFile();
			sendAllPowerCallback(reply.error, reply.extra);
		});

	registerNotify("queryPlayer", searchPlayerCallback);
	registerNotify("recommandFriend", recommandFriendCallback);
	registerNotify("getGlobleTopMapPlayer", GetGlobleTopMapPlayerCallback);

	registerNotify("getFriendMapRank",
		[this](const auto& reply) { takeLevelRanking(reply, asked_of_friends_, getFriendMapRankCallback); });
	registerNotify("getGlobleMapRank",
		[this](const auto& reply) { takeLevelRanking(reply, asked_of_all_, getGlobleMapRank); });

	struct Ranking
	{
		const char* operation;
		std::int64_t success;
		const RankAnswer* slot;
	};
	const Ranking rankings[] = {
		{"getGlobleMapRankLimitActivity", level_ranks_follow, &getGlobleMapRankLimitActivityCallback},
		{"getFriendActRank", activity_ranks_follow, &getFriendActRankCallback},
		{"getFriendLastActRank", activity_ranks_follow, &getFriendLastActRankCallback},
		{"getGlobleActRank", activity_ranks_follow, &getGlobleActRankCallback}};
	for (const Ranking& ranking : rankings)
		registerNotify(ranking.operation,
			[ranking](const auto& reply)
			{
				if (reply.error == ranking.success)
					(*ranking.slot)(reply.extra);
			});
	registerNotify("getGlobleLastActRank",
		[](const auto& reply)
		{
			if (reply.error != activity_ranks_follow)
				return;
			getGlobleLastActRankCallback(reply.extra);
			getGlobleLastActRankCallback1(reply.extra);
		});
}

// --- friends ---

void socialMgr::QueryPlayer(std::int64_t id)
{
	askServer(*this, "queryPlayer", {id});
}

void socialMgr::MakeFriend(std::int64_t id)
{
	if (player.mCooldownMgr.GetCoolDownInfoByID_cache(id))
		return showTip(503);
	if (isFriendFull())
		return showTip(502);
	askServer(*this, "makeFriend", {id});
}

void socialMgr::MakeIntimate(std::int64_t id)
{
	if (id == player.client.GetPlayerId())
		return showTip(504);
	if (const FriendRecord* known = getUnit(id); known && known->Intimate == 1)
		return showTip(505);
	const auto intimate = [](const auto& entry) { return entry.second.Intimate == 1; };
	if (isFriendFull() && std::all_of(units.begin(), units.end(), intimate))
		return showTip(506);
	sendServer("makeIntimate", id);
}

void socialMgr::DelFriend(std::int64_t id)
{
	askServer(*this, "delFriend", {id});
}

void socialMgr::DelFriends(const std::vector<std::int64_t>& ids)
{
	askServer(*this, "delFriends", {Value(listOf(ids))});
}

void socialMgr::SendPower(std::int64_t id)
{
	askServer(*this, "sendPower", {id});
}

void socialMgr::SendAllPower(const std::vector<std::int64_t>& ids)
{
	askServer(*this, "sendAllPower", {Value(listOf(ids))});
}

void socialMgr::RecommandFriend()
{
	constexpr bool can_be_closed = true;
	askServer("recommandFriend", [this] { sendServer("recommandFriend"); }, can_be_closed);
}

void socialMgr::RequestGetFriendList()
{
	askServer(*this, "getList");
}

// --- ranks ---

void socialMgr::RequestGetTopmapPlayer()
{
	sendServer("getGlobleTopMapPlayer");
}

void socialMgr::RequestGetFriendMapRank(std::int64_t level)
{
	asked_of_friends_.push_back(level);
	sendServer("getFriendMapRank", level);
}

void socialMgr::RequestGetGlobleMapRank(std::int64_t level)
{
	asked_of_all_.push_back(level);
	sendServer("getGlobleMapRank", level);
}

void socialMgr::getGlobleMapRankLimitActivity(std::int64_t activity)
{
	sendServer("getGlobleMapRankLimitActivity", activity);
}

void socialMgr::RequestGetFriendActRank(std::int64_t activity)
{
	sendServer("getFriendActRank", activity);
}

void socialMgr::RequestGetFriendLastActRank(std::int64_t activity)
{
	sendServer("getFriendLastActRank", activity);
}

void socialMgr::RequestGetGlobleActRank(std::int64_t activity)
{
	sendServer("getGlobleActRank", activity);
}

void socialMgr::RequestGetGlobleLastActRank(std::int64_t activity)
{
	sendServer("getGlobleLastActRank", activity);
}

void socialMgr::forgetOpenQuestions()
{
	asked_of_friends_.clear();
	asked_of_all_.clear();
}

// --- what screens show ---

std::optional<CommonSocialData> getCommonSocialDataWithPlayerID(std::int64_t id)
{
	FriendRecord* known = g_client.player->mSocialMgr.getUnit(id);
	if (!known)
		return {};
	if (checkUtfBytes(known->FriendName))
		known->FriendName = "username" + std::to_string(id);
	return CommonSocialData{.FriendId = id,
		.FriendName = known->FriendName,
		.FriendFace = faceOf(known->FriendFace),
		.PeachTime = known->PeachTime,
		.MaxMapId = known->MaxMapId,
		.MaxStart = known->MaxStart,
		.VipLevel = known->VipLevel,
		.PersonalWords = known->PersonalWords};
}

std::vector<CommonSocialData> getAllSocials()
{
	std::vector<CommonSocialData> all;
	for (const auto& [id, known] : g_client.player->mSocialMgr.units)
		all.push_back(*getCommonSocialDataWithPlayerID(id));
	return all;
}

CommonSocialData getMyCommonSocialData()
{
	PlayerAbstract& me = *g_client.player;
	return {.FriendId = me.mPlayerBase.GetPlayerId(),
		.FriendName = me.mPlayerBase.GetPlayerName(),
		.FriendFace = faceOf(me.mPlayerBase.GetFaceImage()),
		.PeachTime = wallSeconds(),
		.MaxMapId = me.mBasicInfo.getFirstMaxMapID(),
		.MaxStart = me.mBasicInfo.unit.StarCount,
		.VipLevel = me.mAccMgr.unit.VipLevel,
		.PersonalWords = me.mBasicInfo.unit.PersonalWords};
}

std::size_t getFriendsNum()
{
	return g_client.player->mSocialMgr.units.size();
}

const char* getVIPicon(std::int64_t vip_level)
{
	if (vip_level == 1)
		return "XCUI16_80";
	return vip_level == 2 ? "XCUI16_81" : nullptr;
}

DaysGifts getRemainStaminaSendCount()
{
	return giftsLeft(COOL_EVENT_SEND_STAMINA);
}

DaysGifts getRemainStaminaReceiveCount()
{
	return giftsLeft(COOL_EVENT_RECEIVE_STAMINA);
}
