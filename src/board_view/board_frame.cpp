#include "board_view/board_frame.h"

#include "board/level.h"
#include "board/view.h"
#include "board_view/places.h"
#include "engine/draw/canvas.h"
#include "engine/sound.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int frame_z = -10;
constexpr int frame_tag = 160;
constexpr int board_container = 60;
constexpr float cell_size = 37;

enum Side // as the glow counts them
{
	left_side = 1,
	right_side = 2,
	upper_side = 3,
	lower_side = 4,
};

// --- The shape of the playing area.

bool startsWith(Cell cell, int code)
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	const auto layers =
		level ? level->pBuffData.find(cell.key()) : std::map<int, std::vector<StartLayer>>::const_iterator{};
	return level && layers != level->pBuffData.end() &&
		std::ranges::count(layers->second, code, &StartLayer::type) > 0;
}

bool isWall(Cell cell)
{
	return cell.isOnBoard() && (startsWith(cell, pTYPE_WALL) || startsWith(cell, pTYPE_HELL));
}

bool isClosed(Cell cell)
{
	return !cell.isOnBoard() || isWall(cell);
}

bool touchesOutside(Cell cell)
{
	return isClosed(cell.left()) || isClosed(cell.right()) || isClosed(cell.above()) ||
		isClosed(cell.below());
}

bool isHole(Cell cell)
{
	return cell.isOnBoard() && startsWith(cell, pTYPE_HOLL);
}

Cell neighbour(Cell cell, int up, int right)
{
	return {cell.row + up, cell.col + right};
}

// --- The ground, light and dark plates like a chequered pond, and the rim around it. All are tiles that
// share their edges, so that no seam opens at any size.

class Ground : public Node
{
public:
	void draw(Canvas& canvas) const override
	{
		for (const Tile& tile : tiles_)
			canvas.tile(tile.frame, tile.where, {});
	}

	void add(Cell cell)
	{
		if (!isHole(cell)) // there the river shows
		{
			lay((cell.row + cell.col) % 2 ? "Cell_light" : "Cell_dark", cell, {-half, -half}, {half, half});
			addRim(cell, isHole);
		}
		addRim(cell, isClosed);
	}

private:
	static constexpr float half = cell_size / 2;
	static constexpr float rail = 5; // wide

	struct Tile
	{
		std::string frame;
		Rect where;
	};

	// Between two opposite corners, which count from the middle of the cell.
	void lay(std::string frame, Cell cell, Point one, Point other)
	{
		const Point low = cellPoint(cell) + Point{std::min(one.x, other.x), std::min(one.y, other.y)};
		tiles_.push_back(
			{std::move(frame), {low.x, low.y, std::abs(one.x - other.x), std::abs(one.y - other.y)}});
	}

	// Towards all neighbours that are of this kind.
	using Kind = bool (*)(Cell);

	void addRim(Cell cell, Kind beyond)
	{
		for (const int way : {-1, 1})
		{
			levelRail(cell, way, beyond);
			uprightRail(cell, way, beyond);
			corner(cell, way, -1, beyond);
			corner(cell, way, 1, beyond);
		}
	}

	static bool bendsAt(Cell diagonal, Kind beyond) { return !beyond(diagonal) && !isClosed(diagonal); }
	static float reach(Cell diagonal, Kind beyond) { return bendsAt(diagonal, beyond) ? half - rail : half; }

	void levelRail(Cell cell, int up, Kind beyond)
	{
		const auto y = static_cast<float>(up);
		if (beyond(neighbour(cell, up, 0)))
			lay("Rim_level", cell, {-reach(neighbour(cell, up, -1), beyond), y * half},
				{reach(neighbour(cell, up, 1), beyond), y * (half + rail)});
	}

	void uprightRail(Cell cell, int right, Kind beyond)
	{
		const auto x = static_cast<float>(right);
		if (beyond(neighbour(cell, 0, right)))
			lay("Rim_upright", cell, {x * half, -reach(neighbour(cell, -1, right), beyond)},
				{x * (half + rail), reach(neighbour(cell, 1, right), beyond)});
	}

	void corner(Cell cell, int up, int right, Kind beyond)
	{
		if (!beyond(neighbour(cell, up, 0)))
			return;
		const auto x = static_cast<float>(right), y = static_cast<float>(up);
		const Point tip{x * half, y * half};
		const std::string where = std::string(up > 0 ? "upper" : "lower") + (right > 0 ? "_right" : "_left");
		if (bendsAt(neighbour(cell, up, right), beyond))
			lay("Rim_inner_" + where, cell, tip, tip + Point{-x * rail, y * rail});
		else if (beyond(neighbour(cell, 0, right)))
			lay("Rim_outer_" + where, cell, tip, tip + Point{x * rail, y * rail});
	}

	std::vector<Tile> tiles_;
};

void markExits(Node& frame)
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	if (level->goalMode != PVEPlayModelToy)
		return;
	for (const Cell exit : level->passCondition.front().pointouts)
	{
		const NodePtr mark = getLayoutNode("Gui17_2", cellPoint(exit) - Point{0, 25});
		mark->scale = {0.7f, 0.7f};
		mark->play("Timeline1");
		frame.addChild(mark, 1);
	}
}

// --- Fences.

bool hasFence(Cell cell, int code)
{
	return cell.isOnBoard() && startsWith(cell, code);
}

void addPost(Cell cell)
{
	constexpr int first_post_tag = 2000;
	constexpr Point corner{-18.5f, -18.5f};
	Node* layer = lowerEffects();
	if (!layer || layer->child(first_post_tag + cell.key()))
		return;
	layer->addChild(
		getLayoutNode("Element08.1", cellPointOn(*layer, cell) + corner), 1, first_post_tag + cell.key());
}

// --- The glow along the edge.

template <class Show>
void alongTheEdge(const Show& show)
{
	int count = 0;
	for (const Cell cell : all_cells)
	{
		if (isClosed(cell))
			continue;
		const std::pair<Side, Cell> sides[] = {{left_side, cell.left()}, {lower_side, cell.below()},
			{right_side, cell.right()}, {upper_side, cell.above()}};
		for (const auto& [side, beyond] : sides)
			if (isClosed(beyond) && touchesOutside(beyond))
				show(cell, side, ++count);
	}
}

NodePtr glow(std::string_view layout, Cell cell, Side side, std::string_view timeline)
{
	constexpr float edge = 20.5f;
	const Point offset = side == left_side ? Point{-edge, 0}
		: side == right_side               ? Point{edge, 0}
		: side == upper_side               ? Point{0, edge}
										   : Point{0, -edge};
	Node* layer = lowerEffects();
	const NodePtr light = getPreloadingResources(layout, cellPointOn(*layer, cell) + offset);
	light->rotation = side == left_side || side == right_side ? 90 : 0;
	light->play(timeline);
	layer->addChild(light);
	return light;
}
}

void mosaicMap()
{
	Node* middle = gui17_Table.MidLayer.get();
	Node* container = middle ? middle->child(board_container) : nullptr;
	if (!container || !MapCondition(PGameData.wayPoint))
		return;
	container->removeChildren(frame_tag);
	const NodePtr frame = makeNode();
	const auto ground = std::make_shared<Ground>();
	frame->addChild(ground);
	for (int col = 1; col <= pMaxCol; ++col)
		for (int row = 1; row <= pMaxRow; ++row)
			if (const Cell cell{row, col}; !isClosed(cell))
				ground->add(cell);
	markExits(*frame);
	container->addChild(frame, frame_z, frame_tag);
}

void pveAddFense(Cell cell, int code)
{
	Node* layer = lowerEffects();
	if (!layer)
		return;
	const bool left = code == pTYPE_FENSE_Left;
	const NodePtr fence = getLayoutNode("Element08", cellPointOn(*layer, cell));
	fence->play(left ? "Timeline1" : "Timeline2");
	layer->addChild(fence);

	const auto leftOf = [](Cell place) { return hasFence(place, pTYPE_FENSE_Left); };
	const auto below = [](Cell place) { return hasFence(place, pTYPE_FENSE_DOWN); };
	if (left)
	{
		if (leftOf(cell.below()) || below(cell))
			addPost(cell);
		if (leftOf(cell.above()) || below(neighbour(cell, 1, -1)))
			addPost(cell.above());
	}
	else
	{
		if (leftOf(cell) || leftOf(cell.below()))
			addPost(cell);
		if (leftOf(cell.right()) || below(cell.right()))
			addPost(cell.right());
	}
}

void pvePortalView(Cell cell, int end)
{
	constexpr int pieces_come_out = 1;
	constexpr Point edge{0, 19};
	constexpr int over_pieces = 40;
	Node* board = boardLayer();
	if (!board)
		return;
	const bool out = end == pieces_come_out;
	const Point middle = cellPoint(cell);
	const NodePtr whirl = getLayoutNode("Gui17_27", out ? middle + edge : middle - edge);
	whirl->play(out ? "Entrance" : "Exit");
	board->addChild(whirl, over_pieces);
}

void addBackdrop(Cell) {} // the ground already ends where the playing area does

void addToyEntryMark(Cell top)
{
	constexpr Point over_cell{0, 24}; // on most screens the moves' lotus ends right above it
	if (Node* layer = upperEffects())
	{
		const NodePtr mark = getLayoutNode("Gui17_2", cellPointOn(*layer, top) + over_cell);
		mark->scale = {0.5f, 0.5f};
		mark->play("Timeline1");
		layer->addChild(mark, -2);
	}
}

void pve55ElimAroundEffect()
{
	// The sound comes again when the lotus opens: this one fades before its strike, 0.7 s after its start.
	constexpr float before_its_strike = 0.65f;
	fadeOutEffect("QV_remove4.mp3", before_its_strike);
	gui17_Table.nodes55.clear();
	if (lowerEffects())
		alongTheEdge([](Cell cell, Side side, int)
			{ gui17_Table.nodes55.emplace_back(glow("EffectA_21", cell, side, "Timeline1")); });
}

void removeBombGlow()
{
	for (const Handle<Node>& light : std::exchange(gui17_Table.nodes55, {}))
		if (light)
			light->remove();
}

void pveAroundEffect()
{
	if (lowerEffects())
		alongTheEdge([](Cell cell, Side side, int count)
			{ glow("EffectS_24", cell, side, count % 2 ? "Timeline2" : "Timeline1"); });
}
