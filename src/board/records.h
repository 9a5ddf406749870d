// A move as records, in the order in which they are made: a match (`subSet`) names the cells that it
// clears, turns into special pieces or only hits; resolving turns it into a `matchAction` with one
// `subAction` a cell; all that one resolve pass makes, the falls of its refill included,
// is a `destroySet`, which then plays.
#pragma once

#include "board/cells.h"
#include "board/codes.h"
#include "board/layers.h"
#include "core/containers.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

struct GoalRecord;
struct destroySet;
struct matchAction;

// What a match does to one cell.
struct CellEntry
{
	int row = 0;
	int col = 0;
	int code = 0; // the piece that is cleared, or the one that is made
	int kind = PVEANIMATE_NONE;
	int oldCode = 0; // for a piece that is made: the colour that it is made of

	Cell cell() const { return {row, col}; }
	bool makesPiece() const { return kind > PVEANIMATE_ELIMINATE; }
};

// What is known of a match from the moment it is found until it has played.
struct Match
{
	int eoeType = EOEliminatType_3;
	int row = 0; // the anchor: where the new piece lands, or the special piece that fires
	int col = 0;
	int value = 0;
	int nextRow = 0; // the partner of a combination
	int nextCol = 0;
	int nextValue = 0;
	int minRow = 0; // the band that a stripe and a wrapped piece sweep
	int minCol = 0;
	int maxRow = 0;
	int maxCol = 0;
	CellSet orignlist;                     // every cell that is touched; obstacle hits start from these
	std::optional<bool> isTrigger = false; // set off by another match; unset counts as true for scores alone
	int eliminateStep = 1;                 // the factor of its score
	double delayerTime = 0;

	Cell anchor() const { return {row, col}; }
	Cell partner() const { return {nextRow, nextCol}; }
	bool isSetOff() const { return isTrigger.value_or(false); }
};

struct subSet : Match
{
	CellMap<CellEntry> list; // cells that are cleared or get a new piece
	int count = 0;
	bool isWindBag = false;
	bool byHammer = false;
};
using SubSetPtr = std::shared_ptr<subSet>;

// One hit on one layer.
struct layerHit
{
	int row = 0;
	int col = 0;
	int code = 0;
	int score = 0;
	LayerPtr barrier;        // the layer after the hit; none when the hit shows nothing
	bool willMoveto = false; // it counts for a goal and flies there
	GoalRecord* pCRecord = nullptr;
	bool finished = false;
};

// What happens to one cell.
struct subAction
{
	int row = 0;
	int col = 0;
	int value = 0; // the piece that is cleared or made; 0 when only layers are hit
	int oldValue = 0;
	int eliminateType = PVEANIMATE_NONE;
	int score = 0;
	std::optional<int> eoeType;
	matchAction* action = nullptr;
	matchAction* TriggerAction = nullptr; // starts when this cell starts to clear
	std::vector<layerHit> buff;
	bool willMoveto = false; // the piece flies to a goal counter ...
	GoalRecord* pCRecord = nullptr;
	LayerPtr colorDoor; // ... or into this door
	int uncovered = 0;  // the piece under a cover has turned into this one
	int waitsFor = 0;   // pictures that have not ended
	bool finished = false;

	Cell cell() const { return {row, col}; }
};

struct matchAction : Match
{
	matchAction() = default;
	explicit matchAction(const Match& match) : Match(match) {}

	CellMap<std::unique_ptr<subAction>> list;
	destroySet* action = nullptr;
	bool waitsForTrigger = false; // some `subAction` starts it; all others start with their set
	bool finished = false;
};

// A piece on its way down.
struct fallAction
{
	int row = 0; // where it lands
	int col = 0;
	int orignRow = 0; // where it comes from; above the board for a new piece
	int orignCol = 0;
	int iconIndex = 0;
	bool isCreate = false;
	bool isEgg = false;
	bool istoy = false; // a toy at its exit: falls one cell further, out of the board
	double delayerTime = 0;
	MovePath path;       // from the target back to the source
	double distance = 0; // points
	double speed = 0;    // points a second
	double duringTime = 0;
	destroySet* refill = nullptr;
	bool finished = false;

	Cell target() const { return {row, col}; }
	Cell source() const { return {orignRow, orignCol}; }
	double seconds() const { return speed > 0 ? delayerTime + distance / (1.1 * speed) : delayerTime; }
};

struct destroySet
{
	std::vector<std::unique_ptr<matchAction>> set;
	std::vector<std::unique_ptr<fallAction>> falls;
	bool soundPlays = false; // its plain matches have sounded: once for all of them
	bool finished = false;   // everything has cleared; its falls may begin

	bool isOver() const
	{
		return finished &&
			std::all_of(falls.begin(), falls.end(), [](const auto& fall) { return fall->finished; });
	}
};

// What waits in a cell's queue: the cell clears, a piece falls in, or its piece leaves for another cell.
struct CellAnimation
{
	subAction* destroy = nullptr;
	fallAction* fallIn = nullptr;
	fallAction* leave = nullptr;
};
