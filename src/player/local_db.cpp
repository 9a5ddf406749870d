#include "player/local_db.h"

#include "core/log.h"
#include "core/pack.h"
#include "player/client.h"
#include "player/link.h"
#include "player/messages.h"
#include "player/player.h"
#include "rules/records.h"
#include "runtime/edition.h"

LocalDatabase LocalDB;

namespace
{
constexpr std::size_t long_value = 40000; // bytes; more is stored all the same
constexpr int nobody = -2;                // in a report that comes before there is a player

constexpr SystemId all_systems[] = {SYS_ACC, SYS_PLAYER, SYS_BASIC, SYS_CARD, SYS_ARMY, SYS_MISSION, SYS_MAP,
	SYS_PACKAGE, SYS_SOCIAL, SYS_MAIL, SYS_COOLDOWN, SYS_ACTIVITY, SYS_CACHE_PACKET, SYS_WECHAT_FRIEND};

bool createTable(LocalDatabase& database, const std::string& name)
{
	return database.Exec("CREATE TABLE IF NOT EXISTS " + name + " (ID INTEGER primary key, data BLOB);");
}
}

std::string tableOf(int system_id)
{
	return "SYS_" + std::to_string(system_id);
}

bool LocalDatabase::Connect()
{
	const std::filesystem::path path = localDataFolder() / "local.data";
	const DatabaseResult opened = file_.open(path);
	if (!noted(opened, ""))
	{
		force_print("The saved game cannot be opened:", inWords(opened), path);
		force_print("It stays as it is, and this game is not saved.");
		return false;
	}
	return inOneGo(
		[this]
		{
			bool ready = createTable(*this, "ACC_CONF") && createTable(*this, "Tbl_OpenServiceInfo");
			for (const SystemId system : all_systems)
				ready = ready && createTable(*this, tableOf(static_cast<int>(system)));
			return ready;
		});
}

void LocalDatabase::Close()
{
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
	return noted(file_.setBlob(sql, bytes), sql) ? Saved::yes : Saved::no;
}

StoredValue LocalDatabase::GetBlobObj(const std::string& sql)
{
	std::optional<std::string> bytes;
	const DatabaseResult result = file_.getBlob(sql, bytes);
	if (noted(result, sql) && !bytes)
		return {StoredValue::no_row, {}};
	if (bytes)
		if (std::optional<Value> value = autoUnpackDecry(*bytes))
			return {StoredValue::found, std::move(*value)};
	noted({result ? -1 : result.code, SQLITE_ERROR_LOG::GET_BLOB_OBJ_TABLE_FAIL}, sql);
	return {};
}

bool LocalDatabase::inOneGo(const std::function<bool()>& writes)
{
	if (!Exec("BEGIN IMMEDIATE;"))
		return false;
	if (writes() && Exec("COMMIT;"))
		return true;
	file_.exec("ROLLBACK;"); // a disk that is full may have done so already
	return false;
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
