// The lessons of the first levels: swipes, special pieces, the first obstacles, the clock.
#include "board/attempt.h"
#include "board/board.h"
#include "board/codes.h"
#include "board/level.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/shop/items.h"
#include "runtime/screens/level.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"
#include "tutorial/tutorial.h"

namespace
{
int firstBooster()
{
	const std::vector<int>& boosters = MapCondition(getGuideLevel())->items;
	return boosters.empty() ? 0 : boosters.front();
}

// One that the player does not own sleeps: no shop opens in the middle of a lesson.
void showFirstBooster()
{
	const int booster = firstBooster();
	Node* cell = boosterInBar(booster);
	if (!cell)
		return;
	liftNode(*cell);
	if (getItemCount(booster) == 0)
		sleepDuringStep(*cell);
}

void calmBooster()
{
	if (PGameData.combat->usingItem && getItemCount(firstBooster()) > 0)
		playItemAnimate(firstBooster(), BoosterLook::Normal);
}

// A hammer that was given for this level is lost with it: four moves before the end it is time to use it.
void endUnlessHammerIsDue()
{
	constexpr int moves_left = 4;
	const bool is_due = PGameData.gateStep.value_or(0) - PGameData.combat->step == moves_left &&
		g_client.player && g_client.player->mPackageMgr.getTempItemCount(hammer_item) > 0;
	if (!is_due)
		endGuide();
}

// Three in a row, three in a column.
void teachThreeInALine()
{
	addOpenings({{.id = "101",
		.level = 1001,
		.board = "0 0 0 0 0 0 0 0 / 0 6 3 4 3 5 1 0 / 0 1 2 1 1 4 2 0 / 0 4 6 6 5 2 1 0 / "
				 "0 1 1 3 6 4 1 0 / 0 4 3 4 6 3 2 0 / 0 1 4 1 1 6 1 0 / 0 0 0 0 0 0 0 0",
		.refills = "0 0 0 0 0 0 1 0 / 0 0 0 0 0 0 4 0 / 0 0 3 4 5 0 1 0",
		.next = "102"}});
	addSteps({
		{.id = "102",
			.delay = guideShowDelay,
			.bubble = {417, tap_to_go_on, 2},
			.skip = Skip::right,
			.next = "103"},
		{.id = "103",
			.comes = Comes::when_called,
			.bubble = {418, swipe_as_shown, 5},
			.framed = {{6, 2}, {6, 4}, {6, 5}},
			.lifted = {{6, 3}},
			.move = TaughtMove{kRight, {6, 2}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "104"},
		{.id = "104",
			.bubble = {420, swipe_as_shown, 5},
			.framed = {{7, 7}, {5, 7}, {4, 7}},
			.lifted = {{6, 7}},
			.move = TaughtMove{kDown, {7, 7}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "105"},
		goalTipStep("105", "106"),
		endStep("106"),
	});
}

// Four in a line make a stripe.
void teachStripes()
{
	addOpenings({{.id = "201",
		.level = 1002,
		.board = "0 3 1 6 6 1 6 0 / 0 1 2 3 6 2 6 0 / 0 2 3 5 2 4 3 0 / 0 3 2 5 2 3 2 0 / "
				 "0 5 2 3 5 2 1 0 / 0 5 6 6 2 5 6 0 / 0 3 1 1 3 2 6 0 / 0 2 6 3 1 2 3 0",
		.refills = "0 0 0 0 3 0 0 0 / 0 0 0 0 1 0 0 0 / 0 0 0 0 2 0 0 0 / 0 0 0 2 4 5 0 0 / "
				   "0 0 0 1 3 4 0 0 / 0 0 0 4 4 3 0 0 / 0 1 2 6 2 1 5 0",
		.next = "202"}});
	addSteps({
		{.id = "202",
			.delay = guideShowDelay,
			.bubble = {421, swipe_as_shown, 1},
			.framed = {{6, 5}, {5, 5}, {4, 6}, {3, 5}},
			.lifted = {{4, 5}},
			.move = TaughtMove{kLeft, {4, 6}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "203"},
		{.id = "203",
			.bubble = {422, swipe_as_shown, 4},
			.framed = {{3, 5}, {2, 6}, {1, 6}},
			.lifted = {{3, 6}},
			.move = TaughtMove{kRight, {3, 5}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "204"},
		{.id = "204", .bubble = {423, 0, 4}, .shows = Shows::pictureTip, .skip = Skip::right, .next = "205"},
		goalTipStep("205", "206"),
		endStep("206"),
	});
}

// A corner makes a wrapped piece, which the player knows as a bomb.
void teachWrappedPieces()
{
	addOpenings({{.id = "301",
		.level = 1003,
		.board = "0 0 1 5 3 2 0 0 / 0 4 3 2 4 1 3 0 / 0 1 4 2 3 3 5 0 / 0 3 2 4 2 2 4 0 / "
				 "0 1 1 5 4 5 4 0 / 0 4 5 2 1 4 3 0 / 0 5 3 2 2 5 4 0 / 0 0 1 5 3 1 0 0",
		.refills = "2 1 1 5 4 5 1 5 / 1 4 5 2 1 4 3 5 / 5 5 3 2 4 5 4 4 / 2 1 1 5 4 5 1 5 / "
				   "1 4 5 2 1 4 3 5 / 5 5 3 2 4 5 4 4 / 3 2 1 5 3 1 4 2 / 5 4 5 3 4 2 1 5 / "
				   "3 1 2 1 3 1 5 5",
		.next = "302"}});
	addSteps({
		{.id = "302",
			.delay = guideShowDelay,
			.bubble = {424, swipe_as_shown, 5},
			.framed = {{7, 4}, {6, 4}, {5, 6}, {5, 5}, {5, 3}},
			.lifted = {{5, 4}},
			.move = TaughtMove{kRight, {5, 3}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "303"},
		{.id = "303",
			.bubble = {425, swipe_as_shown, 1},
			.framed = {{5, 4}, {3, 4}, {2, 4}},
			.lifted = {{4, 4}},
			.move = TaughtMove{kDown, {5, 4}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "304"},
		{.id = "304",
			.ends_script = true,
			.bubble = {426, 0, 4, Mascot::mirrored},
			.shows = Shows::pictureTip,
			.skip = Skip::left,
			.next = "305"},
		goalTipStep("305", "306"),
		endStep("306"),
	});
}

// Five in a line make a colour bomb, which the player knows as a rainbow.
void teachColourBombs()
{
	addOpenings({{.id = "401",
		.level = 1004,
		.board = "1 3 4 2 5 2 3 1 / 0 4 2 1 4 1 2 0 / 0 1 4 5 3 2 5 0 / 0 2 3 3 4 3 3 0 / "
				 "0 5 1 2 4 5 1 0 / 0 4 1 5 1 4 2 0 / 0 2 4 5 4 2 4 0 / 5 1 5 4 2 3 5 1",
		.refills = "1 5 1 2 4 5 1 5 / 2 4 1 5 1 4 2 5 / 5 2 4 5 4 2 4 4 / 4 5 1 2 4 5 1 5 / "
				   "5 4 1 5 1 3 2 1 / 1 2 5 5 4 2 4 5 / 2 1 3 4 2 3 5 1 / 1 2 5 3 2 5 1 2",
		.next = "402"}});
	addSteps({
		{.id = "402",
			.delay = guideShowDelay,
			.bubble = {427, swipe_as_shown, 5},
			.framed = {{6, 5}, {5, 7}, {5, 6}, {5, 4}, {5, 3}},
			.lifted = {{5, 5}},
			.move = TaughtMove{kDown, {6, 5}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "403"},
		{.id = "403",
			.bubble = {428, swipe_as_shown, 5},
			.framed = {{5, 5}, {5, 4}},
			.move = TaughtMove{kLeft, {5, 5}},
			.swap = AfterSwap::maskStays,
			.skip = Skip::right,
			.next = "404"},
		{.id = "404",
			.ends_script = true,
			.bubble = {429, 0, 4},
			.shows = Shows::pictureTip,
			.skip = Skip::right,
			.next = "405"},
		goalTipStep("405", "406"),
		endStep("406"),
	});
}

// Two special pieces together.
void teachTwoSpecials()
{
	addOpenings({{.id = "501",
		.level = 1005,
		.board = "2 4 1 2 1 6 1 6 / 1 4 4 1 1 3 6 1 / 6 1 6 3 22 1 6 6 / 2 6 2 6 12 2 3 3 / "
				 "4 1 3 6 4 1 3 1 / 1 6 6 2 2 6 2 6 / 4 1 4 4 1 2 6 6 / 1 4 2 2 3 2 6 2",
		.refills = "0 0 0 0 6 0 0 0 / 0 0 0 0 1 0 0 0 / 0 0 0 0 2 0 0 0 / 0 0 0 0 3 0 0 0 / "
				   "0 0 0 0 2 0 0 0 / 0 0 0 0 1 0 0 0 / 0 0 0 0 3 0 0 0 / 1 2 1 4 4 3 3 1",
		.next = "502"}});
	addSteps({
		{.id = "502",
			.delay = guideShowDelay,
			.bubble = {430, swipe_as_shown, 5},
			.framed = {{6, 5}, {5, 5}},
			.move = TaughtMove{kDown, {6, 5}},
			.skip = Skip::right,
			.next = "503"},
		{.id = "503", .bubble = {431, 0, 4}, .shows = Shows::pictureTip, .skip = Skip::right, .next = "504"},
		goalTipStep("504", "505"),
		endStep("505"),
	});
}

void teachIce()
{
	addOpenings({{.id = "1101",
		.level = 1009,
		.board = "5 2 2 6 6 5 1 4 / 4 1 2 6 2 2 5 4 / 6 2 6 1 1 4 1 2 / 5 6 2 2 6 2 4 4 / "
				 "5 0 0 0 0 0 0 4 / 1 1 6 1 2 2 4 2 / 5 0 0 0 0 0 0 4 / 5 5 6 5 6 6 4 6",
		.next = "1102"}});
	addSteps({
		{.id = "1102",
			.delay = guideShowDelay,
			.bubble = {455, tap_to_go_on, 5},
			.layers = {{pBuffer_TYPE_IceCube, {{4, 4}}}},
			.tap = true,
			.next = "1103"},
		{.id = "1103",
			.ends_script = true,
			.bubble = {456, swipe_as_shown, 5},
			.framed = {{5, 3}, {5, 4}, {5, 6}},
			.lifted = {{5, 5}},
			.move = TaughtMove{kLeft, {5, 6}},
			.next = "1104"},
		goalTipStep("1104", "1105"),
		endStep("1105"),
	});
}

void teachToys()
{
	addOpenings({{.id = "801",
		.level = 1012,
		.board = "0 6 1 69 3 4 1 0 / 0 5 5 1 3 1 3 0 / 0 1 4 3 6 3 6 0 / 0 6 5 3 1 6 3 0 / "
				 "0 4 6 1 4 1 6 0 / 0 3 1 4 6 6 4 0 / 0 1 5 6 3 4 3 0 / 0 4 5 6 3 6 1 0",
		.refills = "0 0 0 6 0 0 0 0 / 0 0 0 4 0 0 0 0 / 0 0 0 4 0 0 0 0 / 0 0 0 6 0 0 0 0 / "
				   "0 0 0 1 0 0 0 0 / 0 0 0 3 0 0 0 0",
		.next = "802"}});
	addSteps({
		{.id = "802",
			.delay = guideShowDelay,
			.bubble = {460, swipe_as_shown, 6, Mascot::mirrored},
			.framed = {{8, 4}, {3, 5}, {2, 4}, {1, 4}},
			.lifted = {{3, 4}},
			.move = TaughtMove{kLeft, {3, 5}},
			.next = "804"},
		{.id = "804",
			.framed = {{3, 4}, {2, 4}, {1, 5}},
			.lifted = {{1, 4}},
			.move = TaughtMove{kLeft, {1, 5}},
			.swap = AfterSwap::maskStays,
			.next = "805"},
		{.id = "805",
			.ends_script = true,
			.bubble = {461, swipe_as_shown, 2, Mascot::none},
			.framed = {{1, 7}, {1, 5}, {1, 4}},
			.lifted = {{1, 6}},
			.move = TaughtMove{kLeft, {1, 7}},
			.swap = AfterSwap::maskStays,
			.next = "806"},
		{.id = "806",
			.comes = Comes::when_called,
			.delay = guideShowDelay,
			.shows = Shows::goalTip,
			.tap = true,
			.next = "807"},
		endStep("807"),
	});
}

void teachCrates()
{
	addOpenings({{.id = "701",
		.level = 1016,
		.board = "0 0 0 6 3 0 0 0 / 0 0 2 6 4 3 0 0 / 0 4 0 4 2 2 6 0 / 4 3 3 2 6 3 4 1 / "
				 "6 6 3 1 6 2 1 4 / 0 6 4 1 4 0 2 0 / 0 0 3 4 6 3 0 0 / 0 0 0 4 3 0 0 0",
		.next = "702"}});
	addSteps({
		{.id = "702",
			.delay = guideShowDelay,
			.bubble = {432, tap_to_go_on, 2},
			.layers = {{pTYPE_Element_Barrier, {{6, 3}}}},
			.tap = true,
			.next = "703"},
		{.id = "703",
			.ends_script = true,
			.bubble = {433, swipe_as_shown, 5},
			.framed = {{5, 4}, {6, 5}, {6, 6}},
			.lifted = {{6, 4}},
			.move = TaughtMove{kUp, {5, 4}},
			.next = "704"},
		goalTipStep("704", "705"),
		endStep("705"),
	});
}

void teachMud()
{
	addOpenings({{.id = "1001",
		.level = 1019,
		.board = "0 3 1 1 3 3 5 0 / 0 3 2 1 2 5 1 0 / 0 6 1 5 1 2 3 0 / 0 1 2 3 2 6 6 0 / "
				 "0 5 6 3 1 6 6 0 / 0 2 6 5 6 5 1 0 / 0 6 3 1 1 3 5 0 / 0 3 1 1 3 3 5 0",
		.next = "1002"}});
	addSteps({
		{.id = "1002",
			.ends_script = true,
			.delay = guideShowDelay,
			.bubble = {454, swipe_as_shown, 5},
			.layers = {{pTYPE_Element_Reclaim, {{6, 3}, {6, 4}, {6, 5}}}},
			.framed = {{6, 3}, {7, 4}, {6, 5}},
			.lifted = {{6, 4}},
			.move = TaughtMove{kDown, {7, 4}},
			.next = "1003"},
		goalTipStep("1003", "1004"),
		endStep("1004"),
	});
}

void teachTheClock()
{
	addOpenings({{.id = "1301", .level = 1021, .next = "1302"}});
	addSteps({
		{.id = "1302",
			.delay = 0.5,
			.bubble = {458, 459, 2},
			.shows = Shows::goalPanel,
			.tap = true,
			.next = "1303"},
		endStep("1303", pGameStarTimeByRooke2),
	});
}

void teachHeldBoosters()
{
	addOpenings({{.id = "1401",
		.level = 1022,
		.board = "0 0 3 2 6 4 0 0 / 0 0 5 1 4 1 0 0 / 2 0 4 4 6 6 0 4 / 4 0 1 3 3 6 0 2 / "
				 "1 0 4 6 5 2 0 1 / 3 0 5 2 3 5 0 3 / 0 0 1 4 5 3 0 0 / 0 0 0 0 0 0 0 0",
		.next = "1402"}});
	addSteps({
		{.id = "1402",
			.delay = guideShowDelay,
			.bubble = {462, tap_to_go_on, 5},
			.lifted = {{6, 4}},
			.tap = true,
			.next = "1403"},
		{.id = "1403",
			.ends_script = true,
			.bubble = {463, swipe_as_shown, 5},
			.framed = {{6, 3}, {6, 4}, {7, 5}},
			.lifted = {{6, 5}},
			.move = TaughtMove{kDown, {7, 5}},
			.next = "1404"},
		{.id = "1404",
			.bubble = {464, tap_to_go_on, 5, Mascot::none},
			.tap = true,
			.also = showFirstBooster,
			.next = "1405"},
		{.id = "1405", .first = calmBooster, .shows = Shows::goalTip, .tap = true, .next = "1408"},
		// No step leads to these two today.
		{.id = "1406",
			.first = endUnlessHammerIsDue,
			.bubble = {465, tap_to_go_on, 5, Mascot::none},
			.tap = true,
			.also = showFirstBooster,
			.next = "1407"},
		endStep("1407", calmBooster),
		endStep("1408"),
	});
}

void teachFrozenPieces()
{
	addOpenings({{.id = "1201",
		.level = 1023,
		.board = "5 2 1 5 5 4 4 1 / 5 6 1 4 6 4 5 3 / 2 1 4 6 4 3 2 6 / 2 5 1 2 4 2 1 5 / "
				 "3 5 6 2 3 3 5 6 / 3 1 2 1 1 2 1 5 / 1 6 5 1 4 2 1 1 / 1 2 5 3 3 4 6 1",
		.next = "1202"}});
	addSteps({
		{.id = "1202",
			.ends_script = true,
			.delay = guideShowDelay,
			.bubble = {457, swipe_as_shown, 5},
			.layers = {{pBuffer_TYPE_Freeze, {{6, 3}, {6, 5}}}},
			.framed = {{6, 3}, {7, 4}, {6, 5}},
			.lifted = {{6, 4}},
			.move = TaughtMove{kDown, {7, 4}},
			.next = "1203"},
		goalTipStep("1203", "1204"),
		endStep("1204"),
	});
}

void teachJumpers()
{
	addOpenings({{.id = "1501", .level = 1031, .next = "1502"}});
	addSteps({
		{.id = "1502",
			.delay = guideShowDelay,
			.bubble = {466, tap_to_go_on, 5},
			.layers = {{pTYPE_JUMP_MONSTER, {{4, 4}}}},
			.framed = {{4, 4}},
			.tap = true,
			.next = "1503"},
		goalTipStep("1503", "1504"),
		endStep("1504"),
	});
}

void teachStripesAsGoal()
{
	addOpenings({{.id = "1601",
		.level = 1047,
		.board = "1 4 1 6 4 5 0 0 / 5 3 5 5 3 4 5 1 / 4 4 1 4 5 6 4 3 / 6 6 5 4 5 1 4 1 / "
				 "0 3 14 3 1 4 1 5 / 0 4 6 5 1 4 4 1 / 5 6 6 1 3 3 6 5 / 0 0 1 6 5 3 0 0",
		.next = "1602"}});
	addSteps({
		{.id = "1602",
			.ends_script = true,
			.delay = guideShowDelay,
			.framed = {{6, 4}, {5, 4}, {4, 3}},
			.lifted = {{4, 4}},
			.move = TaughtMove{kRight, {4, 3}},
			.next = "1603"},
		{.id = "1603",
			.bubble = {468, tap_to_go_on, 2},
			.shows = Shows::goalPanel,
			.tap = true,
			.next = "1604"},
		endStep("1604"),
	});
}

// What two special pieces do together needs only a word.
void teachPairs()
{
	addOpenings({
		{.id = "901", .level = 1043, .next = "902"},
		{.id = "1701", .level = 1050, .next = "1702"},
		{.id = "1801", .level = 1072, .next = "1802"},
	});
	addSteps({
		{.id = "902", .delay = guideShowDelay, .bubble = {467, tap_to_go_on, 2}, .tap = true, .next = "903"},
		goalTipStep("903", "904"),
		endStep("904"),
		{.id = "1702",
			.delay = guideShowDelay,
			.mask = Mask::clear,
			.bubble = {469, tap_to_go_on, 2},
			.tap = true,
			.next = "1703"},
		goalTipStep("1703", "1704"),
		endStep("1704"),
		{.id = "1802",
			.delay = guideShowDelay,
			.mask = Mask::clear,
			.bubble = {470, tap_to_go_on, 2},
			.tap = true,
			.next = "1803"},
		goalTipStep("1803", "1804"),
		endStep("1804"),
	});
}
}

void addFirstLessons()
{
	teachThreeInALine();
	teachStripes();
	teachWrappedPieces();
	teachColourBombs();
	teachTwoSpecials();
	teachIce();
	teachToys();
	teachCrates();
	teachMud();
	teachTheClock();
	teachHeldBoosters();
	teachFrozenPieces();
	teachJumpers();
	teachStripesAsGoal();
	teachPairs();
}
