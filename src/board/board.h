// The board of one attempt: the pieces, the layers on their cells, and everything that a move in progress
// needs to remember. The board decides; what is drawn follows (`view.h`). Its rules are functions, one file a
// subject; each part of the state below says which file changes it.
#pragma once

#include "board/cells.h"
#include "board/codes.h"
#include "board/layers.h"
#include "board/records.h"
#include "core/containers.h"
#include "core/coroutine.h"
#include "core/handle.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

class Node;
struct LessonBoard;
struct LevelAttempt;
struct MapRecord;
struct TimeBack;

// What lies on a cell and goes along when the piece moves.
struct PieceDetails
{
	int iconIndex = 0; // the piece as the player sees it now; 0: none. The matrix may be ahead of it
	int tempItem = 0;  // the booster that the piece holds, by its item id
	bool isDisguise = false;
	int subType = 0; // step ball, bomb barrier, shell, rabbit, road monster or coin monster
	int subStep = 0; // moves left of a step ball or bomb
	int award = 0;
	int barrierType = 0;
	int subTypeCount = 0;
	int subState = 0;    // above 0 while a shell is closed
	bool isMust = false; // a rabbit that comes back
	int RMCount = 0;     // hits left of a road monster
	int eggFlag = 0;     // 1: gives a booster, 2: leaves a step ball
	Handle<Node> node;
};

// One cell as the player sees it. `row` and `col` stay; the rest follows the pieces.
struct nodeInfo : PieceDetails
{
	int row = 0;
	int col = 0;
	bool executing = false;  // a piece is falling in
	bool destorying = false; // its piece is clearing
	bool depthTest = true;
	double scale = 1;
	Queue<CellAnimation> animateQueue; // only the oldest may start

	Cell cell() const { return {row, col}; }
	bool hasPiece() const { return iconIndex != 0; }
	bool isIdle() const { return !executing && !destorying; }
	bool isBusy() const { return !isIdle() || !animateQueue.empty(); }
};

// --- colours.cpp, new_element.cpp: which pieces the level deals.
struct NewPieces
{
	std::vector<int> randomElimimateSets; // the pool; only its first `randomNum` entries are drawn
	std::vector<int> normalElimimateSets; // the level's colours, each once
	int randomNum = 0;
	std::map<int, std::vector<int>> channelElemets;
	const LessonBoard* lesson = nullptr; // deals its own new pieces first
	Columns<int> rookColSet{};           // how many of each column's are dealt

	std::vector<int> toyPutPoints; // columns where toys enter
	int toyInitPointCol = 0;
	int toyCurrentCount = 0;
	int toystep = 0; // moves since the last toy
	int toyRange = 0;
	CellSet toyPointsOut;

	// --- eggs.cpp
	int eggCount = 0; // bought and still to come
	int eggStep = 0;  // moves since the last one
	int eggRange = 0; // ... after which the next is due
	int eggRow = 0;   // the piece just dealt for this cell is an egg
	int eggCol = 0;
	std::vector<Cell> eggBallCells; // an egg broke here: the next plain animal to come is a step ball
};

// --- refill.cpp. A cell to be filled, and the way by which its piece comes.
struct FillRecord
{
	int row = 0;
	int col = 0;
	MovePath path;
	int endRow = 0;
	int endCol = 0;
	int value = 0;
	bool isEgg = false;

	Cell cell() const { return {row, col}; }
};

struct Refill
{
	Columns<int> VertexColMaxRow{};  // a spawner inside the column stands above this row; 0: none
	Columns<int> tempColMaxRow{};    // the row up to which new pieces line up above the column ...
	Columns<int> SectionColMaxRow{}; // ... and above its spawner
	struct Served
	{
		int column = 0;
		FillRecord record;
		bool merged = false; // a later record carries the piece on
	};
	std::vector<Served> pathMap;
	std::map<int, int> portalsOut; // where pieces come out -> where they went in
	std::map<int, int> portalsIn;
	CellSet checkElementNoneFlags; // below these, cells that started empty were opened in this pass
};

// --- obstacles/: the creatures' state beyond their cells, which the layer store knows. Each creature
// declares a record in its header and finds it here, fresh in every attempt: `mechanics.of<Poison>()`.
class Mechanics
{
public:
	template <class State>
	State& of()
	{
		static const std::size_t place = kinds_++;
		if (place >= states_.size())
			states_.resize(place + 1);
		if (!states_[place])
			states_[place] = std::make_shared<State>();
		return *static_cast<State*>(states_[place].get());
	}

private:
	static inline std::size_t kinds_ = 0;
	std::vector<std::shared_ptr<void>> states_;
};

// --- tips.cpp.
struct Tip
{
	int type = 0;
	int extype = 0; // how big the praise is; the kind of level that ran out
	std::function<void()> then;
};

// --- moves.cpp. A swap that would make a match, and the pieces that a hint lights up for it.
struct HintGroup
{
	Cell from;
	Cell to;
	CellSet cells;
};

// --- start.cpp. Nothing reads this key, but it is drawn at every level start: a seed's game depends on that.
struct combatRegular
{
	int key = 0;
	int row = 1;
	int col = 1;

	void Init(int new_key) { key = new_key; }
	static int GenerateKey();
};

struct pCombat
{
	explicit pCombat(LevelAttempt& its_attempt) : attempt(its_attempt) {}
	pCombat(const pCombat&) = delete;
	pCombat& operator=(const pCombat&) = delete;

	LevelAttempt& attempt; // whose board this is: score, goals, clock

	// --- start.cpp
	int wayPoint = 0;
	const MapRecord* mapCondition = nullptr;
	int calculateType = ElimCalculateDefalut;
	combatRegular regular;
	bool initFalg = false; // the start board is being drawn: there are no cell records to ask yet

	// --- The board itself.
	Grid<int> array; // piece codes; final as soon as a resolve pass is over, while the cells still move
	Grid<nodeInfo> cells;
	pbufferData buffData{this};
	Columns<int> colMaxRow{}; // the highest row of each column that holds pieces

	NewPieces pool;
	Refill refill;
	Mechanics mechanics;

	// --- resolve.cpp: the move in progress.
	int step = 0;     // moves made
	int coinStep = 0; // free moves, used up first
	int lastStep = 0; // moves left when the bonus began
	int eliminateStep = 0;
	int eliminateNormalSoundStep = 0;
	std::set<std::string_view> reEliminateCounts; // obstacle phases that have acted in this move
	std::function<void()> nextcallback;           // the second half of two colour bombs

	// --- runs.cpp, swap.cpp, effects.cpp: matches that were found and wait to be resolved.
	std::vector<SubSetPtr> cacheTable;
	Grid<SubSetPtr> checkMaxtrixFlags; // which of them holds a cell

	// --- animation.cpp: what plays and what waits.
	std::vector<std::unique_ptr<destroySet>> sets;
	Queue<destroySet*> aniManageQueue;
	struct ColumnFalls
	{
		Queue<fallAction*> waiting;
		double maxTime = 0;
	};
	Columns<ColumnFalls> colManageQueue;
	int playing = 0;           // sets that clear now
	int falling = 0;           // pieces in the air
	CellSet specialElement;    // resolve.cpp: special pieces that have fired in this pass
	bool turnEndWaits = false; // the end of the turn comes with the next frame

	// --- level_end.cpp: special pieces that fire by themselves.
	bool automaticEliminating = false;
	std::shared_ptr<Coroutine> coroutine;

	// --- tips.cpp, moves.cpp
	Queue<Tip> tipAnimateQueue;
	bool tipPlays = false;
	std::array<Map<int, HintGroup>, EOEliminatType5T5 + 1> IntelliTable; // by the match that a move makes
	Queue<HintGroup> InteliGroup;                                        // possible moves, the best first

	// --- boosters.cpp
	int useItemType = 0; // armed, waits for its target
	bool usingItem = false;
	bool usingItemEliminate = false; // what resolves now came from a booster

	std::shared_ptr<TimeBack> timeBack; // time_back.cpp
};

// Starts the board for a level. `PprepareGameStart` has set the attempt before.
void initCombat(pCombat& board, int level_id);

// Whether a piece lies there that can take part in a match now.
struct PieceTest
{
	bool plainOnly = false;  // no special pieces
	bool skipBusy = false;   // a piece that moves counts, too
	bool normalOnly = false; // the six ordinary colours
	bool skipNode = false;   // ask the matrix alone
};
bool CheckIsEliminateEliment(const pCombat& board, Cell cell, PieceTest test = {});

// UFOs and flowers show themselves before play starts; then `then`.
void playElementUFOShowAnimate(pCombat& board, std::function<void()> then);

// The row in which a column's new pieces, toys and monsters enter.
int feedRow(const pCombat& board, int col);

// These change only the cell records, when the picture catches up with the matrix.
// Pieces move through `pieces.h`.
void copyNodeInfoDetail(nodeInfo& target, nodeInfo& source, bool keep = false);
void changeNodeInfoDetail(nodeInfo& one, nodeInfo& other);
void setNodeInfoNothing(nodeInfo& cell);

// Draws a cell's piece anew from the matrix.
void showPiece(pCombat& board, nodeInfo& cell);

// Moving pieces are drawn over resting ones.
void setAllNodeInfoOpenZTest(pCombat& board, bool on);

// A move resolves, or something is still on its way.
bool isBoardBusy(const pCombat& board);

// --- Currently unused: kept as part of the interface.

// The cell as the player sees it; column first. None outside the board.
nodeInfo* getNodeInfoByColRow(pCombat& board, int col, int row);

inline bool checkBuffTypeExist(const pCombat& board, int key, const LayerKinds& kinds)
{
	return board.buffData.has(key, kinds);
}
