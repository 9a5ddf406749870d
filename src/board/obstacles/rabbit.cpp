#include "board/obstacles/rabbit.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/stacks.h"
#include "board/runs.h"
#include "core/steps.h"

#include <algorithm>

namespace
{
constexpr double short_hop = 0.68;
constexpr double long_hop = 1; // over something that is in the way
constexpr double put_in_seconds = 0.4;

bool startsWith(const MapRecord& level, Cell cell, int code)
{
	const auto layers = level.pBuffData.find(cell.key());
	return layers != level.pBuffData.end() && std::ranges::count(layers->second, code, &StartLayer::type) > 0;
}

int exitRow(const MapRecord& level, int col)
{
	if (level.randomPutIn && level.randomPutIn->colMaxRow.contains(col))
		return level.randomPutIn->colMaxRow.at(col);
	int top = pMaxRow;
	while (startsWith(level, {top, col}, pTYPE_HELL))
		--top;
	return top;
}

bool isRabbit(const pCombat& board, Cell cell)
{
	return board.cells[cell].subType == pTYPE_Element_Rabbit;
}

// Only a rabbit alone leaps over what is in its way. Gives the seconds of the hop, if there is one.
std::optional<double> hop(pCombat& board, const Stack& rabbits)
{
	Cell to = rabbits.back().above();
	const bool leaps = !givesWay(board, to);
	if (leaps)
		to = to.above();
	if (leaps && (rabbits.size() > 1 || !givesWay(board, to)))
		return {};
	for (const PieceMove& move : climb(board, rabbits, to))
		elementRabbitMoveUp(board.cells[move.to], move.from);
	elementNormalMoveDown(board.cells[rabbits.front()], to);
	return leaps ? long_hop : short_hop;
}

void processSetRabbit(pCombat& board, Done landed)
{
	const auto isFree = [&](Cell cell)
	{ return isRabbit(board, cell) && !checkShellMove(board, cell, cell); };
	double seconds = short_hop;
	for (const Stack& rabbits : stacksWhere(isFree))
		seconds = hop(board, rabbits).value_or(seconds);
	after(seconds, attemptLifetime(), std::move(landed));
}

// For a piece without a colour of its own: one of those that the column deals, and one that makes no run.
int drawQuietColour(pCombat& board, Cell cell)
{
	const NewPieces& pool = board.pool;
	std::vector<int> dealt =
		pool.channelElemets.contains(cell.col) ? pool.channelElemets.at(cell.col) : pool.normalElimimateSets;
	std::erase_if(dealt, [](int code) { return !isAnimal(code); });
	std::vector<int> quiet;
	for (const int colour : dealt)
	{
		board.array[cell] = colour;
		if (!hasRun(board))
			quiet.push_back(colour);
	}
	return drawOut(quiet.empty() ? dealt : quiet).value_or(pTYPE_PhyAttack);
}

void randomPutInElement(pCombat& board, Cell hole, bool must_return)
{
	const int own = colourOf(board.array[hole]);
	const int colour = isAnimal(own) ? own : drawQuietColour(board, hole);
	nodeInfo& piece = board.cells[hole];
	removePieceView(piece);
	removePiece(board, hole);
	board.array[hole] = piece.iconIndex = colour;
	piece.subType = pTYPE_Element_Rabbit;
	piece.isMust = must_return;
	randomPutInRabbitElement(piece);
}

// Holes with a plain piece are used first.
class Holes
{
public:
	Holes(const pCombat& board, const std::vector<Cell>& all)
	{
		for (const Cell hole : all)
		{
			const nodeInfo& piece = board.cells[hole];
			if (isRabbit(board, hole))
				continue;
			if (!CheckIsEliminateEliment(board, hole) || piece.tempItem || piece.eggFlag ||
				checkNodeInfoIsShell(board, hole) || board.buffData.has(hole, pType_Barrier_CNFill))
				anyStopped_ = true;
			else
				(isAnimal(board.array[hole]) && piece.subType == 0 ? plain_ : others_).push_back(hole);
		}
	}

	std::optional<Cell> draw() { return drawOut(plain_.empty() ? others_ : plain_); }
	bool anyStopped() const { return anyStopped_; } // it may be open again after another move

private:
	std::vector<Cell> plain_, others_;
	bool anyStopped_ = false;
};

void randomPutInRabbit(pCombat& board, const PutInSettings& put_in)
{
	Holes holes(board, put_in.position);
	std::vector<PieceDetails>& owed = board.mechanics.of<Rabbits>().reliveElementRabbit;
	for (const PieceDetails& rabbit : std::exchange(owed, {}))
		if (const std::optional<Cell> hole = holes.draw())
			randomPutInElement(board, *hole, true);
		else if (holes.anyStopped())
			owed.push_back(rabbit);
	if (board.step == 0 || board.step % put_in.step != 0)
		return;
	for (int i = 0; i < put_in.count; ++i)
		if (const std::optional<Cell> hole = holes.draw())
			randomPutInElement(board, *hole, false);
}
}

void initRabbitHole(pCombat& board)
{
	const auto& put_in = board.mapCondition->randomPutIn;
	if (!put_in)
		return;
	for (const Cell hole : put_in->position)
		addRabbitHole(hole);
	for (const auto& [col, row] : put_in->colMaxRow)
		if (row < pMaxRow)
			markRabbitExit({row, col});
}

void processRabbit(pCombat& board, NextPhase next)
{
	if (!board.mechanics.of<Rabbits>().isElementRabbitFlag)
		return next();
	const std::vector<Cell> rabbits = cellsWhere([&](Cell cell) { return isRabbit(board, cell); });
	if (rabbits.empty())
		return next();
	for (const Cell rabbit : rabbits)
		if (rabbit.row >= exitRow(*board.mapCondition, rabbit.col))
			return rabbitMoveToEnd(board.cells[rabbit], [] { PgameEnd(false, Runaway::rabbit); });
	processSetRabbit(board, [&board, next] { resolveRunsOr(board, next); });
}

void processRandomPutIn(pCombat& board, NextPhase next)
{
	const auto& put_in = board.mapCondition->randomPutIn;
	if (!put_in || !board.mechanics.of<Rabbits>().isElementRabbitFlag)
		return next();
	randomPutInRabbit(board, *put_in);
	after(put_in_seconds, attemptLifetime(), std::move(next));
}

LayerInfo readRabbit(const Field& field)
{
	return Rabbit{.isMust = field["isMust"].boolean(false)};
}

PutInSettings readPutIn(const Field& field)
{
	const Field first = field.list().front();
	PutInSettings put_in;
	for (const Field& hole : first["position"].list())
		put_in.position.push_back(hole.cell());
	if (put_in.position.empty())
		first["position"].refuse("rabbits need a hole");
	put_in.step = first["step"].atLeast(1);
	put_in.count = first["count"].atLeast(1);
	for (const auto& [col, row] : first["colMaxRow"].byColumn())
		put_in.colMaxRow[col] = row.between(1, pMaxRow);
	return put_in;
}

void checkRabbits(const Field& root, const MapRecord& level)
{
	const auto checkBelowExit = [&](const char* field, Cell cell)
	{
		if (cell.row >= exitRow(level, cell.col))
			root[field].refuse("a rabbit at " + std::to_string(cell.key()) + " is not below its exit row");
	};
	for (const Cell cell : all_cells)
		if (startsWith(level, cell, pTYPE_Element_Rabbit))
			checkBelowExit("pBuffData", cell);
	if (level.randomPutIn)
		for (const Cell hole : level.randomPutIn->position)
			checkBelowExit("randomPutIn", hole);
}
