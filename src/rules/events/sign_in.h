// The sign-in: once a day, in rounds of thirty days. The n-th day that is signed brings the n-th reward,
// whatever its date, and a day that was missed can be made up for gold. Its days begin at 00:00 UTC all over
// the world. The calendar screen, the player's data and the server all use these functions.
#pragma once

#include "rules/levels/level_results.h"
#include "rules/shop/rewards.h"

#include <vector>

constexpr int days_of_a_round = 30;
constexpr int greatest_milestone = 28;

std::int64_t signInDayOf(std::int64_t time); // days since 1970
bool isMilestone(int ordinal);
Reward rewardOfDay(int ordinal); // a package among its items is not given: it goes on sale

// The state of the round at a given time.
struct SignInRound
{
	std::int64_t offset = 0; // days since it began
	int count = 0;           // days signed; 0 when it is over
	bool signed_today = false;
	bool lapsed = false;    // five days in a row were missed, its time is up, or the clock stands before it
	bool completed = false; // all thirty were signed, before today

	bool isOver() const { return lapsed || completed; } // the next sign-in begins a new one
	std::int64_t missed() const { return offset + 1 - count; }
};
SignInRound roundAt(const BasicRecord& basic, std::int64_t time);

std::int64_t makeUpPrice(const BasicRecord& basic); // gold; it rises within a round

// A roll of 1 puts a package on sale on a day without items.
// The more often the player comes, the rarer that roll.
int highestRoll(const BasicRecord& basic, std::int64_t time);

// Which side carries out the sign-in. The phone pays a milestone only to a player who has reached the
// greatest milestone, in this round or the one before.
enum class SignedBy
{
	phone,
	server
};
bool phoneWouldWithhold(const BasicRecord& basic, std::int64_t time); // the reward of today's sign-in

struct SignedDay
{
	int ordinal = 0; // 0: nothing was signed, and nothing has changed
	bool lacks_gold = false;
	bool withheld = false;
	std::vector<std::int64_t> sales = {}; // packages whose sale has begun

	Value told() const; // the list of signed days
};
SignedDay signToday(const PlayerBooks& books, std::int64_t time, std::int64_t roll, SignedBy who);
SignedDay makeUpDay(const PlayerBooks& books, std::int64_t time); // the earliest that is not signed
