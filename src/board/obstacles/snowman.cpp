#include "board/obstacles/snowman.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "board/refill.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr int mud_points = 1000; // for a cell, however often it is hit
constexpr int ice_points = 100;
constexpr double dust_settles = 0.3;

// What one smash does to a cell.
struct Damage
{
	std::optional<layerHit> reclaim;
	std::optional<layerHit> icecube;
	bool piece = false;
	GoalRecord* pCRecord = nullptr; // that the piece counts for
};
using Damages = std::map<Cell, Damage>;

// Makes a snowman's hits: on the mud of its own list, on any mud, on ice cubes, and at last on pieces.
class Smash
{
public:
	Smash(pCombat& board, const Snowman& snowman) : board_(board), hits_left_(snowman.count)
	{
		hitListedMud(snowman.points);
		for (const Cell cell : drawHits(onceForEachHitLeft(pTYPE_Element_Reclaim)))
			hitMud(cell);
		for (const Cell cell : drawHits(onceForEachHitLeft(pBuffer_TYPE_IceCube)))
			hitIce(cell);
		for (const Cell cell : drawHits(cellsWhere([&](Cell place) { return isSmashable(place); })))
			hitPiece(cell);
	}

	const Damages& damages() const { return damages_; }

private:
	void hitListedMud(const std::vector<int>& points)
	{
		for (bool found = true; found;)
		{
			found = false;
			for (const int key : points)
				if (hits_left_ > 0 && board_.buffData.has(key, pTYPE_Element_Reclaim))
				{
					hitMud(getRowCol(key));
					--hits_left_;
					found = true;
				}
		}
	}

	// Another snowman shields the mud that it stands on.
	std::vector<Cell> onceForEachHitLeft(int code) const
	{
		std::vector<Cell> cells;
		for (const LayerPtr& layer : board_.buffData.all(code))
			if (code != pTYPE_Element_Reclaim || !board_.buffData.has(layer->key(), pTYPE_Element_SnowMan))
				cells.insert(cells.end(), layer->eliminateNum - layer->eliminateIndex, layer->cell());
		return cells;
	}

	std::vector<Cell> drawHits(std::vector<Cell> list)
	{
		std::vector<Cell> drawn = drawSome(std::move(list), hits_left_);
		hits_left_ -= static_cast<int>(drawn.size());
		return drawn;
	}

	bool isSmashable(Cell cell) const
	{
		return CheckIsEliminateEliment(board_, cell, {.plainOnly = true}) &&
			!board_.buffData.has(cell, pBuffer_TYPE_Freeze) && carriesNothing(board_, cell);
	}

	layerHit hitLayer(Cell cell, int code, int points)
	{
		layerHit hit{.row = cell.row, .col = cell.col, .code = code, .score = points, .barrier = {}};
		hit.barrier = board_.buffData.remove(cell.key(), code);
		if (hit.barrier->isUsedUp())
			processElementNone(board_, cell);
		if (hit.barrier->isUsedUp() || code == pTYPE_Element_Reclaim)
		{
			const Counted counted = pveRecorElementZ(code);
			hit.willMoveto = counted.found;
			hit.pCRecord = counted.record;
		}
		return hit;
	}

	void hitMud(Cell cell)
	{
		damages_[cell].reclaim = hitLayer(cell, pTYPE_Element_Reclaim, mud_points);
		if (board_.buffData.has(cell, pBuffer_TYPE_IceCube))
			hitIce(cell);
	}

	void hitIce(Cell cell) { damages_[cell].icecube = hitLayer(cell, pBuffer_TYPE_IceCube, ice_points); }

	void hitPiece(Cell cell)
	{
		damages_[cell].piece = true;
		damages_[cell].pCRecord = pveRecorElementZ(colourOf(board_.array[cell])).record;
		removePiece(board_, cell, Record::later);
	}

	pCombat& board_;
	int hits_left_;
	Damages damages_;
};

Damages getSnowManAllDestroyPosition(pCombat& board, const Layer& anchor)
{
	for (const Cell cell : blockAt(anchor.cell()))
		if (const LayerPtr part = board.buffData.getIsExist(cell.key(), pTYPE_Element_SnowMan))
			board.buffData.deleteBarrier(part);
	return Smash(board, anchor.info.of<Snowman>()).damages();
}

// A smash pays double: at once, and again when its points have flown to the meter.
void showDamage(pCombat& board, Cell cell, const Damage& damage)
{
	for (const std::optional<layerHit>& hit : {damage.reclaim, damage.icecube})
		if (hit)
		{
			destoryPVEBarriers({*hit}, nullptr);
			gui17_RefreshScore(hit->score);
			earnPoints(hit->score, cell);
		}
	if (!damage.piece)
		return;
	subAction clearing;
	clearing.row = cell.row;
	clearing.col = cell.col;
	clearing.eliminateType = PVEANIMATE_ELIMINATE;
	clearing.willMoveto = damage.pCRecord != nullptr;
	clearing.pCRecord = damage.pCRecord;
	destoryPveNodeInfo(clearing, board.cells[cell], nullptr);
	setNodeInfoNothing(board.cells[cell]);
}

void smash(pCombat& board, const LayerPtr& anchor, bool first, const Done& finished)
{
	const Damages damages = getSnowManAllDestroyPosition(board, *anchor);
	std::vector<Cell> targets;
	for (const auto& [cell, damage] : damages)
		targets.push_back(cell);
	playSnowManDestroyBarrierAnimation(anchor, targets, first,
		[&board, damages, finished]
		{
			for (const auto& [cell, damage] : damages)
				showDamage(board, cell, damage);
			after(dust_settles, attemptLifetime(), finished);
		});
}

struct Freed
{
	std::vector<LayerPtr> snowmen; // with all four quarters hit
	double seconds = 0;            // until the last quarter has broken
};

Freed getCanCrashSnowMan(pCombat& board)
{
	Freed freed;
	for (const LayerPtr& anchor : board.buffData.all(pTYPE_Element_SnowMan))
	{
		if (anchor->info.of<Snowman>().subType != anchor_part)
			continue;
		bool all_hit = true;
		for (const Cell cell : blockAt(anchor->cell()))
			if (const LayerPtr part = board.buffData.getIsExist(cell.key(), pTYPE_Element_SnowMan))
			{
				Snowman& quarter = part->info.of<Snowman>();
				all_hit = all_hit && quarter.state != 0;
				if (std::exchange(quarter.lastState, quarter.state) != quarter.state)
					freed.seconds = breakSnowmanQuarter(*anchor, cell);
			}
		if (all_hit)
			freed.snowmen.push_back(anchor);
	}
	return freed;
}
}

void processElementSnowMan(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_SnowMan))
		return next();
	const Done close = [&board, next] { resolveRunsAndHolesOr(board, next); };
	const Freed freed = getCanCrashSnowMan(board);
	if (freed.snowmen.empty())
		return close();
	after(freed.seconds, attemptLifetime(),
		[&board, snowmen = freed.snowmen, finished = afterAll(freed.snowmen.size(), close)]
		{
			for (const LayerPtr& snowman : snowmen)
				smash(board, snowman, snowman == snowmen.front(), finished);
		});
}

LayerInfo readSnowman(const Field& field)
{
	Snowman quarter;
	quarter.subType = field["subType"].whole();
	quarter.index = field["index"].between(1, 4);
	if (quarter.subType != anchor_part)
		return quarter;
	quarter.count = field["count"].atLeast(1);
	for (const Field& point : field["points"].list())
		quarter.points.push_back(point.cell().key());
	return quarter;
}

HitResult hitSnowman(Layer& quarter)
{
	quarter.info.of<Snowman>().state = 1;
	return HitResult::hidden;
}

void checkSnowmen(const Field& layers, const MapRecord& level)
{
	CellSet anchors, parts;
	for (const auto& [key, list] : level.pBuffData)
		for (const StartLayer& layer : list)
			if (layer.type == pTYPE_Element_SnowMan)
			{
				parts.add(getRowCol(key));
				if (layer.info.of<Snowman>().subType == anchor_part)
					anchors.add(getRowCol(key));
			}
	for (const Cell anchor : anchors)
		for (const Cell cell : blockAt(anchor))
		{
			if (!parts.has(cell))
				layers.refuse(
					"the snowman at " + std::to_string(anchor.key()) + " needs four cells of its own");
			parts.remove(cell);
		}
	if (!parts.empty())
		layers.refuse("the quarter at " + std::to_string(parts.nth(0).key()) + " belongs to no snowman");
}
