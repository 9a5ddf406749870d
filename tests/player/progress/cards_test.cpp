// The hero cards: everybody has the first one, once.
#include "player/player_fixture.h"

#include "engine/draw/canvas.h"
#include "engine/settings.h"
#include "player/progress/card_data.h"
#include "rules/cards/card_tables.h"
#include "rules/cards/repository.h"

TEST_F(PlayerTest, ANewPlayerHasOneCardAndItIsActive)
{
	start();
	ASSERT_EQ(player().mCardMgr.units.size(), 1u);
	const CardRecord card = player().mCardMgr.units.begin()->second;
	EXPECT_EQ(card.UUID, 100000001);
	EXPECT_TRUE(player().mArmyMgr.getIsCardInArmy(card.UUID));

	player().mArmyMgr.onRookieLogin(player().mCardMgr.onRookieLogin()); // set up once more
	EXPECT_EQ(player().mCardMgr.units.size(), 1u);
	EXPECT_TRUE(player().mArmyMgr.getIsCardInArmy(card.UUID));
}

TEST_F(PlayerTest, EveryCardCanBeShown)
{
	start();
	loadRepository();
	for (const std::int64_t id : CardIDs)
	{
		const auto card = getBaseCardDataWithDataId(id);
		ASSERT_TRUE(card) << id;
		EXPECT_FALSE(card->Name.empty() || card->CardNote.empty()) << id;
		EXPECT_EQ(getCardSpriteFrame(card->Picture, false), card->Picture);
		EXPECT_TRUE(frameExists(getCardSpriteFrame(card->Picture, true))) << id;
		EXPECT_TRUE(frameExists(getCardQualitySpriteFrame(card->Quality))) << id;
		const SkillData skill = getSkillCommonDataWithDataID(card->ActiveSkillId);
		EXPECT_FALSE(skill.Name.empty()) << id;
		EXPECT_EQ(getSkillSpriteFrame(skill.Icon), skill.Icon + ".png");
	}
	const auto mine = getAllCardsWithCondictionFunc();
	ASSERT_EQ(mine.size(), 1u);
	EXPECT_TRUE(mine[0].IsInArmy);
	EXPECT_TRUE(getAllCardsWithCondictionFunc(true, [](const auto& card) { return card.IsInArmy; }).empty());
	player().mCardMgr.addCard({.UUID = 5, .DataId = CardIDs[2]});
	EXPECT_EQ(getCardIndexWithUId(5), 3u);
	EXPECT_EQ(getCardIndexWithUId(6), 1u);
}

TEST_F(PlayerTest, ASetCountsWhenAllItsFamiliesStand)
{
	loadRepository();
	using Sets = std::map<std::int64_t, std::vector<int>>;
	EXPECT_EQ(combatUnion_getStatId({4000001, 0, 4000101, 4000301}), Sets());
	EXPECT_EQ(combatUnion_getStatId({4000001, 0, 4000101, 4000301, 4000201}), (Sets{{1, {1, 3, 5}}}));
}

TEST_F(PlayerTest, ACardIsTriedForTwentyMinutes)
{
	openSettings(folder / "settings.json");
	EXPECT_EQ(tryPlaySecondsLeft(2), 0);
	SetTryTimes(2);
	SetTryTimes(9);
	setWallTime(static_cast<double>(wallSeconds() + 1100));
	EXPECT_EQ(tryPlaySecondsLeft(2), 100);
	EXPECT_EQ(tryPlaySecondsLeft(9), 0);
}
