#include "rules/protocol/wire.h"

#include "core/pack.h"

#include <utility>

namespace
{
constexpr std::size_t length_bytes = 4;
}

std::string packFrame(const Frame& frame)
{
	const std::string body = autoPack(Value::List{frame.header, frame.values});
	if (body.empty() || body.size() > longest_frame)
		return {};
	std::string bytes;
	bytes.reserve(length_bytes + body.size());
	for (int shift = 24; shift >= 0; shift -= 8)
		bytes += static_cast<char>(body.size() >> shift & 0xff);
	return bytes + body;
}

void FrameReader::take(std::string_view bytes)
{
	if (broken_)
		return;
	bytes_.erase(0, std::exchange(start_, 0));
	bytes_ += bytes;
}

std::optional<Frame> FrameReader::next(std::size_t longest)
{
	const std::string_view rest = std::string_view(bytes_).substr(start_);
	if (broken_ || rest.size() < length_bytes)
		return {};
	std::size_t length = 0;
	for (const char byte : rest.substr(0, length_bytes))
		length = length << 8 | static_cast<unsigned char>(byte);
	broken_ = length == 0 || length > longest;
	if (broken_ || rest.size() < length_bytes + length)
		return {};
	std::optional<Value> body = autoUnpack(rest.substr(length_bytes, length));
	broken_ = !body || body->list().size() != 2 || !(*body)[1].isList();
	if (broken_)
		return {};
	start_ += length_bytes + length;
	return Frame{(*body)[0], std::move(body->asList()[1].asList())};
}
