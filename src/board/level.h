// What a level is made of: its goals, its moves or time, its colours, and what lies on its board at the
// start. Each level is a file such as assets/levels/1001.json, with fields of the same names. docs/levels.md
// tells how levels are made.
#pragma once

#include "board/cells.h"
#include "board/layer_info.h"
#include "rules/levels/level_terms.h"

#include <array>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

struct CloudsSettings;
struct MovingRoadSettings;
struct PutInSettings;
struct RoadSettings;
struct StarWarSettings;
struct StormSettings;

// One thing to collect. In a score level `type` holds the score to reach.
struct GoalEntry
{
	std::string icon;
	int num = 0; // 0 counts without end
	int type = 0;
	int toyStep = 0;            // moves between toys; 0: the usual ten
	std::vector<int> pointCols; // columns where toys enter; none: every open column
	std::vector<int> position;  // cells that hold a toy at the start
	std::vector<Cell> pointouts;
};

// A layer as the level puts it: a code alone, or a code with settings of its own kind.
struct StartLayer
{
	int type = 0;
	LayerInfo info;
};

struct Portal
{
	int outPoint = 0; // pieces come out here ...
	int inPoint = 0;  // ... that fell in there
};

struct ColourPool
{
	int randomNum = 0;                              // how many colours the level uses
	std::vector<int> Inevitable;                    // colours that always take part
	std::vector<int> NotInevitable;                 // ... that never do
	std::map<int, int> InevitableRate;              // colour -> tenths of all new pieces
	std::map<int, std::vector<int>> channelElemets; // column -> what its new pieces are drawn from
};

struct TempItem
{
	int value = 0;  // the piece that holds it
	int itemID = 0; // the booster, of which it gives one for this level
};

struct StepBall
{
	int step = 0;
	int awards = 0;
};

struct BombBarrier
{
	int step = 0;
	int type = 0;
	int num = 0;
};

struct MapRecord : LevelTerms
{
	int id = 0;

	std::optional<int> gateStep; // moves; a level without them runs against `gateTime`
	int gateTime = 0;
	int caculateType = 0;
	std::string gateDesc;
	std::string pMapName;
	std::string wayIcon;
	std::map<std::string, int> PreloadingResources;
	int goalMode = 0;
	std::vector<GoalEntry> passCondition;
	std::vector<int> items; // the booster bar, by item id

	std::map<int, std::vector<StartLayer>> pBuffData;
	std::map<int, TempItem> tempItemData;
	ColourPool eliminatElements;
	std::map<int, int> InitMatix;              // single cells of a random start
	std::optional<Grid<int>> pveOninitMatrix;  // a whole start board
	std::optional<std::set<int>> disguiseInfo; // disguised cells
	std::map<int, double> colElemetType;       // cell -> chance that a piece lands there disguised
	std::optional<std::map<int, StepBall>> ballStepInfo;
	std::optional<std::map<int, BombBarrier>> bombBarrierInfo;
	std::map<int, int> nodeInfoExtra; // cell -> crystal or shell
	int subValue = 0;
	std::set<int> UpLayerNoDepthTest;
	bool UpLayerNoDepthTestAll = false;
	std::map<int, int> colMaxRow; // column -> the highest row that a spawner inside the column feeds
	std::vector<Portal> portals;
	bool showPortals = true;
	std::map<int, bool> firstSearch; // column -> pieces slide in from the left first

	// Modes of their own; each is declared and read in `obstacles/`. None when the level has no such mode.
	std::shared_ptr<const StormSettings> randomStorm;
	std::shared_ptr<const PutInSettings> randomPutIn;
	std::shared_ptr<const CloudsSettings> cloundsBuffer;
	std::shared_ptr<const StarWarSettings> monsterInfo;
	std::shared_ptr<const RoadSettings> roadInfo;
	std::shared_ptr<const MovingRoadSettings> MovingRoad;

	bool isCloudLevel() const { return cloundsBuffer != nullptr; }
	bool hasLayer(int code) const; // in `pBuffData`
	int gameType() const;
};

// A level file that cannot be played. Says which field is wrong.
struct LevelError : std::runtime_error
{
	using std::runtime_error::runtime_error;
};

MapRecord readLevel(const std::string& json, int id);
MapRecord readLevelFile(const std::filesystem::path& file, int id);

// The record of a level, read on first use; none when there is no such level or its file is unfit.
const MapRecord* MapCondition(int id);

// Puts a record in place of the one from the game's own files: for trials and tests.
void useLevel(MapRecord record);
void useShippedLevels(); // again, after levels of one's own

// The three boosters offered before a level, in the order of the panel.
struct LevelOffer
{
	int itemID = 0;
	int money = 0;
	int wayPoint = 0; // the first level that offers it
};
const std::array<LevelOffer, 3>& MapModle_Items(int game_type);
