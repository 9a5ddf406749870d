// Finds runs of three and more, decides which special piece each makes and where it lands, and settles which
// match gets a cell that two of them want.
#pragma once

#include "board/board.h"

// Scans the whole board. The matches wait in `cacheTable`, those that make special pieces first. True when
// there was a run.
bool EliminateElement(pCombat& board);

// The same test without side effects: it records no match and hits nothing.
bool hasRun(const pCombat& board);

// The run through a cell, with all runs that cross it. A new piece lands on this very
// cell if it can: for swaps.
bool findRunThrough(pCombat& board, Cell cell, bool vertical);

// Forget the matches that wait, and which of them holds a cell.
void ClearCacheTable(pCombat& board);
void clearClaims(pCombat& board);

// Enters a cell into a match and settles who gets it.
void InsertSubsetListInfo(pCombat& board, const SubSetPtr& match, const CellEntry& entry);

void changeElement(pCombat& board, Cell one, Cell other);

// --- Currently unused: kept as part of the interface.

// The entries of a list, a set or a map.
template <class Table>
int getTableCount(const Table& table)
{
	return static_cast<int>(std::size(table));
}
