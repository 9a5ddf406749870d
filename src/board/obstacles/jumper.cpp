#include "board/obstacles/jumper.h"

#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "board/passages.h"

#include <utility>

namespace
{
constexpr LayerKinds jumpers{pTYPE_JUMP_MONSTER, pTYPE_JUMP_MONSTER2};

std::optional<Cell> drawNeighbour(const pCombat& board, Cell from, CellSet taken)
{
	std::vector<Cell> free;
	for (const Cell to : {from.above(), from.below(), from.right(), from.left()})
		if (checkJumperMonster(board, from, to, taken))
			free.push_back(to);
	return drawOut(free);
}

struct JumperTurn
{
	std::vector<LayerPtr> hops;
	std::vector<LayerPtr> splitters;
};

// All choose before any of them hops: nobody lands where another one has just left.
JumperTurn getJumperMonsters(pCombat& board)
{
	JumperTurn turn;
	std::vector<Cell> targets;
	CellSet taken;
	for (const LayerPtr& jumper : board.buffData.all(jumpers))
	{
		if (jumper->value == pTYPE_JUMP_MONSTER2 && jumper->info.of<SplittingJumper>().isSeparate)
		{
			turn.splitters.push_back(jumper);
		}
		else if (const std::optional<Cell> target = drawNeighbour(board, jumper->cell(), taken))
		{
			taken.add(*target);
			targets.push_back(*target);
			turn.hops.push_back(jumper);
		}
	}
	for (std::size_t i = 0; i < targets.size(); ++i)
		board.buffData.exChageBarrier(turn.hops[i], targets[i].key());
	return turn;
}

void putJumper(pCombat& board, Cell cell)
{
	setMonsterPosition(*board.buffData.insert(cell.key(), pTYPE_JUMP_MONSTER), board.cells[cell]);
}

void becomePlainJumpers(pCombat& board, const LayerPtr& splitter, std::optional<Cell> twin)
{
	if (!board.buffData.holds(splitter))
		return;
	board.buffData.deleteBarrier(splitter);
	removeBarrierNodes(*splitter, false);
	putJumper(board, splitter->cell());
	if (twin && checkJumperMonster(board, splitter->cell(), *twin, {}))
		putJumper(board, *twin);
}

void split(pCombat& board, const LayerPtr& splitter, CellSet& claimed, const Done& done)
{
	const Cell home = splitter->cell();
	const std::optional<Cell> twin = drawNeighbour(board, home, claimed);
	const auto finish = [&board, splitter, twin, done]
	{
		becomePlainJumpers(board, splitter, twin);
		done();
	};
	if (!twin)
		return finish();
	claimed.add(*twin);
	playJumperSplit(*splitter, getDirection(home.row, home.col, twin->row, twin->col), finish);
}

void SeparateMonster(pCombat& board, const std::vector<LayerPtr>& splitters, const Done& then)
{
	if (splitters.empty())
		return then();
	const auto claimed = std::make_shared<CellSet>();
	const Done oneIsDone = afterAll(splitters.size(), then);
	for (const LayerPtr& splitter : splitters)
		playJumperSwelling(splitter,
			[&board, splitter, claimed, oneIsDone] { split(board, splitter, *claimed, oneIsDone); });
}
}

// Crates and other jumpers hide their cell's piece; a freeze or a shell counts as a fence.
bool checkJumperMonster(const pCombat& board, Cell from, Cell to, CellSet taken)
{
	return CheckIsEliminateEliment(board, to) && !taken.has(to) && !checkIsFense(board, from, to);
}

bool claimSplitterForGoal(Layer& splitter)
{
	return !std::exchange(splitter.info.of<SplittingJumper>().hasCounted, true);
}

HitResult hitSplittingJumper(Layer& layer)
{
	layer.info.of<SplittingJumper>().isSeparate = true;
	return HitResult::shown;
}

void processJumperMonsters(pCombat& board, NextPhase next)
{
	if (board.buffData.cellsWith(jumpers).empty())
		return next();
	const JumperTurn turn = getJumperMonsters(board);
	pveJumperMonstersAnimation(turn.hops, [&board, splitters = turn.splitters, next]
		{ SeparateMonster(board, splitters, [&board, next] { resolveRunsOr(board, next); }); });
}
