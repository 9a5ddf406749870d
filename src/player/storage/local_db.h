// The local database: all that the game keeps about a player between runs. Whole values are stored packed and
// encrypted. A read has three outcomes, and a failure never counts as "no row". Failures are collected for an
// error report, each kind once in a run.
#pragma once

#include "core/value.h"
#include "phone/storage.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

struct StoredValue
{
	enum Outcome
	{
		found,
		no_row,
		failed
	} outcome = failed;
	Value value;
};

enum class Saved
{
	yes,
	cannot_be_packed,
	no
};

class LocalDatabase
{
public:
	bool Connect(); // opens "local.data" in "localdata/", with a table for each kind of data
	void Close();   // what no transaction has finished is gone, as after a crash

	// Repairs a damaged file: puts it aside and begins a new one with all that can still be read, except the
	// rows of this account. False when the file is not damaged or the repair failed.
	bool heal(std::int64_t account_id);

	bool Exec(const std::string& sql);
	bool SynQuery(const std::string& sql, std::vector<DatabaseRow>& rows);

	// The statement has one "?", where the value goes.
	Saved SaveBlobObj(const std::string& sql, const Value& value);
	StoredValue GetBlobObj(const std::string& sql);

	// One transaction: all that `writes` writes, or nothing when it returns false or the commit fails.
	bool inTransaction(const std::function<bool()>& writes);

	bool copyRows(std::int64_t from_id, std::int64_t to_id); // all units of one player

	// A commit survives a crash at once, and a power cut only after the log's `sync`.
	WriteAheadLog& log() { return file_.log(); }

	std::string wholeFile() { return file_.wholeFile(); } // for a problem report

	void ErrorSendCache(); // sends what was collected, when there is a link

private:
	struct Report
	{
		int id;
		int code;
		std::string sql;
	};

	bool noted(DatabaseResult result, const std::string& sql);

	DatabaseFile file_;
	bool damaged_ = false;
	std::set<int> sendError; // kinds of failure that this run has reported
	std::vector<Report> cacheError;
};

extern LocalDatabase LocalDB;

constexpr const char* account_origins_table = "Tbl_AccountOrigins"; // one row: see account_origins.h
constexpr const char* booked_attempt_table = "Tbl_BookedAttempt";   // one row: see kept_result.h
constexpr const char* server_config_table = "Tbl_serverConfigFile"; // a row for each version of the game
constexpr const char* version_notice_table = "Tbl_VersionCheck";

// "SYS_7" for the levels of the map: one row for each account.
std::string tableOf(int system_id);
