// The phone's one connection to the game's servers. Nothing here waits, and nothing is answered inside the
// call that asked: what has come is told in a later frame.
#pragma once

#include "core/value.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct LinkEvents
{
	std::function<void(int result)> connected; // 0: the connection is up
	std::function<void()> lost;                // it broke, and the game had not asked for that
	std::function<void(const Value& header, const Value& message)> message;
};
void openLink(LinkEvents events); // a new start of the game: no connection yet

// One connection at a time: a new one takes the old one's place. False when it cannot even be tried.
bool ConnectServer(const std::string& host, std::int64_t port);
void DisconnectServer();
bool cNetCheckConnected();
bool cNetCheckConnecting();
double cNetLastHeard(); // when the latest byte came, in game time

// Lost when no connection stands.
void cClientSend(int service, std::int64_t account_id, const Value::List& message);

// --- for whoever brings another way to reach a server than the network ---

class Wire // an end of a connection; it closes when it is dropped
{
public:
	virtual ~Wire() = default;
	virtual void send(std::string_view bytes) = 0;
	virtual bool wasCutOff() const { return false; } // of a lost one that can tell this from a farewell
};

struct WireEvents
{
	std::function<void(bool up)> answered; // once
	std::function<void(std::string_view bytes)> received;
	std::function<void()> lost;
};

using Dial = std::function<std::unique_ptr<Wire>(const std::string& host, std::int64_t port, WireEvents)>;
void dialWith(Dial dial); // none: over the network
std::unique_ptr<Wire> dialServer(const std::string& host, std::int64_t port, WireEvents events); // that way
