#include "server/player_store.h"

#include "core/log.h"
#include "core/pack.h"

#include <sodium.h>
#include <sqlite3.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <utility>

namespace
{
constexpr std::size_t most_accounts = 1000; // every ranking looks at all of them
constexpr int patience_at_start = 1000;     // ms, for a database that another program holds
constexpr int patience_in_play = 2;

struct StatementEnd
{
	void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, StatementEnd>;

Statement prepare(sqlite3* connection, const char* sql)
{
	sqlite3_stmt* statement = nullptr;
	if (connection && sqlite3_prepare_v2(connection, sql, -1, &statement, nullptr) != SQLITE_OK)
		force_print("the server's database refuses a statement:", sqlite3_errmsg(connection));
	return Statement(statement);
}

void bindText(const Statement& statement, int place, const std::string& text)
{
	sqlite3_bind_text(statement.get(), place, text.data(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
}

bool run(sqlite3* connection, const char* sql)
{
	return connection && sqlite3_exec(connection, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

bool findsRow(const Statement& find)
{
	return find && sqlite3_step(find.get()) == SQLITE_ROW;
}

Statement rowOf(sqlite3* connection, std::int64_t account)
{
	Statement find = prepare(connection, "SELECT data FROM players WHERE account = ?;");
	if (find)
		sqlite3_bind_int64(find.get(), 1, account);
	return find;
}

Value valueIn(const Statement& find)
{
	const auto* bytes = static_cast<const char*>(sqlite3_column_blob(find.get(), 0));
	const auto size = static_cast<std::size_t>(sqlite3_column_bytes(find.get(), 0));
	return autoUnpack(std::string_view(bytes, bytes ? size : 0)).value_or(Value());
}

bool write(sqlite3* connection, const char* sql, const Value& value, std::int64_t key)
{
	const Statement statement = prepare(connection, sql);
	const std::string bytes = autoPack(value);
	if (!statement || bytes.empty())
		return false;
	sqlite3_bind_blob(statement.get(), 1, bytes.data(), static_cast<int>(bytes.size()), SQLITE_TRANSIENT);
	sqlite3_bind_int64(statement.get(), 2, key);
	return sqlite3_step(statement.get()) == SQLITE_DONE;
}

// Over a connection of its own, so that the game and its disk thread go on meanwhile.
std::map<std::int64_t, PlayerData> readAll(const std::filesystem::path& file)
{
	std::map<std::int64_t, PlayerData> players;
	sqlite3* connection = nullptr;
	const int result = sqlite3_open_v2(file.c_str(), &connection, SQLITE_OPEN_READONLY, nullptr);
	sqlite3_busy_timeout(connection, patience_at_start);
	if (result == SQLITE_OK)
		for (const Statement rows = prepare(connection, "SELECT data, account FROM players;");
			findsRow(rows);)
			if (std::optional<PlayerData> player = PlayerData::read(valueIn(rows)))
				players.emplace(sqlite3_column_int64(rows.get(), 1), std::move(*player));
	sqlite3_close(connection);
	return players;
}

int check(sqlite3* connection)
{
	bool is_whole = false;
	const auto verdict = [](void* whole, int, char** row, char**)
	{
		*static_cast<bool*>(whole) = row[0] && std::string_view(row[0]) == "ok";
		return 0;
	};
	const int result = sqlite3_exec(connection, "PRAGMA quick_check(1);", verdict, &is_whole, nullptr);
	return result == SQLITE_OK && !is_whole ? SQLITE_CORRUPT : result;
}

// The last one: the file's tables or its format are not what they were.
bool meansDamage(int result)
{
	return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR;
}

// With its log, as "server.db.damaged1" and so on: no earlier one is replaced.
bool putAside(const std::string& file)
{
	namespace fs = std::filesystem;
	std::error_code failed;
	int number = 1;
	while (fs::exists(file + ".damaged" + std::to_string(number), failed))
		++number;
	const std::string aside = file + ".damaged" + std::to_string(number);
	for (const char* part : {"-journal", "-wal", "-shm", ""})
		fs::rename(file + part, aside + part, failed);
	if (!failed)
		force_print("The server's file was damaged. It begins anew; the old one is kept as", aside);
	return !failed;
}
}

PlayerStore::PlayerStore(const std::filesystem::path& file) : file_(file)
{
	if (file.empty())
		return;
	if (const int result = openOrBeginAnew(patience_at_start); result != SQLITE_OK)
		force_print("the server cannot keep players:", sqlite3_errstr(result));
}

bool PlayerStore::reopen()
{
	return !isOpen() && !file_.empty() && openOrBeginAnew(patience_in_play) == SQLITE_OK;
}

int PlayerStore::openOrBeginAnew(int patience)
{
	const int result = open(patience);
	return meansDamage(result) && putAside(file_) ? open(patience) : result;
}

int PlayerStore::open(int patience)
{
	const char* setup = "CREATE TABLE IF NOT EXISTS players (account INTEGER PRIMARY KEY AUTOINCREMENT,"
						" who TEXT UNIQUE NOT NULL, data BLOB);"
						"CREATE TABLE IF NOT EXISTS notes (id INTEGER PRIMARY KEY, data BLOB);"
						"SELECT account, who, players.data, id, notes.data FROM players, notes LIMIT 0;";
	int result = sqlite3_open(file_.c_str(), &connection_);
	sqlite3_busy_timeout(connection_, patience);
	if (result == SQLITE_OK)
		result = check(connection_);
	if (result == SQLITE_OK)
	{
		log_.begin(connection_);
		result = sqlite3_exec(connection_, setup, nullptr, nullptr, nullptr);
	}
	if (result == SQLITE_OK)
	{
		sqlite3_busy_timeout(connection_, patience_in_play);
		is_unread_ = !accounts().empty();
		log_.startCheckpoint();
		return result;
	}
	log_.end();
	if (connection_)
		sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
	sqlite3_close(std::exchange(connection_, nullptr));
	return result;
}

PlayerStore::~PlayerStore()
{
	log_.end();
	sqlite3_close(connection_);
}

sqlite3* PlayerStore::connection() const
{
	log_.waitForConnection();
	return connection_;
}

std::int64_t PlayerStore::findAccount(const std::string& who)
{
	const Statement find = prepare(connection(), "SELECT account FROM players WHERE who = ?;");
	if (!find)
		return -1;
	bindText(find, 1, who);
	const int step = sqlite3_step(find.get());
	if (step == SQLITE_ROW)
		return sqlite3_column_int64(find.get(), 0);
	return step == SQLITE_DONE ? 0 : -1;
}

bool PlayerStore::isFull()
{
	return accounts().size() >= most_accounts;
}

bool PlayerStore::removeAccount(std::int64_t account)
{
	const Statement remove = prepare(connection(), "DELETE FROM players WHERE account = ?;");
	return remove && sqlite3_bind_int64(remove.get(), 1, account) == SQLITE_OK &&
		sqlite3_step(remove.get()) == SQLITE_DONE;
}

std::int64_t PlayerStore::addAccount(const std::string& who, std::int64_t first, std::int64_t wished)
{
	const std::vector<std::int64_t> taken = accounts();
	if (taken.size() >= most_accounts && wished == 0)
		return 0;
	const std::int64_t next = taken.empty() ? 0 : taken.back() + 1;
	std::int64_t account = next >= first_drawn_account ? next : std::max(next, first);
	if (wished > 0 && !std::ranges::binary_search(taken, wished))
		account = wished;
	const Statement add = prepare(connection(), "INSERT INTO players (who, account) VALUES (?, ?);");
	if (!add)
		return 0;
	bindText(add, 1, who);
	sqlite3_bind_int64(add.get(), 2, account);
	return sqlite3_step(add.get()) == SQLITE_DONE ? account : 0;
}

std::optional<PlayerData> PlayerStore::load(std::int64_t account)
{
	const Statement row = rowOf(connection(), account);
	return findsRow(row) ? PlayerData::read(valueIn(row)) : std::nullopt;
}

bool PlayerStore::readAhead(std::map<std::int64_t, PlayerData>& players)
{
	if (std::exchange(is_unread_, false))
		reading_ = std::async(std::launch::async, readAll, file_);
	if (!reading_.valid())
		return false;
	if (reading_.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
		return true;
	players.merge(reading_.get()); // a player who is there already may have changed meanwhile
	return false;
}

bool PlayerStore::holdsNoPlayer(std::int64_t account)
{
	const Statement row = rowOf(connection(), account);
	return findsRow(row) && !PlayerData::read(valueIn(row));
}

std::vector<std::int64_t> PlayerStore::accounts()
{
	std::vector<std::int64_t> all;
	const Statement list = prepare(connection(), "SELECT account FROM players ORDER BY account;");
	while (list && sqlite3_step(list.get()) == SQLITE_ROW)
		all.push_back(sqlite3_column_int64(list.get(), 0));
	return all;
}

Value PlayerStore::loadNotes()
{
	const Statement find = prepare(connection(), "SELECT data FROM notes;");
	return findsRow(find) ? valueIn(find) : Value();
}

bool PlayerStore::save(const Saving& players, const std::optional<Value>& notes)
{
	if (!run(connection(), "BEGIN IMMEDIATE;"))
		return false;
	bool saved =
		!notes || write(connection_, "INSERT OR REPLACE INTO notes (data, id) VALUES (?, ?);", *notes, 1);
	for (const auto& [account, player] : players)
		saved = saved &&
			write(connection_, "UPDATE players SET data = ? WHERE account = ?;", player->stored(), account);
	if (!saved || !run(connection_, "COMMIT;"))
	{
		run(connection_, "ROLLBACK;");
		return false;
	}
	latest_syncs_.pop_front();
	latest_syncs_.push_back(log_.sync()); // every time: the games rely on what the server has taken
	log_.checkpointWhenDue();
	return true;
}

bool PlayerStore::waitsForDisk() const
{
	return log_.isCheckpointing() || !latest_syncs_.front().isDone();
}

std::string digestOf(const std::string& text)
{
	unsigned char digest[crypto_generichash_BYTES];
	crypto_generichash(
		digest, sizeof(digest), reinterpret_cast<const unsigned char*>(text.data()), text.size(), nullptr, 0);
	char hex[2 * sizeof(digest) + 1];
	return sodium_bin2hex(hex, sizeof(hex), digest, sizeof(digest));
}
