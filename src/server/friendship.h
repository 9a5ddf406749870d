// What players do for each other: become friends, send energy, help at a gate. The other one may be a real
// player, who gets mail, or a neighbour, who answers after a while. Codes are those of rules/social.h, and 0
// when it was done.
#pragma once

#include "rules/social.h"
#include "server/world.h"

// --- friends ---
int askToBeFriends(PlayerData& player, std::int64_t other, bool intimate, World& world);
int befriend(PlayerData& asker, std::int64_t other, World& world);
int acceptRequest(PlayerData& player, const MailRecord& request, World& world);
void becomeIntimate(PlayerData& player, std::int64_t other, World& world); // of two who are friends
bool unfriend(PlayerData& player, std::int64_t other, World& world);
void describe(FriendRecord& record, const Person& person); // name, face, and how far they have come
void refreshFriends(PlayerData& player, World& world);     // describes each anew

// --- energy ---
int sendEnergy(PlayerData& player, std::int64_t other, World& world);
bool receiveEnergy(PlayerData& player, const Person& sender); // false: the box is full or gifts are unwelcome
int takeEnergy(PlayerData& player, std::int64_t sender);

// --- gates ---
int askForHelp(PlayerData& player, std::int64_t gate, const Value::List& friends, World& world);
bool needsHelp(const PlayerData& asker, std::int64_t gate, std::int64_t helper);
void addHelper(PlayerData& asker, std::int64_t helper);
int helpAtGate(PlayerData& player, const MailRecord& request, World& world);
void dropNeedlessRequests(PlayerData& player, World& world); // of those who got through by other means
