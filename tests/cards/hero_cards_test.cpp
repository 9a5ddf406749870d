// How heroes grow, and what their screen makes of answers that the game's own server does not give yet.
#include "cards/growth.h"
#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/touch.h"
#include "engine/widgets.h"
#include "game.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/card_tables.h"
#include "runtime/reports.h"
#include "runtime/screens/cards.h"
#include "runtime/texts.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace
{
constexpr int text_new_hero = 2708;

struct HeroCardsTest : testing::Test
{
	HeroCardsTest()
	{
		setWallTime(static_cast<double>(localTime(2026, 3, 2, 9)));
		std::string name = testing::TempDir() + "lotus_heroes_XXXXXX";
		folder = mkdtemp(name.data());
		openGame({.data = folder, .server = "", .near_server = true});
		playQuickly(6);
		press("Login02_04");
		playQuickly(5);
		showHeroCards(2);
		playQuickly(1);
	}
	~HeroCardsTest() override
	{
		abandonGame();
		useSystemClock();
		std::filesystem::remove_all(folder);
	}

	static void press(std::string_view handler)
	{
		for (Button* button : visibleButtons())
			if (button->handler_name == handler && canBePressed(*button))
			{
				button->tap();
				return playQuickly(1);
			}
		ADD_FAILURE() << "cannot be pressed: " << handler;
	}
	static bool has(const char* part, const std::string& entry)
	{
		const nlohmann::json all = screenReport()[part];
		return std::find(all.begin(), all.end(), entry) != all.end();
	}
	static void tapAndWait(double seconds)
	{
		touchBegan(0, {160, 300});
		touchEnded(0, {160, 300});
		playQuickly(seconds);
	}

	std::filesystem::path folder;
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

TEST_F(HeroCardsTest, ANewHeroIsWelcomedLeadsAndGrows)
{
	const std::int64_t tiger = g_client.player->mCardMgr.addCard({.DataId = CardIDs[1]})->UUID;
	getCardCallback();
	tapAndWait(2);
	EXPECT_TRUE(has("texts", text(text_new_hero))) << "too early to send it away";
	tapAndWait(1);
	EXPECT_FALSE(has("texts", text(text_new_hero)));

	EXPECT_TRUE(has("buttons", "XCmenuhomepageSelector09_06"));
	const std::int64_t strength = totalCP();
	g_client.player->mArmyMgr.unit.card = tiger;
	setArmyCallback({});
	EXPECT_FALSE(has("buttons", "XCmenuhomepageSelector09_06"));
	EXPECT_GT(totalCP(), strength);
	EXPECT_TRUE(has("texts", std::to_string(totalCP())));

	press("XCmenuhomepageSelector09_07");
	press("XCmenuhomepageSelector09_04");
	stuntLevelUpCardCallback(*getCommonCardDataWithUId(tiger));
	playQuickly(1);
	EXPECT_FALSE(has("popups", "Cards_level_up"));
}
