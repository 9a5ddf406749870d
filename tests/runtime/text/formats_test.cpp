#include "runtime/text/formats.h"

#include "rules/protocol/result_codes.h"

#include <gtest/gtest.h>

TEST(Formats, AreWrittenAsPlayersAndStoredFilesKnowThem)
{
	const struct
	{
		std::string written, expected;
	} cases[] = {
		{getDotNumberString(100'006'001), "1.0.6"},
		{getTotalDotNumberString(100'006'001), "1.0.6.1"},
		{getNoDotString(100'006'001), "1061"},
		{getNoDotString2(100'006'001), "106"},
		{getBigVersionString(100'006'001), "1"},
		{getDotNumberString(0), "0.0.0"},
		{getNormalVersionNumber("2.1.0.6"), "2106"},
		{getNormalVersionNumber("1.10.2"), "11."},
		{getNormalVersionNumber(""), ""},
		{getCommaNumberString(0), "0"},
		{getCommaNumberString(999), "999"},
		{getCommaNumberString(1000), "1,000"},
		{getCommaNumberString(1234567), "1,234,567"},
		{getNumberBySymbol(1000), "1000"},
		{getNumberBySymbol(1001), "1,001"},
		{getNumberBySymbol(1'000'000), "1000,000"},
		{getTimeFromSeconed(59), "00:00:59"},
		{getTimeFromSeconed(86400), "24:00:00"},
		{getLastTimeSys(3661), "1:01:01"},
	};
	for (const auto& [written, expected] : cases)
		EXPECT_EQ(written, expected);
	EXPECT_EQ(getDailySignCount(0b100011 | 1u << 30), 3);
	EXPECT_EQ(loginErrorText(33), 198);
	EXPECT_EQ(loginErrorText(34), 84);
	EXPECT_EQ(loginErrorText(55), 219);
	EXPECT_EQ(loginErrorText(56), 0);
	EXPECT_EQ(loginErrorText(202), 222);
}

TEST(Formats, LinesBreakByWidthAndNeverInsideALetter)
{
	const auto eleven = getAdaptStringWithLineWidth("12345678901", 5);
	EXPECT_EQ(eleven.text, "1234567890\n1");
	EXPECT_EQ(eleven.characters, 11);
	EXPECT_EQ(getAdaptStringWithLineWidth("1234\n1234567890", 5).text, "1234\n1234567890\n");
	EXPECT_EQ(getAdaptStringWithLineWidth("บัวé😀", 2).text, "บั\nวé\n😀");

	const std::string cut_off = std::string("บัว").substr(0, 8);
	EXPECT_EQ(getAdaptStringWithLineWidth(cut_off, 9).text, cut_off);
	EXPECT_EQ(countCharacters(cut_off), 3);
	EXPECT_EQ(getTextLines("a\n"), 2);
}

TEST(Formats, AnswersOfThePhonesSideAreReadPieceByPiece)
{
	const std::map<std::string, std::string> expected = {{"id", "42"}, {"st", "ok"}};
	EXPECT_EQ(GetPayInfoTable(R"({"id":"41","st":"ok","odd","id":"42"})"), expected);
	EXPECT_TRUE(GetPayInfoTable("").empty());
	EXPECT_EQ(Split("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
}
