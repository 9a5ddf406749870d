#include "phone/link.h"

#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "core/tcp_connection.h"
#include "rules/protocol/wire.h"

#include <chrono>
#include <deque>
#include <utility>

namespace
{
constexpr double look_period = 1.0 / 60;               // s
constexpr std::size_t most_unsent = 4 * longest_frame; // a server that takes nothing more is no connection
constexpr auto time_a_frame = std::chrono::milliseconds(3); // however much a server sends

// What goes on over the network, for all connections. Looked at once a frame, while there is one.
// It is never taken down: that would wait for a name server that does not answer, and the game with it.
asio::io_context& network()
{
	static asio::io_context& io = *new asio::io_context;
	return io;
}

class TcpWire : public Wire
{
public:
	TcpWire(const std::string& host, std::int64_t port, WireEvents events)
		: talk_(std::make_shared<TcpConnection>(asio::ip::tcp::socket(network()), most_unsent)),
		  answered_(std::make_shared<Answered>(std::move(events.answered)))
	{
		talk_->received = std::move(events.received);
		talk_->lost = std::move(events.lost);
		resolver_.async_resolve(host, std::to_string(port),
			[talk = talk_, answered = answered_](const asio::error_code& failed, const auto& places)
			{ failed ? answer(*answered, false) : connect(talk, answered, places); });
		every(look_period, looking_, look);
	}
	~TcpWire() override
	{
		*answered_ = nullptr;
		talk_->received = nullptr;
		talk_->lost = nullptr;
		talk_->close();
	}

	void send(std::string_view bytes) override { talk_->send(bytes); }

private:
	using Answered = decltype(WireEvents::answered);

	static void connect(const std::shared_ptr<TcpConnection>& talk, const std::shared_ptr<Answered>& answered,
		const asio::ip::tcp::resolver::results_type& places)
	{
		if (!*answered)
			return; // hung up meanwhile
		asio::async_connect(talk->socket, places,
			[talk, answered](const asio::error_code& failed, const auto&)
			{
				asio::error_code ignored;
				if (!failed)
					talk->socket.set_option(asio::ip::tcp::no_delay(true), ignored);
				answer(*answered, !failed);
				if (!failed)
					talk->read();
			});
	}

	static void answer(const Answered& answered, bool up)
	{
		if (const Answered told = answered)
			told(up);
	}

	static void look()
	{
		network().restart();
		const auto until = std::chrono::steady_clock::now() + time_a_frame;
		while (network().poll_one() > 0 && std::chrono::steady_clock::now() < until)
			;
	}

	std::shared_ptr<TcpConnection> talk_;
	std::shared_ptr<Answered> answered_; // emptied when nobody waits any more
	asio::ip::tcp::resolver resolver_{network()};
	Lifetime looking_;
};

std::unique_ptr<Wire> dialTcp(const std::string& host, std::int64_t port, WireEvents events)
{
	if (host.empty() || port < 1 || port > 65535)
		return nullptr;
	return std::make_unique<TcpWire>(host, port, std::move(events));
}

enum class LinkState
{
	none,
	connecting,
	up
};

LinkEvents game;
Dial dial = dialTcp;
std::unique_ptr<Wire> wire;
LinkState state = LinkState::none;
FrameReader incoming;
double last_heard = 0;
int connection = 0; // events of an earlier one count for nothing

void drop()
{
	state = LinkState::none;
	++connection;
	incoming = {};
	wire.reset();
}

void answered(bool up)
{
	if (!up)
		drop();
	else
		state = LinkState::up;
	if (const auto told = game.connected)
		told(up ? 0 : 1);
}

void lost()
{
	drop();
	if (const auto told = game.lost)
		told();
}

void received(std::string_view bytes)
{
	const int present = connection;
	last_heard = gameTime();
	incoming.take(bytes);
	while (const std::optional<Frame> frame = incoming.next())
	{
		if (const auto told = game.message)
			told(frame->header, frame->values);
		if (present != connection)
			return;
	}
	if (!incoming.isBroken())
		return;
	force_print("a server sent what is no message; the connection is closed");
	lost();
}
}

void openLink(LinkEvents events)
{
	drop();
	last_heard = 0;
	game = std::move(events);
}

void dialWith(Dial way)
{
	drop();
	dial = way ? std::move(way) : dialTcp;
}

std::unique_ptr<Wire> dialServer(const std::string& host, std::int64_t port, WireEvents events)
{
	return dial(host, port, std::move(events));
}

bool ConnectServer(const std::string& host, std::int64_t port)
{
	drop();
	const auto ifPresent = [present = connection](auto event)
	{
		return [present, event](auto... details)
		{
			if (present == connection)
				event(details...);
		};
	};
	wire = dial(host, port,
		{.answered = ifPresent(answered), .received = ifPresent(received), .lost = ifPresent(lost)});
	state = wire ? LinkState::connecting : LinkState::none;
	return wire != nullptr;
}

void DisconnectServer()
{
	drop();
}

bool cNetCheckConnected()
{
	return state == LinkState::up;
}

bool cNetCheckConnecting()
{
	return state == LinkState::connecting;
}

double cNetLastHeard()
{
	return last_heard;
}

void cClientSend(int service, std::int64_t account_id, const Value::List& message)
{
	if (state != LinkState::up)
		return;
	const std::string bytes = packFrame({Value::List{service, 0, account_id}, message});
	if (bytes.empty())
		return force_print("a message is too long for any server, and is dropped");
	wire->send(bytes);
}
