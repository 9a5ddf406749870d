// No provider can be reached from a desktop, so it plays their part: a trial that costs nothing. A payment is
// kept in a file from its start until the game has stored its goods. Before the game hears of a success, its
// server does, as it would from a provider; what is not struck off is told again in the next run.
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
	never
};

// What the desk borrows from the game.
struct DeskHands
{
	std::function<std::int64_t()> player;           // who plays; 0 while there is no link
	std::function<void(const TrialPayment&)> ask;   // shows the sheet, which calls `answerAtDesk`
	std::function<void(const TrialPayment&)> leave; // at the server, whose word goes to `serverKnowsPayment`
};
void openCashDesk(DeskHands hands);

void answerAtDesk(std::int64_t payment, DeskAnswer answer);
void serverKnowsPayment(std::int64_t payment);

// For tests: how every payment ends from now on, and how many seconds it takes.
void answerPayments(DeskAnswer answer, double late = 0);
