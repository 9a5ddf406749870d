// Mail on the server: delivery into a player's mailbox, and the letters that the game itself writes.
#pragma once

#include "rules/shop/rewards.h"
#include "rules/social.h"
#include "server/person.h"
#include "server/player_data.h"

void deliver(PlayerData& to, MailRecord mail);                // gives it a number that this box has never had
MailRecord letterWith(const Reward& gift, const char* title); // from the garden; it holds one kind of item
MailRecord mailFrom(const Person& sender, int type);

std::int64_t countMails(const PlayerData& player, int type);
bool holdsMail(const PlayerData& player, int type, std::int64_t sender);
void dropMails(PlayerData& player, int type, std::int64_t sender);

void deliverLetters(PlayerData& player, std::int64_t time); // those that are due, each once
