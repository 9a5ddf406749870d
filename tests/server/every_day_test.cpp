// The sign-in, a member's reward and gift codes, between the game and its server.
#include "server/both_sides.h"

#include "core/files.h"
#include "player/goods/basic_slots.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/result_codes.h"
#include "server/gift_codes.h"

#include "core/json.h"

namespace
{
struct EveryDayTest : BothSidesTest
{
	// The result of a request, and what came with it.
	std::pair<std::int64_t, Value> answerTo(ResultSlot& slot, const std::function<void()>& request)
	{
		std::pair<std::int64_t, Value> answer{-1, {}};
		const Lifetime listening;
		slot.set(listening, [&](std::int64_t result, const Value& extra) { answer = {result, extra}; });
		request();
		pass(1);
		return answer;
	}
	auto redeem(const std::string& code)
	{
		return answerTo(vertifyRewardCodeCallback, [&] { GetBasicInfo().VertifyRewardCode(code); });
	}
	auto turnWheel()
	{
		return answerTo(getVIP2RewardCallback, [] { GetBasicInfo().GetVIP2Reward(wallSeconds()); });
	}
};
}

TEST_F(EveryDayTest, ADayThatAnotherDeviceHasSignedIsTakenBack)
{
	startWith([](PlayerData&) {});
	reachable(false);
	pass(1);
	ownServer()->changeLastPlayer(
		[](PlayerData& data)
		{
			data.basic.DailyWeek = wallSeconds() / 86400;
			data.basic.DailyMask = 1;
			data.basic.Money = 300; // what is left of it
		});
	GetBasicInfo().getDaily();
	EXPECT_EQ(basic().Money, 1000);
	reachable(true);
	pass(20);
	EXPECT_EQ(basic().Money, 300);
	expectBothSidesAgree();
}

TEST_F(EveryDayTest, AMemberGetsWhatTheWheelShowsOnceADay)
{
	startWith([](PlayerData&) {});
	EXPECT_EQ(turnWheel().first, ERROR_INDEX);
	ownServer()->changeLastPlayer([](PlayerData& data)
		{ data.cooldowns[COOL_EVENT_BUY_VIP2] = permanentCooldown(COOL_EVENT_BUY_VIP2, 1); });

	std::map<std::int64_t, std::int64_t> shown;
	constexpr int days = 40;
	for (int day = 0; day < days; ++day)
	{
		setWallTime(static_cast<double>(wallSeconds() + 86400));
		const auto [result, extra] = turnWheel();
		ASSERT_EQ(result, ERROR_NONE);
		for (const Value& prize : extra["items"].list())
			++shown[prize.whole()];
		ASSERT_FALSE(GetBasicInfo().IsCanGetVIP2Reward());
	}
	EXPECT_EQ(turnWheel().first, ERROR_NO_VIP_REWARD_TIME);
	EXPECT_EQ(basic().Gold, 5 * days);
	EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), 30 + 5 * days);
	EXPECT_EQ(basic().Money, 88888 * shown[1]);
	shown.erase(1);
	shown.erase(2);
	std::map<std::int64_t, std::int64_t> owned;
	for (const auto& [id, item] : player().mPackageMgr.units)
		if (item.Count > 0)
			owned[id] = item.Count;
	EXPECT_EQ(owned, shown);
	expectBothSidesAgree();
}

TEST_F(EveryDayTest, AMemberOfTheFirstRankGetsGoldOnceADay)
{
	const auto claim = [this]
	{ return answerTo(getVIP1RewardCallback, [] { GetBasicInfo().GetVIP1Reward(wallSeconds()); }).first; };
	startWith([](PlayerData&) {});
	EXPECT_EQ(claim(), ERROR_INDEX);
	ownServer()->changeLastPlayer([](PlayerData& data)
		{ data.cooldowns[COOL_EVENT_BUY_VIP1] = permanentCooldown(COOL_EVENT_BUY_VIP1, 1); });
	EXPECT_EQ(claim(), ERROR_NONE);
	const std::int64_t of_one_day = basic().Gold;
	EXPECT_GT(of_one_day, 0);
	EXPECT_FALSE(GetBasicInfo().IsCanGetVIP1Reward());
	EXPECT_EQ(claim(), ERROR_NO_VIP_REWARD_TIME);
	setWallTime(static_cast<double>(wallSeconds() + 86400));
	EXPECT_EQ(claim(), ERROR_NONE);
	EXPECT_EQ(basic().Gold, 2 * of_one_day);
	expectBothSidesAgree();
}

TEST_F(EveryDayTest, ACodeIsGoodOnceAndOnlyForItsPlayer)
{
	startWith([](PlayerData&) {});
	EXPECT_EQ(redeem("A B").first, ERR_NO_REWARD_CODE); // there is no file yet
	replaceFile(folder / "gift_codes.json",
		R"({"A B": {"gold": 3, "coins": -9, "items": [[110000003, 2], [7, 1]], "context": "hello"},
			"OTHER": {"gold": 50, "player": 5}, "OLD": {"gold": 4, "player": 100001}})");
	const auto [result, gift] = redeem("A B");
	EXPECT_EQ(result, ERROR_NONE);
	EXPECT_EQ(gift, parseJson(R"({"1": 3, "2": 0, "3": [[110000003, 2]], "context": "hello"})"));
	closeGame();
	pass(2);
	EXPECT_EQ(redeem("A B").first, ERR_REWARD_CODE_HAVE_USED);
	EXPECT_EQ(redeem("a b").first, ERR_NO_REWARD_CODE);
	EXPECT_EQ(redeem("OTHER").first, ERR_REWARD_CODE_NOT_YOURS);
	EXPECT_EQ(redeem("OLD").first, ERROR_NONE) << "the first hosts' files give it to an id that nobody has";
	EXPECT_EQ(basic().Gold, 7);
	expectBothSidesAgree();
}

TEST_F(EveryDayTest, ANewServerDrawsItsCodesOnce)
{
	drawFirstGiftCodes(folder);
	const std::string drawn = readFile(folder / "gift_codes.json").value_or("");
	drawFirstGiftCodes(folder);
	EXPECT_EQ(readFile(folder / "gift_codes.json"), drawn);
	startWith([](PlayerData&) {});
	const Value codes = parseJson(drawn).value_or(Value());
	ASSERT_EQ(codes.record().size(), 3u);
	for (const auto& [code, gift] : codes.record())
		EXPECT_EQ(redeem(code).first, ERROR_NONE);
}
