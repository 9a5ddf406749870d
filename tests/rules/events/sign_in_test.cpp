// The rounds of the sign-in, as tables.
#include "rules/events/sign_in.h"

#include <gtest/gtest.h>

namespace
{
constexpr std::int64_t first_day = 20000;
constexpr std::int64_t flag = 1 << 30; // milestones pay
constexpr std::int64_t days(int count)
{
	return (std::int64_t{1} << count) - 1;
}
constexpr std::int64_t noonOf(std::int64_t offset)
{
	return (first_day + offset) * 86400 + 43200;
}

struct Books
{
	explicit Books(std::int64_t mask)
	{
		basic.DailyWeek = first_day;
		basic.DailyMask = mask;
	}
	PlayerBooks open() { return {basic, levels, items, cooldowns}; }

	BasicRecord basic;
	Records<ReachedLevelRecord> levels;
	Records<ItemRecord> items;
	Records<CooldownRecord> cooldowns;
};
}

TEST(SignIn, ADayIsSignedByHowTheRoundStands)
{
	const struct
	{
		const char* what;
		std::int64_t mask, offset;
		SignedBy who;
		int ordinal;
		std::int64_t coins, mask_after;
	} cases[] = {
		{"twice a day", days(2), 1, SignedBy::server, 0, 0, days(2)},
		{"four days missed", days(4), 8, SignedBy::phone, 5, 1400, days(4) | 1 << 8},
		{"five days missed", days(4) | flag, 9, SignedBy::phone, 1, 1000, 1},
		{"its time is up", days(29), 30, SignedBy::phone, 1, 1000, 1},
		{"a clock before the round", days(4), -2, SignedBy::phone, 1, 1000, 1},
		{"a first milestone on the phone", days(2), 2, SignedBy::phone, 3, 0, days(3)},
		{"the same at the server", days(2), 2, SignedBy::server, 3, 1200, days(3)},
		{"the same after a full round", days(2) | flag, 2, SignedBy::phone, 3, 1200, days(3) | flag},
		{"the greatest always pays", days(27), 27, SignedBy::phone, 28, 10000, days(28) | flag},
		{"after a full round", days(30) | flag, 50, SignedBy::phone, 1, 1000, 1 | flag},
	};
	for (const auto& one : cases)
	{
		SCOPED_TRACE(one.what);
		Books books(one.mask);
		EXPECT_EQ(signToday(books.open(), noonOf(one.offset), 2, one.who).ordinal, one.ordinal);
		EXPECT_EQ(books.basic.Money, one.coins);
		EXPECT_EQ(books.basic.DailyMask, one.mask_after);
		EXPECT_EQ(books.basic.DailyWeek, first_day + (one.ordinal == 1 ? one.offset : 0));
	}
}

TEST(SignIn, OnlyADayOfTheRoundThatHasComeCanBeMadeUp)
{
	const struct
	{
		const char* what;
		std::int64_t mask, offset, gold;
		int ordinal;
		std::int64_t gold_after, mask_after;
	} cases[] = {
		{"the earliest, and a milestone pays", 0b10001, 4, 7, 3, 0, 0b10011},
		{"too little gold", 0b10001, 4, 6, 0, 6, 0b10001},
		{"none was missed", days(5), 4, 50, 0, 50, days(5)},
		{"no thirty-first", days(30), 40, 50, 0, 50, days(30)},
		{"a clock before the round", 0b100, -1, 50, 0, 50, 0b100},
	};
	for (const auto& one : cases)
	{
		SCOPED_TRACE(one.what);
		Books books(one.mask);
		books.basic.Gold = one.gold;
		EXPECT_EQ(makeUpDay(books.open(), noonOf(one.offset)).ordinal, one.ordinal);
		EXPECT_EQ(books.basic.Money, one.ordinal == 0 ? 0 : 1200);
		EXPECT_EQ(books.basic.Gold, one.gold_after);
		EXPECT_EQ(books.basic.DailyMask, one.mask_after);
	}
}

TEST(SignIn, ALuckyRollBeginsASaleOnceAndComesLessOftenToTheDiligent)
{
	Books books(days(3));
	EXPECT_EQ(
		signToday(books.open(), noonOf(3), 1, SignedBy::phone).sales, std::vector<std::int64_t>{140000006});
	books.basic.DailyMask = days(3);
	EXPECT_TRUE(signToday(books.open(), noonOf(3), 1, SignedBy::phone).sales.empty());
	EXPECT_TRUE(books.items.empty());

	EXPECT_EQ(highestRoll(BasicRecord(), noonOf(0)), 2);
	EXPECT_EQ(highestRoll(Books(days(7)).basic, noonOf(7)), 8);
	EXPECT_EQ(highestRoll(Books(days(5)).basic, noonOf(5)), 16);
}
