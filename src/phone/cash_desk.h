// The cash desk simulates the payment providers, which a desktop cannot reach: a trial that costs nothing. A
// payment is kept in a file from its start until the game has stored its goods. The game's server learns of a
// success before the game does, as it would from a provider. An unfinished payment is reported again in the
// next run.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct TrialPayment
{
	std::int64_t id = 0;
	std::int64_t player = 0;
	int pay_type = 0;
	std::int64_t index = 0;
	std::string product = {};
	std::string price = {};
	bool by_app = false; // the catalogue, through Alipay or WeChat Pay
};

enum class DeskAnswer
{
	ask, // the sheet opens
	pay,
	cancel,
	fail,
	never // no answer comes
};

// The callbacks that the game gives to the cash desk.
struct DeskCallbacks
{
	std::function<std::int64_t()> player;         // the player's id; 0 while there is no link
	std::function<void(const TrialPayment&)> ask; // shows the sheet, which calls `answerAtDesk`
	// Reports it to the server, which answers to `serverKnowsPayment`.
	std::function<void(const TrialPayment&)> leave;
};
void openCashDesk(DeskCallbacks callbacks);

void answerAtDesk(std::int64_t payment, DeskAnswer answer);
void serverKnowsPayment(std::int64_t payment);
// Reports to the game a payment that the server knows, but that was made on another device. False when this
// desk has it in its own book.
bool takeOverPayment(const TrialPayment& payment);

// For tests: how every payment ends from now on, and how many seconds it takes.
void answerPayments(DeskAnswer answer, double late = 0);
