// The lucky draw's prize is booked at once and claimed by a direct operation, which a breaking link can lose.
// So each claim stays in the settings until the server has answered it, and goes out again over every new
// link. The server takes it once for the day that it names.
#pragma once

#include <cstdint>

void sendLuckyClaim(std::int64_t row, std::int64_t time);
void sendLuckyClaimsAgain(); // over a new link
void luckyClaimWasAnswered();
int unansweredLuckyClaims();
void forgetUnansweredLuckyPrizes(); // the server's purse comes, with the prizes that its own records tell of
