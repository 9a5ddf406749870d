#include "server/player_store.h"

#include "core/log.h"
#include "core/pack.h"

#include <sodium.h>
#include <sqlite3.h>

#include <memory>

namespace
{
constexpr std::int64_t first_account = 20001;
constexpr int patience = 2000; // ms, for a database that another server holds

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

std::optional<Value> firstValue(const Statement& find)
{
	if (!find || sqlite3_step(find.get()) != SQLITE_ROW)
		return {};
	const auto* bytes = static_cast<const char*>(sqlite3_column_blob(find.get(), 0));
	const auto size = static_cast<std::size_t>(sqlite3_column_bytes(find.get(), 0));
	return autoUnpack(std::string_view(bytes, bytes ? size : 0));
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
}

PlayerStore::PlayerStore(const std::filesystem::path& file)
{
	if (file.empty())
		return;
	const char* setup = "CREATE TABLE IF NOT EXISTS players (account INTEGER PRIMARY KEY AUTOINCREMENT,"
						" who TEXT UNIQUE NOT NULL, data BLOB);"
						"CREATE TABLE IF NOT EXISTS notes (id INTEGER PRIMARY KEY, data BLOB);";
	bool ready = sqlite3_open(file.c_str(), &connection_) == SQLITE_OK;
	sqlite3_busy_timeout(connection_, patience);
	if (ready)
		log_.begin(connection_);
	ready = ready && run(connection_, setup);
	if (ready)
	{
		log_.fold();
		return;
	}
	log_.end();
	force_print("the server cannot keep players:", sqlite3_errmsg(connection_));
	sqlite3_close(connection_);
	connection_ = nullptr;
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

std::int64_t PlayerStore::addAccount(const std::string& who)
{
	const Statement add = prepare(connection(),
		"INSERT INTO players (account, who) SELECT max(ifnull(max(account), 0) + 1, ?2),"
		" ?1 FROM players;");
	if (!add)
		return 0;
	bindText(add, 1, who);
	sqlite3_bind_int64(add.get(), 2, first_account);
	return sqlite3_step(add.get()) == SQLITE_DONE ? sqlite3_last_insert_rowid(connection_) : 0;
}

std::optional<PlayerData> PlayerStore::load(std::int64_t account)
{
	const Statement find = prepare(connection(), "SELECT data FROM players WHERE account = ?;");
	if (!find)
		return {};
	sqlite3_bind_int64(find.get(), 1, account);
	const std::optional<Value> stored = firstValue(find);
	return stored ? PlayerData::read(*stored) : std::nullopt;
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
	return firstValue(prepare(connection(), "SELECT data FROM notes;")).value_or(Value());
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
	log_.sync(); // every time: the games rely on what the server has taken
	log_.foldWhenDue();
	return true;
}

std::string digestOf(const std::string& text)
{
	unsigned char digest[crypto_generichash_BYTES];
	crypto_generichash(
		digest, sizeof(digest), reinterpret_cast<const unsigned char*>(text.data()), text.size(), nullptr, 0);
	char hex[2 * sizeof(digest) + 1];
	return sodium_bin2hex(hex, sizeof(hex), digest, sizeof(digest));
}
