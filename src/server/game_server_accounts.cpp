// The game server's accounts. One begins at a first login, or when the game that hosts the server hands its
// player over.
#include "core/clock.h"
#include "server/game_server.h"

namespace
{
std::string nameInStore(const Identity& identity, const std::string& device)
{
	return identity.isGuest() ? digestOf(device)
							  : std::to_string(identity.login_type) + ":" + digestOf(identity.social_id);
}
}

std::int64_t GameServer::accountOf(const Identity& identity, const std::string& device)
{
	return world_.store().findAccount(nameInStore(identity, device));
}

// Removes the oldest account that has never been used for anything and whose player is not connected.
bool GameServer::makeRoom()
{
	for (const std::int64_t account : world_.store().accounts())
	{
		const PlayerData* data = player(account);
		const auto session = sessions_.find(account);
		const bool is_here = session != sessions_.end() && connections_.contains(session->second.connection);
		if (is_here || !(data ? data->hasDoneNothing() : world_.store().holdsNoPlayer(account)))
			continue;
		sessions_.erase(account);
		return world_.removePlayer(account);
	}
	return false;
}

// An account whose data makes no sense gets a new player, so that nobody is shut out.
std::int64_t GameServer::openAccount(
	const Identity& identity, const std::string& device, std::int64_t version)
{
	std::int64_t account = accountOf(identity, device);
	if (account == 0 && (!world_.store().isFull() || makeRoom()))
		account = world_.store().addAccount(nameInStore(identity, device), setup_.first_account);
	if (account <= 0)
		return 0;
	if (player(account))
		return account;
	if (!world_.store().holdsNoPlayer(account))
		return 0;
	world_.addPlayer(account, newPlayerData(account, version, wallSeconds())).device = digestOf(device);
	return keep(account) ? account : 0;
}

std::int64_t GameServer::adopt(
	const Identity& identity, const std::string& device, std::int64_t wished_account, PlayerData data)
{
	std::int64_t account = accountOf(identity, device);
	if (account == 0)
		account =
			world_.store().addAccount(nameInStore(identity, device), setup_.first_account, wished_account);
	if (account <= 0)
		return 0;
	data.account.AccountId = account;
	data.profile.PlayerId = first_player_id + account;
	data.untouched = false;
	data.merge_asked = true;
	data.from_early_days = false;
	data.owes_holdings = true; // the game may still list friends and mail that are gone
	data.verdicts.clear();
	if (data.device.empty())
		data.device = digestOf(device);
	data.taken[digestOf(device)] = data.basic.PacketId;
	if (!world_.store().save(account, data))
		return 0;
	world_.addPlayer(account, std::move(data));
	sessions_.erase(account);
	return account;
}
