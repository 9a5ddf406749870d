#include "player/social/social_profiles.h"

#include "phone/phone.h"
#include "phone/storage.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/player.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr std::size_t page_size = 200;

std::string pageCountTable()
{
	return tableOf(static_cast<int>(SYS_WECHAT_FRIEND)) + "_NUM";
}

std::string pageTable(std::size_t page)
{
	return tableOf(static_cast<int>(SYS_WECHAT_FRIEND)) + "_CACHE_" + std::to_string(page + 1);
}

// The address is known, and the picture never came: it is asked for again.
bool isUnfinished(const SocialProfileRecord& profile)
{
	return !profile.headimgurl.empty() && profile.headfile.empty();
}

std::int64_t pagesOf(std::int64_t account_id)
{
	std::vector<DatabaseRow> rows;
	LocalDB.Exec(
		"CREATE TABLE IF NOT EXISTS " + pageCountTable() + " (ID INTEGER PRIMARY KEY, num INTEGER);");
	LocalDB.SynQuery(
		"SELECT num FROM " + pageCountTable() + " WHERE ID = " + std::to_string(account_id) + ";", rows);
	return rows.empty() ? 0 : std::strtoll(rows.front()["num"].c_str(), nullptr, 10);
}

bool makePageTable(std::size_t page)
{
	return LocalDB.Exec(
		"CREATE TABLE IF NOT EXISTS " + pageTable(page) + " (ID INTEGER PRIMARY KEY, data BLOB);");
}
}

weChatFriendMgr::weChatFriendMgr(PlayerAbstract& owner)
	: NetMultiUnit(owner, "mWeChatFriendMgr", SYS_WECHAT_FRIEND)
{
}

// --- the pages ---

SocialProfileRecord* weChatFriendMgr::getAllWechatUnit(std::int64_t id)
{
	for (auto& page : AllWechatCache)
		if (const auto found = page.find(id); found != page.end())
			return &found->second;
	return nullptr;
}

SocialProfileRecord& weChatFriendMgr::addAllWechatUnit(SocialProfileRecord profile)
{
	if (SocialProfileRecord* known = getAllWechatUnit(profile.FriendId))
		return *known = std::move(profile);
	auto page = AllWechatCache.begin();
	while (page != AllWechatCache.end() && page->size() >= page_size)
		++page;
	if (page == AllWechatCache.end())
		page = AllWechatCache.emplace(page);
	const std::int64_t id = profile.FriendId;
	return page->emplace(id, std::move(profile)).first->second;
}

void weChatFriendMgr::delAllWechatUnit(std::int64_t id)
{
	for (auto& page : AllWechatCache)
		if (page.erase(id) > 0)
			return UpdateToFile();
}

bool weChatFriendMgr::onLoaded()
{
	if (!NetMultiUnit::onLoaded())
		return false;
	const std::int64_t account = player.client.getAccountId();
	const auto pages = static_cast<std::size_t>(std::max<std::int64_t>(pagesOf(account), 0));
	AllWechatCache.clear();
	for (std::size_t page = 0; page < pages && makePageTable(page); ++page)
	{
		const StoredValue row = LocalDB.GetBlobObj(
			"SELECT data FROM " + pageTable(page) + " WHERE ID = " + std::to_string(account) + ";");
		auto profiles = readStoredRecords<SocialProfileRecord>(row.value);
		if (row.outcome != StoredValue::found || !profiles)
			break;
		if (std::erase_if(*profiles, [](const auto& entry) { return isUnfinished(entry.second); }) > 0)
			UpdateToFile();
		AllWechatCache.push_back(std::move(*profiles));
	}
	// Profiles once lay in the unit's own row.
	for (auto& [id, profile] : units)
		if (!isUnfinished(profile))
			addAllWechatUnit(std::move(profile));
	if (!units.empty())
		UpdateToFile();
	units.clear();
	return true;
}

Saved weChatFriendMgr::SaveTofile(std::int64_t account_id)
{
	const std::string account = std::to_string(account_id);
	pagesOf(account_id); // makes the table
	if (!LocalDB.Exec("INSERT OR REPLACE INTO " + pageCountTable() + " (ID, num) VALUES(" + account + ", " +
			std::to_string(AllWechatCache.size()) + ");"))
		return Saved::no;
	for (std::size_t page = 0; page < AllWechatCache.size(); ++page)
	{
		if (!makePageTable(page))
			return Saved::no;
		const Saved saved = LocalDB.SaveBlobObj(
			"INSERT OR REPLACE INTO " + pageTable(page) + " (ID, data) VALUES(" + account + ", ?);",
			storedRecords(AllWechatCache[page]));
		if (saved != Saved::yes)
			return saved;
	}
	return NetMultiUnit::SaveTofile(account_id);
}

// --- asking the server ---

void weChatFriendMgr::askForProfiles(std::string_view message, const std::vector<std::int64_t>& ids)
{
	if (ids.empty())
		return;
	Packet packet;
	packet.write(g_client.GetPlayerId());
	packet.write(static_cast<std::int64_t>(ids.size()));
	for (const std::int64_t id : ids)
		packet.write(id);
	sendForPlayer(message, packet);
}

void weChatFriendMgr::updateList()
{
	Packet packet;
	packet.write(g_client.GetPlayerId());
	sendForPlayer("C_P_HandleClientGetSelfWeChatInfo", packet);
}

void weChatFriendMgr::updateSelfInfo(Packet& packet)
{
	const std::string nickname = packet.read().text();
	const std::int64_t sex = packet.read().whole();
	const std::string digest = packet.read().text();

	std::vector<std::int64_t> changed;
	const std::int64_t me = g_client.GetPlayerId();
	SocialProfileRecord* known = getAllWechatUnit(me);
	SocialProfileRecord own = known ? *known : SocialProfileRecord{.FriendId = me};
	if (own.headmd5 != digest)
	{
		own.headimgurl.clear();
		own.headfile.clear();
	}
	if (!digest.empty() && own.headimgurl.empty()) // also when the last answer was lost
		changed.push_back(me);
	own.nickname = nickname;
	own.sex = sex;
	own.headmd5 = digest;
	addAllWechatUnit(own);

	for (const auto& [id, record] : player.mSocialMgr.units)
	{
		SocialProfileRecord* profile = getAllWechatUnit(id);
		if (record.WeChatMD5.empty())
			delAllWechatUnit(id);
		else if (!profile || profile->headmd5 != record.WeChatMD5)
		{
			changed.push_back(id);
			if (profile)
				*profile = {.FriendId = id, .headmd5 = profile->headmd5};
		}
	}
	UpdateToFile();
	askForProfiles("C_P_HandleClientGetFriendWeChatInfo", changed);
}

void weChatFriendMgr::updateInfo(Packet& packet)
{
	for (std::int64_t left = packet.read().whole(); left > 0 && !packet.atEnd(); --left)
	{
		SocialProfileRecord profile;
		profile.FriendId = packet.read().whole();
		profile.nickname = packet.read().text();
		profile.headimgurl = packet.read().text();
		profile.headmd5 = packet.read().text();
		profile.sex = packet.read().whole();
		fetchPicture(addAllWechatUnit(profile));
	}
	UpdateToFile();
}

void weChatFriendMgr::updateOthers(const std::vector<std::int64_t>& ids)
{
	std::vector<std::int64_t> strangers;
	for (const std::int64_t id : ids)
		if (CheckedPlayer.insert(id).second)
			strangers.push_back(id);
	askForProfiles("C_P_HandleClientGetOtherWeChatSimpleInfo", strangers);
}

void weChatFriendMgr::updateOtherSimpleInfo(Packet& packet)
{
	std::vector<std::int64_t> changed;
	for (std::int64_t left = packet.read().whole(); left > 0 && !packet.atEnd(); --left)
	{
		const std::int64_t id = packet.read().whole();
		const std::string nickname = packet.read().text();
		const std::string digest = packet.read().text();
		SocialProfileRecord* profile = getAllWechatUnit(id);
		if (nickname.empty() && digest.empty())
			delAllWechatUnit(id);
		else if (!profile || profile->headmd5 != digest)
			changed.push_back(id);
		else if (profile->nickname != nickname)
		{
			profile->nickname = nickname;
			UpdateToFile();
		}
	}
	askForProfiles("C_P_HandleClientGetFriendWeChatInfo", changed);
}

// --- names and pictures ---

// The player may have been replaced before the picture is there.
void weChatFriendMgr::fetchPicture(const SocialProfileRecord& profile)
{
	const std::string address = wholeAddress(profile.headimgurl);
	if (!address.starts_with("https://") && !address.starts_with("http://"))
		return;
	const std::int64_t id = profile.FriendId;
	const auto keep = [id](const std::string& file)
	{
		if (!g_client.player || file.empty())
			return;
		weChatFriendMgr& profiles = g_client.player->mWeChatFriendMgr;
		SocialProfileRecord* known = profiles.getAllWechatUnit(id);
		if (!known)
			return;
		known->headfile = file;
		profiles.UpdateToFile();
		showmyship();
		downloadCompleteRefresh();
	};
	NativeAddWeChatHeadDownload(address, std::to_string(id) + ".jpg", keep);
}

weChatFriendMgr::Shown weChatFriendMgr::getWeChatInfo(std::int64_t id)
{
	SocialProfileRecord* profile = getAllWechatUnit(id);
	if (!profile || profile->headmd5.empty())
		return {};
	if (const FriendRecord* known = player.mSocialMgr.getUnit(id))
		profile->nickname = known->FriendName;
	else if (id == player.mPlayerBase.GetPlayerId())
		profile->nickname = player.mPlayerBase.GetPlayerName();
	if (profile->headfile.empty())
		return {profile->nickname, {}};
	if (hasPicture(profile->headfile))
		return {profile->nickname, downloadedPicture(profile->headfile)};
	profile->headfile.clear();
	UpdateToFile();
	fetchPicture(*profile);
	return {profile->nickname, {}};
}
