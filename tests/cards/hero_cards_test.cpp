// How heroes grow, and how their screen shows it.
#include "cards/growth.h"
#include "engine/scene/touch.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "runtime/screens/cards.h"
#include "runtime/text/texts.h"

namespace
{
constexpr int text_new_hero = 2708;

struct HeroCardsTest : WholeGameTest
{
	HeroCardsTest()
	{
		startAndLogIn();
		showHeroCards(2);
		playQuickly(1);
	}

	static void press(std::string_view name, double then_wait = 1) { ::press(name, then_wait); }
	static void tapAndWait(double seconds)
	{
		touchBegan(0, {160, 300});
		touchEnded(0, {160, 300});
		playQuickly(seconds);
	}
};
}

TEST_F(HeroCardsTest, EveryLevelHasItsWordsAndADearerPriceUpToTheLast)
{
	for (const std::int64_t id : CardIDs)
		for (const Trait trait : {Trait::skill, Trait::health})
		{
			CommonCardData card = *getBaseCardDataWithDataId(id);
			std::int64_t& level = trait == Trait::skill ? card.StuntLv : card.HPMaxLv;
			Growth before;
			for (level = 1; level < CardMaxLevel; ++level)
			{
				const Growth growth = growthOf(card, trait);
				EXPECT_FALSE(growth.complete);
				EXPECT_NE(growth.change.find(" > +"), std::string::npos) << id << " at " << level;
				EXPECT_TRUE(growth.coins > before.coins && growth.gold > before.gold)
					<< id << " at " << level;
				before = growth;
			}
			const Growth last = growthOf(card, trait);
			EXPECT_TRUE(last.complete);
			EXPECT_TRUE(last.change.ends_with(before.change.substr(before.change.rfind('+'))))
				<< "as promised";
		}
}

TEST_F(HeroCardsTest, ANewHeroIsWelcomedUntilItHasBeenSeen)
{
	g_client.player->mCardMgr.addCard({.DataId = CardIDs[1]});
	getCardCallback();
	tapAndWait(2);
	EXPECT_TRUE(reads(text(text_new_hero))) << "too early to send it away";
	tapAndWait(1);
	EXPECT_FALSE(reads(text(text_new_hero)));
}

TEST_F(HeroCardsTest, ALastLevelReadsMaxAndCannotBeRaised)
{
	lastingRecord(g_client.player->mCooldownMgr.units, composedCooldown(COOL_CARD_LEVELS, 1)).Flag1 =
		CardMaxLevel;
	showHeroCards(1);
	playQuickly(1);
	press("heroes.upgrade");
	EXPECT_EQ(timesRead("MAX"), 1);
	EXPECT_FALSE(pressable("heroes.upgrade_skill"));
	EXPECT_TRUE(pressable("heroes.upgrade_health"));
	EXPECT_FALSE(pressable("cards.leave")) << "it comes with --debug";
}
