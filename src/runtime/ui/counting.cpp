#include "runtime/ui/counting.h"

#include "core/clock.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/text/formats.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>
#include <utility>
#include <vector>

namespace
{
constexpr float count_seconds = 0.7f;
constexpr float swells_to = 1.25f;
constexpr float widest_swollen = 78; // points: the frame above a shop has no room for more
constexpr double unknown_yet = std::numeric_limits<double>::infinity();

// All times are game time.
struct Gain
{
	long long amount;
	double arrives_at; // `unknown_yet` until it sets off
};

struct Account
{
	long long owned = -1; // when it was looked at last
	std::vector<Gain> on_its_way;
	std::array<long long, 2> kept{}; // by `Later`
	double waits_since = 0;          // the newest flight, or the last wheel, has begun
	double arrives_at = 0;           // the first piece of the newest flight
};
std::array<Account, 3> accounts;
double held_until = 0; // for all of them

bool isAhead(double time)
{
	return time > gameTime() + time_rounding;
}

bool hasArrived(const Gain& gain)
{
	return !isAhead(gain.arrives_at == unknown_yet ? held_until : gain.arrives_at);
}

Account& accountOf(Balance balance)
{
	return accounts.at(static_cast<std::size_t>(balance));
}

long long& keptIn(Account& account, Later what)
{
	return account.kept.at(static_cast<std::size_t>(what));
}

long long numberOn(const Label& label)
{
	std::string digits = label.text();
	std::erase(digits, ',');
	return std::atoll(digits.c_str());
}

// How large a number grows for a moment while it counts.
float swollen(Label& label, long long from, long long to)
{
	label.setText(getCommaNumberString(std::max(from, to)));
	const float fits = widest_swollen / label.size.width;
	label.setText(getCommaNumberString(from));
	return std::clamp(fits, 1.0f, swells_to);
}

// A counter that is still growing when the next reward sets off jumps to its goal, and waits there for that
// reward.
void countTo(Label& label, Balance balance, long long to)
{
	const long long from = numberOn(label);
	const float swell = swollen(label, from, to);
	const auto showPart = [&label, balance, from, to, began = gameTime()](float part)
	{
		const bool stands_still = to > from && accountOf(balance).waits_since > began;
		const double way = static_cast<double>(to - from) * part;
		label.setText(getCommaNumberString(stands_still ? to : from + static_cast<long long>(way)));
	};
	label.stopActions();
	label.squash = {1, 1};
	label.run(together(easeOut(during(count_seconds, showPart)),
		sequence(squashTo(0.12f, {swell, swell}), overshoot(squashTo(0.25f, {1, 1})))));
}
}

void flightSetsOff(Balance balance, double seconds)
{
	held_until = 0;
	Account& account = accountOf(balance);
	account.waits_since = gameTime();
	// A player who takes one letter after another sees the energy of all with the first flames.
	if (balance != Balance::energy || !isAhead(account.arrives_at))
		account.arrives_at = gameTime() + seconds;
	for (Gain& gain : account.on_its_way)
		gain.arrives_at = std::min(gain.arrives_at, account.arrives_at);
}

void holdBalances(double at_most)
{
	held_until = gameTime() + at_most;
	for (Account& account : accounts)
		account.waits_since = gameTime();
}

void keepForLater(Later what, Balance balance, long long amount)
{
	Account& account = accountOf(balance);
	keptIn(account, what) += amount;
	if (account.owned >= 0)
		account.owned += amount; // the next look must not take it for something that flies now
}

void tellWhatWasKept(Later what)
{
	for (Account& account : accounts)
		if (const long long amount = std::exchange(keptIn(account, what), 0); amount > 0)
			account.on_its_way.push_back({amount, account.arrives_at});
}

long long toldOf(Balance balance, long long owned)
{
	Account& account = accountOf(balance);
	const long long before = std::exchange(account.owned, owned);
	if (before >= 0 && owned > before)
		account.on_its_way.push_back(
			{owned - before, isAhead(held_until) ? unknown_yet : account.arrives_at});
	std::erase_if(account.on_its_way, hasArrived);

	long long told = owned;
	for (const long long amount : account.kept)
		told -= amount;
	for (const Gain& gain : account.on_its_way)
		told -= gain.amount;
	return std::max(told, 0LL);
}

std::string energyLine(long long owned, long long most)
{
	return std::to_string(toldOf(Balance::energy, owned)) + "/" + std::to_string(most);
}

void showBalance(Label& label, Balance balance, long long owned, long long& shown)
{
	const long long told = toldOf(balance, owned);
	const long long before = std::exchange(shown, told);
	if (before < 0)
		label.setText(getCommaNumberString(told));
	else if (before != told)
		countTo(label, balance, told);
}

void forgetBalances()
{
	accounts = {};
	held_until = 0;
}
