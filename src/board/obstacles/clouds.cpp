#include "board/obstacles/clouds.h"

#include "board/obstacles/after_all.h"
#include "board/obstacles/boss.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/scatter.h"
#include "board/obstacles/settings.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <algorithm>

namespace
{
constexpr int highest_cloud_row = 3; // the board rises until a cloud stands here
constexpr int wrapped_by_stone = 6;
constexpr int wrapped_piece = 30; // + colour

constexpr int monster_numbers = 8;
constexpr int moves_between_attacks = 4;
constexpr int moves_between_late_attacks = 3;
constexpr int patient_monsters = 3; // the first of a level
constexpr int shots_of_attack = 2;
constexpr double between_shots = 0.5;
constexpr int lowest_attacked_row = 3;
constexpr int highest_attacked_row = 6;
constexpr int highest_ball_row = 4;
constexpr int moves_of_ball = 5;
constexpr int without_countdown = -1;
constexpr int stars_of_monster = 5;
}

// --- In a level file.

LayerInfo readCloud(const Field& field)
{
	return Cloud{field["subType"].between(pTYPE_Element_Cloud_cloud1, pTYPE_Element_Cloud_Monster)};
}

namespace
{
constexpr LayerKinds make_a_piece{pTYPE_Element_Crystal, pBuffer_TYPE_Freeze, pTYPE_JUMP_MONSTER,
	pTYPE_JUMP_MONSTER2, pTYPE_Element_TempItem, pTYPE_Element_DISGUISE, pTYPE_Element_Ball_Step,
	pTYPE_Element_Shell};

CloudsSettings::Entry readEntry(const Field& field)
{
	CloudsSettings::Entry entry;
	for (const Field& part : field.list())
	{
		StartLayer layer = readLayer(part);
		if (!part.isRecord() || !make_a_piece.has(layer.type))
		{
			entry.layers.push_back(std::move(layer));
			continue;
		}
		entry.piece = layer.type;
		if (entry.piece == pTYPE_Element_TempItem)
			entry.item = readTempItem(part);
		if (entry.piece == pTYPE_Element_Ball_Step)
			entry.ball = {part["step"].atLeast(1), part["awards"].atLeast(1)};
	}
	return entry;
}

bool hidesMonster(const StartLayer& layer)
{
	return layer.type == pTYPE_Element_Clouds &&
		layer.info.of<Cloud>().subType == pTYPE_Element_Cloud_Monster;
}

std::vector<CloudsSettings::Entry> readColumn(const Field& field, int rows)
{
	std::vector<CloudsSettings::Entry> column;
	for (const Field& entry : field.list())
	{
		column.push_back(readEntry(entry));
		if (std::ssize(column) <= pMaxRow && std::ranges::any_of(column.back().layers, hidesMonster))
			entry.refuse("no monster hides in the top eight rows");
	}
	if (std::ssize(column) != rows)
		field.refuse("expected an entry for each of the " + std::to_string(rows) + " rows");
	return column;
}

std::vector<CloudsSettings::Zone> readZones(const Field& field, int rows)
{
	std::vector<CloudsSettings::Zone> zones;
	for (const Field& entry : field.list())
	{
		CloudsSettings::Zone zone;
		zone.minRow = zones.empty()
			? entry["minRow"].between(1, pMaxRow)
			: entry["minRow"].between(std::max(pMaxRow + 1, zones.back().minRow), rows);
		zone.maxRow = entry["maxRow"].between(std::max(zone.minRow, pMaxRow), rows);
		zone.minCol = entry["minCol"].between(1, pMaxCol);
		zone.maxCol = entry["maxCol"].between(zone.minCol, pMaxCol);
		zones.push_back(zone);
	}
	if (zones.empty())
		field.refuse("expected a rectangle that holds row 8");
	return zones;
}
}

CloudsSettings readClouds(const Field& field)
{
	CloudsSettings clouds;
	clouds.cloundMaxRow = field["cloundMaxRow"].atLeast(pMaxRow);
	clouds.blood = field["blood"].atLeast(1);
	for (int col = 1; col <= pMaxCol; ++col)
		clouds.columns[col] = readColumn(field[std::to_string(col).c_str()], clouds.cloundMaxRow);
	clouds.validRects = readZones(field["validRects"], clouds.cloundMaxRow);
	return clouds;
}

bool CloudsSettings::brings(int kind) const
{
	const auto isOrSpits = [kind](const StartLayer& layer)
	{
		return layer.type == kind || (layer.type == pTYPE_Element_PosionFrog && kind == pTYPE_Element_Poison);
	};
	for (const std::vector<Entry>& column : columns)
		for (const Entry& entry : column)
			if (entry.piece == kind || std::ranges::any_of(entry.layers, isOrSpits))
				return true;
	return false;
}

namespace
{
// --- The tall board.

// A colour that makes no run with the two pieces above, nor with the two on the left. `row` counts from 0.
int getCloundNormalElemenet(const pCombat& board, const Clouds& clouds, int row, int col)
{
	const auto colourAt = [&](int at_row, int at_col)
	{ return at_row >= 0 && at_col >= 1 ? clouds.rows[at_row][at_col].piece.iconIndex : pTYPE_NONE; };
	const auto makesRun = [&](int colour)
	{
		return (colourAt(row - 1, col) == colour && colourAt(row - 2, col) == colour) ||
			(colourAt(row, col - 1) == colour && colourAt(row, col - 2) == colour);
	};
	const std::vector<int>& pool = board.pool.randomElimimateSets;
	std::vector<int> colours(pool.begin(), pool.begin() + board.pool.randomNum);
	std::erase_if(colours, makesRun);
	return drawOut(colours).value_or(pool.front());
}

Clouds::Place preparePlace(const CloudsSettings::Entry& entry, int colour)
{
	Clouds::Place place{{}, entry.layers};
	PieceDetails& piece = place.piece;
	if (entry.piece || entry.layers.empty())
		piece.iconIndex = colour;
	switch (entry.piece)
	{
	case pTYPE_Element_Crystal:
		piece.iconIndex = pTYPE_Element_Crystal;
		break;
	case pTYPE_Element_TempItem:
		piece.iconIndex = entry.item.value;
		piece.tempItem = entry.item.itemID;
		break;
	case pTYPE_Element_DISGUISE:
		piece.isDisguise = true;
		break;
	case pTYPE_Element_Ball_Step:
		piece.subType = pTYPE_Element_Ball_Step;
		piece.subStep = entry.ball.step;
		piece.award = entry.ball.awards;
		break;
	case pTYPE_Element_Shell:
		piece.subType = pTYPE_Element_Shell;
		[[fallthrough]];
	case pBuffer_TYPE_Freeze:
	case pTYPE_JUMP_MONSTER:
	case pTYPE_JUMP_MONSTER2:
		place.layers.push_back({entry.piece});
	}
	return place;
}

void bringIn(pCombat& board, Cell cell, const Clouds::Place& place)
{
	board.array[cell] = place.piece.iconIndex;
	static_cast<PieceDetails&>(board.cells[cell]) = place.piece;
	showPiece(board, board.cells[cell]);
	for (const StartLayer& start : place.layers)
		if (const LayerPtr layer = board.buffData.insert(cell.key(), start);
			layer && riders.has(layer->value))
			setMonsterPosition(*layer, board.cells[cell]);
}

void bringInRows(pCombat& board, int rows)
{
	Clouds& clouds = board.mechanics.of<Clouds>();
	for (int row = rows; row >= 1; --row, ++clouds.currentIndex)
		for (int col = 1; col <= pMaxCol; ++col)
			bringIn(board, {row, col}, clouds.rows[clouds.currentIndex][col]);
}

void markZone(pCombat& board, const CloudsSettings::Zone& zone)
{
	const Clouds& clouds = board.mechanics.of<Clouds>();
	board.attempt.currValidRect.push_back(
		{clouds.boardRow(zone.maxRow), clouds.boardRow(zone.minRow), zone.minCol, zone.maxCol, {}});
}

// --- Monsters.

void callBoss(pCombat& board)
{
	++board.attempt.SWMonsterCount;
	createSWMonster(board,
		{.look = randomBetween(first_cloud_boss, first_cloud_boss + 1),
			.blood = board.mapCondition->cloundsBuffer->blood});
}

void monsterArrives(pCombat& board)
{
	std::vector<int> numbers;
	for (int number = 1; number <= monster_numbers; ++number)
		if (number != board.attempt.lastSWMType)
			numbers.push_back(number);
	// One draw, whatever an earlier level has left here: a seed must replay its game.
	board.attempt.lastSWMType =
		numbers[static_cast<std::size_t>(randomFraction() * static_cast<double>(numbers.size()))];
	if (isBossHereOrComing(board))
		board.attempt.MonsterToCreate.push_back(board.attempt.lastSWMType);
	else
		callBoss(board);
}

LayerPtr cloudOn(const pCombat& board, Cell cell)
{
	return board.buffData.getIsExist(cell.key(), pTYPE_Element_Clouds);
}

void letOneMonsterOut(pCombat& board, const Done& then)
{
	const std::vector<Cell> hidden = cellsWhere(
		[&](Cell cell)
		{
			const LayerPtr cloud = cloudOn(board, cell);
			return cloud && cloud->info.of<Cloud>().subType == pTYPE_Element_Cloud_Monster;
		});
	if (hidden.empty())
		return then();
	Layer& cloud = *cloudOn(board, hidden.front());
	cloud.info.of<Cloud>().subType = pTYPE_Element_Cloud_cloud1;
	showMonsterLeaving(cloud,
		[&board, then]
		{
			monsterArrives(board);
			then();
		});
}

void turnIntoCloud(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	removePiece(board, cell);
	const Cloud thick{pTYPE_Element_Cloud_cloud2};
	playLayerArrives(*board.buffData.insert(cell.key(), pTYPE_Element_Clouds, thick));
}

void shootCloud(pCombat& board, std::optional<Cell> target, const Done& then)
{
	if (!target)
		return then();
	fireBossShot(*target,
		[&board, target, then]
		{
			turnIntoCloud(board, *target);
			then();
		});
}

void attack(pCombat& board, const Done& then)
{
	beginBossAttack(board);
	std::vector<Cell> targets =
		getNormalElementSet(board, lowest_attacked_row, highest_attacked_row, 1, pMaxCol);
	const Done landed = afterAll(shots_of_attack,
		[then]
		{
			endBossAttack();
			then();
		});
	for (int shot = 0; shot < shots_of_attack; ++shot)
		after(shot * between_shots, attemptLifetime(),
			[&board, target = drawOut(targets), landed] { shootCloud(board, target, landed); });
}

void leaveStepBall(pCombat& board, const Done& then)
{
	std::vector<Cell> targets = getNormalElementSet(board, 1, highest_ball_row, 1, pMaxCol);
	const std::optional<Cell> target = drawOut(targets);
	if (!target)
		return then();
	fireBossShot(*target,
		[&board, &ball = board.cells[*target], then]
		{
			ball.isDisguise = false;
			ball.subType = pTYPE_Element_Ball_Step;
			ball.subStep = without_countdown;
			ball.award = moves_of_ball;
			showPiece(board, ball);
			then();
		});
}

void payForMonster()
{
	for (int star = 0; star < stars_of_monster; ++star)
		pveRecorElementZ(pTYPE_Element_Clouds);
	if (GoalRecord* goal = getTopTargetItem(pTYPE_Element_Clouds))
		collectSWMonster(stars_of_monster, *goal, bossPlace());
}

void die(pCombat& board, const Done& then)
{
	killBoss(board,
		[&board, then]
		{
			payForMonster();
			if (std::vector<int>& queue = board.attempt.MonsterToCreate; !queue.empty())
			{
				queue.erase(queue.begin());
				callBoss(board);
			}
			leaveStepBall(board, then);
		});
}

void bossActs(pCombat& board, const Done& then)
{
	const int interval =
		board.attempt.SWMonsterCount > patient_monsters ? moves_between_late_attacks : moves_between_attacks;
	if (board.attempt.SWMonster && board.attempt.SWMonster->blood == 0)
		die(board, then);
	else if (board.attempt.SWMonster && board.step - board.attempt.currSWMstep == interval)
		attack(board, then);
	else
		then();
}

// --- A cloud with two stars wraps pieces of the marked rectangles.

void wrapMarkedPieces(pCombat& board)
{
	std::vector<Cell> fitting;
	for (const Cell cell : all_cells)
		if (const int colour = colourOf(board.array[cell]); colour >= 1 && colour <= pNormalMax_ICON &&
			isInValidRect(board, cell) && CheckIsEliminateEliment(board, cell) && carriesNothing(board, cell))
			fitting.push_back(cell);
	for (const Cell cell : drawSome(fitting, wrapped_by_stone))
	{
		board.array[cell] = wrapped_piece + colourOf(board.array[cell]);
		board.cells[cell].isDisguise = false;
		showPiece(board, board.cells[cell]);
		pveRandomParticleEffect(cell);
	}
}

// --- The rise.

int rowsToRise(pCombat& board)
{
	int highest = 0;
	for (const Cell cloud : board.buffData.cellsWith({pTYPE_Element_Clouds}))
		highest = cloud.row;
	return std::min(highest_cloud_row - highest, board.mechanics.of<Clouds>().rowsToCome());
}

// What leaves at the top counts for nothing. Its pictures slide out with the rest.
void raiseCell(pCombat& board, Cell from, int rows)
{
	const Cell to{from.row + rows, from.col};
	const LiftedPiece piece = liftPiece(board, from);
	const pbufferData::List layers = board.buffData.deleteBarrierBykey(from.key());
	if (to.isOnBoard())
	{
		board.buffData.changeBarrierBykeyNoDelete(layers, to.key());
		putPiece(board, to, piece);
	}
	else if (piece.flower)
	{
		forgetMarkedPiece(*piece.flower);
	}
}

// A rectangle begins to count when the lowest row of the board lies in it.
void raiseZones(pCombat& board, int rows)
{
	for (ValidRect& rect : board.attempt.currValidRect)
	{
		rect.minRow += rows;
		rect.maxRow = std::min(rect.maxRow + rows, pMaxRow);
	}
	const Clouds& clouds = board.mechanics.of<Clouds>();
	const std::vector<CloudsSettings::Zone>& zones = board.mapCondition->cloundsBuffer->validRects;
	for (int i = board.attempt.currValidRectIndex; i < std::ssize(zones); ++i)
		if (zones[i].minRow <= clouds.currentIndex && clouds.currentIndex <= zones[i].maxRow)
		{
			markZone(board, zones[i]);
			board.attempt.currValidRectIndex = i + 1;
		}
}

void cloundsMoveUpRows(pCombat& board, int rows, const Done& then)
{
	prepareRise(board, rows);
	for (auto cell = all_cells.rbegin(); cell != all_cells.rend(); ++cell)
		raiseCell(board, *cell, rows);
	bringInRows(board, rows);
	raiseZones(board, rows);
	showRise(board, rows, [&board, then] { letOneMonsterOut(board, then); });
	std::erase_if(board.attempt.currValidRect, [](const ValidRect& rect) { return rect.minRow > pMaxRow; });
}

void riseIfClear(pCombat& board, const Done& then)
{
	if (const int rows = rowsToRise(board); rows > 0 && !board.attempt.PassCondition)
		cloundsMoveUpRows(board, rows, then);
	else
		then();
}
}

// Nothing harms a cloud before its monster has flown out.
HitResult hitCloud(Layer& layer)
{
	const int kind = layer.info.of<Cloud>().subType;
	if (kind == pTYPE_Element_Cloud_Monster)
		return HitResult::hidden;
	return kind == pTYPE_Element_Cloud_cloud2 ? HitResult::shown : HitResult::removed;
}

void initClounds(pCombat& board, const MapRecord& level)
{
	const CloudsSettings& settings = *level.cloundsBuffer;
	Clouds& clouds = board.mechanics.of<Clouds>();
	clouds.rows.resize(settings.cloundMaxRow);
	for (int col = 1; col <= pMaxCol; ++col)
		for (int row = 0; row < settings.cloundMaxRow; ++row)
			clouds.rows[row][col] =
				preparePlace(settings.columns[col][row], getCloundNormalElemenet(board, clouds, row, col));
	bringInRows(board, pMaxRow);
	markZone(board, settings.validRects.front());
	showTallBoard(board);
}

void proccessClounds(pCombat& board, NextPhase next)
{
	const Done close = [&board, next = std::move(next)] { resolveRunsOr(board, next); };
	letOneMonsterOut(board,
		[&board, close]
		{
			if (std::exchange(board.attempt.colorStone, false))
				wrapMarkedPieces(board);
			bossActs(board, [&board, close] { riseIfClear(board, close); });
		});
}
