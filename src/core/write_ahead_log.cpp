#include "core/write_ahead_log.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <string>
#include <utility>

namespace
{
constexpr int long_log = 1000; // pages: some hundred saves

bool run(sqlite3* connection, const char* sql)
{
	return sqlite3_exec(connection, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

// After a checkpoint the log starts anew, and its first entry waits for the disk as well. So this job makes
// that entry, too; it changes nothing.
DiskJob checkpoint(sqlite3* connection, const std::string& mode)
{
	const std::string sql = "PRAGMA wal_checkpoint(" + mode + "); PRAGMA user_version = 0;";
	return DiskJob([connection, sql] { return run(connection, sql.c_str()); });
}

bool syncFile(const std::string& name)
{
	const int file = ::open(name.c_str(), O_RDONLY | O_CLOEXEC);
	if (file < 0)
		return errno == ENOENT; // no log: all is in the database itself
	const bool synced = ::fdatasync(file) == 0;
	::close(file);
	return synced;
}
}

void WriteAheadLog::begin(sqlite3* connection)
{
	if (!run(
			connection, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA secure_delete = ON;"))
		return;
	connection_ = connection;
	// Takes the place of SQLite's own checkpoints, which would come in the middle of a save.
	const auto grown = [](void* pages, sqlite3*, const char*, int now)
	{
		*static_cast<int*>(pages) = now;
		return SQLITE_OK;
	};
	sqlite3_wal_hook(connection, grown, &pages_);
}

void WriteAheadLog::end()
{
	waitForConnection();
	connection_ = nullptr;
	pages_ = 0;
}

DiskJob WriteAheadLog::sync() const
{
	if (!connection_)
		return {};
	const std::string log = sqlite3_filename_wal(sqlite3_db_filename(connection_, "main"));
	return DiskJob([log] { return syncFile(log); });
}

void WriteAheadLog::startCheckpoint()
{
	if (connection_)
		checkpoint_ = checkpoint(connection_, "PASSIVE");
}

void WriteAheadLog::checkpointWhenDue()
{
	if (!connection_ || !checkpoint_.isDone())
		return;
	if (std::exchange(wipe_is_due_, false))
		checkpoint_ = checkpoint(connection_, "TRUNCATE");
	else if (pages_ >= long_log)
		startCheckpoint();
}
