#include "board_view/places.h"

#include "core/steps.h"
#include "runtime/battle_table.h"
#include "runtime/screens/level.h"

#include <random>

namespace
{
constexpr float pictures_lower = 6; // than the cell's point: fingers touch a piece above its middle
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

float whim(float low, float high)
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
