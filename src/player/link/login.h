// The way into the game through three services: the account service names account, player and gate, the gate
// lets the game in, the world logs the player in. Then it is decided whose data counts, the device's or the
// server's. Each step belongs to a state of `g_client` and ends by entering the next one.
#pragma once

#include "rules/protocol/packet.h"

#include <functional>

void beginLogin(int login_type); // LOGIN_TYPE_...

// `prepare` runs before each login at the built-in server; when it returns false, that login is given up. May
// be empty.
void beforeLoginAtHome(std::function<bool()> prepare);

void SendAccountLoginRequest(int login_type, bool take_over = false);
void LoginGate();
void LoginPlayer();
void LoginCheckPacket();

// Plays on what the device holds. False when it could not be read: then a new player plays in memory.
bool GoToLocalDataMode();
// Called when a login has failed before the game is entered.
void fallBackToLocalData();
void loginIsComplete(); // the game opens

// The login has named another account in the middle of a level. The level and its result belong to the player
// who began it. The other account's player comes after them, and until then this server hears nothing.
bool accountWaitsForLevel();

// --- answers ---
void A_C_ClientLoginResp(const Value& header, Packet& packet);
void G_C_LoginGateResp(const Value& header, Packet& packet);
void W_C_PlayerLoginResp(const Value& header, Packet& packet);
void P_C_RequestPlayerDataResp(const Value& header, Packet& packet);
