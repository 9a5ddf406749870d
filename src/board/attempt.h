// One attempt at one level: how far it has come, its score, its goals, its clock, and its board. The battle
// screen, the board's rules and the result screen all read it. Begun anew by `PprepareGameStart`.
#pragma once

#include "board/board.h"
#include "board/cells.h"
#include "core/handle.h"
#include "core/lifetime.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Node;

// One thing to collect, and how much of it has been collected.
struct GoalRecord
{
	int type = 0;  // a code of `board/codes.h`
	int num = 0;   // how many; 0 counts without end
	int Index = 0; // collected so far
	int value = 0; // score levels: the score to reach
	std::string icon;
	int toyRange = 0;           // moves between toys; 0: the usual ten
	std::vector<int> pointCols; // columns where toys enter; none: every open column

	Handle<Node> node; // its counter on the screen ...
	double pointX = 0; // ... and that one's place in the top bar
	double pointY = 0;
};

// A cell of the booster bar.
struct BoosterCell
{
	int itemID = 0;
	int UseNumber = 0;     // used in this attempt ...
	int UseTempNumber = 0; // ... and how many of those were copies for one level
	Handle<Node> node;
};

// The boss of the cloud and road levels.
struct BoardBoss
{
	int blood = 0;
	int originBlood = 0; // as it came
	int cd = 0;          // road levels: moves between its attacks
	int level = 0;       // road levels: which of its bosses this is, from 1
	int coinCount = 0;   // road levels: the count of crab coins at which it falls
	Handle<Node> node;
	Handle<Node> bloodBg; // the bar of its blood: the frame ...
	Handle<Node> bloodSp; // ... and the filling
};

// A part of the board in which cleared cells hurt the boss of a cloud level.
struct ValidRect
{
	int minRow = 0;
	int maxRow = 0;
	int minCol = 0;
	int maxCol = 0;
	Handle<Node> node;
};

// The creature that has got away, which ends the level at once.
enum class Runaway
{
	none,
	rabbit,
	sky_lantern
};

struct LevelAttempt
{
	// Level and kind. `gui17_Init` sets the level and begins the attempt. A tap on a level of the map sets it
	// before that, while all else is still the last attempt's; the boat and other ways to a panel don't.
	int wayPoint = 0;
	int gameType = pGAMETYPE_STEP;
	int gameSubType = 0;         // goal mode
	std::optional<int> gateStep; // moves allowed; none on time levels
	double gateTime = 0;         // seconds left at `beganTime`
	int lastTime = 0;            // the seconds that the clock shows; without a clock, the moves allowed
	bool isTurboStage = false;   // turbos are a goal: hints point to them, too
	int trial_card = 0;          // a hero is tried: such an attempt teaches, costs and earns nothing
	std::unique_ptr<pCombat> combat;

	// How far it has come. Only the buying of moves or time takes a flag back.
	int gameState = PGameStateTypeGameNone;
	bool PassCondition = false; // the goal is met
	bool EndingComing = false;  // the time has run out
	bool faliTip = false;       // out of moves or time: the offer is up
	bool gameEnd = false;
	bool won = false;                // decided by `levelEnded`
	Runaway runaway = Runaway::none; // the creature that ended it
	bool givenUp = false;            // another try was asked for; giving this one up is booked only once
	bool isGameLose = false;         // the heart at the road's end is lost
	bool playAnimating = false;      // a move resolves; the board takes no touch
	bool fingerMoving = false;       // two pieces are changing places, or a booster strikes: taps are ignored
	bool matrixReseting = false;     // a reshuffle is due or plays; the board takes no touch
	bool ItemTypeBackFlag = false;   // there is a move to undo

	// What was shown already.
	bool lastTimeTips = false;    // the last fifteen seconds have begun
	bool passCdTipShow = false;   // the banner of the bonus time
	bool lastAddStepTips = false; // the advice to take more moves
	bool stepAward = false;       // meteors of the leftover moves are flying
	bool stepRewardEnd = false;   // ... have all landed

	// Score, stars and goals.
	int PVEScore = 0;
	int flyingPoints = 0; // earned, and on their way to the meter
	int honor = 0;        // the stars of this attempt
	int preHonor = 0;     // the level's stars before it
	int useStep = 0;      // moves made when it ended
	bool isStar1 = false; // lit on the score's meter
	bool isStar2 = false;
	bool isStar3 = false;
	std::array<bool, 3> starsKept{}; // saved, in case of a crash
	std::vector<GoalRecord> pCRecords;
	std::map<int, BoosterCell> items; // by item id

	// The level clock and the idle animations that it starts, in game time.
	int timerID = 0;      // the clock's repeating step; 0 while it stands
	double beganTime = 0; // since when `gateTime` runs down
	double costTimeStart = 0;
	double costTimeEnd = 0;                    // the seconds between the two are booked with the result
	double topBarStandByTime = 0;              // since when the goals wait to wink ...
	bool canTopBarStandByAnimation = false;    // ... if they do
	double standByTipTime = 0;                 // since when the hint waits ...
	bool canPlayTipAnimation = false;          // ... if it does
	int breforeStandbyIndex = 0;               // the colour that has winked last
	std::vector<Cell> responseTipSet;          // pieces that wink, or show a move
	std::vector<Handle<Node>> eliminateTipSet; // the markers around them

	// Bosses of cloud and road levels.
	std::vector<ValidRect> currValidRect;
	int currValidRectIndex = 1;
	std::optional<BoardBoss> SWMonster;
	int SWMonsterCount = 0;           // bosses so far: late ones attack more often
	int SWMonsterId = 0;              // the delayed step that moves the boss about
	int currSWMstep = 0;              // the move of its last attack
	int lastSWMType = 0;              // the number drawn for the last one; in the clouds the next differs
	std::vector<int> MonsterToCreate; // bosses that wait until the present one is beaten
	bool colorStone = false;          // a cloud with two stars was hit: after the move it wraps some pieces
	Handle<Node> roadMonsterEntrance;
	Handle<Node> heartIcon;

	// Whether the board would take a move now.
	bool takesMoves() const;
};
extern LevelAttempt PGameData; // the only one. The rules reach it through their board: `board.attempt`

Node* boosterInBar(int item); // its cell; none when the level does not offer it

// Every delayed step of an attempt belongs to this; leaving or beginning anew drops them all.
Lifetime& attemptLifetime();

// Where the board stands on the screen. The battle screen sets the origin.
struct BoardGeometry
{
	double MinX = 0; // left edge of column 1
	double MaxY = 0; // lower edge of row 1
	double boxWidth = 37;
	double boxHeight = 37;
	double scale = 1;
	double contentHalfHeight = 37 * 0.8289473684210527 / 2;
};
extern BoardGeometry CommonGameData;

struct BoardPoint
{
	double x = 0;
	double y = 0;
};
// The centre of a cell, column first. Good for places outside the board and between cells too.
BoardPoint getPointByColRow(double col, double row);

// Begins an attempt at `PGameData.wayPoint`: moves or time, flags, score and goal records. The screen draws
// its goal bar, title and booster bar from these afterwards. False when there is no such level.
bool PprepareGameStart();

// Makes the board of the attempt and starts it. Right after `PprepareGameStart`.
void startBoard();

// Ends whatever still runs, when the battle screen is left.
void PgameOnTotallExit();

// Ends the attempt, once. With its goal met, a level may still be lost: see `levelEnded`.
void PgameEnd(bool goal_met, Runaway runaway = Runaway::none);

// Points rise from a cell and are added to the score when their sparks reach the meter.
void earnPoints(int points, Cell at);
void pointsSetOut(int points);
void pointsArrive(int points);
void gui17_RefreshScore(int points);

// --- Goals.
GoalRecord* getTopTargetItem(int kind); // the first goal of that kind, or none

struct Counted
{
	bool found = false;
	GoalRecord* record = nullptr;
};
// One more of that kind. The counter on the screen follows when the piece has flown there.
Counted pveRecorElementZ(int kind);

// Whether the goal is met; the first time, that closes play. The star battle and the monster road have met it
// when their moves are used up. `kind` is `pGAMETYPE_TIME` when time is up.
bool pveCheckPassCondition(int kind = 0);
