// All players: the real ones that this server stores, and the neighbours. An operation reads and changes
// other players here. Its changes are a draft until the player who asked is stored: then all of it is stored
// together, or none of it.
#pragma once

#include "server/person.h"
#include "server/player_store.h"

#include <map>
#include <vector>

class World
{
public:
	explicit World(const std::filesystem::path& database = {}); // without one: only the neighbours

	// --- for operations; all ids are players' ids ---
	const std::filesystem::path& folder() const { return folder_; } // for the files beside the database

	std::optional<Person> person(std::int64_t id);
	std::vector<std::int64_t> everybody();
	std::int64_t levelScore(std::int64_t id, std::int64_t level); // the best; 0 for none
	// This week's or last week's; empty for a player who has not played it.
	ActivityRecord eventScore(std::int64_t id, std::int64_t level, std::int64_t week);

	// Null for a neighbour or an unknown id. A changed player is told at once, or at the next login.
	const PlayerData* look(std::int64_t id);
	PlayerData* change(std::int64_t id);

	// What belongs to no one player, by subject.
	const Value& note(std::string_view subject) const;
	void setNote(const std::string& subject, Value note);

	// --- for the code that carries operations out ---
	struct Draft
	{
		std::map<std::int64_t, PlayerData> players; // by account
		std::optional<Value> notes;
	};
	Draft draft;
	PlayerData* asking = nullptr; // is changed in place

	PlayerStore& store() { return store_; }
	bool readAhead() { return store_.readAhead(players_); } // a ranking looks at all players
	void reopenStore();                                     // if its file could not be opened so far
	PlayerData* player(std::int64_t account);
	PlayerData& addPlayer(std::int64_t account, PlayerData data);
	bool removePlayer(std::int64_t account);
	void forgetPlayers(); // they are read anew

	// Stores this player and the draft, and gives the others as they were before. None when that failed; the
	// draft is gone either way.
	std::optional<std::map<std::int64_t, PlayerData>> keep(std::int64_t account);

private:
	std::filesystem::path folder_;
	PlayerStore store_;
	std::map<std::int64_t, PlayerData> players_; // by account, as far as they were asked for
	Value notes_;
};

Person personOf(const PlayerData& player);
