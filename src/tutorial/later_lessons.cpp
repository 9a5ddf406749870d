// The lessons further down the river: the dragon boat, the creatures, the greatest pairs, the monster road.
#include "board/attempt.h"
#include "board/board.h"
#include "board/codes.h"
#include "board/obstacles/boss.h"
#include "board/obstacles/road_monsters.h"
#include "engine/settings.h"
#include "runtime/state/setting_keys.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"
#include "tutorial/pieces.h"
#include "tutorial/tutorial.h"

namespace
{
constexpr int new_kind_of_goal = 412;

constexpr double short_breath = 0.5; // the player sees what the move has done
constexpr double long_breath = 1;

constexpr Cell channel_start{4, 1};
constexpr Cell channel_end{4, 7};
constexpr Point over_cell{0, 20};

// Once seen to their end, these lessons come in a short form, on the level's own board.
constexpr char rabbits_seen[] = "rookie1025";
constexpr char colour_doors_seen[] = "rookie1039";
constexpr char buds_seen[] = "rookie1057";
constexpr char cages_seen[] = "rookie1121";

template <const char* key>
bool isNew()
{
	return !settingBool(key);
}

template <const char* key>
void remember()
{
	markGuideFlag(key);
}

// For the boosters that are free the first time.
template <int level, int place>
bool isBoosterNew()
{
	return isOfferChosen(place) && !settingBool(setting_key::panelLessonSeen(level));
}

template <int level>
void rememberBooster()
{
	markGuideFlag(setting_key::panelLessonSeen(level));
}

// Most lessons only have a word to say: a bubble, perhaps about some cells, then the goal.
void addRemark(Opening opening, Step remark, const char* goal, const char* end)
{
	opening.next = remark.id;
	remark.delay = remark.delay.value_or(guideShowDelay);
	remark.tap = true;
	remark.next = goal;
	addOpenings({opening});
	addSteps({remark, goalTipStep(goal, end), endStep(end)});
}

// The board stays bright: the player looks for the pair.
void teachColourBombPairs()
{
	addRemark({"1901", 1081}, {.id = "1902", .mask = Mask::clear, .bubble = {471, tap_to_go_on, 2}}, "1903",
		"1904");
	addRemark({"2001", 1088}, {.id = "2002", .mask = Mask::clear, .bubble = {472, tap_to_go_on, 2}}, "2003",
		"2004");
	addRemark({"2101", 1098}, {.id = "2102", .mask = Mask::clear, .bubble = {473, tap_to_go_on, 5}}, "2103",
		"2104");
}

void teachFreeBoosters()
{
	addRemark({.id = "2501", .level = 1010, .when = isBoosterNew<1010, 1>, .also = rememberBooster<1010>},
		{.id = "2502", .bubble = {414, tap_to_go_on, 2}}, "2503", "2504");
	addRemark({.id = "2701", .level = 1020, .when = isBoosterNew<1020, 3>, .also = rememberBooster<1020>},
		{.id = "2702", .delay = long_breath, .bubble = {416, tap_to_go_on, 2}}, "2703", "2704");
}

void pointOutCreatures()
{
	addRemark({"2201", 1113},
		{.id = "2202",
			.bubble = {474, tap_to_go_on, 5},
			.layers = {{pTYPE_JUMP_MONSTER2, {{5, 3}, {5, 6}}}},
			.framed = {{5, 3}, {5, 6}}},
		"2203", "2204");
	addRemark({"3201", 1064}, {.id = "3202", .bubble = {486, tap_to_go_on, 4}, .lifted = {{4, 4}, {4, 5}}},
		"3203", "3204");
	addRemark({"3301", 1136},
		{.id = "3302",
			.bubble = {487, tap_to_go_on, 2},
			.layers = {{pTYPE_Element_PosionFrog, {{1, 1}, {1, 8}}}}},
		"3303", "3304");
	addRemark({"3401", 1151},
		{.id = "3402",
			.bubble = {488, tap_to_go_on, 2},
			.layers = {{pTYPE_Element_Shell2, {{1, 1}, {1, 8}}}}},
		"3403", "3404");
	addRemark({"3501", 1166}, {.id = "3502", .bubble = {489, tap_to_go_on, 2}, .lifted = {{1, 4}, {1, 5}}},
		"3503", "3504");
	addRemark({"3801", 1201},
		{.id = "3802", .bubble = {492, tap_to_go_on, 4}, .layers = {{pTYPE_Element_SnowMan, {{4, 4}}}}},
		"3803", "3804");
	addRemark({"3901", 1226},
		{.id = "3902", .bubble = {493, tap_to_go_on, 2}, .lifted = {{1, 2}, {1, 4}, {1, 5}, {1, 7}}}, "3903",
		"3904");
	addRemark({"4001", 1256},
		{.id = "4002", .bubble = {494, tap_to_go_on, 4}, .layers = {{pTYPE_Locked_Door, {{5, 1}}}}}, "4003",
		"4004");
	addRemark({"4201", 1291},
		{.id = "4202", .bubble = {500, tap_to_go_on, 4}, .layers = {{pTYPE_WindBag, {{4, 2}, {4, 7}}}}},
		"4203", "4204");
	addRemark({"4301", 1333},
		{.id = "4302",
			.bubble = {1360, tap_to_go_on, 4},
			.layers = {{pTYPE_Element_PosionFrog, {{1, 4}}}},
			.framed = {{2, 4}, {3, 4}, {4, 4}, {5, 4}}},
		"4303", "4304");
}

void pointOutNewGoal()
{
	addOpenings({{.id = "3701", .level = 1109, .next = "3702"}});
	addSteps({
		{.id = "3702", .tap = true, .also = [] { showGoalTip(new_kind_of_goal); }, .next = "3703"},
		endStep("3703"),
	});
}

void markChannelEnds()
{
	showGuidePiece("Help10", cellOnMask(channel_start) + over_cell, "Timeline1");
	showGuidePiece("Help10", cellOnMask(channel_end) + over_cell, "Timeline2");
}

// Two matches light the channel, and the boat reaches its flag.
void teachDragonBoat()
{
	addOpenings({{.id = "2801",
		.level = 1006,
		.board = "0 5 1 0 0 4 5 0 / 4 4 5 3 4 3 1 5 / 5 5 1 4 4 1 5 4 / 0 3 4 5 1 3 4 0 / "
				 "0 4 3 4 3 5 3 5 / 4 1 1 5 1 5 1 5 / 5 5 3 3 5 3 5 3 / 0 3 4 3 5 3 5 0",
		.refills = "4 1 1 5 1 5 1 5 / 3 5 1 4 3 4 5 4 / 4 4 5 3 4 3 1 5 / 5 5 1 4 4 1 5 4 / "
				   "1 3 4 5 1 3 4 3 / 3 4 3 4 3 5 3 5 / 4 1 1 5 1 5 1 5 / 5 5 3 3 5 3 4 3",
		.next = "2802"}});
	addSteps({
		{.id = "2802",
			.delay = guideShowDelay,
			.bubble = {476, tap_to_go_on, 1},
			.layers = {{pTYPE_Element_Light, {{4, 1}, {4, 2}, {4, 3}, {4, 4}, {4, 5}, {4, 6}, {4, 7}}},
				{pTYPE_Element_Turbo, {channel_start}}},
			.lifted = {{4, 2}, {4, 3}, {4, 4}, {4, 5}, {4, 6}, {4, 7}},
			.tap = true,
			.also = markChannelEnds,
			.next = "2803"},
		{.id = "2803",
			.delay = guideShowDelay,
			.bubble = {477, try_the_swipe, 4},
			.layers = {{pTYPE_Element_Light, {{4, 1}, {4, 2}, {4, 3}, {4, 4}}},
				{pTYPE_Element_Turbo, {channel_start}}},
			.framed = {{4, 2}, {4, 4}, {5, 3}},
			.lifted = {{4, 3}},
			.move = TaughtMove{kDown, {5, 3}},
			.swap = AfterSwap::maskStaysClear,
			.next = "2804"},
		{.id = "2804",
			.delay = guideShowDelay,
			.bubble = {478, try_the_swipe, 4},
			.layers = {{pTYPE_Element_Light, {{4, 4}, {4, 5}, {4, 6}, {4, 7}}},
				{pTYPE_Element_Turbo, {{4, 4}}}},
			.framed = {{4, 5}, {4, 7}, {5, 6}},
			.lifted = {{4, 6}},
			.move = TaughtMove{kDown, {5, 6}},
			.swap = AfterSwap::maskStaysClear,
			.next = "2805"},
		// In the middle of the move, which may end before the next frame: the next step is due at once.
		{.id = "2805",
			.comes = Comes::when_called,
			.ends_script = true,
			.mask = Mask::clear,
			.also = [] { showGuidePiece("Help10", cellOnMask(channel_end), "Timeline3"); },
			.next = "2806"},
		{.id = "2806",
			.delay = long_breath,
			.bubble = {479, tap_to_go_on, 4},
			.layers = {{pTYPE_Element_Turbo, {channel_start}}},
			.tap = true,
			.next = "2807"},
		goalTipStep("2807", "2808"),
		endStep("2808"),
	});
}

// After the taught swipe it has hopped once.
void liftRabbit()
{
	moveOutNodeRowCol({isNew<rabbits_seen>() ? 2 : 1, 5});
}

void teachRabbits()
{
	addOpenings({{.id = "3001",
		.level = 1025,
		.when = isNew<rabbits_seen>,
		.board = "0 2 4 5 4 3 5 0 / 0 1 1 3 3 1 5 0 / 0 2 4 3 1 4 3 0 / 0 4 2 1 3 1 3 0 / "
				 "3 2 4 5 4 5 2 5 / 2 5 1 3 1 3 3 4 / 4 5 3 2 4 1 3 1 / 3 2 1 3 5 4 5 1",
		.next = "3002",
		.otherwise = "3003"}});
	addSteps({
		{.id = "3002",
			.ends_script = true,
			.delay = guideShowDelay,
			.bubble = {482, try_the_swipe, 6, Mascot::mirrored},
			.framed = {{2, 3}, {1, 4}, {3, 4}, {1, 5}},
			.lifted = {{2, 4}},
			.move = TaughtMove{kRight, {2, 3}},
			.next = "3003"},
		{.id = "3003",
			.delay = guideShowDelay,
			.bubble = {483, tap_to_go_on, 2},
			.tap = true,
			.also = liftRabbit,
			.next = "3004"},
		goalTipStep("3004", "3005"),
		endStep("3005", remember<rabbits_seen>),
	});
}

void teachColourDoors()
{
	const LayersAt door{pTYPE_Element_ColorDoor, {{7, 4}}};
	addOpenings({{.id = "2901",
		.level = 1039,
		.when = isNew<colour_doors_seen>,
		.board = "0 0 0 0 0 0 0 0 / 3 3 0 0 0 0 5 4 / 2 4 0 0 0 0 2 1 / 3 2 2 6 1 5 4 6 / "
				 "5 4 4 1 5 1 5 4 / 4 2 5 4 3 1 1 6 / 4 2 4 4 6 2 4 2 / 6 6 1 1 4 6 6 4",
		.next = "2902",
		.otherwise = "2903"}});
	addSteps({
		{.id = "2902",
			.ends_script = true,
			.delay = guideShowDelay,
			.bubble = {480, try_the_swipe, 3},
			.layers = {door},
			.framed = {{4, 4}, {4, 6}, {5, 5}},
			.lifted = {{4, 5}},
			.move = TaughtMove{kDown, {5, 5}},
			.next = "2903"},
		{.id = "2903",
			.delay = guideShowDelay,
			.bubble = {481, tap_to_go_on, 2},
			.layers = {door},
			.shows = Shows::goalPanel,
			.tap = true,
			.next = "2904"},
		goalTipStep("2904", "2905"),
		endStep("2905", remember<colour_doors_seen>),
	});
}

// Three buds make a pod, three pods are collected.
void teachBuds()
{
	addOpenings({{.id = "3101",
		.level = 1057,
		.when = isNew<buds_seen>,
		.board = "0 5 4 1 5 7 5 0 / 0 4 5 3 1 5 1 0 / 0 7 5 7 1 3 3 0 / 0 4 7 7 4 5 5 0 / "
				 "0 1 5 1 5 5 4 0 / 0 4 1 7 5 1 5 0 / 0 1 7 5 7 8 8 0 / 0 5 4 1 1 5 4 0",
		.next = "3102",
		.otherwise = "3104"}});
	addSteps({
		{.id = "3102",
			.ends_script = true,
			.delay = guideShowDelay,
			.bubble = {484, try_the_swipe, 4},
			.framed = {{2, 3}, {3, 4}, {2, 5}},
			.lifted = {{2, 4}},
			.move = TaughtMove{kDown, {3, 4}},
			.next = "3103"},
		{.id = "3103",
			.delay = guideShowDelay,
			.framed = {{2, 4}, {2, 6}, {2, 7}},
			.lifted = {{2, 5}},
			.move = TaughtMove{kRight, {2, 4}},
			.next = "3104"},
		{.id = "3104", .delay = short_breath, .bubble = {485, tap_to_go_on, 2}, .tap = true, .next = "3105"},
		goalTipStep("3105", "3106"),
		endStep("3106", remember<buds_seen>),
	});
}

// Three matches beside one cage open it.
void teachCages()
{
	const LayersAt cage{pTYPE_Element_ReScure, {{5, 7}}};
	addOpenings({{.id = "2301",
		.level = 1121,
		.when = isNew<cages_seen>,
		.board = "0 0 4 6 2 6 0 0 / 0 0 3 6 5 4 0 0 / 0 6 6 2 3 6 2 0 / 4 0 6 3 4 6 0 6 / "
				 "2 3 3 6 2 3 5 4 / 5 0 4 3 4 6 0 3 / 0 5 3 5 4 3 6 0 / 0 0 5 4 3 3 0 0",
		.refills = "0 0 0 0 0 4 0 0 / 0 0 0 0 0 6 0 0 / 0 0 0 0 0 5 0 0 / 0 0 0 0 0 4 0 0 / 0 0 0 0 5 2 0 0",
		.next = "2302",
		.otherwise = "2302"}});
	addSteps({
		{.id = "2302",
			.delay = guideShowDelay,
			.bubble = {475, tap_to_go_on, 5},
			.layers = {{pTYPE_Element_ReScure, {{3, 2}, {5, 2}, {3, 7}, {5, 7}}}},
			.tap = true,
			.also = [] { SetRookieStep2(isNew<cages_seen>() ? "2303" : "2308"); }},
		{.id = "2303",
			.comes = Comes::by_tap,
			.delay = guideShowDelay,
			.layers = {cage},
			.framed = {{8, 6}, {6, 6}, {5, 6}},
			.lifted = {{7, 6}},
			.move = TaughtMove{kDown, {8, 6}},
			.next = "2304"},
		{.id = "2304",
			.delay = short_breath,
			.layers = {cage},
			.framed = {{6, 4}, {6, 6}, {6, 7}},
			.lifted = {{6, 5}},
			.move = TaughtMove{kRight, {6, 4}},
			.next = "2305"},
		{.id = "2305",
			.ends_script = true,
			.delay = short_breath,
			.layers = {cage},
			.framed = {{8, 6}, {6, 6}, {5, 6}},
			.lifted = {{7, 6}},
			.move = TaughtMove{kDown, {8, 6}},
			.next = "2306"},
		goalTipStep("2306", "2307"),
		{.id = "2308",
			.comes = Comes::by_tap,
			.ends_script = true,
			.shows = Shows::goalTip,
			.tap = true,
			.next = "2307"},
		endStep("2307", remember<cages_seen>),
	});
}

void teachFlipDoors()
{
	const std::vector<Cell> open_doors{{6, 4}, {6, 5}};
	addOpenings({{.id = "3601", .level = 1181, .next = "3602"}});
	addSteps({
		{.id = "3602",
			.delay = guideShowDelay,
			.bubble = {490, tap_to_go_on, 4},
			.layers = {{pTYPE_Element_FlipDoor, {{3, 4}, {3, 5}}}},
			.tap = true,
			.next = "3603"},
		{.id = "3603",
			.delay = guideShowDelay,
			.bubble = {491, tap_to_go_on, 1},
			.layers = {{pTYPE_Element_Reclaim, open_doors}, {pTYPE_Element_FlipDoor, open_doors}},
			.lifted = open_doors,
			.tap = true,
			.next = "3604"},
		goalTipStep("3604", "3605"),
		endStep("3605"),
	});
}

void liftRoadMonsters()
{
	for (const Cell cell : PGameData.combat->mechanics.of<RoadMonsters>().elementRoadMonsters)
		moveOutNodeRowCol(cell);
}

// One swipe fells a crab, and with it a boss who has a single drop of blood.
void teachRoad()
{
	addOpenings({{.id = "4101",
		.level = 10002,
		.when = isFirstWeekend,
		.board = "4 4 5 4 6 3 4 6 / 6 5 4 4 5 5 4 2 / 4 2 6 2 5 0 6 2 / 3 3 5 2 2 0 3 4 / "
				 "4 2 2 4 3 0 4 4 / 3 0 0 0 0 0 3 6 / 6 0 4 3 2 2 4 2 / 5 0 2 6 5 5 6 4",
		.next = "4102"}});
	addSteps({
		{.id = "4102",
			.first = [] { leaveBossOneBlood(*PGameData.combat); },
			.delay = guideShowDelay,
			.bubble = {495, tap_to_go_on, 2},
			.tap = true,
			.also = liftRoadMonsters,
			.next = "4103"},
		{.id = "4103",
			.ends_script = true,
			.bubble = {496, try_the_swipe, 1},
			.framed = {{4, 3}, {5, 4}, {6, 4}},
			.lifted = {{4, 4}},
			.move = TaughtMove{kRight, {4, 3}},
			.next = "4105"},
		// In the middle of the move: the board goes on from here, so the bubble asks for no tap.
		{.id = "4105",
			.comes = Comes::when_called,
			.bubble = {497, 0, 1},
			.shows = Shows::goalPanel,
			.next = "4106"},
		{.id = "4106",
			.bubble = {498, tap_to_go_on, 2},
			.shows = Shows::goalPanel,
			.tap = true,
			.next = "4107"},
		{.id = "4107",
			.bubble = {499, tap_to_go_on, 1},
			.tap = true,
			.also = liftRoadMonsters,
			.next = "4108"},
		endStep("4108"),
	});
}
}

void addLaterLessons()
{
	teachDragonBoat();
	teachFreeBoosters();
	teachRabbits();
	teachColourDoors();
	teachBuds();
	teachColourBombPairs();
	pointOutNewGoal();
	teachCages();
	teachFlipDoors();
	pointOutCreatures();
	teachRoad();
}
