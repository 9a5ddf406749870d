#include "board/time_back.h"

#include "board/game.h"

namespace
{
Grid<PieceDetails> CopyArray(const pCombat& board)
{
	Grid<PieceDetails> pieces;
	for (const Cell cell : all_cells)
	{
		pieces[cell] = board.cells[cell];
		pieces[cell].node = {};
	}
	return pieces;
}
}

void recordCurrentStepInfo(pCombat& board)
{
	if (!isDebugBuild())
		return;
	board.timeBack = std::make_shared<TimeBack>(TimeBack{
		CopyArray(board), board.buffData.copyInfo(), board.attempt.pCRecords, board.attempt.PVEScore});
	board.attempt.ItemTypeBackFlag = true;
}
