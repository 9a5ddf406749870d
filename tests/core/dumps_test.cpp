#include "core/dumps.h"

#include "core/log.h"

#include <gtest/gtest.h>

namespace
{
std::vector<std::string> lines;

class DumpsTest : public testing::Test
{
protected:
	void SetUp() override
	{
		lines.clear();
		setDebugLines(true);
		setLogListener([](const std::string& line) { lines.push_back(line); });
	}
	void TearDown() override
	{
		setDebugLines(false);
		setLogListener(nullptr);
	}
};
}

TEST_F(DumpsTest, AValueNestedTenDeepIsShownDownToTheEighthLevel)
{
	Value value = "pearl";
	for (int level = 0; level < 10; ++level)
		value = Value::Record{{"box", Value::List{value, level}}}; // two levels each
	printMore(value);

	std::size_t starts = 0, ends = 0, cut = 0;
	for (const std::string& line : lines)
	{
		starts += line.find("== start ===") != std::string::npos;
		ends += line.find("== end ===") != std::string::npos;
		cut += line.find(" ---> ... table: ") != std::string::npos;
	}
	EXPECT_EQ(starts, 9u); // the value itself, and eight levels below
	EXPECT_EQ(ends, 9u);
	EXPECT_EQ(cut, 1u);
	EXPECT_TRUE(lines[1].starts_with("box ---> table: "));
	EXPECT_EQ(lines[lines.size() - 3], "   1 ---> 9");

	lines.clear();
	printMap(Value::Record{{"name", "mali"}, {"stars", Value::List{3, true}}});
	ASSERT_EQ(lines.size(), 4u);
	EXPECT_EQ(lines[0], "name=====> mali");
	EXPECT_EQ(lines[3], "1 ----------> true");

	lines.clear();
	setDebugLines(false);
	printMore(value);
	printTable(value);
	EXPECT_TRUE(lines.empty());
}
