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
