#include "core/pack.h"

#include <gtest/gtest.h>

#include <limits>

TEST(PackTest, AValueComesBackAsItWas)
{
	const Value value = Value::Record{
		{"list", Value::List{1, -1, 2.0, "ธารบัว", true, Value(), Value::List(), Value::Record()}},
		{"large", std::numeric_limits<std::int64_t>::max()},
		{"small", std::numeric_limits<std::int64_t>::min()}};
	const std::string bytes = autoPack(value);
	EXPECT_EQ(autoUnpack(bytes), value);
	for (std::size_t size = 0; size < bytes.size(); ++size)
		EXPECT_FALSE(autoUnpack(bytes.substr(0, size)));
	EXPECT_FALSE(autoUnpack(bytes + "x"));
}

TEST(PackTest, HostileBytesReadAsNone)
{
	using namespace std::string_literals;
	const std::string cases[] = {
		std::string(100000, '\x91'), // lists within lists
		"\xdd\xff\xff\xff\xff"s,     // four billion items, none of them there
		"\xc1"s,                     // no value at all
		"\x81\x90\x01"s,             // a record whose key is a list
	};
	for (const std::string& bytes : cases)
		EXPECT_FALSE(autoUnpack(bytes));
}
