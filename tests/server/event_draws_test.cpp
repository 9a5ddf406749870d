// What the game draws by itself, and what of it the server believes.
#include "rules/events/event_draws.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/files.h"
#include "own_folder.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "rules/protocol/message_code.h"
#include "server/operations/operations.h"
#include "server/world.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace
{
constexpr int draws = 20000;

Value item(std::int64_t id, std::int64_t count)
{
	return Value::List{id, count};
}

const Value cube = item(110000011, 1); // special, like the gold
const Value saucer = item(110000003, 1);
const Value wand = item(110000005, 1);
const Value energy = item(110000009, 3);
}

TEST(EventDraws, TheWheelKeepsItsOddsAndNeverRepeatsTheLastClaim)
{
	seedChance(1);
	std::map<int, double> won;
	for (int turn = 0; turn < draws; ++turn)
		won[drawLuckyPrize(2)] += 80.0 / draws; // what the other seven have of a hundred
	const std::map<int, double> odds = {{1, 5}, {3, 5}, {4, 20}, {5, 18}, {6, 10}, {7, 10}, {8, 12}};
	ASSERT_EQ(won.size(), odds.size());
	for (const auto& [row, share] : odds)
		EXPECT_NEAR(won[row], share, 0.8) << row;
}

TEST(EventDraws, TheFestivalGivesThreeDifferentPrizesAndAtMostOneSpecial)
{
	seedChance(1);
	std::set<std::set<std::int64_t>> seen;
	for (int turn = 0; turn < draws; ++turn)
	{
		const FestivalDraw rows = drawSpringFestivalRewards();
		seen.emplace(rows.begin(), rows.end());
	}
	EXPECT_EQ(seen.size(), 10 + 3 * 10) << "three of the five plain rows, or two and a special one";
	for (const std::set<std::int64_t>& rows : seen)
		EXPECT_TRUE(rows.size() == 3 && *std::next(rows.begin()) > 3);
}

struct DrawnPrizesTest : testing::Test
{
	DrawnPrizesTest()
	{
		setDay(10);
		me = newPlayerData(1, 0, wallSeconds());
		me.basic.Gold = 0;
		me.items.clear();
	}
	~DrawnPrizesTest() override { useSystemClock(); }

	static void setDay(int day) { setWallTime(static_cast<double>(localTime(2026, 3, day, 12))); }

	bool accepts(SystemId system, std::string_view name, Value::List arguments)
	{
		return carryOut({static_cast<int>(system), cGetMessageCode(name), std::move(arguments)}, me).error ==
			0;
	}
	bool beginDay() { return accepts(SYS_ACTIVITY, "resetSFData", {Value(wallSeconds())}); }
	void passLastStage() { me.activities[last_festival_level] = {.mapId = last_festival_level, .record = 1}; }
	bool claimFestival(int gold, const Value::List& items, int money = 0)
	{
		const Value reward = Value::Record{{"money", money}, {"gold", gold}, {"items", items}};
		return accepts(SYS_ACTIVITY, "getSFReward", {reward, wallSeconds()});
	}
	bool claimWheel(int row, int gold, const Value& prize, std::int64_t time = wallSeconds())
	{
		const Value reward = Value::Record{{"gold", gold}, {"items", prize}};
		return accepts(SYS_PACKAGE, "getActivityGift", {reward, row, time});
	}

	PlayerData me;
};

TEST_F(DrawnPrizesTest, TheFestivalPaysOnlyWhatADrawCanGive)
{
	beginDay();
	passLastStage();
	const std::vector<std::pair<int, Value::List>> forged = {{25, {cube, wand}}, {26, {saucer, wand}},
		{0, {saucer, wand}}, {0, {saucer, wand, wand}}, {25, {saucer, wand, energy}},
		{0, {saucer, wand, item(110000009, 30)}}, {0, {saucer, wand, item(110000001, 1)}},
		{0, {saucer, wand, item(0, 0)}}};
	for (std::size_t each = 0; each < forged.size(); ++each)
		EXPECT_FALSE(claimFestival(forged[each].first, forged[each].second)) << each;
	EXPECT_FALSE(claimFestival(25, {wand, energy}, 1000));

	EXPECT_TRUE(claimFestival(25, {wand, energy}));
	EXPECT_EQ(me.basic.Gold, 25);
	EXPECT_EQ(me.items.at(110000005).LimitTime, wallSeconds() + 86400);
	EXPECT_EQ(me.items.at(110000009).Count, 3);
	EXPECT_EQ(me.items.at(110000009).LimitTime, 0);
}

TEST_F(DrawnPrizesTest, TheFestivalPaysOnceForEachDayOnWhichItsChainWasPassed)
{
	const auto claim = [this] { return claimFestival(0, {cube, saucer, wand}); };
	EXPECT_TRUE(beginDay());
	EXPECT_FALSE(claim());
	passLastStage();
	EXPECT_FALSE(beginDay()) << "a second device wipes nothing";
	EXPECT_TRUE(claim());
	EXPECT_FALSE(claim());

	setDay(11);
	EXPECT_FALSE(claim()) << "that was yesterday's chain";
	EXPECT_TRUE(beginDay());
	EXPECT_FALSE(claim());
	passLastStage();
	EXPECT_TRUE(claim());
	EXPECT_EQ(me.items.at(110000003).Count, 2);
}

TEST_F(DrawnPrizesTest, TheWheelPaysARowOfItsTableOnceOnEachOfItsDays)
{
	EXPECT_FALSE(claimWheel(1, 25, {})) << "before its days";
	setDay(20);
	EXPECT_FALSE(claimWheel(0, 0, {}));
	EXPECT_FALSE(claimWheel(9, 25, {}));
	EXPECT_FALSE(claimWheel(1, 250, {}));
	EXPECT_FALSE(claimWheel(5, 0, wand)) << "the wheel's wand lasts a day";
	EXPECT_FALSE(claimWheel(1, 25, {}, wallSeconds() + 86400));
	EXPECT_TRUE(claimWheel(1, 25, {}));
	EXPECT_TRUE(claimWheel(1, 25, {})) << "a repeat is no failure, and brings nothing";
	EXPECT_FALSE(claimWheel(3, 0, energy));

	setDay(28);
	EXPECT_TRUE(claimWheel(3, 0, energy));
	for (const int late : {20, 21, 21})
		EXPECT_TRUE(claimWheel(1, 25, {}, localTime(2026, 3, late, 12)));
	EXPECT_EQ(me.basic.Gold, 2 * 25);
	EXPECT_EQ(me.items.at(110000009).Count, 3);
	EXPECT_EQ(me.cooldowns.at(COOL_EVENT_ACTIVITY_GIFT_LASTDAY).Flag1, 3);
	setDay(30);
	EXPECT_FALSE(claimWheel(1, 25, {}));
}

// When the first day begins for a guest in Thailand, it is still the evening before at the server in London.
TEST_F(DrawnPrizesTest, TheWheelIsAlsoOpenByTheCalendarOfAPlayerFarAway)
{
	const std::filesystem::path folder = ownFolder("wheel");
	std::filesystem::create_directories(folder / "documents");
	replaceFile(folder / "documents/activities.json",
		R"({"LIMIT_ACTIVITY_MAP": {"1002": {"openTime": [{"startTime": {"day": 1}, "endTime": {"day": 3}}]}}})");
	World world(folder / "server.db");
	const struct
	{
		int month, day;
		bool is_open;
	} cases[] = {{2, 27, false}, {2, 28, true}, {3, 1, true}, {3, 4, true}, {3, 5, false}};
	for (const auto& c : cases)
	{
		const std::int64_t time = localTime(2026, c.month, c.day, 20);
		setWallTime(static_cast<double>(time));
		const Value reward = Value::Record{{"gold", 25}, {"items", Value()}};
		const Operation claim{
			static_cast<int>(SYS_PACKAGE), cGetMessageCode("getActivityGift"), {reward, 1, time}};
		EXPECT_EQ(carryOut(claim, me, world).error == 0, c.is_open) << c.month << " " << c.day;
	}
	EXPECT_EQ(me.basic.Gold, 3 * 25);
	std::filesystem::remove_all(folder);
}
