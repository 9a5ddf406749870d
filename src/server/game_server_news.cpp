// The game server's side that faces many players at once: keeping what one has changed for others, telling
// them unasked, and what they may ask about each other.
#include "server/answers.h"
#include "server/game_server.h"
#include "server/profiles.h"

// --- keeping and telling ---

// Nobody knows whether a game has heard of a removal, so over its next link it is asked what it holds.
void GameServer::noteLosses(const PlayerData& before, PlayerData& now)
{
	now.owes_holdings = now.owes_holdings || hasLostRecords(before, now);
}

bool GameServer::hasChanged(const PlayerData& before, const PlayerData& now) const
{
	return now.stored() != before.stored() || !world_.draft.players.empty() || world_.draft.notes;
}

bool GameServer::keep(std::int64_t account)
{
	for (auto& [other, drafted] : world_.draft.players)
		noteLosses(*player(other), drafted);
	const auto others = world_.keep(account);
	if (!others)
		return false;
	for (const auto& [other, before] : *others)
		tell(other, newsOf(before, *player(other)));
	return true;
}

const GameServer::Connection* GameServer::listener(std::int64_t account) const
{
	const auto session = sessions_.find(account);
	if (session == sessions_.end() || !session->second.has_data)
		return nullptr;
	const auto connection = connections_.find(session->second.connection);
	return connection == connections_.end() ? nullptr : &connection->second;
}

void GameServer::tell(std::int64_t account, Value::List parts)
{
	const Connection* connection = listener(account);
	if (!connection || parts.empty())
		return;
	parts.insert(parts.begin(), {0, player(account)->basic.PacketId});
	send(*connection, "P_C_HandlePlayerInfoEventResp", std::move(parts));
}

void GameServer::bringUpToDate(std::int64_t account)
{
	PlayerData& data = *player(account);
	const PlayerData before = data;
	catchUp(data, world_);
	if (!hasChanged(before, data))
		return;
	noteLosses(before, data);
	if (keep(account))
		tell(account, newsOf(before, data));
	else
		data = before;
}

void GameServer::passTime()
{
	for (const auto& [account, session] : sessions_)
		if (listener(account))
			news_is_due_.insert(account);
}

bool GameServer::tellNextNews()
{
	if (news_is_due_.empty())
		return false;
	if (const std::int64_t account = news_is_due_.extract(news_is_due_.begin()).value(); listener(account))
		bringUpToDate(account);
	return true;
}

// --- names and pictures; each question begins with the player's id, which the connection has told ---

void GameServer::tellOwnProfile(Request& request)
{
	send(request.connection, "P_C_GetSelfWeChatInfoResp", ownProfile(*player(request.account)));
}

void GameServer::tellWholeProfiles(Request& request)
{
	request.packet.read();
	send(request.connection, "P_C_GetFriendWeChatInfoResp", wholeProfiles(request.packet, world_));
}

void GameServer::tellSimpleProfiles(Request& request)
{
	request.packet.read();
	send(request.connection, "P_C_GetOtherWeChatSimpleInfoResp", simpleProfiles(request.packet, world_));
}
