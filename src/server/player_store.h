// The game server's database of players. Identities are stored as digests, so the file gives nobody the means
// to log in. A damaged file is put aside, and the store begins empty; a locked file, or one on a full disk,
// stays as it is, and the store keeps nothing until `reopen` succeeds.
#pragma once

#include "core/write_ahead_log.h"
#include "rules/protocol/identity.h"
#include "server/player_data.h"

#include <deque>
#include <filesystem>
#include <future>
#include <map>
#include <string>
#include <vector>

class PlayerStore
{
public:
	explicit PlayerStore(const std::filesystem::path& file); // without one it keeps nothing
	~PlayerStore();
	PlayerStore(const PlayerStore&) = delete;
	PlayerStore& operator=(const PlayerStore&) = delete;

	bool isOpen() const { return connection_; }
	bool reopen(); // tries again if it is not open, without waiting for a lock; true when that has opened it

	bool isFull();
	bool removeAccount(std::int64_t account);
	std::int64_t findAccount(const std::string& who); // 0: there is none, -1: the read failed
	// The wished number if it is free, else the one after the highest; but `first` at least, unless the
	// numbers have a drawn beginning already. 0 when that failed.
	std::int64_t addAccount(
		const std::string& who, std::int64_t first = usual_first_account, std::int64_t wished = 0);
	std::optional<PlayerData> load(std::int64_t account);
	// A thread of its own reads all players; then those who are not among these yet join them. False when that is
	// done.
	bool readAhead(std::map<std::int64_t, PlayerData>& players);
	bool holdsNoPlayer(std::int64_t account); // its row can be read, and what is in it is no player
	std::vector<std::int64_t> accounts();
	Value loadNotes(); // what belongs to no one player

	bool waitsForDisk() const; // more saves would pile up behind it, or hold up the caller

	using Saving = std::map<std::int64_t, const PlayerData*>;            // by account
	bool save(const Saving& players, const std::optional<Value>& notes); // all of it or nothing
	bool save(std::int64_t account, const PlayerData& player) { return save({{account, &player}}, {}); }

private:
	int open(int patience); // ms; gives SQLite's result
	int openOrBeginAnew(int patience);
	sqlite3* connection() const; // once it is free

	std::filesystem::path file_;
	sqlite3* connection_ = nullptr;
	WriteAheadLog log_;
	bool is_unread_ = false;
	std::future<std::map<std::int64_t, PlayerData>> reading_;
	std::deque<DiskJob> latest_syncs_ = std::deque<DiskJob>(4);
};

std::string digestOf(const std::string& text);
