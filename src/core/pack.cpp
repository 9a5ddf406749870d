#include "core/pack.h"

#include <msgpack.hpp>

#include <bit>
#include <limits>
#include <utility>
#include <vector>

namespace
{
constexpr int deepest = 32; // lists within lists; a queued operation needs five

using Packer = msgpack::packer<msgpack::sbuffer>;

// By hand, since the library writes 2.0 as the whole number 2, and the kind has to come back too.
void packFraction(msgpack::sbuffer& buffer, double number)
{
	const auto bits = std::bit_cast<std::uint64_t>(number);
	char bytes[9] = {'\xcb'};
	for (int i = 0; i < 8; ++i)
		bytes[i + 1] = static_cast<char>(bits >> (56 - 8 * i));
	buffer.write(bytes, sizeof(bytes));
}

bool pack(msgpack::sbuffer& buffer, const Value& value, int depth)
{
	if (depth > deepest)
		return false;
	Packer packer(buffer);
	if (value.isNone())
		packer.pack_nil();
	else if (value.isBool())
		packer.pack(value.boolean());
	else if (value.isWhole())
		packer.pack_int64(value.whole());
	else if (value.isNumber())
		packFraction(buffer, value.number());
	else if (value.isText())
		packer.pack(value.text());
	else if (value.isList())
	{
		packer.pack_array(static_cast<std::uint32_t>(value.list().size()));
		for (const Value& item : value.list())
			if (!pack(buffer, item, depth + 1))
				return false;
	}
	else
	{
		packer.pack_map(static_cast<std::uint32_t>(value.record().size()));
		for (const auto& [key, item] : value.record())
		{
			packer.pack(key);
			if (!pack(buffer, item, depth + 1))
				return false;
		}
	}
	return true;
}

// Builds the value while the bytes are read, so a false count at the head of a list costs no memory.
class Builder : public msgpack::null_visitor
{
public:
	Value result;

	bool visit_nil() { return put(Value()); }
	bool visit_boolean(bool value) { return put(value); }
	bool visit_positive_integer(std::uint64_t value)
	{
		if (value > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max()))
			return false;
		return put(static_cast<std::int64_t>(value));
	}
	bool visit_negative_integer(std::int64_t value) { return put(value); }
	bool visit_float32(float value) { return put(static_cast<double>(value)); }
	bool visit_float64(double value) { return put(value); }
	bool visit_str(const char* text, std::uint32_t size) { return put(std::string(text, size)); }
	bool visit_bin(const char* text, std::uint32_t size) { return put(std::string(text, size)); }
	bool visit_ext(const char*, std::uint32_t) { return false; }

	bool start_array(std::uint32_t) { return open(Value::List()); }
	bool end_array() { return close(); }
	bool start_map(std::uint32_t) { return open(Value::Record()); }
	bool end_map() { return close(); }
	bool start_map_key() { return in_key_ = true; }

private:
	struct Level
	{
		Value value;
		std::string key; // the name under which the next value goes into a record
	};

	bool put(Value value)
	{
		if (std::exchange(in_key_, false))
			return takeKey(value);
		if (levels_.empty())
			result = std::move(value);
		else if (Level& level = levels_.back(); level.value.isList())
			level.value.asList().push_back(std::move(value));
		else
			level.value.asRecord().insert_or_assign(std::exchange(level.key, {}), std::move(value));
		return true;
	}

	// Files of older versions name some values by number.
	bool takeKey(const Value& value)
	{
		if (!value.isText() && !value.isWhole())
			return false;
		levels_.back().key = value.isText() ? value.text() : std::to_string(value.whole());
		return true;
	}

	bool open(Value value)
	{
		if (in_key_ || levels_.size() >= deepest)
			return false;
		levels_.push_back({std::move(value), {}});
		return true;
	}

	bool close()
	{
		Value value = std::move(levels_.back().value);
		levels_.pop_back();
		return put(std::move(value));
	}

	std::vector<Level> levels_;
	bool in_key_ = false;
};
}

std::string autoPack(const Value& value)
{
	msgpack::sbuffer buffer;
	if (!pack(buffer, value, 0))
		return {};
	return {buffer.data(), buffer.size()};
}

std::optional<Value> autoUnpack(std::string_view bytes)
{
	Builder builder;
	std::size_t read = 0;
	if (!msgpack::v2::parse(bytes.data(), bytes.size(), read, builder) || read != bytes.size())
		return std::nullopt;
	return std::move(builder.result);
}
