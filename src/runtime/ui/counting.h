// The counters of coins, gold and energy, over the map and above a shop. They show at once what the player
// spends. They show what he wins when the first coin, piece of gold or flame of it arrives, though he can
// spend it before.
#pragma once

#include <string>

class Label;

enum class Balance
{
	coins,
	gold,
	energy
};

// Something flies to a counter, and its first piece arrives in so many seconds.
void flightSetsOff(Balance balance, double seconds);

// What was won sets off later, when a wheel has stopped. All counters wait until the next flight begins, and
// no longer than this.
constexpr double longest_show = 30;
void holdBalances(double at_most = longest_show);

// What was won sets off when the player gets there, however long that takes: a level's reward with its stars, what
// letters have brought when the mailbox closes.
enum class Later
{
	stars,
	letters
};
void keepForLater(Later what, Balance balance, long long amount); // as it is booked
void tellWhatWasKept(Later what); // once it has set off, or when nothing will fly

// The part of a balance that is told now. A screen asks from a timer, never in the call that books a reward:
// what flies sets off a moment later.
long long toldOf(Balance balance, long long owned);
std::string energyLine(long long owned, long long most); // "12/30", as far as it is told

// Lets the label count from the number that it has `shown` to the one that is told now. A label that has
// shown nothing yet (-1) gets the number at once.
void showBalance(Label& label, Balance balance, long long owned, long long& shown);

void forgetBalances(); // another player, or a new start
