#include "board/pieces.h"

#include "board/obstacles/flower.h"
#include "board/view.h"

#include <utility>

LiftedPiece liftPiece(pCombat& board, Cell cell, Record record)
{
	LiftedPiece piece;
	piece.code = std::exchange(board.array[cell], pTYPE_NONE);
	if (record == Record::now)
		piece.details = std::exchange<PieceDetails>(board.cells[cell], {});
	while (const LayerPtr rider = board.buffData.getIsExist(cell.key(), riders))
	{
		board.buffData.deleteBarrier(rider);
		piece.riders.push_back(rider);
	}
	if ((piece.flower = flowerWaitingFor(board, cell)))
		piece.flower->info.of<Flower>().marked = {};
	return piece;
}

void putPiece(pCombat& board, Cell cell, const LiftedPiece& piece)
{
	board.array[cell] = piece.code;
	if (piece.details)
		static_cast<PieceDetails&>(board.cells[cell]) = *piece.details;
	for (auto rider = piece.riders.rbegin(); rider != piece.riders.rend(); ++rider)
		board.buffData.exChageBarrier(*rider, cell.key());
	if (piece.flower)
		piece.flower->info.of<Flower>().marked = cell;
}

void movePiece(pCombat& board, Cell from, Cell to, Record record)
{
	putPiece(board, to, liftPiece(board, from, record));
}

void swapPieces(pCombat& board, Cell one, Cell other, Record record)
{
	const LiftedPiece first = liftPiece(board, one, record);
	movePiece(board, other, one, record);
	putPiece(board, other, first);
}

void removePiece(pCombat& board, Cell cell, Record record)
{
	const LiftedPiece piece = liftPiece(board, cell, record);
	for (const LayerPtr& rider : piece.riders)
		removeBarrierNodes(*rider, false);
	if (piece.flower)
		forgetMarkedPiece(*piece.flower);
}

void movePieces(pCombat& board, const std::vector<PieceMove>& moves)
{
	std::vector<LiftedPiece> lifted;
	lifted.reserve(moves.size());
	for (const PieceMove& move : moves)
		lifted.push_back(liftPiece(board, move.from));
	for (std::size_t i = 0; i < moves.size(); ++i)
		putPiece(board, moves[i].to, lifted[i]);
}
