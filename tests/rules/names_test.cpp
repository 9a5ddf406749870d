#include "rules/protocol/names.h"

#include <gtest/gtest.h>

TEST(NamesTest, ANameBeginsAndEndsWithSomethingToSee)
{
	const struct
	{
		std::string_view typed, taken;
	} cases[] = {
		{" \t\r\n", ""}, {"\u00a0\u2003\u200b\u3000\ufeff", ""}, {"\u3164\u2800\ufe0f", ""},
		{" \u200bน้ำ ใส\u00a0", "น้ำ ใส"}, {"\u2764\ufe0f ", "\u2764\ufe0f"}, // a red heart stays red
		{" \xff", " \xff"}, // no text: it is refused as it stands
	};
	for (const auto& name : cases)
		EXPECT_EQ(withoutBlankEnds(name.typed), name.taken) << name.typed;
}
