#include "board/boosters.h"
#include "board/moves.h"
#include "board/swap.h"
#include "board/view.h"
#include "board_view/board_screen.h"
#include "board_view/finger.h"
#include "board_view/places.h"
#include "runtime/screens/level.h"

#include <set>

namespace
{
// What stands on the board layer, by what it shows and where: twice the same thing is a picture left behind.
void expectOnePictureAPiece(const pCombat& board, const Node& layer)
{
	std::set<const Node*> pieces;
	for (const Cell place : all_cells)
	{
		const nodeInfo& cell = board.cells[place];
		ASSERT_EQ(cell.hasPiece(), cell.node.get() != nullptr) << place.key();
		if (!cell.hasPiece())
			continue;
		ASSERT_TRUE(pieces.insert(cell.node.get()).second) << "shared by " << place.key();
		EXPECT_EQ(cell.node->parent(), &layer) << place.key();
		EXPECT_LT(length(cell.node->position - cellPoint(place)), 0.01f) << place.key();
		EXPECT_EQ(cell.node->opacity, 1) << place.key();
		EXPECT_EQ(cell.node->rotation, 0) << place.key();
	}
	std::size_t animals = 0;
	for (const NodePtr& node : layer.children())
		animals += node->name.starts_with("Gui17_2");
	EXPECT_EQ(animals, pieces.size());
}
}

TEST_F(BoardScreen, EveryPieceKeepsOnePictureThroughManyMoves)
{
	for (const int presentation : {ElimCalculateDefalut, ElimCalculateType1})
	{
		MapRecord level = picture::plainLevel();
		level.gateStep = 1000;
		level.caculateType = presentation;
		level.pBuffData[34].push_back({pBuffer_TYPE_IceCube, nullptr});
		level.pBuffData[55].push_back({pTYPE_WALL, nullptr});
		board->removeChildren();
		pCombat& playing = picture::start(std::move(level));
		FindOne(playing);
		for (int move = 0; move < 25 && !playing.InteliGroup.empty(); ++move)
		{
			const HintGroup hint = *playing.InteliGroup.topQueue();
			leanPiece(playing.cells[hint.from], 100, 100);
			ASSERT_TRUE(exchangePieces(playing, hint.from, hint.to));
			const double began = gameTime();
			while ((PGameData.playAnimating || PGameData.fingerMoving) && gameTime() - began < 60)
				frames(1);
			frames(30);
			expectOnePictureAPiece(playing, *board);
		}
	}
}

TEST_F(BoardScreen, AUsedNodeBeginsANewLife)
{
	const NodePtr first = getPreloadingResources("Gui17_20", Point{5, 5});
	EXPECT_NE(getPreloadingResources("Gui17_20"), first) << "taken, and not yet shown";

	Node* const piece = first.get();
	const Handle<Node> old(piece);
	board->addChild(first);
	piece->opacity = 0.2f;
	piece->play("CommonClear");
	after(1, piece->lifetime(), [] { ADD_FAILURE() << "a step of its last life"; });
	piece->remove();
	const_cast<NodePtr&>(first).reset();

	std::vector<NodePtr> taken;
	do
		taken.push_back(getPreloadingResources("Gui17_20"));
	while (taken.back().get() != piece && taken.size() < 100);
	ASSERT_EQ(taken.back().get(), piece) << "never used again";
	EXPECT_FALSE(old);
	EXPECT_EQ(piece->opacity, 1);
	EXPECT_EQ(piece->timelinePlaying(), "");
	frames(90);
}

TEST_F(BoardScreen, TheFingerMeansTheCellUnderIt)
{
	MapRecord level = picture::plainLevel();
	level.pBuffData[42].push_back({pTYPE_FENSE_Left, nullptr});
	level.pBuffData[77].push_back({pBuffer_TYPE_IceCube, nullptr});
	pCombat& playing = picture::start(std::move(level));
	const auto tapped = [](float x, float y)
	{
		const nodeInfo* cell = getTargetOne(x, y);
		return cell ? cell->cell().key() : 0;
	};
	const float left = 12, bottom = 124, cell = 37;
	EXPECT_EQ(tapped(left + 3.5f * cell, bottom + 1.5f * cell), 24);
	EXPECT_EQ(tapped(left - 20, bottom + 10), 11) << "just beside the board";
	EXPECT_EQ(tapped(left - 60, bottom + 10), 0) << "far left of it, in a wide window";
	EXPECT_EQ(tapped(left + 9.2f * cell, bottom + 10), 18);
	EXPECT_EQ(tapped(left + 10, bottom - 16), 11) << "a little below";
	EXPECT_EQ(tapped(left + 10, bottom - 30), 0);
	EXPECT_EQ(tapped(left + 10, bottom + 8.3f * cell), 0);
	EXPECT_EQ(tapped(left + 6.5f * cell, bottom + 6.5f * cell), 0) << "under ice";

	const auto dragged = [&](Cell from, float x, float y)
	{
		const nodeInfo* next = getNextNodeInfoByTouchPoint(playing.cells[from], x, y);
		return next ? next->cell().key() : 0;
	};
	const float middle = bottom + 3.5f * cell;
	EXPECT_EQ(dragged({4, 3}, left + 3.5f * cell, middle), 44);
	EXPECT_EQ(dragged({4, 3}, left + 2.5f * cell, middle), 0) << "itself";
	EXPECT_EQ(dragged({4, 2}, left + 0.5f * cell, middle), 0) << "over a fence";
	EXPECT_EQ(dragged({4, 1}, left + 1.5f * cell, middle), 0) << "over the same fence";
	EXPECT_EQ(dragged({1, 1}, left + 10, bottom - 50), 0) << "below the board";
}
