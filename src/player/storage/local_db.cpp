#include "player/storage/local_db.h"

#include "core/log.h"
#include "core/pack.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "player/player.h"
#include "rules/protocol/records.h"
#include "runtime/edition.h"

#include <algorithm>

LocalDatabase LocalDB;

namespace
{
constexpr std::size_t long_value = 40000; // bytes; more is stored all the same
constexpr int nobody = -2;                // in a report that comes before there is a player

constexpr SystemId all_systems[] = {SYS_ACC, SYS_PLAYER, SYS_BASIC, SYS_CARD, SYS_ARMY, SYS_MISSION, SYS_MAP,
	SYS_PACKAGE, SYS_SOCIAL, SYS_MAIL, SYS_COOLDOWN, SYS_ACTIVITY, SYS_ITEM, SYS_CACHE_PACKET,
	SYS_WECHAT_FRIEND};

constexpr const char* database_name = "local.data";
constexpr const char* successor_name = "local.data.new";

std::string creationOf(const std::string& table)
{
	return "CREATE TABLE IF NOT EXISTS " + table + " (ID INTEGER primary key, data BLOB);";
}

std::vector<std::string> allTables()
{
	std::vector<std::string> tables = {"ACC_CONF", "Tbl_OpenServiceInfo", account_origins_table,
		booked_attempt_table, server_config_table, version_notice_table};
	for (const SystemId system : all_systems)
		tables.push_back(tableOf(static_cast<int>(system)));
	return tables;
}

// A file of an earlier version lacks the newer tables for as long as a full or read-only disk refuses them.
// Until then they read as empty, and a save tries again to add them.
bool lacksTables(DatabaseFile& file)
{
	std::vector<DatabaseRow> present;
	const auto is_missing = [&present](const std::string& table)
	{ return std::ranges::count(present, DatabaseRow{{"name", table}}) == 0; };
	return file.query("SELECT name FROM sqlite_master;", present) &&
		std::ranges::any_of(allTables(), is_missing);
}

bool addMissingTables(LocalDatabase& database)
{
	return std::ranges::all_of(
		allTables(), [&database](const std::string& table) { return database.Exec(creationOf(table)); });
}

// Each row is asked for by itself, so that one that is lost takes no other along. False when the new file
// refuses one.
bool rescueRows(DatabaseFile& damaged, DatabaseFile& fresh, const std::string& table, std::int64_t left_out)
{
	std::vector<DatabaseRow> rows;
	damaged.query("SELECT ID FROM " + table + ";", rows); // as far as it gets
	for (const DatabaseRow& row : rows)
	{
		const std::int64_t number = std::atoll(row.begin()->second.c_str());
		if (number == left_out && table.starts_with("SYS_"))
			continue;
		const std::string id = std::to_string(number);
		std::optional<std::string> bytes;
		damaged.getBlob("SELECT data FROM " + table + " WHERE ID = " + id + ";", bytes);
		if (bytes && autoUnpackDecry(*bytes) &&
			!fresh.setBlob("INSERT OR REPLACE INTO " + table + " (ID, data) VALUES(" + id + ", ?);", *bytes))
			return false;
	}
	return true;
}

bool writeSuccessor(std::int64_t left_out)
{
	removeLocalFile(successor_name);
	DatabaseFile damaged, fresh;
	damaged.openDamaged(localDataFolder() / database_name);
	bool written = fresh.open(localDataFolder() / successor_name) && fresh.exec("BEGIN;");
	for (const std::string& table : allTables())
		written = written && fresh.exec(creationOf(table)) && rescueRows(damaged, fresh, table, left_out);
	return written && fresh.exec("COMMIT; PRAGMA journal_mode = DELETE;"); // all of it in the one file
}
}

std::string tableOf(int system_id)
{
	return "SYS_" + std::to_string(system_id);
}

bool LocalDatabase::Connect()
{
	const std::filesystem::path path = localDataFolder() / database_name;
	const DatabaseResult opened = file_.open(path);
	damaged_ = opened.meansDamage();
	if (!noted(opened, ""))
	{
		force_print("The saved game cannot be opened:", inWords(opened), path);
		force_print("It stays as it is, and this game is not saved.");
		return false;
	}
	return inTransaction([this] { return addMissingTables(*this); });
}

bool LocalDatabase::heal(std::int64_t account_id)
{
	if (!damaged_)
		return false;
	// Another game on this folder may have healed it since.
	if (file_.open(localDataFolder() / database_name).meansDamage() && writeSuccessor(account_id) &&
		replaceDatabase(database_name, successor_name))
		force_print("The damaged saved game was put aside, and a new one begins with the server's data.");
	return Connect();
}

void LocalDatabase::Close()
{
	damaged_ = false;
	file_.close();
	sendError.clear();
	cacheError.clear();
}

bool LocalDatabase::Exec(const std::string& sql)
{
	return noted(file_.exec(sql), sql);
}

bool LocalDatabase::SynQuery(const std::string& sql, std::vector<DatabaseRow>& rows)
{
	return noted(file_.query(sql, rows), sql);
}

Saved LocalDatabase::SaveBlobObj(const std::string& sql, const Value& value)
{
	const std::string bytes = autoPackEncry(value);
	if (bytes.empty())
	{
		noted({-1, SQLITE_ERROR_LOG::SAVE_BLOB_OBJ_TABLE_TOO_BIG}, sql);
		return Saved::cannot_be_packed;
	}
	if (bytes.size() > long_value)
		dlog("a stored value is getting long:", bytes.size(), sql);
	DatabaseResult result = file_.setBlob(sql, bytes);
	if (result.error == SQLITE_ERROR_LOG::SETBLOB_PREPARE && lacksTables(file_) && addMissingTables(*this))
		result = file_.setBlob(sql, bytes);
	return noted(result, sql) ? Saved::yes : Saved::no;
}

StoredValue LocalDatabase::GetBlobObj(const std::string& sql)
{
	std::optional<std::string> bytes;
	const DatabaseResult result = file_.getBlob(sql, bytes);
	const bool table_is_missing = result.error == SQLITE_ERROR_LOG::GETBLOB_PREPARE && lacksTables(file_);
	if (table_is_missing || (noted(result, sql) && !bytes))
		return {StoredValue::no_row, {}};
	if (bytes)
		if (std::optional<Value> value = autoUnpackDecry(*bytes))
			return {StoredValue::found, std::move(*value)};
	noted({result ? -1 : result.code, SQLITE_ERROR_LOG::GET_BLOB_OBJ_TABLE_FAIL}, sql);
	return {};
}

bool LocalDatabase::inTransaction(const std::function<bool()>& writes)
{
	if (!Exec("BEGIN IMMEDIATE;"))
		return false;
	if (writes() && Exec("COMMIT;"))
		return true;
	file_.exec("ROLLBACK;"); // a disk that is full may have done so already
	return false;
}

bool LocalDatabase::copyRows(std::int64_t from_id, std::int64_t to_id)
{
	const auto copy = [&](SystemId system)
	{
		const std::string table = tableOf(static_cast<int>(system));
		return Exec(joinedText("INSERT OR REPLACE INTO", table, "SELECT", to_id, ", data FROM", table,
			"WHERE ID =", from_id, ";"));
	};
	return inTransaction([&copy] { return std::ranges::all_of(all_systems, copy); });
}

bool LocalDatabase::noted(DatabaseResult result, const std::string& sql)
{
	if (result.error != 0)
	{
		dlog("ErrorSend,id:", result.error, result.code, sql);
		if (sendError.insert(result.error).second)
		{
			cacheError.push_back({result.error, result.code, sql});
			ErrorSendCache();
		}
	}
	return static_cast<bool>(result);
}

void LocalDatabase::ErrorSendCache()
{
	if (cacheError.empty() || !CheckNetConnected())
		return;
	Packet packet;
	packet.write(g_client.player ? g_client.GetPlayerId() : nobody);
	packet.write(g_client.player ? g_client.player->mBasicInfo.getFirstMaxMapID() : nobody);
	packet.write(SERVER_VERSION);
	packet.write(static_cast<int>(cacheError.size()));
	for (const Report& report : cacheError)
	{
		packet.write(report.id);
		packet.write(report.code);
		packet.write(report.sql);
	}
	cacheError.clear();
	sendWorld("C_P_Sqlite3ErrorSendServer", packet);
}
