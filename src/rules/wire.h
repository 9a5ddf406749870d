// What travels between the game and its servers: frames. A frame is its length in four bytes, then a header
// and a list of values, packed together. Both sides read with the same reader. Bytes from outside may be
// anything: a frame that is too long or holds no such pair ends the connection that it came over.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

constexpr std::size_t longest_frame = 256 * 1024; // bytes; a player with everything needs a tenth of it

struct Frame
{
	Value header; // who is asked and for which account, or what came of a request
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
