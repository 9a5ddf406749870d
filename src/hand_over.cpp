#include "hand_over.h"

#include "phone/phone.h"
#include "player/link/account_origins.h"
#include "player/link/account_slots.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "server/game_server.h"

#include <algorithm>
#include <utility>

namespace
{
// --- rows of earlier versions ---

// Two servers may have given the same number to one identity: is it the same player, too?
bool isSamePlayer(std::int64_t rows, const PlayerData& kept)
{
	const AccountRecord here = storedRecordOf<AccountRecord>(rows, SYS_ACC).value_or(kept.account);
	const bool was_never_told = kept.account.RegistTime == 0 && here.LoginTime <= kept.account.LoginTime;
	return here.RegistTime == kept.account.RegistTime || was_never_told;
}

// The unclaimed guest who has come furthest; 0 for none. The guest slot is no help: it names only the account
// that was played last, perhaps on a short visit.
std::int64_t furthestGuest(std::vector<std::int64_t> unclaimed)
{
	for (const auto& [identity, rows] : socialAccounts())
		std::erase(unclaimed, rows);
	const auto progress = [](std::int64_t rows)
	{
		const BasicRecord basic = storedRecordOf<BasicRecord>(rows, SYS_BASIC).value_or(BasicRecord());
		return std::pair(basic.MaxMap, basic.PacketId);
	};
	return unclaimed.empty() ? 0 : std::ranges::max(unclaimed, {}, progress);
}

// Nothing tells whether the server was lost or the player has only ever been at a friend's. Should it be the
// friend's, what waits in the queue is kept for that server too.
void claimInDoubt(const Identity& identity, std::int64_t rows)
{
	if (const std::optional<QueueRecord> queue = storedQueueOf(rows); queue && !queue->cache.empty())
		if (const std::int64_t copy = copyOfRows(rows))
			noteOrigin({copy, unnamed_server, rows, identity});
	noteOrigin({rows, home_server, rows, identity});
}

// --- the hand-over ---

// A server that has taken fewer operations than it once acknowledged has gone back in time. Direct operations
// have no number: there the time of the last login tells.
bool isOlder(const PlayerData& kept, std::int64_t rows)
{
	const std::optional<QueueRecord> queue = storedQueueOf(rows);
	const auto account = storedRecordOf<AccountRecord>(rows, SYS_ACC);
	if (!queue || !account)
		return false;
	const std::int64_t acknowledged = queue->min - 1;
	return kept.basic.PacketId < acknowledged ||
		(kept.basic.PacketId == acknowledged && kept.account.LoginTime < account->LoginTime);
}

// Friends and mail stay the server's, and so does a unit that the device cannot read.
PlayerData withStoredUnits(PlayerData player, std::int64_t rows)
{
	forEachUnit(
		[&](SystemId system, const char*, auto unit)
		{
			auto stored = player.*unit;
			if (system != SYS_SOCIAL && system != SYS_MAIL &&
				readUnit(storedUnitOf(rows, system).value, stored))
				player.*unit = std::move(stored);
		});
	return player;
}

// The server gets the player with all that waits in the queue, as if it had gone out.
//
// Answers that still wait there tell of a state that the server has lost. The stored player has neither their
// cost nor their goods; applied later, they would bring only what the new server does not overwrite.
void settleQueue(std::int64_t rows)
{
	Value::Record queue = storedUnitOf(rows, SYS_CACHE_PACKET).value.record();
	if (queue.empty())
		return;
	queue["sent"] = queue["max"];
	queue["answers"] = Value::List();
	LocalDB.SaveBlobObj("UPDATE " + tableOf(static_cast<int>(SYS_CACHE_PACKET)) +
			" SET data = ? WHERE ID = " + std::to_string(rows) + ";",
		queue);
	if (!g_client.player || g_client.rows_account != rows)
		return;
	QueueRecord& loaded = g_client.player->mPacketCache.unit;
	loaded.sent = std::max(loaded.sent, queue["max"].whole());
	loaded.answers.clear();
}

bool handOver(GameServer& home, AccountOrigin origin)
{
	if (!storedRecordOf<BasicRecord>(origin.rows, SYS_BASIC))
		return true; // the device has nothing to give
	const std::int64_t known_as = home.accountOf(origin.identity, GetDeviceID());
	if (known_as < 0)
		return false;
	const PlayerData* kept = known_as == origin.account ? home.player(known_as) : nullptr;
	if (kept && !isOlder(*kept, origin.rows))
		return true;
	settleQueue(origin.rows);
	PlayerData player = withStoredUnits(kept ? *kept : newPlayerData(origin.account, 0, 0), origin.rows);
	origin.account = home.adopt(origin.identity, GetDeviceID(), origin.account, std::move(player));
	if (origin.account == 0)
		return false;
	noteOrigin(origin);
	return true;
}
}

void claimOldRows(GameServer& home)
{
	const std::vector<std::int64_t> unclaimed = unclaimedRows();
	if (unclaimed.empty())
		return;
	auto players = socialAccounts();
	const bool guest_has_no_account = savedDataOf(device_account) == StoredValue::found;
	players.emplace_back(Identity(), guest_has_no_account ? 0 : furthestGuest(unclaimed));
	const auto is_unclaimed = [&unclaimed](std::int64_t rows)
	{ return std::ranges::count(unclaimed, rows) > 0; };

	bool knows_somebody = false;
	for (const auto& [identity, rows] : players)
	{
		const std::int64_t account = home.accountOf(identity, GetDeviceID());
		if (account < 0)
			return;
		const bool is_settled = originAt(home_server, identity).has_value();
		knows_somebody = knows_somebody || account > 0 || is_settled;
		if (is_settled || !is_unclaimed(account))
			continue;
		const PlayerData* kept = home.player(account);
		noteOrigin({account, !kept || isSamePlayer(account, *kept) ? home_server : unnamed_server, account,
			identity});
	}
	for (const auto& [identity, rows] : players)
		if (!knows_somebody && is_unclaimed(rows) && isAtHome())
			claimInDoubt(identity, rows);
	writeAccountOrigins();
}

bool handOverPlayers(GameServer& home)
{
	if (g_client.IsInGame())
		saveChangedUnits();
	bool all_are_there = true;
	for (const AccountOrigin& origin : std::vector(accountOrigins()))
		if (const auto newest = originAt(home_server, origin.identity); newest && newest->rows == origin.rows)
			all_are_there = handOver(home, origin) && all_are_there;
	writeAccountOrigins();
	return all_are_there;
}
