// Last weekend's champion and the winners of a limited event.
#include "engine/text/text_field.h"
#include "events/weekly_fixture.h"

#include "core/files.h"
#include "core/pack.h"
#include "player/news/server_config.h"
#include "player/news/time_windows.h"

namespace
{
constexpr std::int64_t unbeaten_score = 90'000'000;

struct HonoursTest : WeeklyScreensTest
{
	static bool opensWhenAsked()
	{
		refreshLWAR();
		playQuickly(3);
		return std::ranges::count(popups(), "Gui32.13") == 1;
	}

	static void retype(const std::string& words)
	{
		ASSERT_TRUE(openTextField());
		textCursorMoved(CursorWay::end);
		for (auto left = charactersOf(openTextField()->text()).size(); left > 0; --left)
			textErased();
		textTyped(words);
	}

	void beAWinner()
	{
		beOn(sunday);
		havePlayed(weekend_level, unbeaten_score, 10);
		beOn(24);
		ActivityListCallback();
		showLimitActivityRank(rankingOf({g_client.GetPlayerId()}));
	}

	static void claimWith(const std::string& number)
	{
		playQuickly(3);
		const Point field{120, 62};
		touchBegan(0, field);
		touchEnded(0, field);
		retype(number);
		press("limited_event_winners.send_phone_number", 0.9);
	}

	// Looks at the files of the game and of its server.
	bool someFileHolds(const std::string& bytes) const
	{
		const auto holds = [&bytes](const std::filesystem::directory_entry& file)
		{ return file.is_regular_file() && readFile(file).value_or("").find(bytes) != std::string::npos; };
		return std::ranges::any_of(std::filesystem::recursive_directory_iterator(folder), holds);
	}

	static Value rankingOf(const std::vector<std::int64_t>& ids)
	{
		Value::List rows;
		for (const std::int64_t id : ids)
			rows.push_back(Value(Value::List{id, 5000, 0, "player " + std::to_string(id), 2}));
		return rows;
	}
};
}

TEST_F(HonoursTest, TheResultIsShownFromMondaysSecondHourToFriday)
{
	struct Case
	{
		int day, hour, minute;
		bool opens;
	};
	const Case cases[] = {{friday, 23, 59, true}, {saturday, 0, 0, false}, {sunday, 12, 0, false},
		{sunday + 1, 0, 59, false}, {sunday + 1, 1, 0, true}};
	for (const Case& each : cases)
	{
		setWallTime(static_cast<double>(localTime(2026, 3, each.day, each.hour, each.minute)));
		playQuickly(30);
		EXPECT_EQ(opensWhenAsked(), each.opens) << each.day << " " << each.hour;
		if (each.opens)
			press("champion.close");
	}
}

TEST_F(HonoursTest, ItNeedsARankingWithRowsThenTheChampionAndThePlayerOnTheMap)
{
	const Value champion = Value::Record{{"champion", Value::List{first_neighbour, "Mali", 1}}};
	const Value rows = rankingOf({first_neighbour});
	const auto answer = [&](const Value& before, const Value& later)
	{
		setNetworkConditions({.delay = 1});
		refreshLWAR();
		getGlobleLastActRankCallback1(before);
		GetChampionInfoCallback(champion);
		getGlobleLastActRankCallback1(later);
		getGlobleLastActRankCallback1.clear(); // the server's own answers go unheard
		GetChampionInfoCallback.clear();
	};
	answer(rankingOf({}), rows);
	playQuickly(5);
	EXPECT_EQ(popups(), Layouts{});
	EXPECT_EQ(settingNumber("haveShowLWAR"), 0);

	answer(rows, rows);
	enterMap();
	EXPECT_EQ(popups(), Layouts{});

	setNetworkConditions({});
	EXPECT_TRUE(opensWhenAsked());
	answer(rows, rows);
	playQuickly(5);
	EXPECT_EQ(popups(), Layouts{"Gui32.13"});
	EXPECT_EQ(std::ranges::count(visibleButtons(), handlerOf("champion.player"), &Button::handler_name), 1);
}

TEST_F(HonoursTest, TheChampionSendsOnlyWordsOfHisOwnAndAPictureLeavesThemAlone)
{
	beOn(sunday);
	havePlayed(weekend_level, unbeaten_score, 10);
	beOn(next_tuesday);
	ASSERT_TRUE(opensWhenAsked());
	EXPECT_FALSE(pressable("champion.give_flower"));
	press("champion.send_words", 0.5);
	EXPECT_TRUE(reads(text(1367)));

	const std::string too_long_to_show(100, 'W');
	for (const auto& [words, toast] :
		{std::pair<std::string, int>{"", 1367}, {"1=1", 1368}, {"a\xc2\x85", 1368}, {too_long_to_show, 8}})
	{
		playQuickly(3);
		press("words.write");
		retype(words);
		downloadCompleteRefresh();
		press("champion.send_words", 0.9);
		EXPECT_TRUE(reads(text(toast))) << words;
	}
	ASSERT_TRUE(opensWhenAsked());
	EXPECT_TRUE(reads(too_long_to_show));
}

TEST_F(HonoursTest, OneFlowerADayIsThankedFor)
{
	ASSERT_TRUE(opensWhenAsked());
	ownServer()->refuseNext("SendChampionFlower", event_refusal::flower_given);
	press("champion.give_flower", 1); // a refusal takes a second round trip, for the holdings
	EXPECT_TRUE(reads(text(21)));

	const BasicRecord& mine = g_client.player->mBasicInfo.unit;
	const auto wealth = [&mine] { return mine.Money + mine.Gold; };
	const std::int64_t before = wealth();
	press("champion.give_flower", 6);
	const std::int64_t thanked = wealth();
	EXPECT_GT(thanked, before);
	press("champion.give_flower", 0.5);
	EXPECT_TRUE(reads(text(36)));
	playQuickly(3);
	EXPECT_EQ(wealth(), thanked);
}

TEST_F(HonoursTest, EachRankingOfALimitedEventStandsAloneWithItsOwnPrizes)
{
	const auto prize = [](int first, int last, const char* what)
	{ return Value(Value::Record{{"rank", Value::List{first, last}}, {"context", what}}); };
	const auto event = [](Value::List prizes) { return Value(Value::Record{{"reward", std::move(prizes)}}); };
	LIMIT_ACTIVITY_MAP = Value::Record{
		{"1001", event({prize(1, 1, "A"), prize(2, 10, "B"), prize(11, 50, "C"), prize(51, 99, "D")})},
		{"1002", event({prize(1, 1, "X"), prize(2, 3, "Y")})}};
	limitActivityID = 1001;

	showLimitActivityRank(rankingOf({7, 8, g_client.GetPlayerId()}));
	playQuickly(1);
	EXPECT_TRUE(reads(rank(1) + "A"));
	EXPECT_TRUE(reads(text(151) + "11~50" + text(153) + "C"));
	EXPECT_TRUE(pressable("limited_event_winners.send_phone_number"));

	showLimitActivityRank(rankingOf({7}));
	playQuickly(1);
	EXPECT_FALSE(reads("player 8"));
	EXPECT_FALSE(reads(text(17) + "0")) << "he may have scored, but not enough to be told of";
	EXPECT_FALSE(pressable("limited_event_winners.send_phone_number"));

	showLimitActivityRank(rankingOf({}));
	playQuickly(1);
	EXPECT_FALSE(reads("player 7"));
}

TEST_F(HonoursTest, AWinnerClaimsWithElevenDigits)
{
	beAWinner();
	const std::pair<const char*, int> cases[] = {
		{"", 18}, {"0812345678", 19}, {"668123456789", 19}, {" 0x12345678", 19}, {"66812345678", 8}};
	for (const auto& [number, toast] : cases)
	{
		claimWith(number);
		EXPECT_TRUE(reads(text(toast))) << number;
	}
}

TEST_F(HonoursTest, ANumberWaitsEncipheredAndIsGoneOnceItIsAnswered)
{
	const std::string number = "66812345678";
	beAWinner();
	setNetworkConditions({.delay = 3});
	claimWith(number);
	DatabaseFile copy;
	ASSERT_TRUE(replaceFile(folder / "copy", LocalDB.wholeFile()) && copy.open(folder / "copy"));
	std::optional<std::string> waiting;
	copy.getBlob("SELECT data FROM " + tableOf(static_cast<int>(SYS_CACHE_PACKET)) + ";", waiting);
	copy.close();
	std::filesystem::remove(folder / "copy");
	ASSERT_NE(autoPack(autoUnpackDecry(waiting.value()).value()).find(number), std::string::npos);
	ASSERT_TRUE(someFileHolds(*waiting));
	EXPECT_FALSE(someFileHolds(number));

	playQuickly(10);
	EXPECT_FALSE(someFileHolds(*waiting));
	EXPECT_FALSE(someFileHolds(number));
}
