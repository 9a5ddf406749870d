// Five levels each make a present of a booster: the player takes it from the bar, uses it once as shown, and
// then sees it at work in a little pond. The present is made at every start, and lasts for that attempt.
#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"
#include "tutorial/pieces.h"
#include "tutorial/tutorial.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{
constexpr int tap_the_booster = 450;
constexpr int tap_the_animal = 451;

// So long the player watches the booster undisturbed.
constexpr double wand_seconds = 2;
constexpr double free_swap_seconds = 1;
constexpr double reshuffle_seconds = 3;

constexpr Point intro_place{160, 145};
constexpr Point pond_place{0, 62};

struct Introduction
{
	int level;
	int kind;
	int copies;
	int greeting;    // the words with which it is given ...
	int explanation; // ... and those after its use
	const char* at_work;
	const char* board = nullptr; // none: the level's own
};

constexpr std::array<Introduction, 5> propIntroTable = {{
	{1011, pItemTypePowerMagic, 2, 434, 436, "EffectB_10.1",
		"0 0 1 2 6 6 0 0 / 0 0 0 0 0 3 2 1 / 0 0 0 0 0 2 1 1 / 0 0 0 0 0 1 3 6 / "
		"0 0 0 0 0 0 0 0 / 6 1 1 0 0 0 0 0 / 2 4 1 0 0 0 0 0 / 6 2 6 0 0 0 0 0"},
	{1014, pItemTypeHammer, 2, 437, 439, "EffectB_10.5"},
	{1018, pItemTypeMagic, 1, 440, 442, "EffectB_10.3",
		"0 0 3 2 1 2 0 0 / 0 5 0 1 4 0 5 0 / 0 4 5 2 5 2 1 0 / 0 2 3 40 4 3 2 0 / "
		"0 5 5 1 3 5 5 0 / 0 2 0 2 1 0 5 0 / 0 1 4 5 4 1 1 0 / 0 0 2 3 4 2 0 0"},
	{1024, pItemTypeForeceChange, 2, 444, 446, "EffectB_10.4",
		"69 0 0 0 0 0 0 3 / 0 3 0 0 0 0 1 0 / 0 0 2 0 0 3 0 0 / 0 1 0 3 1 0 6 0 / "
		"1 0 5 2 3 6 0 1 / 3 5 2 2 5 2 2 5 / 5 2 5 6 1 2 6 1 / 5 6 3 6 1 1 3 2"},
	{1027, pItemTypeFresh, 2, 448, 449, "EffectB_10"},
}};

bool first_of_pair_shown = false; // the free swap asks for two taps, and the same step points at both

// Only the steps of these five levels ask.
const Introduction& introduction()
{
	return *std::ranges::find(propIntroTable, getGuideLevel(), &Introduction::level);
}

int taughtItem()
{
	return first_booster_item + introduction().kind;
}

packageMgr& inventory()
{
	return g_client.player->mPackageMgr;
}

void giveBooster()
{
	Node* cell = boosterInBar(taughtItem());
	if (!cell || !g_client.player)
		return static_cast<void>(RookieGuider2("RESET", Lesson::force));
	first_of_pair_shown = false;
	inventory().addTempItem(taughtItem() + one_level_copy, introduction().copies);
	reSetViewItemCount(taughtItem());
	playItemAnimate(taughtItem(), BoosterLook::Normal);
	showClickFinger(liftToPress(*cell));
}

// A lesson that was broken off must not ask for a tap that nothing in hand would answer.
void needsBoosterInHand()
{
	if (PGameData.combat->useItemType != introduction().kind)
		RookieGuider2("RESET", Lesson::force);
}

void pointAtPair()
{
	const bool second = std::exchange(first_of_pair_shown, true);
	const TaughtMove tap{kClick, second ? Cell{4, 5} : Cell{4, 4}};
	showGuideTip({second ? 452 : 445, tap_the_animal, 5});
	moveOutNodeRowCol(tap.from);
	showFinger(tap);
	setTouchRect(tap);
	SetRookieStep2(second ? "2404" : "propCommon3");
}

void playAgainAndAgain(Node& pond)
{
	pond.play("Timeline2", [&pond] { playAgainAndAgain(pond); });
}

void showPropIntro(const char* layout)
{
	const NodePtr pond = getLayoutNode(layout, pond_place);
	memberOf(showGuidePiece("EffectB_10.10", intro_place), "panel")->addChild(pond);
	playAgainAndAgain(*pond);
}

void beginExplanation()
{
	SetRookieStep2("2402");
	const int item = taughtItem();
	if (introduction().kind == pItemTypeFresh &&
		inventory().getItemCount(item) > inventory().getTempItemCount(item))
		playItemAnimate(item, BoosterLook::UseItem);
}

// A copy that is left over shines in the bar meanwhile.
void showBoosterAtWork()
{
	if (Node* cell = boosterInBar(taughtItem()); cell && introduction().copies > 1)
	{
		playItemAnimate(taughtItem(), BoosterLook::Normal);
		liftNode(*cell);
		sleepDuringStep(*cell);
	}
	showPropIntro(introduction().at_work);
}

Step explanationStep(const char* id, const Introduction& booster, double delay)
{
	return {.id = id,
		.level = booster.level,
		.first = beginExplanation,
		.ends_script = true,
		.delay = delay,
		.bubble = {booster.explanation, 0, 4},
		.also = showBoosterAtWork};
}

void addIntroduction(const Introduction& booster)
{
	addOpenings(
		{{.id = "propCommon1", .level = booster.level, .board = booster.board, .next = "propCommon2"}});
	addSteps({{.id = "propCommon2",
				  .level = booster.level,
				  .delay = guideShowDelay,
				  .bubble = {booster.greeting, tap_the_booster, 2},
				  .also = giveBooster,
				  .next = "propCommon3"},
		// The reshuffle wants no target: it plays as soon as it is taken.
		booster.kind == pItemTypeFresh ? explanationStep("propCommon3", booster, reshuffle_seconds)
									   : explanationStep("propCommon4", booster, guideShowDelay)});
}

// From the booster in hand to the end of its move.
void addUses()
{
	addSteps({
		{.id = "propCommon3",
			.level = 1011,
			.comes = Comes::when_called,
			.first = needsBoosterInHand,
			.ends_script = true,
			.bubble = {435, tap_the_animal, 5},
			.lifted = {{6, 7}},
			.move = TaughtMove{kClick, {6, 7}},
			.next = "2405"},
		{.id = "propCommon3",
			.level = 1014,
			.comes = Comes::when_called,
			.first = needsBoosterInHand,
			.ends_script = true,
			.bubble = {438, 0, 2},
			.layers = {{pBuffer_TYPE_IceCube, {{1, 1}}}},
			.move = TaughtMove{kClick, {1, 1}},
			.next = "2405"},
		{.id = "2405", .comes = Comes::when_called, .mask = Mask::clear, .next = "propCommon4"},

		{.id = "propCommon3",
			.level = 1018,
			.comes = Comes::when_called,
			.first = needsBoosterInHand,
			.ends_script = true,
			.bubble = {441, tap_the_animal, 5},
			.lifted = {{5, 5}},
			.move = TaughtMove{kClick, {5, 5}},
			.next = "2403"},
		{.id = "2403",
			.comes = Comes::when_called,
			.delay = wand_seconds,
			.bubble = {443, try_the_swipe, 5},
			.framed = {{5, 4}, {5, 5}},
			.move = TaughtMove{kRight, {5, 4}},
			.next = "propCommon4"},

		{.id = "propCommon3",
			.level = 1024,
			.comes = Comes::when_called,
			.first = needsBoosterInHand,
			.ends_script = true,
			.also = pointAtPair},
		{.id = "2404",
			.comes = Comes::when_called,
			.first = [] { SetRookieStep2("propCommon4"); },
			.delay = free_swap_seconds,
			.bubble = {447, try_the_swipe, 5},
			.framed = {{4, 5}, {3, 3}, {3, 4}, {3, 6}, {3, 7}},
			.lifted = {{3, 5}},
			.move = TaughtMove{kDown, {4, 5}}},
	});
}
}

void addBoosterLessons()
{
	for (const Introduction& booster : propIntroTable)
		addIntroduction(booster);
	addUses();
	addSteps({goalTipStep("2402", "2406"), endStep("2406")});
	declareVar("XCmenuhomepageSelector99_02", [] { RookieGuider2("2402"); });
}
