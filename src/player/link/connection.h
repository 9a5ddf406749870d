// The game's link to its servers: connects, and notices a lost or silent link, in the background.
#pragma once

#include "core/lifetime.h"

#include <cstdint>
#include <functional>
#include <string>

void loadConnection(); // a new start of the game: no link, nothing waits for one

void wantLink(bool wanted); // false: the game neither connects nor waits for a server
bool linkIsWanted();

void SetAccountAddr(const std::string& host, std::int64_t port);
void LoginAccount(); // connects to the account service and asks it to log in

// `onConnect` runs once, when this connection is up.
void ConnectRemoteServer(const std::string& host, std::int64_t port, std::function<void()> onConnect);
std::string lastCalledServer(); // HOST:PORT

// For an open screen that waits for an answer. A lost link takes the answer along, so `ask` runs over each
// new link. Over the present one, the screen asks by itself.
void askOverEachNewLink(const Lifetime& owner, std::function<void()> ask);

void OnClientConnected(int result);
void OnClientDisconnected();

void messageHasCome();
void breakSilentLink(); // when no byte has come for 20 s after a request that expects an answer

// Whether a step of the login waits for an answer that may still come.
bool loginAwaitsAnswer();
bool serverIsSilent(); // no answer has come within the timeout
