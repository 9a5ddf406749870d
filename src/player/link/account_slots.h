// Whose data this device holds: one guest, and any number of social identities, each with the account under
// which its data is stored. After a failed login, the game looks here for the data to play with.
#pragma once

#include "player/client.h"
#include "rules/protocol/identity.h"

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

// Is the player asked whether the guest's levels and stars on this device join the social account? The account
// service tells; ours sends 1 or 2.
constexpr int WECHAT_BIND_SAMEACCOUNT1 = 0;     // if a guest has played here
constexpr int WECHAT_BIND_SAMEACCOUNT2 = 1;     // yes
constexpr int WECHAT_BIND_NOT_SAMEACCOUNT1 = 2; // no, that is settled
constexpr int WECHAT_BIND_NOT_SAMEACCOUNT2 = 3; // if a guest has played here
constexpr int WECHAT_BIND_NOT_SAMEACCOUNT3 = 4; // no, and the guest slot is emptied
constexpr int WECHAT_BIND_NOT_SAMEACCOUNT4 = 5; // yes, and a second notice follows

// Whether the game opens only after the player has answered.
constexpr bool mustBeSettled(std::int64_t bind)
{
	return bind == WECHAT_BIND_SAMEACCOUNT2 || bind == WECHAT_BIND_NOT_SAMEACCOUNT4;
}

struct AccountSlot
{
	std::int64_t accountID = 0;
	std::int64_t weChatBind = 0;   // of a Facebook identity too
	bool loadPlayerFinsih = false; // all its data has been here once
};

using SocialSlots = std::map<std::string, AccountSlot>; // by the identity's id

bool loadAccountSlots(); // false when there are some that cannot be read
void addRescuedSlots();  // after a damaged database was repaired; slots from a later login win

// Fills the slot of the guest, or of the social identity that is logging in.
void SaveConfData(std::int64_t account_id, int login_type = LOGIN_TYPE_GUEST, std::int64_t bind = 0);
void GetLoaclAccountId(ClientRecord& record); // gives the record the account id of its slot

Identity presentIdentity();                                      // as whom `g_client` logs in
std::vector<std::pair<Identity, std::int64_t>> socialAccounts(); // of all social slots

// The slot of the social identity that is logging in; none for a guest, or when this device does not know it.
const AccountSlot* socialSlot(int login_type);
bool ConfDataIsBindWeChat(); // there is data to play on without a link
bool ConfDataIsBindFacebook();
void ConfDataSetWeChatLoadPlayerFinish();
void ConfDataSetFacebookLoadPlayerFinish();
void DeleteConfWeChat();
void DeleteConfFacebook();

std::int64_t GetLastLoginConfigPlayerID();
void SetLastLoginConfigPlayerID(std::int64_t id);

// For the data loop: the guest slot names an account on disk only once that account's data lies there too.
bool slotsWaitForData();
bool writeAccountSlots();

// --- Currently unused: kept as part of the interface.
std::int64_t GetConfDataWeChatBind();
std::int64_t GetConfDataFacebookBind();
