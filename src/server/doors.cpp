#include "server/doors.h"

#include "core/tcp_talk.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <utility>

namespace
{
using asio::ip::tcp;
using Clock = std::chrono::steady_clock;
using Standing = GameServer::Standing;

constexpr auto time_a_frame = std::chrono::milliseconds(3);
constexpr int newcomers_a_frame = 8;
constexpr std::size_t most_guests = 64;
constexpr std::size_t places_for_this_machine = 8; // besides those: the host always gets in
constexpr double time_to_log_in = 10;              // s
constexpr double time_to_speak = 1;                // s in which a newcomer does not count as silent
constexpr double time_for_a_document = 60;         // or a report
constexpr int socket_buffer = 64 * 1024; // bytes; the megabytes that the system would allow take long to free
constexpr std::size_t most_unsent = 8 * longest_frame; // for a game that reads nothing

struct Guest
{
	std::shared_ptr<TcpTalk> talk;
	int number = 0; // by which the server knows it
	double age = 0; // s

	bool isGone() const { return !talk->socket.is_open(); }
};

// Whether there was anything to do.
bool takeTurn(GameServer& server, const Guest& guest)
{
	if (guest.isGone() || guest.talk->unsent() > longest_frame)
		return false;
	if (server.serveNext(guest.number))
		return true;
	std::array<char, 16 * 1024> bytes;
	asio::error_code failed;
	const std::size_t size = guest.talk->socket.read_some(asio::buffer(bytes), failed);
	if (!failed)
		server.take(guest.number, {bytes.data(), size});
	else if (failed != asio::error::would_block)
		guest.talk->close();
	return !failed;
}

bool hasStayedTooLong(const GameServer& server, const Guest& guest)
{
	const Standing standing = server.standingOf(guest.number);
	const bool is_under_way = standing == Standing::asking || guest.talk->unsent() > 0;
	return standing != Standing::logged_in &&
		guest.age > (is_under_way ? time_for_a_document : time_to_log_in);
}
}

struct ServerDoors::Hall
{
	asio::io_context io;
	tcp::acceptor door{io};
	std::deque<Guest> guests; // whose turn is next stands first

	bool listen(const std::string& address, std::int64_t port)
	{
		asio::error_code failed;
		const tcp::endpoint place(
			asio::ip::make_address_v4(address, failed), static_cast<unsigned short>(port));
		if (failed)
			return false;
		door.open(place.protocol(), failed);
		door.set_option(tcp::acceptor::reuse_address(true), failed);
		door.non_blocking(true, failed);
		door.bind(place, failed);
		if (!failed)
			door.listen(asio::socket_base::max_listen_connections, failed);
		if (failed)
			door.close();
		return !failed;
	}

	void letIn(GameServer& server)
	{
		for (int newcomer = 0; newcomer < newcomers_a_frame; ++newcomer)
		{
			asio::error_code failed;
			tcp::socket socket = door.accept(failed);
			if (failed)
				return;
			const asio::ip::address here = socket.local_endpoint(failed).address();
			const asio::ip::address there = socket.remote_endpoint(failed).address();
			const bool is_local = there.is_loopback() || there == here;
			if (!failed && makeRoom(server, most_guests + (is_local ? places_for_this_machine : 0)))
				welcome(server, std::move(socket), here.to_string(), is_local);
		}
	}

	// In a full hall, the one who has been silent longest gives way; a player never does.
	bool makeRoom(GameServer& server, std::size_t places)
	{
		if (guests.size() < places)
			return true;
		const auto claim = [&server](const Guest& guest)
		{
			const Standing least = guest.age < time_to_speak ? Standing::asking : Standing::stranger;
			return std::pair(std::max(server.standingOf(guest.number), least), -guest.age);
		};
		const Guest& weakest = *std::ranges::min_element(guests, {}, claim);
		if (server.standingOf(weakest.number) == Standing::logged_in)
			return false;
		weakest.talk->close();
		seeOut(server);
		return true;
	}

	void welcome(GameServer& server, tcp::socket socket, std::string address, bool is_local)
	{
		asio::error_code ignored;
		socket.non_blocking(true, ignored);
		socket.set_option(tcp::socket::keep_alive(true), ignored); // a machine that is gone frees its place
		socket.set_option(tcp::socket::send_buffer_size(socket_buffer), ignored);
		socket.set_option(tcp::socket::receive_buffer_size(socket_buffer), ignored);
		const auto talk = std::make_shared<TcpTalk>(std::move(socket), most_unsent);
		const int number = server.connected({.send = [talk](const std::string& bytes) { talk->send(bytes); },
			.close = [talk] { talk->close(); },
			.own_address = std::move(address),
			.is_local = is_local});
		guests.push_front({talk, number});
	}

	void seeOut(GameServer& server)
	{
		for (const Guest& guest : guests)
			if (guest.isGone())
				server.disconnected(guest.number);
		std::erase_if(guests, [](const Guest& guest) { return guest.isGone(); });
	}

	void serve(GameServer& server, Clock::time_point until)
	{
		for (std::size_t idle = 0; idle < guests.size() && Clock::now() < until && !server.waitsForDisk();)
		{
			guests.push_back(std::move(guests.front()));
			guests.pop_front();
			idle = takeTurn(server, guests.back()) ? 0 : idle + 1;
		}
	}
};

ServerDoors::ServerDoors(const std::string& address, std::int64_t wished_port)
	: hall_(std::make_unique<Hall>())
{
	if (!hall_->listen(address, wished_port))
		hall_->listen(address, 0);
}

ServerDoors::~ServerDoors() = default;

std::int64_t ServerDoors::port() const
{
	asio::error_code failed;
	const tcp::endpoint place = hall_->door.local_endpoint(failed);
	return failed ? 0 : place.port();
}

void ServerDoors::look(GameServer& server, double seconds_since_last_look)
{
	const Clock::time_point until = Clock::now() + time_a_frame;
	hall_->io.restart();
	hall_->io.poll(); // what waits to be sent goes on
	for (Guest& guest : hall_->guests)
	{
		guest.age += seconds_since_last_look;
		if (hasStayedTooLong(server, guest))
			guest.talk->close();
	}
	hall_->seeOut(server);
	hall_->letIn(server);
	if (!server.waitsForDisk())
		server.tellNextNews();
	hall_->serve(server, until);
}
