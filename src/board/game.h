// What the board's rules ask of the rest of the game: boosters owned, an ad, a lesson's board, the counters
// of the battle screen. Each group names the file that defines it.
#pragma once

#include "board/cells.h"

#include <functional>
#include <string_view>
#include <vector>

struct GoalRecord;

// --- runtime/ui/sounds.cpp. Kind 2 is a sound effect, by file name.
constexpr int sound_effect = 2;
void battlePlaySound(int kind, const char* file);

// --- world_map/level_panel.cpp: what the player chose before the level.
int eggsChosen();              // 0 to 3
bool isOfferChosen(int place); // 1 to 3, in the order of the panel

// --- player/progress/level_records.cpp
int playCountPve(int level);   // how often it was played
void levelInfoWriteIntoFile(); // saves the result so far, in case of a crash

// --- tutorial/guide.cpp: lessons. What a level teaches stands in `tutorial/` alone.
void openLesson();    // the level is set up: its lesson may prescribe the board
void beginLesson();   // play begins
void goOnAfterMove(); // the board rests

// For a step that something on the board or on a screen brings.
enum class Lesson
{
	ifCurrent, // only when it is the lesson's next step
	force,
};
bool RookieGuider2(std::string_view step, Lesson how = Lesson::ifCurrent);

// The board and the new pieces that a lesson prescribes.
struct LessonBoard
{
	Grid<int> matrix;
	Columns<std::vector<int>> newPieces; // in the order in which they enter; may run out
};
const LessonBoard* lessonBoard(int level); // none when this level has no lesson, or lessons are off

// --- player/goods/inventory.cpp: boosters, by item id.
int getItemCount(int item);
int getLimitItemCount(int item);
int itemUseLimit(int item);                   // the most uses in one level
void sendUsePropRequest(int item, int count); // spends them

// --- level/booster_bar.cpp
void giveTempItem(int temp_item, Cell from); // from a piece that held one, or from an egg (0)
enum class BoosterLook
{
	Normal,
	Choose,
	UseItem,
};
void playItemAnimate(int item, BoosterLook look);
void recordItemUseNum(int item); // one more use in this level
void reSetViewItemCount(int item);
void showItemPointer(int item, bool on);

void showPVERecommendAddStepTips(std::function<void()> done);
void showPVERecommendWinTips(std::function<void()> done);

// --- level/counters.cpp, goal_bar.cpp and score_meter.cpp: they draw what `PGameData` and the board hold.
void setlastGameStep(int moves_left, bool animated);
void setlastGameStep2(int free_moves_left, bool animated);
void setPVElastGameTime(int seconds, bool animated);
void refreshPVERecorElementZ(GoalRecord& goal); // its counter, when something has arrived there
void pveTopbarRefresh();
void showScore(int from, int to);

// --- level/bonus_time.cpp
void pveEnJoyTime(std::function<void()> shown);  // the bonus-time banner, until its last picture
void closeEnJoyTime(std::function<void()> then); // takes it off; the mascot wins; 0.2 s

// --- level/extra_moves.cpp, revive.cpp, level_clock.cpp and level_result.cpp: how a level goes on or ends.
void showPVEGameEndViewUsedOut(); // out of moves or time: offers more, or ends the level
void showReliveTip(std::function<void()> revived);
void pveReOpenTimeType();       // the level clock goes on from `gateTime`
void levelEnded(bool goal_met); // the result is booked and shown

// --- runtime/edition.cpp
bool isDebugBuild(); // with `./play --debug`

// --- level/treasure_ship.cpp: an ad while playing.
bool canOfferAdsInGame();
void showAdsShipInGame();
