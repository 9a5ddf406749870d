// What the game can send and the server does not carry out yet. Each is refused alone, like any other "no".
// Whoever gives one its row in a table deletes its line here; in the end this file is gone.
#include "server/operations/tables.h"

namespace
{
constexpr ClosedOperation list[] = {
	{SYS_BASIC, "JumpMap", "rewards"},
	{SYS_BASIC, "BuyJumpNum", "rewards"},

	{SYS_BASIC, "DailyWork", "rewards"},
	{SYS_BASIC, "DailyWorkFix", "rewards"},
	{SYS_BASIC, "Daily", "rewards"},
	{SYS_BASIC, "DailyFix", "rewards"},
	{SYS_BASIC, "VertifyRewardCode", "rewards"},
	{SYS_BASIC, "GetVIP1Reward", "rewards"},
	{SYS_BASIC, "GetVIP2Reward", "rewards"},
	{SYS_BASIC, "GetachieveAward", "rewards"},
	{SYS_BASIC, "AdsGet", "rewards"},
	{SYS_BASIC, "AdsRewardGet", "rewards"},
	{SYS_BASIC, "sendAdsInGame", "rewards"},
	{SYS_BASIC, "sendAdsInGameReward", "rewards"},
	{SYS_BASIC, "offerWallAdsreward", "rewards"},
	{SYS_BASIC, "getSSAward", "rewards"},

	{SYS_PACKAGE, "getActivityGift", "events"},
	{SYS_ACTIVITY, "readyGo", "events"},
	{SYS_ACTIVITY, "enterScene", "events"},
	{SYS_ACTIVITY, "upload", "events"},
	{SYS_ACTIVITY, "addPlayTime", "events"},
	{SYS_ACTIVITY, "addWeekendPlayTime", "events"},
	{SYS_ACTIVITY, "addUseItemTimes", "events"},
	{SYS_ACTIVITY, "GetLevelReward", "events"},
	{SYS_ACTIVITY, "GetFriendRankReward", "events"},
	{SYS_ACTIVITY, "GetFriendAndGlobalRank", "events"},
	{SYS_ACTIVITY, "GetWeekendScoreReward", "events"},
	{SYS_ACTIVITY, "GetWeekendCoinReward", "events"},
	{SYS_ACTIVITY, "getRewardLimitActivity", "events"},
	{SYS_ACTIVITY, "GetChampionInfo", "events"},
	{SYS_ACTIVITY, "SendChampionWords", "events"},
	{SYS_ACTIVITY, "SendChampionFlower", "events"},
	{SYS_ACTIVITY, "resetSFData", "events"},
	{SYS_ACTIVITY, "getSFReward", "events"},

	{SYS_BASIC, "changePersonalWords", "social"},
	{SYS_SOCIAL, "getList", "social"},
	{SYS_SOCIAL, "queryPlayer", "social"},
	{SYS_SOCIAL, "recommandFriend", "social"},
	{SYS_SOCIAL, "makeFriend", "social"},
	{SYS_SOCIAL, "makeIntimate", "social"},
	{SYS_SOCIAL, "delFriend", "social"},
	{SYS_SOCIAL, "delFriends", "social"},
	{SYS_SOCIAL, "sendPower", "social"},
	{SYS_SOCIAL, "sendAllPower", "social"},
	{SYS_SOCIAL, "getGlobleTopMapPlayer", "social"},
	{SYS_SOCIAL, "getFriendMapRank", "social"},
	{SYS_SOCIAL, "getGlobleMapRank", "social"},
	{SYS_SOCIAL, "getGlobleMapRankLimitActivity", "social"},
	{SYS_SOCIAL, "getFriendActRank", "social"},
	{SYS_SOCIAL, "getFriendLastActRank", "social"},
	{SYS_SOCIAL, "getGlobleActRank", "social"},
	{SYS_SOCIAL, "getGlobleLastActRank", "social"},
	{SYS_MAIL, "getOneMail", "social"},
	{SYS_MAIL, "delOneMail", "social"},
	{SYS_MAIL, "getAllMail", "social"},
	{SYS_MAIL, "delAllMail", "social"},

	{SYS_CARD, "get", "cards"},
};
}

std::span<const ClosedOperation> operationsNotOpenYet()
{
	return list;
}
