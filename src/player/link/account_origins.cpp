#include "player/link/account_origins.h"

#include "player/storage/data_loop.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr std::int64_t first_spare_id = 10'000'000'000; // above every server's numbers

std::vector<AccountOrigin> origins;
bool changed = false;
std::string present_server = home_server;

template <class Test>
std::optional<AccountOrigin> newestOrigin(Test fits)
{
	const auto found = std::find_if(origins.rbegin(), origins.rend(), fits);
	return found == origins.rend() ? std::nullopt : std::optional(*found);
}

std::optional<AccountOrigin> originOf(std::int64_t rows)
{
	return newestOrigin([rows](const AccountOrigin& origin) { return origin.rows == rows; });
}

bool isStored(std::int64_t rows)
{
	return savedDataOf(rows) == StoredValue::found;
}

std::int64_t freeRows(std::int64_t wished)
{
	std::int64_t rows = wished > 0 && wished < first_spare_id ? wished : first_spare_id;
	while (originOf(rows) || isStored(rows))
		rows = std::max(rows + 1, first_spare_id);
	return rows;
}

// No server has taken an operation of this player or sent its data: the queue holds the whole history.
bool noServerHasHeardOf(std::int64_t rows)
{
	if (!isStored(rows))
		return true;
	const std::optional<QueueRecord> queue = storedQueueOf(rows);
	const auto account = storedRecordOf<AccountRecord>(rows, SYS_ACC);
	return queue && queue->min <= 1 && account && account->LoginTime == 0;
}

std::optional<std::int64_t> rowsOfNewAccount(const Identity& identity, std::int64_t account)
{
	const std::optional<AccountOrigin> earlier = originAt(present_server, identity);
	if (earlier && noServerHasHeardOf(earlier->rows))
		return earlier->rows;
	if (account > 0 && !originOf(account) && noServerHasHeardOf(account))
		return account;
	return {};
}

std::optional<std::int64_t> rowsOfKnownAccount(const Identity& identity, std::int64_t account)
{
	const auto is_it = [&](const AccountOrigin& origin)
	{ return origin.account == account && origin.identity == identity; };
	const auto is_from_here = [&](const AccountOrigin& origin)
	{ return is_it(origin) && origin.server == present_server; };
	const auto may_be_from_here = [&](const AccountOrigin& origin)
	{
		const bool may_have_moved = account >= first_drawn_account && origin.server != home_server;
		return is_it(origin) && !isAtHome() && (may_have_moved || origin.server == unnamed_server);
	};
	if (const auto origin = newestOrigin(is_from_here))
		return origin->rows;
	if (const auto origin = newestOrigin(may_be_from_here))
		return origin->rows;
	if (account > 0 && !originOf(account))
		return account;
	return {};
}
}

void setPresentServer(std::string name)
{
	present_server = std::move(name);
}

bool isAtHome()
{
	return present_server == home_server;
}

// --- the table ---

void loadAccountOrigins()
{
	const StoredValue row =
		LocalDB.GetBlobObj("SELECT data FROM " + std::string(account_origins_table) + " WHERE ID = 1;");
	origins.clear();
	changed = false;
	for (const Value& each : row.value.list())
		origins.push_back({each["rows"].whole(), each["server"].text(), each["account"].whole(),
			{static_cast<int>(each["loginType"].whole()), each["socialId"].text()}});
}

void addRescuedOrigins()
{
	const std::vector<AccountOrigin> of_this_run = std::move(origins);
	loadAccountOrigins();
	for (const AccountOrigin& origin : of_this_run)
		noteOrigin(origin);
}

bool writeAccountOrigins()
{
	if (!changed)
		return true;
	Value::List stored;
	for (const AccountOrigin& origin : origins)
		stored.push_back(
			Value::Record{{"rows", origin.rows}, {"server", origin.server}, {"account", origin.account},
				{"loginType", origin.identity.login_type}, {"socialId", origin.identity.social_id}});
	const std::string sql =
		"INSERT OR REPLACE INTO " + std::string(account_origins_table) + " (ID, data) VALUES(1, ?);";
	changed = LocalDB.SaveBlobObj(sql, stored) != Saved::yes;
	return !changed;
}

const std::vector<AccountOrigin>& accountOrigins()
{
	return origins;
}

void noteOrigin(AccountOrigin origin)
{
	std::erase_if(origins, [&origin](const AccountOrigin& known) { return known.rows == origin.rows; });
	origins.push_back(std::move(origin));
	changed = true;
}

std::optional<AccountOrigin> originAt(std::string_view server, const Identity& identity)
{
	return newestOrigin(
		[&](const AccountOrigin& origin) { return origin.server == server && origin.identity == identity; });
}

// --- whose rows ---

std::int64_t rowsForLogin(const Identity& identity, std::int64_t account, bool is_new)
{
	const auto held = is_new ? rowsOfNewAccount(identity, account) : rowsOfKnownAccount(identity, account);
	const std::int64_t rows = held ? *held : freeRows(account);
	noteOrigin({rows, present_server, account, identity});
	return rows;
}

std::int64_t rowsToPlayOn(const Identity& identity, std::int64_t last_played)
{
	const std::optional<AccountOrigin> here = originAt(present_server, identity);
	return here && isStored(here->rows) ? here->rows : last_played;
}

// --- stored rows ---

std::vector<std::int64_t> unclaimedRows()
{
	std::vector<DatabaseRow> found;
	LocalDB.SynQuery("SELECT ID FROM SYS_1 WHERE ID > 0;", found);
	std::vector<std::int64_t> unclaimed;
	for (DatabaseRow& row : found)
		if (const std::int64_t rows = std::atoll(row["ID"].c_str()); !originOf(rows))
			unclaimed.push_back(rows);
	return unclaimed;
}

StoredValue storedUnitOf(std::int64_t rows, SystemId system)
{
	return LocalDB.GetBlobObj("SELECT data FROM " + tableOf(static_cast<int>(system)) +
		" WHERE ID = " + std::to_string(rows) + ";");
}

std::optional<QueueRecord> storedQueueOf(std::int64_t rows)
{
	return QueueRecord::read(storedUnitOf(rows, SYS_CACHE_PACKET).value);
}

std::int64_t copyOfRows(std::int64_t rows)
{
	const std::int64_t copy = freeRows(0);
	return LocalDB.copyRows(rows, copy) ? copy : 0;
}
