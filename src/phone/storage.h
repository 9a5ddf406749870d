// Persistent storage: one writable folder that belongs to this installation, in it the folder "localdata/"
// with small files and the database, and beside that the key that encrypts stored values. A read has three
// outcomes: found, absent, failed. A failure is never treated as absent.
#pragma once

#include "core/value.h"

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class WriteAheadLog;
struct sqlite3;

std::filesystem::path usersFolder();     // the default data folder
std::filesystem::path writableFolder();  // the data folder of `openPhone`; before that, the default one
std::filesystem::path localDataFolder(); // made when it is missing

// Small files in "localdata/", by plain name. They are written beside the old one and renamed: after a crash
// there is the old content or the new.
struct LocalFile
{
	bool ok = false;   // false when there is a file that cannot be read
	std::string bytes; // none when there is no file
};
LocalFile LocalReadData(const std::string& name);
bool LocalWriteData(const std::string& name, std::string_view bytes);
bool Pack_WriteData(const std::string& name, const Value& value);
// During play: does not wait for the disk.
void Pack_WriteDataSoon(const std::string& name, const Value& value);
std::optional<Value> Pack_ReadData(const std::string& name); // none when absent, empty or no value
std::vector<std::string> localFileNames();
void removeLocalFile(const std::string& name);
void putLocalFileAside(const std::string& name); // into "localdata/old/", where nothing reads it

// Values as they are stored: packed and encrypted with this installation's own key.
std::string autoPackEncry(const Value& value); // no bytes when that failed
std::optional<Value> autoUnpackDecry(std::string_view bytes);

// What can go wrong with the database. The numbers are known to the game's servers, which collect them.
namespace SQLITE_ERROR_LOG
{
constexpr int ERROR_UNKOWN = 1;
constexpr int OPEN_NOT_FILE = 2;
constexpr int OPEN_CONFIG = 3;
constexpr int OPEN_OPEN = 4;
constexpr int EXEC_TOUDATA = 5;
constexpr int EXEC_RUNFAIL = 7;
constexpr int QUERY_TOUDATA = 8;
constexpr int QUERY_RUNFAIL = 10;
constexpr int SAVE_BLOB_OBJ_TABLE_TOO_BIG = 11;
constexpr int SETBLOB_TOUDATA = 12;
constexpr int SETBLOB_PREPARE = 14;
constexpr int SETBLOB_BIND = 15;
constexpr int SETBLOB_STEP = 16;
constexpr int GET_BLOB_OBJ_TABLE_FAIL = 18;
constexpr int GETBLOB_TOUDATA = 19;
constexpr int GETBLOB_PREPARE = 21;
constexpr int GETBLOB_ROW_SIZE = 22;
constexpr int GETBLOB_STEP = 24;
}

struct DatabaseResult
{
	int code = 0;  // 0 is success
	int error = 0; // one of SQLITE_ERROR_LOG

	explicit operator bool() const { return code == 0; }
	bool meansDamage() const; // the file is malformed or no database; not locked, read-only or a full disk
};

std::string inWords(DatabaseResult result); // for a log

using DatabaseRow = std::map<std::string, std::string, std::less<>>;

// One SQLite file. A file that is damaged or that another game holds is refused as a whole and left as it is.
// Saving does not wait for the disk: see core/write_ahead_log.h.
class DatabaseFile
{
public:
	DatabaseFile();
	DatabaseFile(const DatabaseFile&) = delete;
	DatabaseFile& operator=(const DatabaseFile&) = delete;
	~DatabaseFile();

	DatabaseResult open(const std::filesystem::path& file);
	void openDamaged(const std::filesystem::path& file); // to read what can still be read
	void close();
	bool isOpen() const { return connection_; }
	WriteAheadLog& log() { return *log_; }

	std::string wholeFile(); // with all that its log still holds; no bytes when it cannot be read

	DatabaseResult exec(const std::string& sql);
	DatabaseResult query(const std::string& sql, std::vector<DatabaseRow>& rows);
	DatabaseResult setBlob(const std::string& sql, std::string_view bytes); // bound to the statement's "?"
	DatabaseResult getBlob(const std::string& sql, std::optional<std::string>& bytes); // none: no such row

private:
	DatabaseResult connect(const std::filesystem::path& file);
	DatabaseResult check();
	bool isReady() const;

	sqlite3* connection_ = nullptr;
	std::unique_ptr<WriteAheadLog> log_;
};

// Puts a database of "localdata/" aside with its journal, and another one in its place.
bool replaceDatabase(const std::string& name, const std::string& successor);
