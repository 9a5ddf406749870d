#include "board/board.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/obstacles/disguise.h"
#include "board/obstacles/rabbit.h"
#include "board/view.h"

#include <algorithm>

namespace
{
// A piece under or behind one of these takes part in no match.
constexpr LayerKinds hide_piece = layersThat(layer_trait::hides_piece);

// Whether a piece lies there, as the player sees it, and is not falling in. While the start board is dealt,
// there are no cell records yet: this test and the next one let every cell pass.
bool checkNodeInfoExcuting(const pCombat& board, Cell cell)
{
	return board.initFalg || (board.cells[cell].hasPiece() && !board.cells[cell].executing);
}

// Whether a piece lies there that is neither clearing nor in a closed shell.
bool checkNodeInfoValid(const pCombat& board, Cell cell)
{
	const nodeInfo& seen = board.cells[cell];
	return board.initFalg || (seen.hasPiece() && !seen.destorying && seen.subState == 0);
}
}

bool CheckIsEliminateEliment(const pCombat& board, Cell cell, PieceTest test)
{
	const int code = cell.isOnBoard() ? board.array[cell] : pTYPE_NONE;
	if (code <= 0 || code > TYPE_ELEMINATE_5 || board.buffData.has(cell, hide_piece))
		return false;
	if (!test.skipNode &&
		(!checkNodeInfoValid(board, cell) || (!test.skipBusy && !checkNodeInfoExcuting(board, cell))))
		return false;
	const int highest = test.normalOnly ? pNormalMax_ICON : pMAX_ICON;
	return test.plainOnly ? code <= highest : colourOf(code) <= highest;
}

nodeInfo* getNodeInfoByColRow(pCombat& board, int col, int row)
{
	return checkBound(row, col) ? &board.cells(row, col) : nullptr;
}

void setNodeInfoNothing(nodeInfo& cell)
{
	static_cast<PieceDetails&>(cell) = {};
}

void copyNodeInfoDetail(nodeInfo& target, nodeInfo& source, bool keep)
{
	static_cast<PieceDetails&>(target) = source;
	if (!keep)
		setNodeInfoNothing(source);
}

void changeNodeInfoDetail(nodeInfo& one, nodeInfo& other)
{
	std::swap(static_cast<PieceDetails&>(one), static_cast<PieceDetails&>(other));
}

void showPiece(pCombat& board, nodeInfo& cell)
{
	cell.iconIndex = board.array[cell.cell()];
	dropUnfitDisguise(cell);
	if (cell.subType == pTYPE_Element_Rabbit)
		board.mechanics.of<Rabbits>().isElementRabbitFlag = true;
	createPVECrystalView(cell);
}

void setAllNodeInfoOpenZTest(pCombat& board, bool on)
{
	for (const Cell place : all_cells)
		if (nodeInfo& cell = board.cells[place];
			cell.hasPiece() && cell.depthTest && place.row <= board.colMaxRow[place.col])
			setPieceDepthTest(cell, on);
}

bool isBoardBusy(const pCombat& board)
{
	return board.attempt.playAnimating || !board.aniManageQueue.empty() ||
		std::any_of(
			all_cells.begin(), all_cells.end(), [&](Cell cell) { return board.cells[cell].isBusy(); });
}
