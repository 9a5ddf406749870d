// A moving road is a stream between bamboo rails, with a gate at each end. What leaves through one gate comes
// back through the one with the same colour and dots.
#include "board/obstacles/moving_road.h"
#include "board/level.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <numeric>

namespace
{
using Part = MovingRoadSettings::Part;

constexpr int lane_z = -100;
constexpr float gate_reach = 12; // from the middle of its cell
constexpr const char* gate_frames[] = {"Element53_51", "Element53_52", "Element53_53", "Element53_54",
	"Road_gate_5", "Road_gate_6", "Road_gate_7", "Road_gate_8"};

constexpr float ride_seconds = 0.5f;
constexpr float in_the_gate = 0.45f; // of its size
constexpr double windows_close_after = 0.75;
constexpr int ride_tag = 53;

// Clockwise from the right.
int degreesOf(RoadDirection way)
{
	return way == RoadDirection::right ? 0
		: way == RoadDirection::down   ? 90
		: way == RoadDirection::left   ? 180
									   : 270;
}

Point along(RoadDirection way, float points)
{
	const Cell step = cellAfter({}, way);
	return {static_cast<float>(step.col) * points, static_cast<float>(step.row) * points};
}

Node& addTurned(Node& layer, const char* layout, Point at, RoadDirection way, int z)
{
	const NodePtr node = getLayoutNode(layout, at);
	node->member("inner")->rotation = static_cast<float>(degreesOf(way));
	layer.addChild(node, z);
	return *node;
}

// A bend to the left is a bend to the right that is passed backwards.
void addLane(Node& board, const Part& part, std::size_t place)
{
	const RoadDirection in = part.wayInto(place), out = part.wayOutOf(place);
	const bool bends_right = (degreesOf(in) + 90) % 360 == degreesOf(out);
	const char* straight = place == 0 ? "Start" : place + 1 == part.cells.size() ? "End" : "Connect";
	const RoadDirection turned = in == out || bends_right ? in : opposite(out);
	addTurned(board, "Element53", cellPoint(part.cells[place]), turned, lane_z)
		.play(in == out       ? straight
				: bends_right ? "Zhuanwan"
							  : "Zhuanwan2");
}

Node& addGate(Node& layer, Cell cell, RoadDirection inwards, std::size_t colour)
{
	Node& gate =
		addTurned(layer, "Element53.1", cellPointOn(layer, cell) - along(inwards, gate_reach), inwards, 0);
	showFrame(gate, "colour", gate_frames[colour % std::size(gate_frames)]);
	gate.play("Start");
	return gate;
}

// The parts of one loop keep their colours. Of separate roads, only the first always has the same colour.
std::vector<std::size_t> gateColours(std::size_t roads, bool is_loop)
{
	std::vector<std::size_t> colours(roads);
	std::iota(colours.begin(), colours.end(), 0);
	for (std::size_t i = 2; i < roads && !is_loop; ++i)
		std::swap(colours[i],
			colours[std::min(i, static_cast<std::size_t>(randomForLooks(1, static_cast<float>(i + 1))))]);
	return colours;
}

struct Passenger
{
	Node* node;
	Point offset; // from the middle of its cell
	bool is_layer;
};

// A creature that sits on a piece travels with the piece's picture.
std::vector<Passenger> passengersOn(pCombat& board, Cell cell)
{
	std::vector<Passenger> found;
	Node* piece = board.cells[cell].node.get();
	if (piece)
		found.push_back({piece, pieceLook(board.cells[cell]).offset, false});
	for (const LayerPtr& layer : board.buffData.getBarrierBykey(cell.key()))
		for (Node* node : {layer->node.get(), layer->node2.get()})
			if (node && node != piece && node->parent() != piece && !beside_the_road.has(layer->value))
				found.push_back({node, layerLook(layer->value).offset, true});
	return found;
}

void handTo(Node& node, const Handle<Node>& parent)
{
	if (parent && node.parent() != parent.get())
		node.moveTo(*parent, node.z());
}

// What is in it shows over this cell alone, until the ride is over.
Handle<Node> openWindow(Cell cell)
{
	const Handle<Node> window = addBoardWindow(cell, cell);
	later(windows_close_after,
		[window]
		{
			if (!window)
				return;
			for (const NodePtr& late : std::vector(window->children()))
				handTo(*late, boardLayer());
			window->remove();
		});
	return window;
}

// The loop of this level passes two of its gates in the open.
struct Cover
{
	bool leaving = true;
	bool entering = true;
};
Cover coverOf(const pCombat& board, const RoadStep& step, const Passenger& passenger)
{
	constexpr int level_with_open_gates = 1348;
	if (board.wayPoint != level_with_open_gates || !step.gates->of_a_loop)
		return {};
	return {.leaving = !(passenger.is_layer && step.to == Cell{2, 1}), .entering = step.to != Cell{1, 8}};
}

ActionPtr throughGates(
	const RoadStep& step, const Passenger& passenger, Handle<Node> behind, Handle<Node> before)
{
	constexpr float half = ride_seconds / 2;
	const auto half_a_cell = static_cast<float>(CommonGameData.boxWidth) / 2;
	Node* node = passenger.node;
	const Point way_out = cellPoint(step.from) + passenger.offset + along(step.gates->out, half_a_cell);
	const Point home = cellPoint(step.to) + passenger.offset;
	const Point way_in = home - along(step.gates->in, half_a_cell);
	handTo(*node, behind);
	return sequence(easeIn(together(moveTo(half, way_out), squashTo(half, {in_the_gate, in_the_gate}))),
		call(
			[=]
			{
				handTo(*node, before);
				node->position = way_in;
			}),
		easeOut(together(moveTo(half, home), squashTo(half, {1, 1}))),
		call([node] { handTo(*node, boardLayer()); }));
}

void ride(pCombat& board, const RoadStep& step)
{
	const Handle<Node> open = boardLayer();
	const Handle<Node> behind = step.gates ? openWindow(step.from) : open;
	const Handle<Node> before = step.gates ? openWindow(step.to) : open;
	for (const Passenger& passenger : passengersOn(board, step.to))
	{
		Node& node = *passenger.node;
		node.stopActions(ride_tag); // where roads cross, the later one has the last word
		node.position = node.positionIn(*open);
		handTo(node, open);
		if (!step.gates)
		{
			node.run(easeInOut(moveTo(ride_seconds, cellPoint(step.to) + passenger.offset)), ride_tag);
			continue;
		}
		const Cover cover = coverOf(board, step, passenger);
		node.run(throughGates(step, passenger, cover.leaving ? behind : open, cover.entering ? before : open),
			ride_tag);
	}
	if (step.gates && CheckIsSpecial(board.array[step.to]))
		later(ride_seconds, [&cell = board.cells[step.to]] { playNodeInfoResetAction(cell); });
}
}

void initMovingRoad(pCombat& board, const MapRecord& level)
{
	Node* lanes = boardLayer();
	Node* above = upperEffects();
	if (!lanes || !above)
		return;
	std::vector<Handle<Node>>& gates = board.mechanics.of<MovingRoads>().movingRoadPortals;
	for (const std::vector<Part>& kind : level.MovingRoad->kinds)
	{
		const bool is_loop = &kind != &level.MovingRoad->kinds.front();
		const std::vector<std::size_t> colours = gateColours(kind.size(), is_loop);
		for (std::size_t i = 0; i < kind.size(); ++i)
		{
			const Part& part = kind[i];
			const RoadDirection last_way = part.wayOutOf(part.cells.size() - 1);
			const std::size_t fed = is_loop ? (i + 1) % kind.size() : i;
			gates.emplace_back(&addGate(*above, part.cells.front(), part.wayInto(0), colours[i]));
			gates.emplace_back(&addGate(*above, part.cells.back(), opposite(last_way), colours[fed]));
			for (std::size_t place = 0; place < part.cells.size(); ++place)
				addLane(*lanes, part, place);
		}
	}
}

void playRoadSteps(pCombat& board, const std::vector<RoadStep>& steps)
{
	if (boardLayer())
		for (const RoadStep& step : steps)
			ride(board, step);
}

void playRoadGates(pCombat& board)
{
	battlePlaySound(Sound::effect, "QV_push.mp3");
	for (const Handle<Node>& gate : board.mechanics.of<MovingRoads>().movingRoadPortals)
		if (Node* node = gate.get())
			node->play("End", [node] { node->play("Start"); });
}
