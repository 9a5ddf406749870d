#include "server/doors.h"

#include "core/log.h"
#include "core/tcp_talk.h"

#include <set>
#include <utility>

namespace
{
using asio::ip::tcp;

constexpr std::size_t most_guests = 64;
constexpr std::size_t most_unsent = 8 * longest_frame; // for a game that reads nothing
}

struct ServerDoors::Hall
{
	asio::io_context io;
	tcp::acceptor door{io};
	std::set<std::weak_ptr<TcpTalk>, std::owner_less<>> guests;

	bool listen(const std::string& address, std::int64_t port)
	{
		asio::error_code failed;
		const tcp::endpoint place(
			asio::ip::make_address_v4(address, failed), static_cast<unsigned short>(port));
		if (failed)
			return false;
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
		const auto guest = std::make_shared<TcpTalk>(std::move(socket), most_unsent);
		guests.insert(guest);
		const std::weak_ptr<TcpTalk> known = guest;
		const auto withGuest = [known](auto action)
		{
			return [known, action](const auto&... details)
			{
				if (const auto present = known.lock())
					action(*present, details...);
			};
		};
		const int number = server.connected(
			{.send = withGuest([](TcpTalk& to, const std::string& bytes) { to.send(bytes); }),
				.close = withGuest([](TcpTalk& to) { to.close(); })});
		guest->received = [&server, number](std::string_view bytes) { server.received(number, bytes); };
		guest->lost = [&server, number] { server.disconnected(number); };
		guest->read();
	}
};

ServerDoors::ServerDoors(const std::string& address, std::int64_t wished_port)
	: hall_(std::make_unique<Hall>())
{
	if (!hall_->listen(address, wished_port) && !hall_->listen(address, 0))
		force_print("the game's own server cannot be reached at", address);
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
