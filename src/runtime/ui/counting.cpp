#include "runtime/ui/counting.h"

#include "core/clock.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/text/formats.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{
constexpr float count_seconds = 0.7f;

struct Account
{
	long long owned = -1;  // when it was looked at last
	long long untold = 0;  // the part of it that is on its way
	double arrives_at = 0; // in game time
};
std::array<Account, 3> accounts;
double held_until = 0; // in game time, for all of them

bool isAhead(double time)
{
	return time > gameTime() + time_rounding;
}

bool waits(const Account& account)
{
	return isAhead(held_until) || isAhead(account.arrives_at);
}

Account& accountOf(Balance balance)
{
	return accounts.at(static_cast<std::size_t>(balance));
}

// A number that was still growing when the next reward set off reads whole until that arrives.
void countTo(Label& label, Balance balance, long long from, long long to)
{
	const auto showPart = [&label, balance, from, to](float part)
	{
		const bool stands_still = to > from && waits(accountOf(balance));
		const double way = static_cast<double>(to - from) * part;
		label.setText(getCommaNumberString(stands_still ? to : from + static_cast<long long>(way)));
	};
	label.stopActions();
	label.squash = {1, 1};
	label.run(together(easeOut(during(count_seconds, showPart)),
		sequence(squashTo(0.12f, {1.25f, 1.25f}), overshoot(squashTo(0.25f, {1, 1})))));
}
}

void letBalanceWait(Balance balance, double seconds)
{
	held_until = 0;
	if (double& arrives_at = accountOf(balance).arrives_at; !isAhead(arrives_at))
		arrives_at = gameTime() + seconds;
}

void letBalancesWait(double at_most)
{
	held_until = gameTime() + at_most;
}

long long toldOf(Balance balance, long long owned)
{
	Account& account = accountOf(balance);
	const long long before = std::exchange(account.owned, owned);
	if (!waits(account) || before < 0)
		account.untold = 0;
	else if (owned > before)
		account.untold += owned - before;
	account.untold = std::min(account.untold, owned);
	return owned - account.untold;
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
		countTo(label, balance, before, told);
}
