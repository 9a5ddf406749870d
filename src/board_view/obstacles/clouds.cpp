// Clouds, the stars and monsters that hide in them, and the tall board that slides behind its window.
#include "board/obstacles/clouds.h"

#include "board/game.h"
#include "board_view/obstacles/boss.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"

#include <algorithm>

namespace
{
constexpr float a_row = 0.3f; // seconds
constexpr int zones_z = -3;   // behind the pieces
constexpr int zones_tag = 58; // of their window
constexpr float zone_corner = 14;
constexpr int festival_stone = 6; // its timeline
constexpr const char* monster_flight = "Element39.3";

int stoneLook()
{
	return isMoonFestival() ? festival_stone : pTYPE_Element_Cloud_Stone1;
}

std::string byKind(const Layer& cloud)
{
	const int kind =
		std::clamp(cloud.info.of<Cloud>().subType, pTYPE_Element_Cloud_cloud1, pTYPE_Element_Cloud_Monster);
	return timelineNumber(kind == pTYPE_Element_Cloud_Stone1 ? stoneLook() : kind);
}

// Its kind tells what the hit has left: a thin cloud, nothing (0), or a single star that counts (below 0).
double takeHit(const layerHit& hit)
{
	const int left = hit.barrier->info.of<Cloud>().subType;
	if (left == pTYPE_Element_Cloud_cloud1)
		return changeLayer(hit);
	return breakLayer(hit, timelineNumber(left < 0 ? stoneLook() : 1, "over"));
}

// --- The board slides.

Point rowsUp(int rows)
{
	return {0, static_cast<float>(rows * CommonGameData.boxHeight)};
}

float slideSeconds(int rows)
{
	return a_row * static_cast<float>(std::abs(rows));
}

ActionPtr slideUp(int rows)
{
	return easeInOut(moveBy(slideSeconds(rows), rowsUp(rows)), 1.5f);
}

Node* addWholeWindow(int z)
{
	return addBoardWindow({1, 1}, {pMaxRow, pMaxCol}, z);
}

// The pictures of one cell go from one parent to another. Riders stay on their pieces.
void handOver(const nodeInfo& cell, const pbufferData& store, const Node& from, Node& to, int rows_up)
{
	std::vector<Node*> nodes{cell.node.get()};
	for (const LayerPtr& layer : store.getBarrierBykey(cell.cell().key()))
		nodes.insert(nodes.end(), {layer->node.get(), layer->node2.get()});
	for (Node* node : nodes)
		if (node && node->parent() == &from)
		{
			node->moveTo(to, node->z());
			node->position = node->position + rowsUp(rows_up);
		}
	if (cell.node)
		cell.node->visible = !isBuried(store, cell.cell());
}

void handOverAll(const pCombat& board, const Node& from, Node& to, int rows_up = 0)
{
	for (const Cell cell : all_cells)
		handOver(board.cells[cell], board.buffData, from, to, rows_up);
}

// Everything on a carrier stands where it will be at the end; the carrier itself starts so many rows away.
Node& addCarrier(pCombat& board, int rows_up)
{
	const NodePtr carrier = makeNode(rowsUp(rows_up));
	addWholeWindow(0)->addChild(carrier);
	board.mechanics.of<Clouds>().sliding = carrier;
	return *carrier;
}

// What is in play goes back to the board at the end; all else goes with the carrier.
void slide(pCombat& board, int rows_up, const Done& done)
{
	const Handle<Node> carrier = board.mechanics.of<Clouds>().sliding;
	if (carrier)
		carrier->run(slideUp(rows_up));
	for (const ValidRect& rect : PGameData.currValidRect)
		if (rect.node)
			rect.node->run(
				rect.minRow > pMaxRow ? sequence(slideUp(rows_up), removeNode()) : slideUp(rows_up));
	later(slideSeconds(rows_up),
		[&board, carrier, done]
		{
			if (carrier)
			{
				handOverAll(board, *carrier, *boardLayer());
				carrier->parent()->remove();
			}
			done();
		});
}

// A cell that is not in play yet is drawn in the lowest row, and moved to its own.
void sketch(const Clouds::Place& place, Cell at, Node& carrier)
{
	nodeInfo cell;
	static_cast<PieceDetails&>(cell) = place.piece;
	cell.row = 1;
	cell.col = at.col;
	createPVECrystalView(cell);
	pbufferData store;
	for (const StartLayer& layer : place.layers)
		store.insert(cell.cell().key(), layer);
	for (const LayerPtr& rider : store.all(riders))
		setMonsterPosition(*rider, cell);
	handOver(cell, store, *boardLayer(), carrier, at.row - cell.row);
}

// --- The marked rectangles glow behind their pieces.

NodePtr makeMarker(int min_row, int max_row, int min_col, int max_col)
{
	const auto marker = std::make_shared<Sprite>("Element15_14");
	const Point low = cellPoint(min_row - 0.5, min_col - 0.5);
	const Point high = cellPoint(max_row + 0.5, max_col + 0.5);
	marker->anchor = {};
	marker->position = low;
	marker->corner = zone_corner;
	marker->size = {high.x - low.x, high.y - low.y};
	return marker;
}

void markNewRects(int rows_up)
{
	for (ValidRect& rect : PGameData.currValidRect)
		if (!rect.node)
		{
			const NodePtr marker =
				makeMarker(rect.minRow + rows_up, rect.maxRow + rows_up, rect.minCol, rect.maxCol);
			boardLayer()->child(zones_tag)->addChild(marker);
			rect.node = marker;
		}
}
}

const LayerLook cloud_look{.layout = "Element19",
	.z = 58,
	.splinters = &puffs,
	.sound = "QV_sand.mp3",
	.rest = byKind,
	.hit = takeHit};

void showTallBoard(pCombat& board)
{
	if (!boardLayer())
		return;
	const Clouds& clouds = board.mechanics.of<Clouds>();
	Node& carrier = addCarrier(board, clouds.rowsToCome());
	handOverAll(board, *boardLayer(), carrier);
	for (int row = clouds.currentIndex; row < std::ssize(clouds.rows); ++row)
		for (int col = 1; col <= pMaxCol; ++col)
			sketch(clouds.rows[row][col], {clouds.boardRow(row + 1), col}, carrier);

	addWholeWindow(zones_z)->tag = zones_tag;
	markNewRects(clouds.rowsToCome());
	for (const CloudsSettings::Zone& zone : board.mapCondition->cloundsBuffer->validRects)
		if (zone.minRow > clouds.currentIndex)
			carrier.addChild(makeMarker(clouds.boardRow(zone.maxRow), clouds.boardRow(zone.minRow),
								 zone.minCol, zone.maxCol),
				zones_z);
}

void cloundsElementMoveUp(pCombat& board, Done done)
{
	slide(board, -board.mechanics.of<Clouds>().rowsToCome(), done);
}

void prepareRise(pCombat& board, int rows)
{
	if (boardLayer())
		handOverAll(board, *boardLayer(), addCarrier(board, -rows), rows);
}

void showRise(pCombat& board, int rows, Done done)
{
	if (Node* carrier = board.mechanics.of<Clouds>().sliding.get())
	{
		handOverAll(board, *boardLayer(), *carrier);
		markNewRects(-rows);
		battlePlaySound(sound_effect, "QV_beam.mp3");
	}
	slide(board, rows, done);
}

void showMonsterLeaving(Layer& cloud, Done arrived)
{
	showBarrierState(cloud);
	if (Node* layer = lowerEffects())
	{
		const Point from = cellPointOn(*layer, cloud.cell());
		showEffect(layer, "Element39.2", from, "Timeline1");
		showFlight(monster_flight, from, getRightSWMonsterPos());
	}
	later(flightSeconds(monster_flight), std::move(arrived));
}
