#include "board/obstacles/wind_bag.h"

#include "board/attempt.h"
#include "board/effects.h"
#include "board/layer_kinds.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"

namespace
{
constexpr int blowing = -1; // as `windIndex`: no hit charges it until its blow has been resolved

constexpr LayerKinds nuisances = layersThat(layer_trait::draws_wind);

// A cell that is in the way for several reasons is drawn so much more often.
int reasonsToBlowAt(const pCombat& board, Cell cell)
{
	const nodeInfo& piece = board.cells[cell];
	return (piece.subType == pTYPE_Element_Bomb_Barrier) +
		(piece.subType == pTYPE_Element_Shell && piece.subState == 0) + board.buffData.has(cell, nuisances) +
		piece.isDisguise + CheckIsCrystal(board.array[cell]);
}

// What the bags of one pass may blow at, the best first. No cell is the target of two.
class Targets
{
public:
	explicit Targets(const pCombat& board) : board_(board) { getWindBagTargetSet(); }

	std::vector<Cell> take(int count)
	{
		std::vector<Cell> cells;
		for (int list = gifts; list <= animals; ++list)
			while (static_cast<int>(cells.size()) < count && !lists_[list].empty())
				if (const std::optional<Cell> cell = drawFrom(list))
				{
					taken_.add(*cell);
					cells.push_back(*cell);
				}
		return cells;
	}

private:
	enum List
	{
		gifts,
		obstacles,
		mud,
		animals,
	};

	void getWindBagTargetSet()
	{
		for (const Cell cell :
			cellsWhere([&](Cell place) { return place.row <= board_.colMaxRow[place.col]; }))
		{
			const nodeInfo& piece = board_.cells[cell];
			if (piece.tempItem || piece.subType == pTYPE_Element_Ball_Step)
				lists_[gifts].push_back(cell);
			for (int reasons = reasonsToBlowAt(board_, cell); reasons > 0; --reasons)
				lists_[obstacles].push_back(cell);
			if (has(cell, pTYPE_Element_Reclaim))
				lists_[mud].push_back(cell);
			if (board_.array[cell] <= pNormalMax_ICON && isFreePiece(board_, cell))
				lists_[animals].push_back(cell);
		}
	}

	// None when the draw fell on a cell that is taken; that one leaves the list.
	std::optional<Cell> drawFrom(int kind)
	{
		std::vector<Cell>& list = lists_[kind];
		const auto drawn = list.begin() + randomUpTo(static_cast<int>(list.size())) - 1;
		const Cell cell = *drawn;
		if (taken_.has(cell))
		{
			list.erase(drawn);
			return {};
		}
		if (kind == mud)
			return lastThicker(list, cell, pTYPE_Element_Reclaim);
		if (kind == obstacles && has(cell, pBuffer_TYPE_IceCube))
			return lastThicker(list, cell, pBuffer_TYPE_IceCube);
		if (kind == obstacles)
			if (const std::optional<Cell> worse = worseMonster(cell))
				return worse;
		list.erase(drawn);
		return cell;
	}

	Cell lastThicker(const std::vector<Cell>& list, Cell drawn, int code) const
	{
		for (auto cell = list.rbegin(); cell != list.rend(); ++cell)
			if (!taken_.has(*cell) && hitsLeft(*cell, code) > hitsLeft(drawn, code))
				return *cell;
		return drawn;
	}

	// A swallow monster is worse than a splitting jumper, and that one is worse than a plain jumper.
	std::optional<Cell> worseMonster(Cell drawn) const
	{
		if (!board_.buffData.has(drawn, {pTYPE_JUMP_MONSTER, pTYPE_JUMP_MONSTER2}))
			return {};
		const std::optional<Cell> swallower = anyWith(pTYPE_JUMP_MONSTER3);
		return swallower || !has(drawn, pTYPE_JUMP_MONSTER) ? swallower : anyWith(pTYPE_JUMP_MONSTER2);
	}

	std::optional<Cell> anyWith(int code) const
	{
		std::vector<Cell> cells = lists_[obstacles];
		std::erase_if(cells, [&](Cell cell) { return taken_.has(cell) || !has(cell, code); });
		return drawOut(cells);
	}

	int hitsLeft(Cell cell, int code) const
	{
		const LayerPtr layer = board_.buffData.getIsExist(cell.key(), code);
		return layer ? layer->eliminateNum - layer->eliminateIndex : 0;
	}

	bool has(Cell cell, int code) const { return board_.buffData.has(cell, code); }

	const pCombat& board_;
	std::array<std::vector<Cell>, animals + 1> lists_;
	CellSet taken_;
};

struct Blow
{
	LayerPtr bag;
	std::vector<Cell> targets;
};

// A full bag that finds nothing to blow at loses its wind all the same.
std::vector<Blow> aimFullBags(pCombat& board)
{
	std::vector<Blow> blows;
	std::optional<Targets> targets;
	for (const LayerPtr& layer : layersByColumn(board, pTYPE_WindBag))
	{
		WindBag& bag = layer->info.of<WindBag>();
		if (bag.windIndex < bag.windNum)
			continue;
		bag.windIndex = blowing;
		if (!targets)
			targets.emplace(board);
		if (std::vector<Cell> cells = targets->take(bag.count); !cells.empty())
			blows.push_back({layer, std::move(cells)});
	}
	return blows;
}

void strikeAround(pCombat& board, Cell target)
{
	for (int row = target.row - 1; row <= target.row + 1; ++row)
		for (int col = target.col - 1; col <= target.col + 1; ++col)
			if (checkBound(row, col))
				getOneElements(board, {row, col}, StruckBy::windBag);
}

void calmDown(pCombat& board)
{
	for (const LayerPtr& bag : board.buffData.all(pTYPE_WindBag))
		if (int& hits = bag->info.of<WindBag>().windIndex; hits == blowing)
		{
			hits = 0;
			showBarrierState(*bag);
		}
	board.mechanics.of<WindBags>().windBagFlag = false;
}
}

bool hasWindBags(pCombat& board)
{
	return board.buffData.any(pTYPE_WindBag) || board.mechanics.of<WindBags>().windBagFlag;
}

void processWindBag(pCombat& board, NextPhase next)
{
	const Done close = [&board, next]
	{
		resolveHolesOr(board,
			[&]
			{
				calmDown(board);
				next();
			});
	};
	if (board.attempt.PassCondition)
		return close();

	board.mechanics.of<WindBags>().windBagFlag = true;
	const std::vector<Blow> blows = aimFullBags(board);
	if (blows.empty())
		return close();
	const Done blown = afterAll(blows.size(), close);
	for (const Blow& blow : blows)
		playWindBagBlow(blow.bag, blow.targets,
			[&board, targets = blow.targets, blown]
			{
				for (const Cell target : targets)
					strikeAround(board, target);
				blown();
			});
}

LayerInfo readWindBag(const Field& field)
{
	WindBag bag;
	bag.count = field["count"].atLeast(1);
	if (field["windNum"].given())
		bag.windNum = field["windNum"].atLeast(1);
	return bag;
}

HitResult hitWindBag(Layer& layer)
{
	WindBag& bag = layer.info.of<WindBag>();
	if (bag.windIndex == blowing)
		return HitResult::hidden;
	++bag.windIndex;
	return bag.windIndex > bag.windNum ? HitResult::hidden : HitResult::shown;
}
