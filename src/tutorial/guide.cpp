#include "tutorial/guide.h"

#include "board/attempt.h"
#include "board/board.h"
#include "board_view/pieces.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "runtime/names.h"
#include "runtime/screens/level.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/popup.h"
#include "tutorial/mask.h"
#include "tutorial/pieces.h"

#include <algorithm>
#include <map>
#include <set>
#include <sstream>

namespace
{
constexpr double arming_seconds = 1; // nobody taps a bubble away unread
constexpr float clearing_after_swap = 0.5f;

constexpr const char* no_step = "-1";
constexpr const char* first_swipe = "103"; // any touch brings it: the newcomer need not wait

// Here the lesson deals the new pieces too; elsewhere only the board at the start.
constexpr std::array rookieStages = {1001, 1002, 1003, 1004, 1005, 1006, 1012, 1121, 10002};
constexpr std::array TimerRookieStages = {1021};

const std::map<int, const char*> skipEndSteps = {
	{1001, "106"}, {1002, "206"}, {1003, "306"}, {1004, "406"}, {1005, "505"}};

// What may bring the current step. All others are called by name.
std::set<std::string_view> continueSteps; // a tap on the mask
std::set<std::string_view> stepsAfterMove;

std::string current_step = "0";
Lifetime step_run; // all that a step waits for belongs to its run
bool isLyrTouchNext = false;
AfterSwap after_swap = AfterSwap::maskGoes;
bool waits_behind_swap = false; // the mask shows nothing and only stops touches until the move is over

LessonBoard scripted_board;
int scripted_level = 0; // whose board that is, while the level is set up

template <class List, class Entry>
bool isAmong(const List& list, const Entry& entry)
{
	return std::ranges::find(list, entry) != std::end(list);
}

// --- Scripted boards.

// The rows of a block, the lowest first.
std::vector<Columns<int>> rowsOf(const char* block)
{
	std::vector<Columns<int>> rows;
	std::istringstream lines(block ? block : "");
	for (std::string line; std::getline(lines, line, '/');)
	{
		std::istringstream codes(line);
		Columns<int>& row = *rows.emplace(rows.begin());
		for (int col = 1; col <= pMaxCol; ++col)
			codes >> row[col];
	}
	return rows;
}

void beginScriptedBoard(const Opening& opening)
{
	scripted_board = {};
	const std::vector<Columns<int>> rows = rowsOf(opening.board);
	for (const Cell cell : all_cells)
		scripted_board.matrix[cell] = rows.at(cell.row - 1)[cell.col];
	for (const Columns<int>& row : rowsOf(opening.refills))
		for (int col = 1; col <= pMaxCol; ++col)
			scripted_board.newPieces[col].push_back(row[col]);
	scripted_level = opening.level;
}

void open(const Opening& opening)
{
	const bool in_full = !opening.when || opening.when();
	if (in_full && opening.board)
		beginScriptedBoard(opening);
	if (in_full && opening.also)
		opening.also();
	if (const char* next = in_full ? opening.next : opening.otherwise)
		SetRookieStep2(next);
}

// --- Steps.

void endRun()
{
	step_run.renew();
	disarmMaskTap();
	after_swap = AfterSwap::maskGoes;
	waits_behind_swap = false;
}

void onGuideMaskTouch()
{
	if (current_step == first_swipe && PVECheckCanTouch())
		RookieGuider2(first_swipe);
	else if (std::exchange(isLyrTouchNext, false) && continueSteps.contains(current_step))
		RookieGuider2(std::string(current_step));
}

Comes whatStepAsksFor(const Step& step)
{
	if (step.shows == Shows::pictureTip) // its button calls the next step
		return Comes::when_called;
	return step.tap ? Comes::by_tap : Comes::after_move;
}

void noteWhatBrings(const char* step, Comes what)
{
	if (what == Comes::by_tap)
		continueSteps.insert(step);
	else if (what == Comes::after_move)
		stepsAfterMove.insert(step);
}

void showOnBoard(const Step& step)
{
	for (const Cell cell : step.framed)
	{
		moveOutNodeRowCol(cell);
		showCellFrame(cell);
	}
	for (const Cell cell : step.lifted)
		moveOutNodeRowCol(cell);
	for (const LayersAt& layers : step.layers)
		for (const Cell cell : layers.cells)
			moveOutBuffNode(cell, layers.code);
	if (step.move)
	{
		showFinger(*step.move);
		setTouchRect(*step.move);
	}
}

void showOnMask(const Step& step)
{
	dimMask(step.mask == Mask::dim);
	showOnBoard(step);
	if (step.bubble.words)
		showGuideTip(step.bubble);
	if (step.shows == Shows::goalTip)
		showGoalTip();
	else if (step.shows == Shows::goalPanel)
		showGoalPanel();
	else if (step.shows == Shows::pictureTip)
		showPicTip(getGuideLevel(), step.next);
	if (step.skip != Skip::none)
		showSkipButton(step.skip == Skip::left);
}

void showContent(const Step& step)
{
	const Lifetime::Token run = step_run.token();
	if (guideRootLayer())
		showOnMask(step);
	after_swap = step.swap;
	if (step.tap)
		armMaskTap();
	if (step.also)
		step.also();
	if (step.next && !run.expired())
		SetRookieStep2(step.next);
}

void runStep(const Step& step)
{
	endRun();
	removeAllGuidePieces();
	step.mask == Mask::none ? removeMask() : layMask(onGuideMaskTouch, endRun);
	const Lifetime::Token run = step_run.token();
	if (step.first)
		step.first();
	if (run.expired())
		return;
	if (step.ends_script)
		endScriptedBoard();
	if (!step.delay)
		return showContent(step);
	if (*step.delay > guideShowDelay) // else it stays as dark as it is
		dimMask(false);
	laterInStep(*step.delay, [&step] { showContent(step); });
}

// --- What holds for every lesson.

void reset()
{
	endGuide();
	current_step = no_step;
}

// A swap was accepted: its pieces go back to the board, and light comes as they match.
void closeTips()
{
	const AfterSwap fate = after_swap;
	if (fate == AfterSwap::maskGoes)
		return endGuide();
	endRun();
	removeAllGuidePieces();
	waits_behind_swap = true;
	fate == AfterSwap::maskStays ? dimMask(false, clearing_after_swap) : dimMask(false);
}

// No step has come after a move: the level must not stay locked for one that never will.
void moveIsOver()
{
	if (waits_behind_swap)
		endGuide();
}

const std::map<std::string_view, void (*)()> general_steps = {{"RESET", reset}, {"closeTips", closeTips}};

void skipLesson()
{
	if (const auto last = skipEndSteps.find(getGuideLevel()); last != skipEndSteps.end())
		SetRookieStep2(last->second);
	endGuide();
	endScriptedBoard();
	if (PGameData.combat)
		for (const Cell cell : all_cells)
			playNodeInfoResetAction(PGameData.combat->cells[cell]);
}

int levelBeforeFirst(bool (*matches)(std::int64_t stars))
{
	constexpr int last_level = 1050;
	for (int level = MIN_MAPID; g_client.player && level <= last_level; ++level)
		if (const auto* record = g_client.player->mMapMgr.getUnit(level); record && matches(record->honorPve))
			return level - 1;
	return MIN_MAPID;
}

const Step* stepOf(std::string_view id)
{
	const int level = getGuideLevel();
	const auto found = std::ranges::find_if(allSteps(),
		[&](const Step& step) { return (step.level == 0 || step.level == level) && id == step.id; });
	return found == allSteps().end() ? nullptr : &*found;
}

const Opening* openingOfLevel()
{
	const auto found = std::ranges::find(allOpenings(), getGuideLevel(), &Opening::level);
	return found == allOpenings().end() ? nullptr : &*found;
}
}

void linkSteps()
{
	std::set<std::string_view> say_it_themselves;
	for (const Step& step : allSteps())
		if (step.comes != Comes::as_asked)
		{
			say_it_themselves.insert(step.id);
			noteWhatBrings(step.id, step.comes);
		}
	for (const Step& step : allSteps())
		if (step.next && !say_it_themselves.contains(step.next))
			noteWhatBrings(step.next, whatStepAsksFor(step));
}

void openLesson()
{
	const Opening* opening = openingOfLevel();
	if (ENABLE_ROOKIE2 && rootLayer() && opening)
		open(*opening);
}

void beginLesson()
{
	const auto is_current = [](const char* step) { return step && step == current_step; };
	const Opening* opening = openingOfLevel();
	if (opening && (is_current(opening->next) || is_current(opening->otherwise)))
		RookieGuider2(std::string(current_step));
}

void goOnAfterMove()
{
	if (!stepsAfterMove.contains(current_step) || !RookieGuider2(std::string(current_step)))
		moveIsOver();
}

bool RookieGuider2(std::string_view step, Lesson how)
{
	if (!ENABLE_ROOKIE2 || (how != Lesson::force && step != current_step) || !rootLayer())
		return false;
	if (const auto general = general_steps.find(step); general != general_steps.end())
		general->second();
	else if (const Step* record = stepOf(step))
		runStep(*record);
	else
		return false;
	return true;
}

void SetRookieStep2(std::string_view step)
{
	current_step = step;
}

void continueTutorial(std::int64_t rookie_step)
{
	// A player's data may come anew in the middle of a lesson, when the link is back: the lesson goes on.
	if (!gui17_Table.gameLayer && !checkIsRookieStep())
		SetRookieStep2(std::to_string(rookie_step));
}

const std::string& currRookieStep()
{
	return current_step;
}

int getGuideLevel()
{
	return gui17_Table.gameLayer ? PGameData.wayPoint : gui27_Table.wayPoint;
}

int getCurrStage2()
{
	return levelBeforeFirst([](std::int64_t stars) { return stars <= 0; });
}

int getCurrBattleStage()
{
	return levelBeforeFirst([](std::int64_t stars) { return stars == 0; });
}

void laterInStep(double seconds, std::function<void()> deed)
{
	after(seconds, step_run, std::move(deed));
}

void armMaskTap()
{
	laterInStep(arming_seconds, [] { isLyrTouchNext = true; });
}

void disarmMaskTap()
{
	isLyrTouchNext = false;
}

bool isMaskTapArmed()
{
	return isLyrTouchNext;
}

const LessonBoard* lessonBoard(int level)
{
	return std::exchange(scripted_level, 0) == level ? &scripted_board : nullptr;
}

void checkRookieStage2(int level)
{
	if (!isAmong(rookieStages, level))
		endScriptedBoard();
}

void endScriptedBoard()
{
	if (PGameData.combat)
		PGameData.combat->pool.lesson = nullptr;
}

bool IsTimerRookieStages(int level)
{
	return isAmong(TimerRookieStages, level) && checkIsRookieStep();
}

void endGuide()
{
	endRun();
	removeMask();
}

void markGuideFlag(const std::string& key)
{
	if (settingBool(key))
		return;
	setSetting(key, true);
	saveSettings();
}

bool isFirstWeekend()
{
	return !g_client.player || !g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_ROOKIE_WEEKACT);
}

void loadGuide()
{
	endGuide();
	forgetSteps();
	continueSteps.clear();
	stepsAfterMove.clear();
	current_step = "0";
	scripted_level = 0;
	declareVar("XCMenuHelp0201", skipLesson);
	declareVar("goOnFromPicture"); // each picture goes on in its own way: see showPicTip
}
