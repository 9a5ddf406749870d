#include "board_view/places.h"

#include "core/steps.h"
#include "engine/draw/canvas.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

#include <algorithm>
#include <random>

namespace
{
constexpr float pictures_lower = 6; // than the cell's point: fingers touch a piece above its middle

class BoardWindow : public Node
{
public:
	explicit BoardWindow(Rect shown) : shown_(shown) {}

	void drawTree(Canvas& canvas) const override
	{
		canvas.clip(shown_);
		Node::drawTree(canvas);
		canvas.unclip();
	}

private:
	Rect shown_; // on the board layer
};

void handOver(Node& node, Node& layer, int z)
{
	const Point place = node.positionIn(layer);
	node.moveTo(layer, z);
	node.position = place;
}

bool isOwned(const pCombat& board, const Node* node)
{
	const auto owns = [node](const LayerPtr& layer)
	{ return layer->node.get() == node || layer->node2.get() == node; };
	return std::ranges::any_of(all_cells,
		[&](Cell cell)
		{
			return board.cells[cell].node.get() == node ||
				std::ranges::any_of(board.buffData.getBarrierBykey(cell.key()), owns);
		});
}
}

Node* boardLayer()
{
	return gui17_Table.gameViewLayer.get();
}

Node* lowerEffects()
{
	return gui17_Table.gameFightViewLayer.get();
}

Node* upperEffects()
{
	return gui17_Table.gameFightViewLayer1.get();
}

Point cellPoint(Cell cell)
{
	return cellPoint(cell.row, cell.col);
}

Point cellPoint(double row, double col)
{
	const BoardPoint centre = getPointByColRow(col, row);
	return {static_cast<float>(centre.x), static_cast<float>(centre.y) - pictures_lower};
}

Point cellPointOn(const Node& layer, Cell cell)
{
	return gameViewPointConvertTo(cellPoint(cell), layer);
}

Point gameViewPointConvertTo(Point point, const Node& target, const Node* source)
{
	const Node* from = source ? source : boardLayer();
	return from && from != &target ? from->convertTo(target, point) : point;
}

float randomForLooks(float low, float high)
{
	static std::minstd_rand source;
	return std::uniform_real_distribution(low, high)(source);
}

void later(double seconds, std::function<void()> step)
{
	if (step)
		after(seconds, attemptLifetime(), std::move(step));
}

Node* showEffect(Node* layer, std::string_view layout, Point at, std::string_view timeline, int z)
{
	if (!layer)
		return nullptr;
	const NodePtr effect = getPreloadingResources(layout, at);
	layer->addChild(effect, z);
	effect->play(timeline);
	after(effect->timelineLength(timeline), effect->lifetime(), [node = effect.get()] { node->remove(); });
	return effect.get();
}

Node* showEffectOver(Node* layer, std::string_view layout, Cell cell, std::string_view timeline, int z)
{
	return layer ? showEffect(layer, layout, cellPointOn(*layer, cell), timeline, z) : nullptr;
}

LiftedNode liftAboveBoard(Node& node, int z)
{
	const LiftedNode lifted{&node, node.z()};
	if (Node* layer = upperEffects())
		handOver(node, *layer, z);
	return lifted;
}

bool putBackOnBoard(const LiftedNode& lifted)
{
	Node* node = lifted.node.get();
	Node* board = boardLayer();
	if (!node || !board || node->parent() != upperEffects() || !isOwned(*PGameData.combat, node))
		return false;
	handOver(*node, *board, lifted.z);
	return true;
}

Node* addBoardWindow(Cell one, Cell other, int z)
{
	Node* board = boardLayer();
	if (!board)
		return nullptr;
	const Point low = cellPoint(std::min(one.row, other.row) - 0.5, std::min(one.col, other.col) - 0.5);
	const Point high = cellPoint(std::max(one.row, other.row) + 0.5, std::max(one.col, other.col) + 0.5);
	const auto window = std::make_shared<BoardWindow>(Rect{low.x, low.y, high.x - low.x, high.y - low.y});
	board->addChild(window, z);
	return window.get();
}
