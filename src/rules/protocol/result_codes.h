// The result codes of servers, and of the client's own link.
#pragma once

constexpr int ERROR_NONE = 0;
constexpr int NONE_ERROR = 0;
constexpr int DBERR_NONE = 0;

constexpr int ERROR_PHYSIC_NET_LOST = -777; // the link broke; no server sends this
constexpr int ERROR_SUCCESS = 7777777;      // a reset of the player's data is finished

constexpr int ERROR_LOGIN_VERIFY_WECHAT_BIND = 84;  // the account is bound to a social identity: ask first
constexpr int ERROR_MERGER_WECHAT_INFO_CHANGE = 85; // the social account changed since the merge began
constexpr int LOGIN_GATE_UID_NOT_MATCH = 200;
constexpr int LOGIN_ACCOUNT_NOT_EXIST = 201;
constexpr int LOGIN_PLAYER_NOT_EXIST = 202;
constexpr int GATE_RECONNECT_KICK_BY_WECHAT = 207; // the account logged in elsewhere

constexpr int ERROR_NO_VIP_REWARD_TIME = 15; // a member's daily reward is not due yet
constexpr int ERROR_INDEX = 400;             // the request is refused
constexpr int ERR_NO_REWARD_CODE = 1001;
constexpr int ERR_REWARD_CODE_HAVE_USED = 1002;
constexpr int ERR_REWARD_CODE_NOT_YOURS = 1003;
constexpr int REACH_STAMINA_BUY_COUNT = 2701;
constexpr int NOT_ENOUGH_GOLD = 2702;
constexpr int NOT_ENOUGH_MONEY = 2703;
constexpr int ERROR_SOLD_OUT = 2704; // or its sale is over
constexpr int ERROR_NOT_PAID = 2705;

// --- Currently unused: kept as part of the interface.

// The number of the text that explains a failed login; 0 when there is none for this code.
constexpr int loginErrorText(int code)
{
	constexpr int general_failure = 34;
	if (code == general_failure)
		return 84;
	if (code >= 1 && code < general_failure)
		return 165 + code;
	if (code > general_failure && code <= 55)
		return 164 + code;
	if (code >= LOGIN_GATE_UID_NOT_MATCH && code <= LOGIN_PLAYER_NOT_EXIST)
		return 20 + code;
	return 0;
}
