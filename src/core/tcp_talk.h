// One connection over the network that never waits: what comes in is told, what goes out is sent as the other
// side takes it. Both ends of the game's link stand on it. Whatever is under way holds a share of it.
#pragma once

#include <asio.hpp>

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

class TcpTalk : public std::enable_shared_from_this<TcpTalk>
{
public:
	// Somebody who leaves more than `most_unsent` bytes untaken is no partner: the connection is closed.
	TcpTalk(asio::ip::tcp::socket from, std::size_t most_unsent)
		: socket(std::move(from)), most_unsent_(most_unsent)
	{
	}

	asio::ip::tcp::socket socket;
	std::function<void(std::string_view bytes)> received;
	std::function<void()> lost; // once

	void read()
	{
		socket.async_read_some(asio::buffer(buffer_),
			[talk = shared_from_this()](const asio::error_code& failed, std::size_t size)
			{
				if (failed)
				{
					if (const auto told = std::exchange(talk->lost, nullptr))
						told();
					return;
				}
				if (const auto told = talk->received)
					told({talk->buffer_.data(), size});
				talk->read();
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

	void close() // whoever reads learns of it at the next look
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
			[talk = shared_from_this()](const asio::error_code& failed, std::size_t)
			{
				talk->being_sent_.clear();
				if (!failed)
					talk->write();
			});
	}

	std::size_t most_unsent_;
	std::array<char, 16 * 1024> buffer_ = {};
	std::string unsent_, being_sent_;
};
