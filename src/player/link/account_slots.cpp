#include "player/link/account_slots.h"

#include "core/log.h"
#include "player/link/account_origins.h"
#include "player/storage/data_loop.h"
#include "player/storage/local_db.h"

namespace
{
struct AccountSlots
{
	std::int64_t guest = 0;    // 0: none yet; -1: data that belongs to no server's account yet
	std::int64_t playerID = 0; // the last one that logged in here
	SocialSlots weChat;
	SocialSlots facebook;
};

AccountSlots slots;
std::int64_t guest_on_disk = 0;

SocialSlots readSocialSlots(const Value& stored)
{
	SocialSlots result;
	for (const auto& [id, value] : stored.record())
	{
		AccountSlot slot{
			value["accountID"].whole(), value["weChatBind"].whole(), value["loadPlayerFinsih"].boolean()};
		if (slot.loadPlayerFinsih && mustBeSettled(slot.weChatBind))
			slot.weChatBind = WECHAT_BIND_SAMEACCOUNT1;
		result.emplace(id, slot);
	}
	return result;
}

bool readSlots()
{
	const StoredValue row = LocalDB.GetBlobObj("SELECT data FROM ACC_CONF WHERE ID = 1;");
	slots = {row.value["guest"].whole(), row.value["playerID"].whole(), readSocialSlots(row.value["weChat"]),
		readSocialSlots(row.value["facebook"])};
	guest_on_disk = slots.guest;
	return row.outcome != StoredValue::failed;
}

Value socialSlotsValue(const SocialSlots& social)
{
	Value::Record stored;
	for (const auto& [id, slot] : social)
		stored.emplace(id,
			Value::Record{{"accountID", slot.accountID}, {"weChatBind", slot.weChatBind},
				{"loadPlayerFinsih", slot.loadPlayerFinsih}});
	return stored;
}

SocialSlots& slotsOf(int login_type)
{
	return login_type == LOGIN_TYPE_WECHAT ? slots.weChat : slots.facebook;
}

void setLoaded(int login_type)
{
	const auto slot = slotsOf(login_type).find(g_client.status.deviceAgentUUID);
	if (slot == slotsOf(login_type).end())
		return logerror("there is no slot for this social identity");
	slot->second.loadPlayerFinsih = true;
	writeAccountSlots();
}

void dropSlot(int login_type)
{
	slotsOf(login_type).erase(g_client.status.deviceAgentUUID);
	writeAccountSlots();
}

bool isBound(int login_type)
{
	const AccountSlot* slot = socialSlot(login_type);
	return slot && !mustBeSettled(slot->weChatBind) && slot->loadPlayerFinsih;
}

std::int64_t bindOf(int login_type)
{
	const AccountSlot* slot = socialSlot(login_type);
	return slot ? slot->weChatBind : WECHAT_BIND_SAMEACCOUNT1;
}
}

bool loadAccountSlots()
{
	loadAccountOrigins();
	return readSlots();
}

void addRescuedSlots()
{
	AccountSlots of_this_run = std::move(slots);
	addRescuedOrigins();
	readSlots();
	if (of_this_run.guest > 0)
		slots.guest = of_this_run.guest;
	slots.playerID = of_this_run.playerID;
	for (const auto& [id, slot] : of_this_run.weChat)
		slots.weChat[id] = slot;
	for (const auto& [id, slot] : of_this_run.facebook)
		slots.facebook[id] = slot;
}

bool slotsWaitForData()
{
	return guest_on_disk != slots.guest;
}

bool writeAccountSlots()
{
	if (g_client.only_in_memory || !writeAccountOrigins())
		return false;
	const bool data_is_there = slots.guest == 0 || savedDataOf(slots.guest) == StoredValue::found;
	const std::int64_t guest = data_is_there ? slots.guest : guest_on_disk;
	const Value record = Value::Record{{"guest", guest}, {"playerID", slots.playerID},
		{"weChat", socialSlotsValue(slots.weChat)}, {"facebook", socialSlotsValue(slots.facebook)}};
	if (LocalDB.SaveBlobObj("INSERT OR REPLACE INTO ACC_CONF(ID, data) VALUES(1, ?);", record) != Saved::yes)
		return false;
	guest_on_disk = guest;
	return true;
}

void SaveConfData(std::int64_t account_id, int login_type, std::int64_t bind)
{
	if (isSocial(login_type))
	{
		AccountSlot& slot = slotsOf(login_type)[g_client.status.deviceAgentUUID];
		slot.accountID = account_id;
		slot.weChatBind = bind;
	}
	else
	{
		if (slots.guest == 0 && account_id > 0)
			g_client.status.bLocalLoadByGuest = false;
		slots.guest = account_id;
		// A guest who has joined a social account at a friend's server is still a guest at home.
		if (const auto home = originAt(home_server, Identity()); home && account_id == 0 && !isAtHome())
			slots.guest = home->rows;
	}
	writeAccountSlots();
}

void GetLoaclAccountId(ClientRecord& record)
{
	if (&record == &g_LocalClient)
		record.status.accountId = slots.guest > 0 ? rowsToPlayOn(Identity(), slots.guest) : slots.guest;
	else if (const int type = record.GetLoginType(); type == LOGIN_TYPE_GUEST)
		record.status.accountId = rowsToPlayOn(Identity(), slots.guest);
	else if (const AccountSlot* slot = socialSlot(type))
		record.status.accountId = rowsToPlayOn(presentIdentity(), slot->accountID);
}

Identity presentIdentity()
{
	const int type = g_client.GetLoginType();
	return type == LOGIN_TYPE_GUEST ? Identity() : Identity{type, g_client.status.deviceAgentUUID};
}

std::vector<std::pair<Identity, std::int64_t>> socialAccounts()
{
	std::vector<std::pair<Identity, std::int64_t>> all;
	for (const int type : {LOGIN_TYPE_WECHAT, LOGIN_TYPE_FACEBOOK})
		for (const auto& [id, slot] : slotsOf(type))
			all.emplace_back(Identity{type, id}, slot.accountID);
	return all;
}

const AccountSlot* socialSlot(int login_type)
{
	if (!isSocial(login_type))
		return nullptr;
	const SocialSlots& social = slotsOf(login_type);
	const auto slot = social.find(g_client.status.deviceAgentUUID);
	return slot == social.end() ? nullptr : &slot->second;
}

std::int64_t GetConfDataWeChatBind()
{
	return bindOf(LOGIN_TYPE_WECHAT);
}

std::int64_t GetConfDataFacebookBind()
{
	return bindOf(LOGIN_TYPE_FACEBOOK);
}

bool ConfDataIsBindWeChat()
{
	return isBound(LOGIN_TYPE_WECHAT);
}

bool ConfDataIsBindFacebook()
{
	return isBound(LOGIN_TYPE_FACEBOOK);
}

void ConfDataSetWeChatLoadPlayerFinish()
{
	setLoaded(LOGIN_TYPE_WECHAT);
}

void ConfDataSetFacebookLoadPlayerFinish()
{
	setLoaded(LOGIN_TYPE_FACEBOOK);
}

void DeleteConfWeChat()
{
	dropSlot(LOGIN_TYPE_WECHAT);
}

void DeleteConfFacebook()
{
	dropSlot(LOGIN_TYPE_FACEBOOK);
}

std::int64_t GetLastLoginConfigPlayerID()
{
	return slots.playerID;
}

void SetLastLoginConfigPlayerID(std::int64_t id)
{
	slots.playerID = id;
	writeAccountSlots();
}
