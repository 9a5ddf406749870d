// The framing of messages between the game and its servers. A frame is its length in four bytes, then a
// header and a list of values, packed together. Both sides use the same reader. Input is untrusted: a frame
// that is too long or malformed ends its connection.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

constexpr std::size_t longest_frame = 256 * 1024; // bytes; a player with everything needs a tenth of it

struct Frame
{
	Value header; // a request's service and account, or an answer's result code
	Value::List values;
};

std::string packFrame(const Frame& frame); // no bytes when it is too long or nested too deep

class FrameReader
{
public:
	void take(std::string_view bytes);
	// None: more bytes are needed, or the stream is broken.
	std::optional<Frame> next(std::size_t longest = longest_frame);
	bool isBroken() const { return broken_; }

private:
	std::string bytes_;
	std::size_t start_ = 0; // what lies before was read
	bool broken_ = false;
};
