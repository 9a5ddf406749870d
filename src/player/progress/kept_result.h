// The result that a crash must not lose. Once the goal is met, each new star writes the attempt to the file
// "LevelRecord.d". A result from the map's levels that is still there when the game closes, or at the next
// start, is booked then. A row of the database, written together with the levels, names the attempt that was
// booked last: so none is booked twice.
#pragma once

#include <cstdint>
#include <string>

class PlayerAbstract;
enum class Saved;
struct LevelResult;

class KeptResult
{
public:
	explicit KeptResult(PlayerAbstract& owner) : player_(owner) {}

	void keep(const LevelResult& result); // of the attempt in play, as it stands now
	void book();                          // what the file holds, unless it is another player's

	// The attempt is over and booked. `upload`: the operation that tells the server, or 0.
	void noteBooked(std::int64_t upload = 0);
	bool wasBooked(const std::string& attempt) const { return attempt == booked_; }
	Saved saveBooked() const; // the row; for the save of the levels

	// Empties the file once the booking is saved, or the server has it. Not before: a crash in between would lose
	// the win.
	void dropWhenSafe(bool saved);

	// The same player, whose data has come anew from the server: the attempt in play keeps its name.
	void goOnFrom(const KeptResult& before) { attempt_ = before.attempt_; }

private:
	PlayerAbstract& player_;
	std::string attempt_; // names the attempt in the file, until it is booked
	std::string booked_;
	bool is_over_ = false; // the file holds what is booked by now
	std::int64_t upload_ = 0;
};
