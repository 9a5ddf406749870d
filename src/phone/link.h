// The one connection to the game's servers. No call blocks, and no callback runs inside the call that caused
// it: events arrive in a later frame.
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

// The message is dropped when there is no connection.
void cClientSend(int service, std::int64_t account_id, const Value::List& message);

// --- transports: tests and `playtest` put their own in place of TCP ---

class Wire // an end of a connection; it closes when it is dropped
{
public:
	virtual ~Wire() = default;
	virtual void send(std::string_view bytes) = 0;
	// After `lost`: it broke, and was not closed in good order.
	virtual bool wasCutOff() const { return false; }
};

struct WireEvents
{
	std::function<void(bool up)> answered; // once
	std::function<void(std::string_view bytes)> received;
	std::function<void()> lost;
};

using Dial = std::function<std::unique_ptr<Wire>(const std::string& host, std::int64_t port, WireEvents)>;
void dialWith(Dial dial); // null: TCP
// Through the transport that is set.
std::unique_ptr<Wire> dialServer(const std::string& host, std::int64_t port, WireEvents events);
