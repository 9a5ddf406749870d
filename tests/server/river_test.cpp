// Real players and neighbours on one server: friendship, energy, help at gates, letters and rankings.
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "rules/events/weekly_events.h"
#include "rules/levels/gates.h"
#include "rules/levels/trial_wins.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/friendship.h"
#include "server/neighbours.h"
#include "server/operations/operations.h"
#include "server/post.h"
#include "server/profiles.h"

#include <gtest/gtest.h>

#include <set>

struct RiverTest : testing::Test
{
	RiverTest() { setWallTime(1'770'000'000); }
	~RiverTest() override { useSystemClock(); }

	std::int64_t newcomer()
	{
		const std::int64_t account = world.store().addAccount(std::to_string(++newcomers));
		world.addPlayer(account, newPlayerData(account, 0, wallSeconds())).account.LoginTime = wallSeconds();
		world.keep(account);
		return first_player_id + account;
	}
	PlayerData& data(std::int64_t id) { return *world.player(id - first_player_id); }

	// The code of the answer; its data is in `told`.
	int ask(std::int64_t who, SystemId system, std::string_view name, Value::List arguments)
	{
		catchUp(data(who), world);
		const OperationResult result = carryOut(
			{static_cast<int>(system), cGetMessageCode(name), std::move(arguments)}, data(who), world);
		EXPECT_TRUE(world.keep(who - first_player_id));
		told = result.extra;
		return result.error != 0 ? result.error : result.success;
	}
	int social(std::int64_t who, std::string_view name, const Value& what)
	{
		return ask(who, SYS_SOCIAL, name, {what});
	}
	int takeNewest(std::int64_t who)
	{
		return ask(who, SYS_MAIL, "getOneMail", {data(who).mails.rbegin()->first});
	}
	int askAtGate(std::int64_t who, const Value::List& helpers)
	{
		return ask(who, SYS_BASIC, "MapUnlock", {first_gate, 4, helpers, wallSeconds(), 0, 2});
	}
	std::int64_t friendOf(std::int64_t who)
	{
		const std::int64_t other = newcomer();
		EXPECT_EQ(social(who, "makeFriend", other), SEND_MAKE_SUCC);
		EXPECT_EQ(takeNewest(other), 0);
		return other;
	}
	void later(std::int64_t who, std::int64_t seconds)
	{
		setWallTime(static_cast<double>(wallSeconds() + seconds));
		ask(who, SYS_SOCIAL, "getList", {});
	}

	World world{":memory:"};
	int newcomers = 0;
	Value told;
	const std::int64_t ann = newcomer();
};

TEST_F(RiverTest, FriendshipTakesTwo)
{
	const std::int64_t ben = newcomer();
	EXPECT_EQ(social(ann, "makeFriend", ann), MAKE_FRIEND_WITH_SELF);
	EXPECT_EQ(social(ann, "makeFriend", ben + 1), ERROR_INDEX);
	EXPECT_EQ(social(ann, "sendPower", ben), ERROR_INDEX) << "a stranger";
	EXPECT_EQ(social(ann, "makeFriend", ben), SEND_MAKE_SUCC);
	EXPECT_EQ(social(ann, "makeFriend", ben), ERROR_MAKE_ALREADY);
	EXPECT_EQ(social(ben, "makeFriend", ann), SEND_MAKE_SUCC);
	EXPECT_TRUE(data(ann).friends.empty());

	EXPECT_EQ(takeNewest(ben), 0);
	EXPECT_TRUE(told.record().empty());
	world.forgetPlayers();
	EXPECT_TRUE(data(ann).friends.contains(ben) && data(ben).friends.contains(ann));
	EXPECT_TRUE(data(ann).mails.empty()) << "the request that crossed it is needless";
	EXPECT_EQ(social(ann, "makeFriend", ben), IS_YOUR_FRIEND_ALREADY);

	EXPECT_EQ(social(ben, "delFriends", Value::List{Value(ann)}), 0);
	EXPECT_TRUE(data(ann).friends.empty());
	EXPECT_EQ(social(ben, "delFriend", ann), ERROR_INDEX);
}

TEST_F(RiverTest, AListThatFilledMeanwhileTakesNobody)
{
	const std::int64_t ben = newcomer();
	social(ann, "makeFriend", ben);
	for (std::int64_t id = first_neighbour; data(ann).friends.size() < most_friends; ++id)
		befriend(data(ann), id, world);
	EXPECT_EQ(takeNewest(ben), 0);
	EXPECT_FALSE(told["11"].isNone());
	EXPECT_TRUE(data(ben).friends.empty());
	EXPECT_EQ(social(ben, "makeFriend", ann), IS_YOUR_FRIEND_FULL);
}

TEST_F(RiverTest, WhoTurnsGiftsAwayGetsNoneAndCostsTheSenderNothing)
{
	const std::int64_t ben = friendOf(ann);
	EXPECT_EQ(ask(ben, SYS_BASIC, "setIsAcceptPower", {Value(0)}), 0);
	EXPECT_NE(social(ann, "sendPower", ben), 0);
	EXPECT_FALSE(holdsMail(data(ben), MAIL_TYPE_STAMINA, ann));
	EXPECT_EQ(ask(ben, SYS_BASIC, "setIsAcceptPower", {Value(1)}), 0);
	EXPECT_EQ(social(ann, "sendPower", ben), 0) << "today's gift is still to be given";
	EXPECT_TRUE(holdsMail(data(ben), MAIL_TYPE_STAMINA, ann));
}

TEST_F(RiverTest, AnInvitationInAStrangersNameNeedsTheirYes)
{
	const std::int64_t ben = newcomer();
	EXPECT_NE(social(ann, "makeIntimate", ben), 0);
	EXPECT_TRUE(data(ann).friends.empty() && data(ben).friends.empty());
	takeNewest(ben);
	EXPECT_EQ(data(ann).friends.at(ben).Intimate + data(ben).friends.at(ann).Intimate, 2);

	const std::int64_t cat = friendOf(ann);
	EXPECT_EQ(social(cat, "makeIntimate", ann), 0);
	EXPECT_EQ(data(ann).friends.at(cat).Intimate, 1);
}

TEST_F(RiverTest, TwentyGiftsADayEachWayAndOneForEach)
{
	Value::List friends;
	for (int count = 0; count <= gifts_a_day; ++count)
	{
		const std::int64_t other = friendOf(ann);
		friends.push_back(other);
		EXPECT_EQ(social(other, "sendPower", ann), 0);
		EXPECT_EQ(social(other, "sendPower", ann), gift_given_already);
	}
	EXPECT_EQ(social(ann, "sendAllPower", friends), 0);
	EXPECT_EQ(std::ssize(told.list()), gifts_a_day);
	EXPECT_EQ(social(ann, "sendPower", friends.back()), no_gifts_left);

	const BasicRecord before = data(ann).basic;
	EXPECT_EQ(ask(ann, SYS_MAIL, "getAllMail", {Value(Value::List{2, 3, 5})}), 0);
	EXPECT_EQ(data(ann).basic.Stamina, before.Stamina + gifts_a_day);
	EXPECT_EQ(data(ann).basic.Gold, before.Gold) << "a face is no gold";
	EXPECT_EQ(takeNewest(ann), no_gifts_left);
	EXPECT_TRUE(told["mailID"].isNone()) << "it waits for tomorrow";

	later(ann, ONE_DAY_SEC - wallSeconds() % ONE_DAY_SEC - 1);
	EXPECT_EQ(takeNewest(ann), no_gifts_left);
	later(ann, 1);
	EXPECT_EQ(takeNewest(ann), 0);
	EXPECT_EQ(social(ann, "sendPower", friends.front()), 0);
}

TEST_F(RiverTest, WhoIsNoFriendAnyMoreCanBeThankedOnce)
{
	const std::int64_t ben = friendOf(ann);
	social(ben, "sendPower", ann);
	social(ben, "delFriend", ann);
	EXPECT_EQ(takeNewest(ann), 0);
	EXPECT_EQ(social(ann, "sendPower", ben), 0);
	EXPECT_TRUE(data(ann).cooldowns.contains(giftToStranger(ben)));

	social(ann, "makeFriend", ben);
	takeNewest(ben);
	EXPECT_EQ(social(ben, "sendPower", ann), gift_given_already) << "parting is no way to a second gift";
	social(ben, "delFriend", ann);
	later(ann, ONE_DAY_SEC);
	EXPECT_EQ(social(ann, "sendPower", ben), ERROR_INDEX);
}

TEST_F(RiverTest, WhatWasAskedAndGivenByAClockThatRanAheadKeepsNobodyWaiting)
{
	const std::int64_t ben = friendOf(ann);
	later(ann, 700 * ONE_DAY_SEC);
	EXPECT_EQ(social(ann, "sendPower", ben), 0);
	EXPECT_EQ(social(ann, "makeFriend", first_neighbour), SEND_MAKE_SUCC);
	later(ann, -700 * ONE_DAY_SEC);
	EXPECT_TRUE(data(ann).friends.contains(first_neighbour));
	EXPECT_EQ(social(ann, "sendPower", ben), 0);
	later(ann, -clocks_may_differ);
	EXPECT_EQ(social(ann, "sendPower", ben), gift_given_already) << "that far, two clocks may differ";
}

TEST_F(RiverTest, ThreeDifferentFriendsOpenAGate)
{
	const std::int64_t ben = friendOf(ann), cat = friendOf(ann), dan = friendOf(ann), stranger = newcomer();
	befriend(data(ann), first_neighbour, world);
	EXPECT_EQ(askAtGate(ann, {ben}), ERROR_INDEX) << "not there yet";
	data(ann).basic.MaxMap = first_gate;
	EXPECT_EQ(askAtGate(ann, {ben, ben, cat, dan, stranger}), 0);
	EXPECT_EQ(data(ben).mails.size(), 1u);
	EXPECT_TRUE(data(stranger).mails.empty());

	EXPECT_EQ(takeNewest(ben), 0);
	askAtGate(ann, {ben, first_neighbour});
	EXPECT_TRUE(data(ben).mails.empty()) << "has helped already";
	later(ann, 3600);
	const Value::List with_friends = {first_gate, 3, Value::List(), wallSeconds(), 0, 2};
	EXPECT_EQ(ask(ann, SYS_BASIC, "MapUnlock", with_friends), ERROR_INDEX);
	EXPECT_EQ(ask(cat, SYS_MAIL, "getAllMail", {Value(Value::List{4})}), 0);
	const CooldownRecord help = data(ann).cooldowns.at(COOL_PLAYER_HELP_UNLOCK);
	EXPECT_EQ(
		std::tuple(help.Flag1, help.Flag2, help.Flag3, help.Flag4), std::tuple(ben, first_neighbour, cat, 3));

	EXPECT_EQ(takeNewest(dan), ERROR_INDEX) << "a fourth is not needed";
	EXPECT_FALSE(told["mailID"].isNone());
	EXPECT_EQ(ask(ann, SYS_BASIC, "MapUnlock", with_friends), 0);
}

TEST_F(RiverTest, NeighboursSayYesAndSomeGiveBack)
{
	const std::int64_t ben = newcomer();
	ask(ann, SYS_SOCIAL, "recommandFriend", {});
	const Value offered = told;
	EXPECT_EQ(offered[0]["FriendId"].whole(), ben) << "real players first";
	Value::List asked;
	for (const Value& row : offered.list())
		if (isNeighbour(row["FriendId"].whole()))
		{
			asked.push_back(row["FriendId"]);
			EXPECT_EQ(social(ann, "makeFriend", asked.back()), SEND_MAKE_SUCC);
			EXPECT_EQ(social(ann, "makeFriend", asked.back()), ERROR_MAKE_ALREADY);
		}
	EXPECT_TRUE(data(ann).friends.empty());
	later(ann, 60);
	EXPECT_EQ(data(ann).friends.size(), asked.size());
	ask(ann, SYS_SOCIAL, "recommandFriend", {});
	for (const Value& row : told.list())
		EXPECT_FALSE(data(ann).friends.contains(row["FriendId"].whole()));

	social(ann, "sendAllPower", asked);
	later(ann, 3600);
	EXPECT_GT(countMails(data(ann), MAIL_TYPE_STAMINA), 0);
	for (int days = 0; days < 40; ++days)
		later(ann, ONE_DAY_SEC);
	EXPECT_EQ(countMails(data(ann), MAIL_TYPE_STAMINA), std::ssize(asked))
		<< "each has given, and none heaps up";
}

TEST_F(RiverTest, WhoAcceptsWhatIsOfferedMeetsFriendsAtEveryLevelToCome)
{
	for (const std::int64_t own : {MIN_MAPID, 1060, 1200, MAX_MAPID})
	{
		data(ann).basic.MaxMap = own;
		ask(ann, SYS_SOCIAL, "recommandFriend", {});
		std::set<std::int64_t> ahead;
		for (std::size_t row = 0; row < 5; ++row) // as many as are seen at once
			ahead.insert(told[row]["MaxMapId"].whole());
		EXPECT_LT(*ahead.begin(), own + 30) << "nobody is overtaken soon";
		EXPECT_EQ(*ahead.rbegin(), MAX_MAPID);
		const auto further = ahead.lower_bound(own + (MAX_MAPID - own) / 5);
		EXPECT_GE(std::distance(further, ahead.end()), own < MAX_MAPID ? 3 : 1);
	}
}

TEST_F(RiverTest, NeighboursGrowAndTheirScoresFitTheirStars)
{
	std::set<std::string> names;
	for (const std::int64_t id : world.everybody())
		if (isNeighbour(id))
		{
			const Person now = neighbour(id, wallSeconds());
			names.insert(now.name);
			EXPECT_TRUE(
				isVeteran(id) || neighbour(id, wallSeconds() + 3000 * ONE_DAY_SEC).highest > now.highest);
			EXPECT_LE(neighbour(id, wallSeconds() + 30'000 * ONE_DAY_SEC).highest, MAX_MAPID);
			std::int64_t stars = 0;
			for (std::int64_t level = MIN_MAPID; level <= now.highest; ++level)
				stars += levelTerms(level)->stars(world.levelScore(id, level));
			EXPECT_EQ(stars, now.stars) << id;
		}
	EXPECT_EQ(std::ssize(names), neighbour_count);
}

// The scores are those of 150 trial games at each level: of the poorest win, a middling and a very good one.
TEST_F(RiverTest, NeighboursScoreAsPlayersDo)
{
	const struct
	{
		std::int64_t level, poorest, middling, very_good;
	} levels[] = {{1001, 38'070, 65'780, 81'090}, {1005, 3'190, 11'165, 23'580},
		{1011, 11'920, 53'580, 115'130}, {1015, 23'000, 56'000, 98'000}, {1098, 73'975, 123'860, 209'135},
		{1305, 2'285, 4'270, 8'580}};
	for (const auto& won : levels)
	{
		SCOPED_TRACE(won.level);
		std::vector<std::int64_t> scores;
		for (std::int64_t id = first_neighbour; isNeighbour(id); ++id)
			if (const std::int64_t score = world.levelScore(id, won.level))
				scores.push_back(score);
		std::ranges::sort(scores, std::greater());
		ASSERT_GE(scores.size(), 5u);
		EXPECT_GT(scores.back(), won.poorest / 2);
		EXPECT_LT(scores.front(), won.very_good * 2);
		EXPECT_GT(scores[std::min<std::size_t>(scores.size() / 4, 50)], won.middling) << "a medal takes more";
	}
	for (std::int64_t level = MIN_MAPID; level <= MAX_MAPID; ++level)
		EXPECT_GT(scoreOfWin(level, 0.95), scoreOfWin(level, 0.5)) << level << " notes no wins";
}

TEST_F(RiverTest, APlaceAmongTheBestFiftyIsRareAllTheWayDown)
{
	constexpr int stretch = 37, wins_a_level = 100;
	for (std::int64_t first = MIN_MAPID; first <= MAX_MAPID; first += stretch)
	{
		int medals = 0;
		for (std::int64_t level = first; level < first + stretch; ++level)
		{
			std::vector<std::int64_t> scores;
			for (std::int64_t id = first_neighbour; isNeighbour(id); ++id)
				scores.push_back(world.levelScore(id, level));
			std::ranges::sort(scores, std::greater());
			ASSERT_GT(scores[99], 0) << "fewer than 100 have passed " << level;
			for (int win = 0; win < wins_a_level; ++win)
				medals += scoreOfWin(level, (win + 0.5) / wins_a_level) >= scores[49];
		}
		const int percent = 100 * medals / (stretch * wins_a_level);
		EXPECT_TRUE(percent >= 8 && percent <= 25) << percent << " % of the wins from level " << first;
	}
}

TEST_F(RiverTest, NeighboursKeepToOpenEvents)
{
	const std::int64_t now = wallSeconds();
	std::int64_t at_the_end = 0;
	for (std::int64_t id = first_neighbour; isNeighbour(id); ++id)
	{
		for (const auto& [level, opens_at] :
			{std::pair(weekday_level, star_battle_opens_at), std::pair(weekend_level, monster_road_opens_at)})
		{
			const bool has_played = neighbourEvent(id, level, weekOf(now) - 1, now).scorePve > 0;
			EXPECT_TRUE(!has_played || neighbour(id, now).highest >= opens_at) << id;
			at_the_end += has_played && isVeteran(id);
		}
	}
	EXPECT_GT(at_the_end, veteran_count) << "of two events a week each";
}

TEST_F(RiverTest, RealPlayersStandAmongTheNeighbours)
{
	const std::int64_t ben = friendOf(ann), cat = friendOf(ann);
	data(ben).levels[MIN_MAPID] = {.mapId = MIN_MAPID, .scorePve = 999'999, .honorPve = 3};
	data(ben).basic.MaxMap = MAX_MAPID;
	data(ben).basic.StarCount = 3 * (MAX_MAPID - MIN_MAPID + 1);
	data(cat).levels[MIN_MAPID] = {.mapId = MIN_MAPID, .scorePve = 1, .honorPve = 0}; // skipped
	EXPECT_EQ(social(ann, "getFriendMapRank", MIN_MAPID), level_ranks_follow);
	EXPECT_EQ(told[0], Value(Value::Record{{std::to_string(ben), 999'999}}));
	EXPECT_EQ(data(ann).friends.at(ben).MaxMapId, MAX_MAPID);
	EXPECT_EQ(social(ann, "getGlobleMapRank", MIN_MAPID), level_ranks_follow);
	EXPECT_EQ(told.list().size(), 50u);
	EXPECT_EQ(told[0][0].whole(), ben);
	EXPECT_GE(told[1][1].whole(), told[49][1].whole());
	EXPECT_EQ(social(ann, "getGlobleMapRank", weekday_level), no_such_ranking);
	ask(ann, SYS_SOCIAL, "getGlobleTopMapPlayer", {});
	EXPECT_EQ(told["PlayerId"].whole(), ben);
}

TEST_F(RiverTest, EachLetterComesOnceAndGivesWhatItHolds)
{
	later(ann, 0);
	EXPECT_TRUE(data(ann).mails.empty());
	++data(ann).basic.MaxMap;
	later(ann, 0);
	ASSERT_EQ(data(ann).mails.size(), 1u);
	const MailRecord letter = data(ann).mails.begin()->second;
	EXPECT_EQ(ask(ann, SYS_MAIL, "delOneMail", {letter.UID}), ERROR_INDEX) << "a gift is not thrown away";
	EXPECT_EQ(takeNewest(ann), 0);
	EXPECT_EQ(told["money"].whole(), letter.money);
	EXPECT_EQ(ask(ann, SYS_MAIL, "getOneMail", {letter.UID}), ERROR_INDEX);
	EXPECT_EQ(data(ann).basic.Money, letter.money);
	EXPECT_EQ(data(ann).items.at(letter.itemId).Count, 1);

	const std::pair<std::int64_t, std::size_t> visits[] = {{localTime(2026, 4, 12, 23), 0},
		{localTime(2026, 4, 13), 1}, {localTime(2026, 4, 15), 1}, {localTime(2027, 4, 15, 23), 2},
		{localTime(2028, 4, 16), 2}};
	for (const auto& [time, letters] : visits)
	{
		later(ann, time - wallSeconds());
		EXPECT_EQ(data(ann).mails.size(), letters) << time;
	}
}

TEST_F(RiverTest, NobodyIsFloodedWithRequests)
{
	const std::int64_t ben = newcomer();
	int sent = 0;
	for (int tries = 0; tries < 60; ++tries)
	{
		sent += social(ann, "makeFriend", ben) == SEND_MAKE_SUCC;
		EXPECT_EQ(ask(ben, SYS_MAIL, "delAllMail", {Value(Value::List{1})}), all_mail_refused);
	}
	EXPECT_EQ(sent, 50);
}

TEST_F(RiverTest, OnlyAPictureOnTheWebIsPassedOn)
{
	const std::pair<Value::List, std::string> logins[] = {{{"Ann", "file:///etc/passwd", "x", 1}, ""},
		{{std::string(10'000, 'a'), "https://example.org/a", "x", 1}, ""},
		{{"Ann", "https://example.org/a", "x", ""}, "https://example.org/a"},
		{{"", "", "", ""}, "https://example.org/a"}};
	for (const auto& [values, address] : logins)
	{
		Packet login(values);
		takeSocialProfile(data(ann), login);
		Packet question({1'000'000, ann, 7}); // more than it holds
		const Value answer = wholeProfiles(question, world);
		EXPECT_EQ(answer[0].whole(), 2);
		EXPECT_EQ(answer[3].text(), address);
	}
}
