#include "board_view/finger.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/passages.h"
#include "board/swap.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

#include <algorithm>
#include <cmath>

namespace
{
// Fingers touch a little beside what they mean.
constexpr Point finger_error{-1, 7};
constexpr int marker_tag = 110;

// None when the point lies off the board. To the right of the last column still means that column, and up to
// a cell to the left of the first one means the first.
std::optional<Cell> cellUnder(float x, float y)
{
	const BoardGeometry& board = CommonGameData;
	const double right = (x + finger_error.x - board.MinX) / board.boxWidth;
	const double up = (y + finger_error.y - board.MaxY) / board.boxHeight;
	if (right < -1 || up < -board.contentHalfHeight / board.boxHeight)
		return {};
	const Cell cell{static_cast<int>(std::max(up, 0.0)) + 1,
		std::clamp(static_cast<int>(std::floor(right)) + 1, 1, pMaxCol)};
	return cell.isOnBoard() ? std::optional(cell) : std::nullopt;
}

bool mayMove(const pCombat& board, const nodeInfo& cell)
{
	return cell.hasPiece() && !cell.executing && !barrierNotRemove(board, cell.cell());
}
}

nodeInfo* getTargetOne(float x, float y)
{
	const std::optional<Cell> place = cellUnder(x, y);
	if (!place || !PGameData.combat || PGameData.fingerMoving)
		return nullptr;
	pCombat& board = *PGameData.combat;
	nodeInfo& cell = board.cells[*place];
	if (cell.executing)
		return nullptr;
	if (board.useItemType != 0 && useArmedItemOn(board, *place))
	{
		dropChosenPiece();
		return nullptr;
	}
	return mayMove(board, cell) ? &cell : nullptr;
}

Rect touchArea(Cell cell)
{
	const BoardGeometry& board = CommonGameData;
	const auto width = static_cast<float>(board.boxWidth), height = static_cast<float>(board.boxHeight);
	return {static_cast<float>(board.MinX) - finger_error.x + width * static_cast<float>(cell.col - 1),
		static_cast<float>(board.MaxY) - finger_error.y + height * static_cast<float>(cell.row - 1), width,
		height};
}

nodeInfo* getNextNodeInfoByTouchPoint(const nodeInfo& chosen, float x, float y)
{
	const std::optional<Cell> place = cellUnder(x, y);
	if (!place || !PGameData.combat || !areNeighbours(*PGameData.combat, chosen.cell(), *place))
		return nullptr;
	nodeInfo& cell = PGameData.combat->cells[*place];
	return mayMove(*PGameData.combat, cell) ? &cell : nullptr;
}

void PveChooseElementAnimate(nodeInfo& cell)
{
	constexpr int over_piece = 5;
	Node* piece = cell.node.get();
	if (!piece || !PGameData.combat)
		return;
	if (!gui17_Table.chooseNode) // it went with the piece on which it stood
	{
		const NodePtr marker = getPreloadingResources("Gui17_30");
		piece->addChild(marker, over_piece);
		gui17_Table.chooseNode = marker;
	}
	Node& marker = *gui17_Table.chooseNode;
	marker.moveTo(*piece, over_piece);
	marker.tag = marker_tag;
	marker.position = {};
	marker.play("chosen");
	for (int row = cell.row - 1; row <= cell.row + 1; ++row)
		for (int col = cell.col - 1; col <= cell.col + 1; ++col)
			if (CheckIsEliminateEliment(*PGameData.combat, {row, col}, {.plainOnly = true}))
				if (const nodeInfo& near = PGameData.combat->cells(row, col); !near.tempItem)
					gesture(near, "Animation1");
}

// The marker stays in the game for the next piece, so it only hides.
void dropChosenPiece()
{
	gui17_Table.preNodeInfo = {};
	Node* marker = gui17_Table.chooseNode.get();
	if (Node* board = boardLayer(); marker && board)
	{
		marker->moveTo(*board);
		marker->position = {-200, -200};
	}
}

void leanPiece(nodeInfo& cell, float x, float y)
{
	constexpr float reach = 9; // points
	constexpr float tilt = 9;  // degrees
	Node* piece = cell.node.get();
	if (!piece)
		return;
	const Point home = cellPoint(cell.cell());
	const Point way = Point{x, y} - home;
	const float far = std::max(length(way), 1.0f);
	const float pull = reach * far / (far + 2 * reach);
	piece->stopActions(lean_tag);
	piece->position = home + way * (pull / far);
	piece->rotation = tilt * way.x / far * pull / reach;
}

void straightenPiece(nodeInfo& cell)
{
	if (Node* piece = cell.node.get())
		piece->run(overshoot(together(moveTo(0.16f, cellPoint(cell.cell())), rotateTo(0.16f, 0))), lean_tag);
}
