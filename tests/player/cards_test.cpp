// The hero cards: everybody has the first one, once.
#include "player_fixture.h"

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
