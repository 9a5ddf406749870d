// A non-blocking TCP connection: incoming bytes go to `received`, outgoing bytes are buffered until the peer
// takes them. Client and server both use it. Each pending read or write keeps the object alive.
#pragma once

#include <asio.hpp>

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

class TcpConnection : public std::enable_shared_from_this<TcpConnection>
{
public:
	// The connection is closed when the peer leaves more than `most_unsent` bytes unread.
	TcpConnection(asio::ip::tcp::socket from, std::size_t most_unsent)
		: socket(std::move(from)), most_unsent_(most_unsent)
	{
	}

	asio::ip::tcp::socket socket;
	std::function<void(std::string_view bytes)> received;
	std::function<void()> lost; // called once

	void read()
	{
		socket.async_read_some(asio::buffer(buffer_),
			[self = shared_from_this()](const asio::error_code& failed, std::size_t size)
			{
				if (failed)
				{
					if (const auto callback = std::exchange(self->lost, nullptr))
						callback();
					return;
				}
				if (const auto callback = self->received)
					callback({self->buffer_.data(), size});
				self->read();
			});
	}

	void send(std::string_view bytes)
	{
		unsent_ += bytes;
		if (unsent_.size() > most_unsent_)
			close();
		else if (being_sent_.empty())
			write();
	}

	std::size_t unsent() const { return unsent_.size() + being_sent_.size(); }

	void close() // the pending read then fails, and calls `lost`
	{
		asio::error_code ignored;
		socket.close(ignored);
	}

private:
	void write()
	{
		being_sent_ = std::exchange(unsent_, {});
		if (being_sent_.empty())
			return;
		asio::async_write(socket, asio::buffer(being_sent_),
			[self = shared_from_this()](const asio::error_code& failed, std::size_t)
			{
				self->being_sent_.clear();
				if (!failed)
					self->write();
			});
	}

	std::size_t most_unsent_;
	std::array<char, 16 * 1024> buffer_ = {};
	std::string unsent_, being_sent_;
};
