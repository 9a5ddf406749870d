#include "server/doors.h"

#include "core/log.h"

#include <asio.hpp>

#include <array>
#include <set>
#include <utility>

namespace
{
using asio::ip::tcp;

constexpr std::size_t most_guests = 64;
constexpr std::size_t most_unsent = 8 * longest_frame; // for a game that reads nothing

// One game at the door. Whatever is under way holds a share of it.
struct Guest : std::enable_shared_from_this<Guest>
{
	Guest(tcp::socket from, GameServer& to) : socket(std::move(from)), server(to) {}

	tcp::socket socket;
	GameServer& server;
	int number = 0;
	std::array<char, 16 * 1024> buffer = {};
	std::string unsent, being_sent;

	void read()
	{
		socket.async_read_some(asio::buffer(buffer),
			[guest = shared_from_this()](const asio::error_code& failed, std::size_t size)
			{
				if (failed)
					return guest->server.disconnected(guest->number);
				guest->server.received(guest->number, {guest->buffer.data(), size});
				guest->read();
			});
	}

	void send(const std::string& bytes)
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
			[guest = shared_from_this()](const asio::error_code& failed, std::size_t)
			{
				guest->being_sent.clear();
				if (!failed)
					guest->write();
			});
	}

	void close()
	{
		asio::error_code ignored;
		socket.close(ignored);
	}
};
}

struct ServerDoors::Hall
{
	asio::io_context io;
	tcp::acceptor door{io};
	std::set<std::weak_ptr<Guest>, std::owner_less<>> guests;

	bool listen(std::int64_t port)
	{
		const tcp::endpoint place(asio::ip::address_v4::loopback(), static_cast<unsigned short>(port));
		asio::error_code failed;
		door.open(place.protocol(), failed);
		door.set_option(tcp::acceptor::reuse_address(true), failed);
		door.bind(place, failed);
		if (!failed)
			door.listen(asio::socket_base::max_listen_connections, failed);
		if (failed)
			door.close();
		return !failed;
	}

	void letIn(GameServer& server)
	{
		door.async_accept(
			[this, &server](const asio::error_code& failed, tcp::socket socket)
			{
				if (failed == asio::error::operation_aborted)
					return;
				std::erase_if(guests, [](const auto& guest) { return guest.expired(); });
				if (!failed && guests.size() < most_guests)
					welcome(server, std::move(socket));
				letIn(server);
			});
	}

	void welcome(GameServer& server, tcp::socket socket)
	{
		const auto guest = std::make_shared<Guest>(std::move(socket), server);
		guests.insert(guest);
		const std::weak_ptr<Guest> known = guest;
		const auto withGuest = [known](auto action)
		{
			return [known, action](const auto&... details)
			{
				if (const auto present = known.lock())
					action(*present, details...);
			};
		};
		guest->number =
			server.connected({.send = withGuest([](Guest& to, const std::string& bytes) { to.send(bytes); }),
				.close = withGuest([](Guest& to) { to.close(); })});
		guest->read();
	}
};

ServerDoors::ServerDoors(std::int64_t wished_port) : hall_(std::make_unique<Hall>())
{
	if (!hall_->listen(wished_port) && !hall_->listen(0))
		force_print("the game's own server cannot be reached on this machine");
}

ServerDoors::~ServerDoors() = default;

std::int64_t ServerDoors::port() const
{
	asio::error_code failed;
	const tcp::endpoint place = hall_->door.local_endpoint(failed);
	return failed ? 0 : place.port();
}

void ServerDoors::open(GameServer& server)
{
	if (hall_->door.is_open())
		hall_->letIn(server);
}

void ServerDoors::look()
{
	hall_->io.restart();
	hall_->io.poll();
}
