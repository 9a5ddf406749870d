#include "phone/link.h"

#include "core/log.h"
#include "core/steps.h"
#include "rules/wire.h"

#include <asio.hpp>

#include <array>
#include <deque>
#include <utility>

namespace
{
constexpr double look_period = 1.0 / 60;               // s
constexpr std::size_t most_unsent = 4 * longest_frame; // a server that takes nothing more is no connection

// What goes on over the network, for all connections. Looked at once a frame, while there is one.
asio::io_context& network()
{
	static asio::io_context io;
	return io;
}

// One connection. Whatever is under way holds a share of it.
struct Talk : std::enable_shared_from_this<Talk>
{
	explicit Talk(WireEvents told) : events(std::move(told)) {}

	asio::ip::tcp::socket socket{network()};
	asio::ip::tcp::resolver resolver{network()};
	WireEvents events;
	std::array<char, 16 * 1024> buffer = {};
	std::string unsent, being_sent;

	void open(const std::string& host, const std::string& port)
	{
		resolver.async_resolve(host, port,
			[talk = shared_from_this()](const asio::error_code& failed, const auto& places)
			{ failed ? talk->answer(false) : talk->connect(places); });
	}

	void connect(const asio::ip::tcp::resolver::results_type& places)
	{
		asio::async_connect(socket, places,
			[talk = shared_from_this()](const asio::error_code& failed, const auto&)
			{
				talk->answer(!failed);
				if (!failed)
					talk->read();
			});
	}

	void answer(bool up)
	{
		asio::error_code ignored;
		if (up)
			socket.set_option(asio::ip::tcp::no_delay(true), ignored);
		if (const auto told = events.answered)
			told(up);
	}

	void read()
	{
		socket.async_read_some(asio::buffer(buffer),
			[talk = shared_from_this()](const asio::error_code& failed, std::size_t size)
			{
				if (failed)
					return talk->lose();
				if (const auto told = talk->events.received)
					told({talk->buffer.data(), size});
				talk->read();
			});
	}

	void send(std::string_view bytes)
	{
		unsent += bytes;
		if (unsent.size() > most_unsent)
			close();
		else if (being_sent.empty())
			write();
	}

	void write()
	{
		being_sent = std::exchange(unsent, {});
		if (being_sent.empty())
			return;
		asio::async_write(socket, asio::buffer(being_sent),
			[talk = shared_from_this()](const asio::error_code& failed, std::size_t)
			{
				talk->being_sent.clear();
				if (!failed)
					talk->write();
			});
	}

	void lose()
	{
		if (const auto told = std::exchange(events, {}).lost)
			told();
	}

	void close() // whoever reads learns of it at the next look
	{
		asio::error_code ignored;
		socket.close(ignored);
		resolver.cancel();
	}
};

class TcpWire : public Wire
{
public:
	TcpWire(const std::string& host, std::int64_t port, WireEvents events)
		: talk_(std::make_shared<Talk>(std::move(events)))
	{
		talk_->open(host, std::to_string(port));
		every(look_period, looking_, look);
	}
	~TcpWire() override
	{
		talk_->events = {};
		talk_->close();
	}

	void send(std::string_view bytes) override { talk_->send(bytes); }

private:
	static void look()
	{
		network().restart();
		network().poll();
	}

	std::shared_ptr<Talk> talk_;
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
	game = std::move(events);
}

void dialWith(Dial way)
{
	drop();
	dial = way ? std::move(way) : dialTcp;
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

void cClientSend(int service, std::int64_t account_id, const Value::List& message)
{
	if (state != LinkState::up)
		return;
	const std::string bytes = packFrame({Value::List{service, 0, account_id}, message});
	if (bytes.empty())
		return force_print("a message is too long for any server, and is dropped");
	wire->send(bytes);
}
