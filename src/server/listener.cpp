#include "server/listener.h"

#include "core/tcp_connection.h"

#include <netinet/tcp.h>
#include <sys/socket.h>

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
constexpr std::size_t most_peers = 64;
constexpr std::size_t places_for_this_machine = 8; // besides those: the host always gets in
constexpr double time_to_log_in = 10;              // s
constexpr double time_to_speak = 1;                // s in which a newcomer does not count as silent
constexpr double time_for_a_document = 60;         // or a report
constexpr int socket_buffer = 64 * 1024; // bytes; the megabytes that the system would allow take long to free
constexpr std::size_t most_unsent = 8 * longest_frame; // for a game that reads nothing

struct Peer
{
	std::shared_ptr<TcpConnection> connection;
	int number = 0; // by which the server knows it
	double age = 0; // s

	bool isGone() const { return !connection->socket.is_open(); }
};

// Whether there was anything to do.
bool takeTurn(GameServer& server, const Peer& peer)
{
	if (peer.isGone() || peer.connection->unsent() > longest_frame)
		return false;
	if (server.serveNext(peer.number))
		return true;
	std::array<char, 16 * 1024> bytes;
	asio::error_code failed;
	const std::size_t size = peer.connection->socket.read_some(asio::buffer(bytes), failed);
	if (!failed)
		server.take(peer.number, {bytes.data(), size});
	else if (failed != asio::error::would_block)
		peer.connection->close();
	return !failed;
}

// After a minute's silence the system asks whether the peer's machine is still there. It does not ask while a
// message is under way: that has to arrive within the last of these times.
void freePlaceOnceGone(tcp::socket& socket)
{
	asio::error_code ignored;
	socket.set_option(tcp::socket::keep_alive(true), ignored);
	for (const auto& [option, value] :
		{std::pair(TCP_KEEPIDLE, 60), {TCP_KEEPINTVL, 10}, {TCP_USER_TIMEOUT, 90'000}}) // s, s, ms
		::setsockopt(socket.native_handle(), IPPROTO_TCP, option, &value, sizeof(value));
}

bool hasStayedTooLong(const GameServer& server, const Peer& peer)
{
	const Standing standing = server.standingOf(peer.number);
	const bool is_under_way = standing == Standing::asking || peer.connection->unsent() > 0;
	return standing != Standing::logged_in &&
		peer.age > (is_under_way ? time_for_a_document : time_to_log_in);
}
}

struct ServerListener::Sockets
{
	asio::io_context io;
	tcp::acceptor acceptor{io};
	std::deque<Peer> peers; // whose turn is next stands first

	bool listen(const std::string& address, std::int64_t port)
	{
		asio::error_code failed;
		const tcp::endpoint place(
			asio::ip::make_address_v4(address, failed), static_cast<unsigned short>(port));
		if (failed)
			return false;
		acceptor.open(place.protocol(), failed);
		acceptor.set_option(tcp::acceptor::reuse_address(true), failed);
		acceptor.non_blocking(true, failed);
		acceptor.bind(place, failed);
		if (!failed)
			acceptor.listen(asio::socket_base::max_listen_connections, failed);
		if (failed)
			acceptor.close();
		return !failed;
	}

	void acceptNew(GameServer& server)
	{
		for (int newcomer = 0; newcomer < newcomers_a_frame; ++newcomer)
		{
			asio::error_code failed;
			tcp::socket socket = acceptor.accept(failed);
			if (failed)
				return;
			const asio::ip::address here = socket.local_endpoint(failed).address();
			const asio::ip::address there = socket.remote_endpoint(failed).address();
			const bool is_local = there.is_loopback() || there == here;
			if (!failed && freePlace(server, most_peers + (is_local ? places_for_this_machine : 0)))
				addPeer(server, std::move(socket), here.to_string(), is_local);
		}
	}

	// When all places are taken, the longest silent connection is closed; a player's never is.
	bool freePlace(GameServer& server, std::size_t places)
	{
		if (peers.size() < places)
			return true;
		const auto claim = [&server](const Peer& peer)
		{
			const Standing least = peer.age < time_to_speak ? Standing::asking : Standing::stranger;
			return std::pair(std::max(server.standingOf(peer.number), least), -peer.age);
		};
		const Peer& weakest = *std::ranges::min_element(peers, {}, claim);
		if (server.standingOf(weakest.number) == Standing::logged_in)
			return false;
		weakest.connection->close();
		removeClosed(server);
		return true;
	}

	void addPeer(GameServer& server, tcp::socket socket, std::string address, bool is_local)
	{
		asio::error_code ignored;
		socket.non_blocking(true, ignored);
		freePlaceOnceGone(socket);
		socket.set_option(tcp::socket::send_buffer_size(socket_buffer), ignored);
		socket.set_option(tcp::socket::receive_buffer_size(socket_buffer), ignored);
		const auto connection = std::make_shared<TcpConnection>(std::move(socket), most_unsent);
		const int number =
			server.connected({.send = [connection](const std::string& bytes) { connection->send(bytes); },
				.close = [connection] { connection->close(); },
				.own_address = std::move(address),
				.is_local = is_local});
		peers.push_front({connection, number});
	}

	void removeClosed(GameServer& server)
	{
		for (const Peer& peer : peers)
			if (peer.isGone())
				server.disconnected(peer.number);
		std::erase_if(peers, [](const Peer& peer) { return peer.isGone(); });
	}

	void serve(GameServer& server, Clock::time_point until)
	{
		for (std::size_t idle = 0; idle < peers.size() && Clock::now() < until && !server.waitsForDisk();)
		{
			peers.push_back(std::move(peers.front()));
			peers.pop_front();
			idle = takeTurn(server, peers.back()) ? 0 : idle + 1;
		}
	}
};

ServerListener::ServerListener(const std::string& address, std::int64_t wished_port)
	: sockets_(std::make_unique<Sockets>())
{
	if (!sockets_->listen(address, wished_port))
		sockets_->listen(address, 0);
}

ServerListener::~ServerListener() = default;

std::int64_t ServerListener::port() const
{
	asio::error_code failed;
	const tcp::endpoint place = sockets_->acceptor.local_endpoint(failed);
	return failed ? 0 : place.port();
}

void ServerListener::poll(GameServer& server, double seconds_since_last_poll)
{
	if (server.readAhead())
		return; // for a second after the start: rankings look at all players
	const Clock::time_point until = Clock::now() + time_a_frame;
	sockets_->io.restart();
	sockets_->io.poll(); // what waits to be sent goes on
	for (Peer& peer : sockets_->peers)
	{
		peer.age += seconds_since_last_poll;
		if (hasStayedTooLong(server, peer))
			peer.connection->close();
	}
	sockets_->removeClosed(server);
	sockets_->acceptNew(server);
	server.endWorkAt(until);
	if (!server.waitsForDisk())
		server.tellNextNews();
	sockets_->serve(server, until);
}
