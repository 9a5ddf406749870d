// What the numbers over the map and above a shop tell of a balance, step by step.
#include "runtime/ui/counting.h"

#include "core/clock.h"

#include <gtest/gtest.h>

namespace
{
struct Step
{
	const char* what;
	double seconds; // that pass before it
	void (*happens)();
	long long owned, told;
};

void nothing() {}
void coinsSetOff()
{
	flightSetsOff(Balance::coins, 1);
}
void goldSetsOff()
{
	flightSetsOff(Balance::gold, 1);
}
void wheelTurns()
{
	holdBalances();
}
void letterIsTaken()
{
	keepForLater(Later::letters, Balance::coins, 200);
}
void mailboxCloses()
{
	coinsSetOff();
	tellWhatWasKept(Later::letters);
}
}

TEST(Counting, TellsWhatIsSpentAtOnceAndWhatIsWonWhenItArrives)
{
	forgetBalances();
	const Step steps[] = {
		{"a first look", 0, nothing, 1000, 1000},
		{"won without a flight", 0, nothing, 1100, 1100},
		{"a reward flies", 0, coinsSetOff, 1600, 1100},
		{"some is spent meanwhile", 0.5, nothing, 1400, 900},
		{"the next reward puts nothing off", 0.3, coinsSetOff, 1500, 900},
		{"the first coin is there", 0.2, nothing, 1500, 1400},
		{"and that of the next reward", 0.8, nothing, 1500, 1500},
		{"more is spent than the number tells", 0, coinsSetOff, 4500, 1500},
		{"but less than is owned", 0.5, nothing, 500, 0},
		{"the rest arrives", 0.5, nothing, 500, 500},
		{"gold flies, and coins have none to wait for", 0, goldSetsOff, 600, 600},
		{"a wheel turns first", 0, wheelTurns, 900, 600},
		{"and for long", 17, nothing, 900, 600},
		{"then its prize sets off", 0, coinsSetOff, 900, 600},
		{"and arrives", 1, nothing, 900, 900},
		{"a wheel whose prize never flies", 0, wheelTurns, 1000, 900},
		{"keeps nothing for ever", longest_show, nothing, 1000, 1000},
		{"what a letter brings", 0, letterIsTaken, 1200, 1000},
		{"waits for as long as others are read", 100, nothing, 1150, 950},
		{"and sets off when the mailbox closes", 0, mailboxCloses, 1150, 950},
		{"to arrive", 1, nothing, 1150, 1150},
	};
	for (const Step& step : steps)
	{
		advanceGameTime(step.seconds);
		step.happens();
		EXPECT_EQ(toldOf(Balance::coins, step.owned), step.told) << step.what;
	}
}
