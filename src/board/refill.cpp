#include "board/refill.h"

#include "board/animation.h"
#include "board/attempt.h"
#include "board/eggs.h"
#include "board/level.h"
#include "board/new_element.h"
#include "board/passages.h"
#include "board/pieces.h"

#include <algorithm>
#include <array>

namespace
{
constexpr int serving_order[] = {4, 3, 2, 1, 5, 6, 7, 8}; // columns, from the middle outwards
constexpr int most_rounds = 64; // an exit that is served more often without a new piece lies in a ring

bool checkIsPortalsIn(const pCombat& board, Cell cell)
{
	return !board.refill.portalsIn.empty() && board.refill.portalsIn.contains(cell.key());
}

MovePath::Step stepOf(Cell cell)
{
	return {cell.row, cell.col};
}

// The piece that came along `earlier` moves on. It may come through a cell twice.
void goOn(MovePath& path, const MovePath& earlier)
{
	path.points.insert(path.points.end(), earlier.points.begin() + 1, earlier.points.end());
	path.currentIndex = static_cast<int>(path.points.size());
	path.isCreate = earlier.isCreate;
	path.IsUseSection = earlier.IsUseSection;
}

// A portal and a slide can form a ring: the same pieces would go round for ever, or it would stay empty. So
// its exit becomes a spring: it brings new pieces itself, as a spawner inside a column does.
struct Rings
{
	CellSet springs;
	std::map<int, int> served; // by exit, since the last new piece came in
	std::map<int, int> sprung; // new pieces that line up above each spring
};

enum class Run
{
	trial, // moves bare codes, to find the rings
	real,
};

// Fills the cells of one column and whatever they draw from.
class ColumnFiller
{
public:
	ColumnFiller(pCombat& board, int column, Rings& rings, Run run)
		: board_(board), column_(column), rings_(rings), run_(run)
	{
	}

	void fill(Cell cell)
	{
		wantPiece(cell);
		while (const std::optional<Cell> next = ready_.popQueue())
		{
			if (in_vain_.has(*next))
				continue;
			tried_ = came_back_ = {};
			countRound(*next);
			FillRecord record{next->row, next->col};
			if (!fillGenerateNotVertical(record))
			{
				in_vain_.add(*next);
				continue;
			}
			in_vain_ = {};
			const bool toy_is_home = CheckIsToyCanCollect(board_, *next, record.value);
			if (run_ == Run::real)
				recordPathMap(std::move(record));
			if (toy_is_home)
				wantPiece(*next);
		}
	}

private:
	// A cell that will be empty: it is served after those that wait already.
	void wantPiece(Cell cell)
	{
		if (cell.row <= board_.colMaxRow[cell.col] && std::ranges::find(ready_, cell) == ready_.end())
			ready_.pushQueue(cell);
	}

	// The piece of `cell` leaves it.
	void takeFrom(MovePath& path, Cell cell)
	{
		path.addStep(stepOf(cell));
		wantPiece(cell);
	}

	bool enterNewPiece(MovePath& path, int col, Columns<int>& line, bool inside_column)
	{
		path.addStep({++line[col], col});
		path.isCreate = true;
		path.IsUseSection = inside_column;
		rings_.served.clear();
		return true;
	}

	void countRound(Cell cell)
	{
		if (board_.refill.portalsOut.contains(cell.key()) && ++rings_.served[cell.key()] > most_rounds)
			rings_.springs.add(cell);
	}

	bool enterFromSpring(MovePath& path, Cell spring)
	{
		path.addStep(stepOf(spring));
		path.addStep({spring.row + ++rings_.sprung[spring.key()], spring.col});
		path.isCreate = path.IsUseSection = true;
		return true;
	}

	bool fillGenerateNotVertical(FillRecord& record)
	{
		MovePath found;
		if (!findPathElementCanfill(record.cell(), found))
			return false;
		record.path.addStep(stepOf(record.cell()));
		record.path.Append(found);
		const MovePath::Step& end = record.path.getLastOne();
		record.endRow = end.row;
		record.endCol = end.col;
		if (record.path.isCreate)
		{
			record.value = run_ == Run::real ? getGenerateValue(board_, record.cell()) : pTYPE_PhyAttack;
			record.isEgg = takeEggMark(board_, record.cell());
			board_.array[record.cell()] = record.value;
		}
		else
		{
			fillFrom(record, {end.row, end.col});
		}
		return true;
	}

	void fillFrom(FillRecord& record, Cell source)
	{
		const Cell target = record.cell();
		record.value = board_.array[source];
		const bool toy_is_home = CheckIsToyCanCollect(board_, target, record.value);
		if (run_ == Run::trial)
		{
			board_.array[source] = pTYPE_NONE;
			board_.array[target] = toy_is_home ? pTYPE_NONE : record.value;
			return;
		}
		if (toy_is_home)
		{
			--board_.pool.toyCurrentCount;
			pveRecorElementZ(record.value);
			return removePiece(board_, source, Record::later);
		}
		movePiece(board_, source, target, Record::later);
	}

	// Where the piece for an empty cell comes from: that is the last step of `path`.
	bool findPathElementCanfill(Cell cell, MovePath& path)
	{
		if (CheckIsToyCanCollect(board_, cell, board_.array[cell]))
		{
			path.addStep(stepOf(cell));
			return true;
		}
		if (tried_.has(cell)) // it led nowhere before, or this search has come back to it
		{
			came_back_.add(cell);
			return false;
		}
		tried_.add(cell);
		if (rings_.springs.has(cell))
			return enterFromSpring(path, cell);
		if (const auto portal = board_.refill.portalsOut.find(cell.key());
			portal != board_.refill.portalsOut.end())
			return findThroughPortal(cell, getRowCol(portal->second), path);

		Cell at = cell.above();
		for (int steps = 0; steps < 64; ++steps) // portals might lead in a ring
		{
			if (IsUseSectionColHeight(at))
				return enterNewPiece(path, at.col, board_.refill.SectionColMaxRow, true);
			if (at.row > board_.colMaxRow[at.col])
				return enterNewPiece(path, at.col, board_.refill.tempColMaxRow, false);
			if (!checkCanDropEliminate(board_, at) || checkIsPortalsIn(board_, at))
				return findBackPath(at, path, cell.row);
			if (board_.array[at] && !board_.buffData.has(at, pType_Barrier_CNFill)) // the road holds its own
			{
				takeFrom(path, at);
				return true;
			}
			if (checkCanbeFilled(board_, at))
			{
				wantPiece(at);
				if (tried_.has(at))
					came_back_.add(at);
				if (rings_.springs.has(at))
					return enterFromSpring(path, at);
				const auto portal = board_.refill.portalsOut.find(at.key());
				if (portal != board_.refill.portalsOut.end())
				{
					const Cell entry = getRowCol(portal->second);
					if (!checkCanDropEliminate(board_, entry, true))
						return findBackPath(at, path, cell.row);
					path.addStep(stepOf(at));
					if (board_.array[entry])
					{
						takeFrom(path, entry);
						return true;
					}
					path.addStep(stepOf(entry));
					at = entry;
				}
			}
			at = at.above();
		}
		return false;
	}

	bool findThroughPortal(Cell exit, Cell entry, MovePath& path)
	{
		if (!checkCanDropEliminate(board_, entry, true))
			return false;
		if (board_.array[entry])
		{
			takeFrom(path, entry);
			return true;
		}
		MovePath beyond;
		if (!checkCanbeFilled(board_, entry))
			return false;
		if (findPathElementCanfill(entry, beyond))
		{
			takeFrom(path, entry);
			path.Append(beyond);
			return true;
		}
		if (!came_back_.has(exit))
			return false;
		rings_.springs.add(exit);
		return enterFromSpring(path, exit);
	}

	// Nothing comes straight down: pieces slide in from the columns beside, below what blocks.
	bool findBackPath(Cell blocked, MovePath& path, int target_row)
	{
		const std::map<int, bool>& first = board_.mapCondition->firstSearch;
		const auto found = first.find(blocked.col);
		const bool left_first = found != first.end() && found->second;
		for (int row = blocked.row; row > target_row; --row)
			for (const bool left : {left_first, !left_first})
				if (slideFrom({row, blocked.col + (left ? -1 : 1)}, left, path))
					return true;
		return false;
	}

	bool slideFrom(Cell neighbour, bool from_left, MovePath& path)
	{
		if (!neighbour.isOnBoard() || checkIsPortalsIn(board_, neighbour) ||
			(from_left ? checkIsfenseTypeLeftDown(board_, neighbour)
					   : checkIsfenseTypeRightDown(board_, neighbour)))
			return false;
		if (checkCanFill(board_, neighbour))
		{
			takeFrom(path, neighbour);
			return true;
		}
		MovePath beyond;
		if (!checkCanbeFilled(board_, neighbour) || !findPathElementCanfill(neighbour, beyond))
			return false;
		path.Clear();
		takeFrom(path, neighbour);
		path.Append(beyond);
		return true;
	}

	bool IsUseSectionColHeight(Cell cell) const
	{
		const int top = board_.refill.VertexColMaxRow[cell.col];
		return top != 0 && cell.row - 1 == top;
	}

	// A piece that has moved in this refill already goes on: one long fall in place of two.
	void recordPathMap(FillRecord record)
	{
		std::vector<Refill::Served>& served = board_.refill.pathMap;
		if (!record.path.IsUseSection && record.path.currentIndex > 1)
		{
			const MovePath::Step source = record.path.getLastOne();
			for (Refill::Served& earlier : served)
			{
				const bool goes_on = !earlier.merged &&
					earlier.record.cell() == Cell{source.row, source.col} &&
					!CheckIsToyCanCollect(board_, earlier.record.cell(), earlier.record.value);
				if (!goes_on)
					continue;
				goOn(record.path, earlier.record.path);
				record.isEgg = earlier.record.isEgg;
				earlier.merged = true;
				break;
			}
		}
		served.push_back({column_, std::move(record)});
	}

	pCombat& board_;
	int column_;
	Rings& rings_;
	Run run_;
	Queue<Cell> ready_;
	CellSet in_vain_;   // cells that found no piece, and nothing has moved since
	CellSet tried_;     // cells that this search has asked ...
	CellSet came_back_; // ... and those to which it has led again
};

std::unique_ptr<fallAction> generateDowningEliminateAction(const pCombat& board, FillRecord record)
{
	auto fall = std::make_unique<fallAction>();
	fall->row = record.row;
	fall->col = record.col;
	fall->orignRow = record.path.getLastOne().row;
	fall->orignCol = record.path.getLastOne().col;
	fall->iconIndex = record.value;
	fall->isCreate = record.path.isCreate;
	fall->isEgg = record.isEgg;
	fall->istoy = CheckIsToyCanCollect(board, record.cell(), record.value);
	fall->path = std::move(record.path);
	return fall;
}

struct PlannedFall
{
	fallAction* fall;
	int column;
	bool queued = false;
};

// A cell's old piece leaves before the new one arrives: the fall that empties this target is queued first.
void queueFall(pCombat& board, std::vector<PlannedFall>& planned, PlannedFall& next)
{
	if (std::exchange(next.queued, true))
		return;
	const Cell target = next.fall->target();
	for (PlannedFall& other : planned)
	{
		const bool moves_away = !other.fall->isCreate && other.fall->source() == target;
		const bool drops_out = other.fall->istoy && other.fall->target() == target;
		if (moves_away || drops_out)
			queueFall(board, planned, other);
	}
	pushColQueueAction(board, *next.fall, next.column);
}

// Gives back `springs`, and those that it has found.
CellSet fillColumns(pCombat& board, CellSet springs, Run run)
{
	Rings rings{springs, {}, {}};
	board.refill.tempColMaxRow = board.colMaxRow;
	board.refill.SectionColMaxRow = board.refill.VertexColMaxRow;
	for (const int col : serving_order)
	{
		ColumnFiller filler(board, col, rings, run);
		for (int row = 1; row <= board.colMaxRow[col]; ++row)
		{
			const Cell cell{row, col};
			const int code = board.array[cell];
			if (code ? CheckIsToyCanCollect(board, cell, code) : checkCanbeFilled(board, cell))
				filler.fill(cell);
		}
	}
	return rings.springs;
}

// Rings are found in a trial that is taken back. Pieces that had really gone round one would each wait for
// the next to leave its cell.
CellSet findSprings(pCombat& board)
{
	if (board.refill.portalsOut.empty())
		return {};
	const auto before = board.array;
	CellSet springs;
	for (int known = -1; known < springs.count();)
	{
		known = springs.count();
		springs = fillColumns(board, springs, Run::trial);
		board.array = before;
	}
	return springs;
}
}

void processElementNone(pCombat& board, Cell cell)
{
	if (board.refill.checkElementNoneFlags.has(cell))
		return;
	board.refill.checkElementNoneFlags.add(cell);
	const std::array<Cell, 3> below{cell.below(), cell.below().left(), cell.below().right()};
	for (const Cell next : below)
		if (const LayerPtr none =
				next.isOnBoard() ? board.buffData.getIsExist(next.key(), pTYPE_NONE) : nullptr)
			board.buffData.deleteBarrier(none);
	for (const Cell next : below)
		if (next.isOnBoard() && checkCanbeFilled(board, next))
			processElementNone(board, next);
	if (const auto portal = board.refill.portalsIn.find(cell.key()); portal != board.refill.portalsIn.end())
		processElementNone(board, getRowCol(portal->second).above());
}

void refillModel(pCombat& board)
{
	board.refill.checkElementNoneFlags = {};
	board.refill.pathMap.clear();
	fillColumns(board, findSprings(board), Run::real);
}

void buildFalls(pCombat& board, destroySet& pass)
{
	for (auto& column : board.colManageQueue)
		column.maxTime = 0;
	std::vector<PlannedFall> planned;
	planned.reserve(board.refill.pathMap.size());
	pass.falls.reserve(pass.falls.size() + board.refill.pathMap.size());
	for (Refill::Served& served : board.refill.pathMap)
	{
		if (served.merged)
			continue;
		pass.falls.push_back(generateDowningEliminateAction(board, std::move(served.record)));
		pass.falls.back()->refill = &pass;
		planned.push_back({pass.falls.back().get(), served.column});
	}
	for (PlannedFall& next : planned)
		queueFall(board, planned, next);
}
