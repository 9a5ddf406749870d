// A level's leaderboard on the map, with answers and names that no friendly server would send.
#include "engine/screen.h"
#include "engine/text/letters.h"
#include "engine/text/typefaces.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/screens/social.h"
#include "runtime/text/fixed_words.h"
#include "runtime/ui/popup.h"
#include "server/neighbours.h"

namespace
{
struct LeaderboardTest : WholeGameTest
{
	LeaderboardTest() { startAndLogIn(); }

	void open(int level)
	{
		host.open(makeNode(middle_of_screen), {.opening = ""});
		win29_init(*host, level, {0, -262});
	}
	Node& slot(int place) const { return *host->member("tblSmall")->child(place); }
	Label& nameIn(int place) const { return *slot(place).member<Label>("name"); }

	Popup host;
};

Value rowsNamed(const std::vector<std::string>& names)
{
	Value::List rows;
	for (const std::string& name : names)
		rows.push_back(Value::List{std::ssize(rows) + 1, 500, std::ssize(rows), name});
	return rows;
}

std::int64_t bestAt(std::int64_t level)
{
	std::int64_t best = 0;
	for (std::int64_t id = first_neighbour; isNeighbour(id); ++id)
		best = std::max(best, neighbourScore(id, level, wallSeconds()));
	return best;
}
}

TEST_F(LeaderboardTest, ALateAnswerIsKeptForItsOwnLevel)
{
	open(1005);
	open(1006);
	playQuickly(1);
	ASSERT_EQ(scoresAmongAll(1006).size(), 50u);
	EXPECT_EQ(scoresAmongAll(1006).front(), bestAt(1006));
	open(1005);
	ASSERT_EQ(scoresAmongAll(1005).size(), 50u); // at once
	EXPECT_EQ(scoresAmongAll(1005).front(), bestAt(1005));
}

TEST_F(LeaderboardTest, WithoutAStarThereIsNoRank)
{
	ReachedLevelRecord& level = g_client.player->mMapMgr.units[1005];
	level = {.mapId = 1005, .scorePve = 500};
	for (const int stars : {0, 1})
	{
		level.honorPve = stars;
		open(1005);
		getFriendMapRankCallback(1005, Value::List{Value::Record()});
		EXPECT_EQ(std::ssize(scoresAmongFriends(1005)), stars);
	}
}

TEST_F(LeaderboardTest, AnotherAccountSeesNothingOfTheFirstOnesRankings)
{
	open(1005);
	playQuickly(1);
	++g_client.status.playerId;
	open(1005);
	EXPECT_TRUE(scoresAmongAll(1005).empty());
}

TEST_F(LeaderboardTest, NeighboursPicturesComeAndAreAsLargeAsAFace)
{
	open(1005);
	playQuickly(3);
	std::int64_t pictured = first_neighbour;
	while (isNeighbour(pictured) && g_client.player->mWeChatFriendMgr.getWeChatInfo(pictured).picture.empty())
		++pictured;
	ASSERT_TRUE(isNeighbour(pictured));
	getGlobleMapRank(1005, Value::List{Value::List{pictured, 9}, Value::List{1, 8}});
	const Sprite& picture = *slot(1).member<Sprite>("face");
	EXPECT_TRUE(picture.frame().starts_with("file"));
	EXPECT_EQ(picture.size.width, slot(2).member("face")->size.width);
}

TEST_F(LeaderboardTest, AnOddNameChangesNothingButItsOwnLabel)
{
	const std::string turn_around = "\xe2\x80\xae";
	const std::string markup = "<b>%s %d</b>{0}";
	const std::string endless(10'000, 'W');
	const std::pair<std::string, std::string> names[] = {{"\xff\xfe\xc0", "username1"},
		{std::string("a\0b", 3), "username1"}, {"two\nlines", "username1"}, {"\U000F0000", "username1"},
		{turn_around + "Mali", "Mali"}, {"\U000F0000 Li", "Li"}, {markup, markup}, {endless, endless},
		{"محمد علي", "محمد علي"}};
	open(1005);
	playQuickly(1);
	for (const auto& [sent, shown] : names)
	{
		getGlobleMapRank(1005, rowsNamed({sent, "Bua"}));
		EXPECT_EQ(nameIn(1).text(), shown);
		EXPECT_LE(nameIn(1).size.width, slot(1).member("card")->size.width);
		EXPECT_LE(nameIn(1).size.height, nameIn(2).size.height);
		EXPECT_EQ(nameIn(2).text(), "Bua");
		EXPECT_TRUE(takePicture(folder / "names.png"));
	}
}

TEST(Typefaces, ArabicWordsRunFromRightToLeft)
{
	const std::u32string first = U"محمد", second = U"علي";
	const std::pair<std::u32string, std::vector<std::u32string>> lines[] = {
		{U"a " + first + U" " + second + U" b", {U"a ", second, U" ", first, U" b"}},
		{first + U"…", {U"…", first}}, // a name that was cut short
		{first + U" 12", {U"12 ", first}},
		{first + U", " + second, {second, U" ,", first}},
		{U"a " + first + U"!", {U"a ", first, U"!"}},
	};
	for (const auto& line : lines)
	{
		std::vector<std::u32string> shown;
		for (const ::Run& run : runsOf(line.first, true))
			shown.push_back(run.letters);
		EXPECT_TRUE(shown == line.second) << "line " << &line - lines;
	}
}

TEST(Typefaces, FixedWordsAreSaidInThaiWhereTheyCannotBeDrawn)
{
	loadTexts();
	EXPECT_EQ((FixedWords{"no face has \U000F0000", 4211}.readable()), text(4211));
	EXPECT_EQ((FixedWords{"प्रिया", 4211}.readable()), "प्रिया");
}
