// Which server's account each stored player is. Two servers may give out the same account number, and a
// server that has lost its file gives its numbers out again. So the device stores a player's database rows
// under a local id: the account's number where that is free, else another one. Versions before this table
// stored rows by the number alone; those rows are "unclaimed" until their server is found.
#pragma once

#include "player/storage/local_db.h"
#include "player/storage/queue.h"
#include "rules/protocol/identity.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// A server's name is "HOST:PORT", or one of these.
constexpr const char* home_server = "home";       // the built-in server
constexpr const char* unnamed_server = "unnamed"; // any other that turns out to know the account

struct AccountOrigin
{
	std::int64_t rows = 0; // the id in the local database
	std::string server;
	std::int64_t account = 0; // the number at that server
	Identity identity;
};

void setPresentServer(std::string name); // at which this run logs in
bool isAtHome();

void loadAccountOrigins();
void addRescuedOrigins(); // after a damaged database was repaired; entries of this run win
// Call before writing the rows that they describe; also true when nothing has changed.
bool writeAccountOrigins();

const std::vector<AccountOrigin>& accountOrigins(); // oldest first
void noteOrigin(AccountOrigin origin);              // in place of what was known about these rows
std::optional<AccountOrigin> originAt(std::string_view server, const Identity& identity); // the newest

// The local id for the account that the present server has just named. A new account never gets rows that
// have been synchronised with a server before.
std::int64_t rowsForLogin(const Identity& identity, std::int64_t account, bool is_new);

// The rows to play on without a link: this identity's at the present server, else the ones last played.
std::int64_t rowsToPlayOn(const Identity& identity, std::int64_t last_played);

// --- stored rows, without loading a player ---
std::vector<std::int64_t> unclaimedRows();
StoredValue storedUnitOf(std::int64_t rows, SystemId system);
std::optional<QueueRecord> storedQueueOf(std::int64_t rows);
std::int64_t copyOfRows(std::int64_t rows); // the id of the copy; 0 when it could not be written

template <class Record>
std::optional<Record> storedRecordOf(std::int64_t rows, SystemId system)
{
	return readStoredRecord<Record>(storedUnitOf(rows, system).value);
}
