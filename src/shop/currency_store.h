// Where the player tops up: coins for gold on one page, gold for real money on the other. It sells nothing
// itself: it asks the server or the cash desk, and shows what has come of it.
#pragma once

#include <cstdint>
#include <functional>

void loadCurrencyStore();

// On Android. The first purchase of a pack, which brings a bonus, has an index of its own.
std::int64_t buyIndexOfPack(std::int64_t pack);
void payForGoldPack(std::int64_t pack, int pay_type);

void buyCoinPack(std::int64_t pack, std::function<void()> close); // needs the gold; see link/requests.h

// The balance as a screen saw it last. The same purchase is told more than once,
// and flies only the first time.
struct SeenBalance
{
	std::int64_t gold = 0;
	std::int64_t money = 0;

	void look();
	void flyGainIn();
};
