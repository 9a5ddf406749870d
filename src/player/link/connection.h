// The game's link to its servers, as it comes and goes behind the player's back.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

void loadConnection(); // a new start of the game: no link, nothing waits for one

void wantLink(bool wanted); // without, no server is called and none is waited for
bool linkIsWanted();

void SetAccountAddr(const std::string& host, std::int64_t port);
void LoginAccount(); // connects to the account service and asks it to log in

// `onConnect` runs once, when this connection is up.
void ConnectRemoteServer(const std::string& host, std::int64_t port, std::function<void()> onConnect);

void OnClientConnected(int result);
void OnClientDisconnected();

void messageHasCome();
void breakSilentLink(); // when no byte has come for 20 s after a request that expects an answer

// Whether a step of the login waits for an answer that may still come.
bool loginAwaitsAnswer();
bool serverIsSilent(); // for too long, since its last answer or since one was expected
