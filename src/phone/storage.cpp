#include "phone/storage.h"

#include "core/files.h"
#include "core/log.h"
#include "core/pack.h"
#include "core/write_ahead_log.h"
#include "phone/phone.h"

#include <fcntl.h>
#include <sodium.h>
#include <sqlite3.h>
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <cstring>
#include <memory>

namespace fs = std::filesystem;

namespace
{
constexpr int lock_patience = 1000; // ms that a locked database is waited for
constexpr const char* key_file = "local.key";

using Key = std::array<unsigned char, crypto_secretbox_KEYBYTES>;

struct
{
	fs::path file;
	Key key;
} known_key; // the last one that was read

DiskJob last_write; // of a small file

bool isPlainName(const std::string& name)
{
	return !name.empty() && name != "." && name != ".." && name.find('/') == std::string::npos &&
		name.find('\0') == std::string::npos;
}

// Nothing when the file is not there; a failure when it is and cannot be read.
LocalFile readLocalFile(const fs::path& path)
{
	std::error_code failed;
	if (!fs::exists(path, failed))
		return {!failed, {}};
	const std::optional<std::string> bytes = readFile(path);
	return {bytes.has_value(), bytes.value_or("")};
}

// The key of stored values. Made at the first use; one that is there but cannot be used is left as it is.
const Key* storageKey()
{
	localDataFolder(); // makes the writable folder too
	const fs::path path = writableFolder() / key_file;
	if (known_key.file == path)
		return &known_key.key;
	if (sodium_init() < 0)
		return nullptr;
	const LocalFile file = readLocalFile(path);
	Key key;
	if (file.ok && file.bytes.empty())
	{
		crypto_secretbox_keygen(key.data());
		if (!replaceFile(path, {reinterpret_cast<const char*>(key.data()), key.size()}))
			return nullptr;
	}
	else if (file.bytes.size() == key.size())
	{
		std::memcpy(key.data(), file.bytes.data(), key.size());
	}
	else
	{
		force_print("The key of stored values cannot be read:", path);
		return nullptr;
	}
	known_key = {path, key};
	return &known_key.key;
}

struct Finalizer
{
	void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Finalizer>;

Statement prepare(sqlite3* connection, const std::string& sql, int& code)
{
	sqlite3_stmt* statement = nullptr;
	code = sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement, nullptr);
	return Statement(statement);
}

bool isReadOnly(const fs::path& file)
{
	const auto refuses = [](const fs::path& place)
	{ return faccessat(AT_FDCWD, place.c_str(), W_OK, AT_EACCESS) != 0 && errno != ENOENT; };
	return refuses(file) || refuses(file.parent_path());
}

// SQLite reads a file without making a log beside it only when it is told that nobody changes the file.
std::string asUnchanging(const fs::path& file)
{
	std::string address = "file://";
	for (const char letter : fs::absolute(file).string())
		address += letter == '%' ? "%25"
			: letter == '?'      ? "%3f"
			: letter == '#'      ? "%23"
								 : std::string(1, letter);
	return address + "?immutable=1";
}

void leaveAsItIs(sqlite3* connection)
{
	sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
}
}

fs::path usersFolder()
{
	if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
		return fs::path(data) / "lotus-river";
	const char* home = std::getenv("HOME");
	return fs::path(home && *home ? home : ".") / ".local/share/lotus-river";
}

fs::path writableFolder()
{
	return phoneFolder().empty() ? usersFolder() : phoneFolder();
}

fs::path localDataFolder()
{
	const fs::path folder = writableFolder() / "localdata";
	std::error_code failed;
	fs::create_directories(folder, failed);
	return folder;
}

LocalFile LocalReadData(const std::string& name)
{
	if (!isPlainName(name))
		return {};
	last_write.wait();
	return readLocalFile(localDataFolder() / name);
}

bool LocalWriteData(const std::string& name, std::string_view bytes)
{
	last_write.wait();
	return isPlainName(name) && replaceFile(localDataFolder() / name, bytes);
}

bool Pack_WriteData(const std::string& name, const Value& value)
{
	const std::string bytes = autoPack(value);
	return !bytes.empty() && LocalWriteData(name, bytes);
}

void Pack_WriteDataSoon(const std::string& name, const Value& value)
{
	const std::string bytes = autoPack(value);
	if (!bytes.empty() && isPlainName(name))
		last_write = DiskJob([file = localDataFolder() / name, bytes] { return replaceFile(file, bytes); });
}

std::optional<Value> Pack_ReadData(const std::string& name)
{
	const LocalFile file = LocalReadData(name);
	return file.bytes.empty() ? std::nullopt : autoUnpack(file.bytes);
}

std::vector<std::string> localFileNames()
{
	std::vector<std::string> names;
	std::error_code failed;
	for (fs::directory_iterator entry(localDataFolder(), failed), end; !failed && entry != end;
		entry.increment(failed))
	{
		std::error_code unknown;
		if (entry->is_regular_file(unknown))
			names.push_back(entry->path().filename().string());
	}
	return names;
}

void removeLocalFile(const std::string& name)
{
	std::error_code failed;
	if (isPlainName(name))
		fs::remove(localDataFolder() / name, failed);
}

void putLocalFileAside(const std::string& name)
{
	if (!isPlainName(name))
		return;
	const fs::path aside = localDataFolder() / "old";
	std::error_code failed;
	fs::create_directories(aside, failed);
	fs::rename(localDataFolder() / name, aside / name, failed);
	if (failed)
		logwarn("cannot put aside", name);
}

std::string autoPackEncry(const Value& value)
{
	const std::string plain = autoPack(value);
	const Key* key = plain.empty() ? nullptr : storageKey();
	if (!key)
		return {};
	std::string bytes(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + plain.size(), '\0');
	auto* nonce = reinterpret_cast<unsigned char*>(bytes.data());
	randombytes_buf(nonce, crypto_secretbox_NONCEBYTES);
	crypto_secretbox_easy(nonce + crypto_secretbox_NONCEBYTES,
		reinterpret_cast<const unsigned char*>(plain.data()), plain.size(), nonce, key->data());
	return bytes;
}

std::optional<Value> autoUnpackDecry(std::string_view bytes)
{
	constexpr std::size_t overhead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
	const Key* key = bytes.size() > overhead ? storageKey() : nullptr;
	if (!key)
		return std::nullopt;
	std::string plain(bytes.size() - overhead, '\0');
	const auto* nonce = reinterpret_cast<const unsigned char*>(bytes.data());
	if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(plain.data()),
			nonce + crypto_secretbox_NONCEBYTES, bytes.size() - crypto_secretbox_NONCEBYTES, nonce,
			key->data()) != 0)
		return std::nullopt;
	return autoUnpack(plain);
}

std::string inWords(DatabaseResult result)
{
	return sqlite3_errstr(result.code);
}

bool DatabaseResult::meansDamage() const
{
	const int kind = code & 0xff;
	return kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB;
}

DatabaseFile::DatabaseFile() : log_(std::make_unique<WriteAheadLog>()) {}

DatabaseFile::~DatabaseFile()
{
	close();
}

DatabaseResult DatabaseFile::open(const fs::path& file)
{
	known_key = {}; // belongs to the files as they lie there now
	if (const DatabaseResult connected = connect(file); !connected)
		return connected;
	if (const DatabaseResult checked = check(); !checked)
	{
		leaveAsItIs(connection_);
		close();
		return {isReadOnly(file) ? SQLITE_READONLY : checked.code, SQLITE_ERROR_LOG::OPEN_CONFIG};
	}
	if (!isReadOnly(file))
		log_->begin(connection_);
	return {};
}

void DatabaseFile::openDamaged(const fs::path& file)
{
	if (!connect(file))
		return;
	leaveAsItIs(connection_);
	exec("PRAGMA writable_schema = ON;"); // bears with a file that is shorter than it says
}

DatabaseResult DatabaseFile::connect(const fs::path& file)
{
	close();
	const int code = isReadOnly(file)
		? sqlite3_open_v2(
			  asUnchanging(file).c_str(), &connection_, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr)
		: sqlite3_open_v2(file.c_str(), &connection_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
	if (code != SQLITE_OK)
	{
		close();
		return {code, SQLITE_ERROR_LOG::OPEN_OPEN};
	}
	sqlite3_extended_result_codes(connection_, 1);
	sqlite3_busy_timeout(connection_, lock_patience);
	exec("PRAGMA locking_mode = EXCLUSIVE;");
	return {};
}

// Asked of the connection: opening and closing the file itself would give up this game's lock on it.
std::string DatabaseFile::wholeFile()
{
	if (!isReady())
		return "";
	sqlite3_int64 size = 0;
	const std::unique_ptr<unsigned char, void (*)(void*)> bytes(
		sqlite3_serialize(connection_, "main", &size, 0), sqlite3_free);
	return bytes ? std::string(bytes.get(), bytes.get() + size) : "";
}

DatabaseResult DatabaseFile::check()
{
	// Two games on the same data would each undo what the other saved: the first one keeps it to itself.
	// A file that cannot be written can still be read.
	const DatabaseResult locked = exec("BEGIN EXCLUSIVE; COMMIT;");
	if (!locked && (locked.code & 0xff) != SQLITE_READONLY)
		return locked;
	std::vector<DatabaseRow> rows;
	DatabaseResult result = query("PRAGMA quick_check(1);", rows);
	if (result && (rows.empty() || rows[0].begin()->second != "ok"))
		result.code = SQLITE_CORRUPT;
	return result;
}

void DatabaseFile::close()
{
	log_->end();
	sqlite3_close_v2(connection_);
	connection_ = nullptr;
}

bool DatabaseFile::isReady() const
{
	log_->waitForConnection();
	return connection_;
}

DatabaseResult DatabaseFile::exec(const std::string& sql)
{
	if (!isReady())
		return {SQLITE_CANTOPEN, SQLITE_ERROR_LOG::EXEC_TOUDATA};
	const int code = sqlite3_exec(connection_, sql.c_str(), nullptr, nullptr, nullptr);
	return {code, code == SQLITE_OK ? 0 : SQLITE_ERROR_LOG::EXEC_RUNFAIL};
}

DatabaseResult DatabaseFile::query(const std::string& sql, std::vector<DatabaseRow>& rows)
{
	if (!isReady())
		return {SQLITE_CANTOPEN, SQLITE_ERROR_LOG::QUERY_TOUDATA};
	int code = SQLITE_OK;
	const Statement statement = prepare(connection_, sql, code);
	while (code == SQLITE_OK && (code = sqlite3_step(statement.get())) == SQLITE_ROW)
	{
		DatabaseRow& row = rows.emplace_back();
		for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
		{
			const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), i));
			row.emplace(sqlite3_column_name(statement.get(), i), text ? text : "");
		}
		code = SQLITE_OK;
	}
	if (code == SQLITE_DONE)
		return {};
	return {code, SQLITE_ERROR_LOG::QUERY_RUNFAIL};
}

DatabaseResult DatabaseFile::setBlob(const std::string& sql, std::string_view bytes)
{
	if (!isReady())
		return {SQLITE_CANTOPEN, SQLITE_ERROR_LOG::SETBLOB_TOUDATA};
	int code = SQLITE_OK;
	const Statement statement = prepare(connection_, sql, code);
	if (code != SQLITE_OK)
		return {code, SQLITE_ERROR_LOG::SETBLOB_PREPARE};
	code = sqlite3_bind_blob64(statement.get(), 1, bytes.data(), bytes.size(), SQLITE_STATIC);
	if (code != SQLITE_OK)
		return {code, SQLITE_ERROR_LOG::SETBLOB_BIND};
	code = sqlite3_step(statement.get());
	if (code != SQLITE_DONE)
		return {code, SQLITE_ERROR_LOG::SETBLOB_STEP};
	return {};
}

DatabaseResult DatabaseFile::getBlob(const std::string& sql, std::optional<std::string>& bytes)
{
	if (!isReady())
		return {SQLITE_CANTOPEN, SQLITE_ERROR_LOG::GETBLOB_TOUDATA};
	int code = SQLITE_OK;
	const Statement statement = prepare(connection_, sql, code);
	if (code != SQLITE_OK)
		return {code, SQLITE_ERROR_LOG::GETBLOB_PREPARE};
	code = sqlite3_step(statement.get());
	if (code == SQLITE_DONE)
		return {};
	if (code != SQLITE_ROW)
		return {code, SQLITE_ERROR_LOG::GETBLOB_STEP};
	const void* data = sqlite3_column_blob(statement.get(), 0);
	const int size = sqlite3_column_bytes(statement.get(), 0);
	if (!data || size <= 0)
		return {SQLITE_MISMATCH, SQLITE_ERROR_LOG::GETBLOB_ROW_SIZE};
	bytes.emplace(static_cast<const char*>(data), static_cast<std::size_t>(size));
	return {};
}

bool replaceDatabase(const std::string& name, const std::string& successor)
{
	const fs::path folder = localDataFolder();
	std::error_code failed;
	for (const std::string& part : {name + "-journal", name + "-wal", name})
	{
		fs::remove(folder / "old" / part, failed); // a journal of earlier days does not belong to this file
		if (fs::exists(folder / part, failed))
			putLocalFileAside(part);
		if (fs::exists(folder / part, failed))
			return false;
	}
	fs::rename(folder / successor, folder / name, failed);
	return !failed;
}
