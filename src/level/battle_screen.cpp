#include "level/battle_screen.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level.h"
#include "board/level_end.h"
#include "board_view/board_frame.h"
#include "board_view/hints.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/boss.h"
#include "core/log.h"
#include "core/steps.h"
#include "engine/draw/pictures.h"
#include "engine/scene/actions.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "level/belongings.h"
#include "level/booster_bar.h"
#include "level/counters.h"
#include "level/extra_moves.h"
#include "level/goal_bar.h"
#include "level/level_clock.h"
#include "level/level_title.h"
#include "level/opening.h"
#include "level/pause_menu.h"
#include "level/result_screen.h"
#include "level/revive.h"
#include "level/score_meter.h"
#include "level/swap_input.h"
#include "level/treasure_ship.h"
#include "player/news/time_windows.h"
#include "rules/define.h"
#include "runtime/names.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/level_names.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

namespace
{
constexpr int top_area = 1;
constexpr int middle_area = 2;
constexpr int bottom_area = 3;
constexpr int background = 7;
constexpr int areas[] = {top_area, middle_area, bottom_area, background};
constexpr int board_container = 60;

constexpr int levels_a_chapter = 40;
constexpr int chapters = 7;

constexpr Point board_place{13, 118};
constexpr float room_for_boss = 34; // it walks between the board and the top bar
constexpr float rim_below = 6;
constexpr float rows = 8;
constexpr float rim_above = 9; // special pieces reach a little over the upper edge

constexpr const char* selection_marker = "Gui17_30";
constexpr int no_trial = 0;

Handle<Node> top_bar;   // a lesson may lift it from its place
Handle<Node> companion; // the hero who is tried

// --- The pictures behind the board.

struct Backdrop
{
	std::string whole, around_board;
};

Backdrop weekdayBackdrop()
{
	if (isMoonFestival())
		return {"B22", "B22_1"};
	const int turn = static_cast<int>(settingNumber("BGINDEX", 1));
	setSetting("BGINDEX", 3 - turn);
	saveSettings();
	const std::string name = turn == 1 ? "B20" : "B21";
	return {name, name + "_1"};
}

Backdrop backdropOf(int level)
{
	if (level == weekday_level)
		return weekdayBackdrop();
	const int chapter = std::min((levelNumber(level) + levels_a_chapter - 1) / levels_a_chapter, chapters);
	return {chapter % 2 == 1 ? "B11" : "B12", "B1" + std::to_string(std::min(chapter, 5)) + "_1"};
}

// The banks and the light of the level's place on the map, drawn over the neutral backdrop. The events are
// held on the lake, which the weekday's own backdrops show already.
std::string banksAt(int level)
{
	if (level >= MIN_ACTID)
		return level == weekday_level ? "" : "Banks_lake";
	const int stretch = (std::clamp(level, MIN_MAPID, MAX_MAPID) - MIN_MAPID) / GATE_WAY_MAX + 1;
	return (stretch < 10 ? "Banks_0" : "Banks_") + std::to_string(stretch);
}

void showFrame(const char* member, const std::string& frame)
{
	if (auto* picture = gui17_Table.gameLayer->member<Sprite>(member))
		picture->setFrame(frame);
}

// --- Coming and going.

// The screen is kept for the next level: a popup or an effect that is still on it would be there again.
void removeLeftovers()
{
	if (!gui17_Table.gameLayer)
		return;
	for (const NodePtr& part : std::vector(gui17_Table.gameLayer->children()))
		if (std::ranges::count(areas, part->tag) == 0)
			part->remove();
}

void leaveBattle()
{
	const bool only_covered = pushedScenes() > 0;
	if (only_covered)
		return;
	closeResultScreen();
	clearGameViewElemenets();
	removeMeter();
	PgameOnTotallExit();
	battleVisit().renew();
	removeLeftovers();
	releaseLevelNodes();
	gui17_Table = {};
}

void wireScreen(int level)
{
	Node& root = *PreLoadingGlobalResource.fightScene->children().front();
	gui17_Table = {};
	gui17_Table.gameLayer = &root;
	gui17_Table.UpLayer = root.child(top_area);
	top_bar = gui17_Table.UpLayer->child(1);
	gui17_Table.MidLayer = root.child(middle_area);
	gui17_Table.DownLayer = root.child(bottom_area);
	gui17_Table.bgPicture = root.child(background);
	gui17_Table.player = root.member("player");
	root.on_exit = leaveBattle;
	const Backdrop backdrop = backdropOf(level);
	showFrame("background", backdrop.whole);
	showFrame("backdrop", backdrop.around_board);
	makeMeter();
	PVEGameLogicUIOninition();
}

void gui17ReOpen()
{
	battlePlaySound(Sound::effect, "QV_drop.mp3");
	RookieGuider2("RESET", Lesson::force);
	closeResultScreen();
	gui17_Table.gameLayer->removeChildren(modal_layer_tag);
	clearGameViewElemenets();
}

// --- The board.

Node& boardContainer()
{
	return *gui17_Table.MidLayer->child(board_container);
}

// On most screens the pads below the board's last columns reach down to the mascot's lotus hat.
bool hasExitAboveMascot(const MapRecord& level)
{
	constexpr int first_col = 7;
	return ScreenAdaptTable.SVB != true && level.goalMode == PVEPlayModelToy &&
		std::ranges::any_of(level.passCondition.front().pointouts,
			[](Cell exit) { return exit.row == 1 && exit.col >= first_col; });
}

// He makes room for the stoves of the sky lanterns, which stand below their columns.
bool hasStoveBesideMascot(const MapRecord& level)
{
	return ScreenAdaptTable.SVB != true &&
		std::ranges::any_of(
			level.passCondition, [](const GoalEntry& goal) { return goal.type == pTYPE_Element_UFO; });
}

void placeMascot(const MapRecord& level, bool has_room)
{
	if (Node* mascot = gui17_Table.gameLayer->member("mascot"))
		mascot->visible = has_room;
	if (Node* nak = gui17_Table.player.get())
		nak->position = {hasStoveBesideMascot(level) ? 9.0f : 0, hasExitAboveMascot(level) ? -9.0f : 0};
}

void placeBoard()
{
	const Point tall{0, ScreenAdaptTable.SVB == true ? board_rise_on_tall_screens : 0};
	const MapRecord& level = *MapCondition(PGameData.wayPoint);
	const bool has_boss = level.isCloudLevel() || level.roadInfo;
	const NodePtr map = makeNode(board_place + tall - Point{0, has_boss ? room_for_boss : 0});
	placeMascot(level, !has_boss || ScreenAdaptTable.SVB == true); // else the board stands in its place
	boardContainer().addChild(map);
	gui17_Table.map = map;
	CommonGameData = {};
	CommonGameData.MinX = map->position.x;
	CommonGameData.MaxY = map->position.y + rim_below;
}

void boardIsLeft()
{
	PGameData.gameState = PGameStateTypeGameNone;
	clearTempItem();
	SceneTable.goStoreScene.remove();
	cancelStep(PGameData.timerID);
	for (BackKeySlot* slot : {&Gui17KeyCodeBack1, &Gui17KeyCodeBack2, &Gui17KeyCodeBack3})
		slot->clear();
}

// New pieces wait above the board and must not be seen before they enter it.
void makeLayers()
{
	const auto top = static_cast<float>(CommonGameData.MaxY + rows * CommonGameData.boxHeight) + rim_above;
	const auto board = std::make_shared<ClipWindow>(Size{ScreenAdaptTable.TW, top});
	board->anchor = {};
	board->on_enter = boardEnters;
	board->on_exit = boardIsLeft;
	listenToFinger(*board);
	gui17_Table.gameViewLayer = NodePtr(board);
	const NodePtr lower = makeNode(), upper = makeNode();
	gui17_Table.gameFightViewLayer = lower;
	gui17_Table.gameFightViewLayer1 = upper;
	boardContainer().addChild(board);
	gui17_Table.MidLayer->addChild(lower);
	gui17_Table.MidLayer->addChild(upper);
}

void takeSelectionMarker()
{
	const NodePtr marker = getPreloadingResources(selection_marker, Point{-200, -200});
	gui17_Table.gameViewLayer->addChild(marker);
	gui17_Table.chooseNode = marker;
}

void buildBoard()
{
	gui17_Table.isOnTouch = false;
	gui17_Table.gui17_31Node = nullptr;
	placeBoard();
	setLevelButtons(false);
	makeGoalBar();
	for (const char* part : {"nak", "title", "help"})
		gui17_Table.gameLayer->member(part)->opacity = 1; // a lesson may have faded them out
	if (auto* title = gui17_Table.gameLayer->member<Label>("title"))
		title->setText(levelTitle(PGameData.wayPoint));
	mosaicMap();
	makeLayers();
	takeSelectionMarker();
	makeBoosterBar();
	startBoard();
	letAnimalsBlink();
	if (Node* mascot = gui17_Table.player.get())
		mascot->visible = false;
	checkRookieStage2(PGameData.wayPoint);
}

void bringCompanion()
{
	const NodePtr hero = heroOnTrial(PGameData.trial_card);
	gui17_Table.gameLayer->member("mascot")->addChild(hero);
	companion = hero;
}

void showBoosterGuide()
{
	if (!gui17_Table.moduleLayer && PVECheckCanTouch())
		gui21_1_Init();
}

// Without this veil the bright river would flash up between the dark of the last panel and that of the goals.
void arriveInTheDark()
{
	constexpr float fades = 0.3f; // while the goals bring their own veil
	if (!gui17_Table.gameFightViewLayer1)
		return; // there is no such level
	const NodePtr veil = getLayoutNode("Part_veil", middle_of_screen);
	veil->run(sequence(fadeTo(fades, 0), removeNode()));
	gui17_Table.gameFightViewLayer1->addChild(veil);
}

// On a tall screen there is more room below the board: boosters and mascot share it.
void fitLowerEdge(Node& root)
{
	for (const char* member : {"boosters", "mascot"})
		if (Node* part = root.member(member))
			part->position.y -= tallScreenMargin() * tall_bar_share;
}
}

Node* topBar()
{
	return gui17_Table.UpLayer ? top_bar.get() : nullptr;
}

Lifetime& battleVisit()
{
	static Lifetime visit;
	return visit;
}

void preloadingMainResource()
{
	PVEGameLogicUIOninition();
	PreLoadingGlobalResource.fightScene = getLayoutScene("Gui17");
	if (const NodePtr& battle = PreLoadingGlobalResource.fightScene)
	{
		sceneNewReplaceAdpat(*battle);
		fitLowerEdge(*battle->children().front());
	}
	if (layoutExists("Gui27"))
		PreLoadingGlobalResource.gateScene = getLayoutScene("Gui27");
	if (const NodePtr& map = PreLoadingGlobalResource.gateScene)
		sceneNewReplaceAdpat(*map);
}

void keepLevelReady(const Lifetime& until, int level)
{
	keepSceneReady(until, PreLoadingGlobalResource.fightScene);
	if (level >= MIN_ACTID)
		return; // to ask for the weekday's backdrop is to use up its turn
	const Backdrop backdrop = backdropOf(level);
	keepReady(until,
		[frames = std::array{backdrop.whole, backdrop.around_board, banksAt(level)}]
		{
			for (const auto& frame : frames)
				prepareArt(frame);
		});
}

void gui17_Init(int level, int trial_card)
{
	if (!MapCondition(level))
		return logerror("there is no level", level);
	if (gui17_Table.gameLayer)
		gui17ReOpen();
	else
		wireScreen(level);
	PGameData.wayPoint = level;
	showFrame("banks", banksAt(level));
	if (const std::optional<int> stars = starsOfLevel(level))
		PGameData.preHonor = *stars;
	PprepareGameStart();
	PGameData.trial_card = trial_card;
	gui17_Table.gameLayer->play("open");
	buildBoard();
	if (trial_card)
		bringCompanion();
}

namespace
{
void openBattle(int level, int trial_card, bool from_a_dark_screen)
{
	if (gui17_Table.gameLayer)
		return gui17_Init(level, trial_card);
	switchScene("fightScene", [=](Node&) { gui17_Init(level, trial_card); });
	if (from_a_dark_screen)
		arriveInTheDark();
}
}

void gui14_Init(int level, int trial_card)
{
	constexpr bool from_a_dark_screen = true; // a panel's, the heroes' evening, the festival's dusk
	openBattle(level, trial_card, from_a_dark_screen);
}

void startLevel(int level)
{
	gui14_Init(level, no_trial);
}

void startLevelFrom(Popup& panel, int level)
{
	Popup leaving = std::exchange(panel, {});
	const bool was_dark = leaving.isOpen(); // the story, which has no panel, ends in full sunlight
	if (Node* layer = leaving.layer())
		layer->tag = no_tag; // else it is cleared away at once, with what lay over the old board
	leaving.close();
	openBattle(level, no_trial, was_dark);
}

bool isPopupOverBoard()
{
	return gui17_Table.gameLayer && gui17_Table.gameLayer->child(modal_layer_tag);
}

// A lesson ends by its own steps, and the panel of the next attempt may be paid for already.
void closePopupsOverBoard()
{
	if (gui17_Table.gameLayer && !checkIsRookieStep() && !gui27_Table.moduleLayer)
		gui17_Table.gameLayer->removeChildren(modal_layer_tag);
}

void clearGameViewElemenets()
{
	if (!gui17_Table.gameLayer)
		return;
	gui17_Table.chooseNode = nullptr;
	for (const Handle<Node>& hint : PGameData.eliminateTipSet)
		if (hint)
			hint->remove();
	if (companion)
		companion->remove();
	removeGoalBar();
	removeCounters();
	showMeteorBanner(false);
	removeBoosterBar();
	for (const Handle<Node>& layer : {gui17_Table.gameViewLayer, gui17_Table.gameFightViewLayer1,
			 gui17_Table.gameFightViewLayer, gui17_Table.map})
		if (layer)
			layer->remove();
	gui17_Table.MidLayer->removeChildren(no_tag); // effects: only the layout's own parts have tags
	boardContainer().removeChildren();
	gui17_Table.DownLayer->removeChildren();
	resetMeter();
}

void loadBattleScreen()
{
	gui17_Table = {};
	battleVisit().renew();
	attemptLifetime().renew(); // a game that is opened anew takes no step of the old one along
	PGameData = {};
	loadBoosterBar();
	loadPauseMenu();
	loadResultScreen();
	loadMeter();
	loadExtraMovesOffer();
	loadReviveOffer();
	loadTreasureShip();
	declareVar("menuhomepageSelectorGUI17_05", showBoosterGuide);
}
