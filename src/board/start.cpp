// A level becomes a board: layers first, then pieces, then what the player sees of each cell.
#include "board/attempt.h"
#include "board/board.h"
#include "board/colours.h"
#include "board/eggs.h"
#include "board/game.h"
#include "board/level.h"
#include "board/moves.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/flip_door.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/moving_road.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/road_monsters.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/turbo.h"
#include "board/obstacles/ufo.h"
#include "board/pieces.h"
#include "board/time_back.h"
#include "board/view.h"
#include "core/chance.h"

#include <algorithm>
#include <array>

namespace
{
constexpr int PRIME_NUMBER_MAX = 1'000'003;
constexpr int usual_toy_range = 10;     // moves between toys
constexpr int last_taught_level = 1040; // above it, lessons stop after a few plays
constexpr int plays_with_lesson = 3;

void putLayers(pCombat& board, const MapRecord& level)
{
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			board.buffData.insert(key, layer);
}

void setUpToys(pCombat& board, const MapRecord& level)
{
	const GoalRecord& goal = board.attempt.pCRecords.front();
	const GoalEntry& toys = level.passCondition.front();
	NewPieces& pool = board.pool;
	pool.toyPutPoints = goal.pointCols;
	if (pool.toyPutPoints.empty())
		for (int col = 1; col <= pMaxCol; ++col)
			if (!board.buffData.has(getValue(pMaxRow, col), {pTYPE_WALL, pBuffer_TYPE_IceCube}))
				pool.toyPutPoints.push_back(col);
	pool.toyRange = goal.toyRange > 0 ? goal.toyRange : usual_toy_range;
	for (const Cell exit : toys.pointouts)
		pool.toyPointsOut.add(exit);

	std::vector<int> free = pool.toyPutPoints;
	std::erase_if(free, [&](int col) { return !isFreeAtStart(board, {board.colMaxRow[col], col}); });
	if (!free.empty())
		pool.toyInitPointCol = free[randomUpTo(static_cast<int>(free.size())) - 1];
}

// Only toys that really lie there keep the next ones waiting.
void countToys(pCombat& board)
{
	board.pool.toyCurrentCount = static_cast<int>(std::count_if(
		all_cells.begin(), all_cells.end(), [&](Cell cell) { return CheckIsToy(board.array[cell]); }));
}

void measureColumns(pCombat& board, const MapRecord& level)
{
	for (int col = 1; col <= pMaxCol; ++col)
	{
		int top = pMaxRow;
		while (top > 0 && board.buffData.has({top, col}, pTYPE_HELL))
			--top;
		board.colMaxRow[col] = top;
	}
	for (const auto& [col, row] : level.colMaxRow)
		board.refill.VertexColMaxRow[col] = row;
}

void runLessons(pCombat& board)
{
	if (board.attempt.trial_card)
		return;
	if (board.wayPoint > last_taught_level && playCountPve(board.wayPoint) > plays_with_lesson)
		return;
	openLesson();
	if (const LessonBoard* lesson = lessonBoard(board.wayPoint))
	{
		board.array = lesson->matrix;
		board.pool.lesson = lesson;
		FindOne(board);
	}
}

void openPortals(pCombat& board, const MapRecord& level)
{
	for (const Portal& portal : level.portals)
	{
		board.refill.portalsOut[portal.outPoint] = portal.inPoint;
		board.refill.portalsIn[portal.inPoint] = portal.outPoint;
		if (level.showPortals)
		{
			pvePortalView(getRowCol(portal.outPoint), 1);
			pvePortalView(getRowCol(portal.inPoint), 2);
			addBackdrop(getRowCol(portal.inPoint).below());
			addBackdrop(getRowCol(portal.outPoint).above());
		}
	}
}

// The road lies over pieces that are on the board already: some of them will walk it.
void layRoad(pCombat& board, const MapRecord& level)
{
	for (const int key : level.roadInfo->roads)
		board.buffData.insert(key, pType_Barrier_CNFill);
}

// Cells that start empty fill up from now on.
void deleteTypeNone(pCombat& board)
{
	for (const LayerPtr& none : board.buffData.all(pTYPE_NONE))
		board.buffData.deleteBarrier(none);
}

bool startsAsRabbit(const MapRecord& level, int key, PieceDetails& piece)
{
	const auto found = level.pBuffData.find(key);
	if (found != level.pBuffData.end())
		for (const StartLayer& layer : found->second)
			if (layer.type == pTYPE_Element_Rabbit)
			{
				piece.isMust = layer.info.of<Rabbit>().isMust;
				return true;
			}
	return false;
}

// What the level says of a cell; the first thing that it names holds.
void describePiece(pCombat& board, const MapRecord& level, nodeInfo& cell)
{
	const int key = cell.cell().key();
	if (const auto item = level.tempItemData.find(key); item != level.tempItemData.end())
	{
		cell.tempItem = item->second.itemID;
	}
	else if (level.disguiseInfo && level.disguiseInfo->contains(key))
	{
		cell.isDisguise = true;
	}
	else if (level.ballStepInfo && level.ballStepInfo->contains(key))
	{
		const StepBall& ball = level.ballStepInfo->at(key);
		cell.subType = pTYPE_Element_Ball_Step;
		cell.subStep = ball.step;
		cell.award = ball.awards;
	}
	else if (level.bombBarrierInfo && level.bombBarrierInfo->contains(key))
	{
		const BombBarrier& bomb = level.bombBarrierInfo->at(key);
		cell.subType = pTYPE_Element_Bomb_Barrier;
		cell.subStep = bomb.step;
		cell.barrierType = bomb.type;
		cell.subTypeCount = bomb.num;
	}
	else if (const auto extra = level.nodeInfoExtra.find(key); extra != level.nodeInfoExtra.end())
	{
		if (extra->second == pTYPE_Element_Shell)
		{
			cell.subType = pTYPE_Element_Shell;
			board.buffData.insert(key, pTYPE_Element_Shell);
		}
	}
	else
	{
		cell.subType = level.subValue;
	}
	if (startsAsRabbit(level, key, cell))
		cell.subType = pTYPE_Element_Rabbit;
}

void makeCellRecords(pCombat& board, const MapRecord& level)
{
	for (const Cell place : all_cells)
	{
		if (board.buffData.has(place, {pTYPE_HELL, pTYPE_Mark}))
			addBackdrop(place);
		nodeInfo& cell = board.cells[place];
		if (board.array[place] != pTYPE_NONE) // behind a shut flip door none is dealt
			describePiece(board, level, cell);
		cell.depthTest = !level.UpLayerNoDepthTestAll && !level.UpLayerNoDepthTest.contains(place.key());
		showPiece(board, cell);
	}
}

void initArrayData(pCombat& board, const MapRecord& level)
{
	board.calculateType = level.caculateType;
	board.mapCondition = &level;
	initRandomElementValue(board, level);

	if (!level.isCloudLevel())
		putLayers(board, level);
	if (board.buffData.any(pTYPE_Element_Turbo))
		initTurbo(board);
	initRabbitHole(board);
	if (level.monsterInfo)
		refreshStarWarMonster(board, level);
	measureColumns(board, level);
	if (level.goalMode == PVEPlayModelToy)
		setUpToys(board, level);

	if (level.isCloudLevel())
	{
		initClounds(board, level);
	}
	else if (level.pveOninitMatrix)
	{
		board.array = *level.pveOninitMatrix;
		FindOne(board);
	}
	else
	{
		initMaxtrix(board, level);
	}
	runLessons(board);
	countToys(board);

	if (!level.isCloudLevel())
	{
		openPortals(board, level);
		makeCellRecords(board, level);
		for (const LayerPtr& rider : board.buffData.all(riders_on_animals))
			setMonsterPosition(*rider, board.cells[rider->cell()]);
	}
	for (const int col : board.pool.toyPutPoints)
		addToyEntryMark({feedRow(board, col), col});

	if (level.roadInfo)
	{
		layRoad(board, level);
		initRoadMonster(board, level);
	}
	if (level.MovingRoad)
		initMovingRoad(board, level);
	InitFlipDoorState(board);
	placeStartEggs(board);
	recordCurrentStepInfo(board);
	setAllNodeInfoOpenZTest(board, false);

	constexpr std::array levels_that_open{1336, 1344};
	if (std::find(levels_that_open.begin(), levels_that_open.end(), board.wayPoint) != levels_that_open.end())
		deleteTypeNone(board);
}
}

int combatRegular::GenerateKey()
{
	return randomUpTo(PRIME_NUMBER_MAX);
}

void initCombat(pCombat& board, int level_id)
{
	board.wayPoint = level_id;
	for (const Cell place : all_cells)
	{
		board.cells[place].row = place.row;
		board.cells[place].col = place.col;
	}
	board.regular.Init(combatRegular::GenerateKey());
	if (const MapRecord* level = MapCondition(level_id))
		initArrayData(board, *level);
}

int feedRow(const pCombat& board, int col)
{
	const int section = board.refill.VertexColMaxRow[col];
	return section ? section : board.colMaxRow[col];
}

void playElementUFOShowAnimate(pCombat& board, std::function<void()> then)
{
	const auto flowers = [&board, then]
	{
		const std::vector<LayerPtr> shown = board.buffData.all(pTYPE_Element_Shell2);
		if (shown.empty())
			then();
		else
			playFlowerIntro(shown, then);
	};
	const std::vector<LayerPtr> ufos = board.buffData.all(pTYPE_Element_UFO);
	if (ufos.empty())
		flowers();
	else
		playUFOIntro(ufos, flowers);
}
