// Special pieces fire: a stripe sweeps its line with light, a wrapped piece bursts with a ring and shakes its
// neighbours, a colour bomb throws beams, two of them shake the whole board. The board goes on long before
// the light has gone.
#include "board/view.h"
#include "board_view/board_frame.h"
#include "board_view/layer_nodes.h"
#include "board_view/node_pool.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <cmath>
#include <numbers>

namespace
{
constexpr double cells_wait_for = 1.0 / 3; // of a wrapped piece's burst
constexpr double sweeps_crossed = 0.1;
constexpr float beam_reaches = 0.1f;
constexpr double beam_holds = 0.2666;
constexpr double struck_glows = 0.5;
constexpr double last_glow = 0.3; // of a chain of beams
constexpr double chain_ends = 0.2;

const Spray pink_petals{.frames = {"Fx_petal_5", "Fx_sparkle"},
	.count = 12,
	.seconds = 0.8f,
	.speed = 260,
	.gravity = -120,
	.end_scale = 0.4f};
const Spray all_petals{.frames = {"Fx_petal_1", "Fx_petal_2", "Fx_petal_3", "Fx_petal_4", "Fx_petal_6"},
	.count = 60,
	.seconds = 1.3f,
	.speed = 620,
	.gravity = -110,
	.start_scale = 1.3f,
	.end_scale = 0.5f,
	.area = 30};

// The board jumps and settles. Shakes that overlap add up, and the board ends where it was.
void shakeBoard(float strength)
{
	constexpr float seconds = 0.45f;
	constexpr float swings = 5;
	Node* board = boardLayer() ? boardLayer()->parent() : nullptr;
	if (!board)
		return;
	board->run(during(seconds,
		[board, strength, offset = Point{}](float part) mutable
		{
			const float angle = part * swings * 2 * std::numbers::pi_v<float>;
			const float reach = strength * (1 - part) * (1 - part);
			const Point next =
				part >= 1 ? Point{} : Point{std::sin(angle) * reach, std::cos(angle * 0.8f) * reach * 0.7f};
			board->position += next - offset;
			offset = next;
		}));
}

void shakeNeighbours(Cell centre, int radius)
{
	if (PGameData.combat)
		for (const Cell cell : all_cells)
			if (std::max(std::abs(cell.row - centre.row), std::abs(cell.col - centre.col)) <= radius)
				gesture(PGameData.combat->cells[cell], "Shudder");
}

void sweep(LineEffect line)
{
	constexpr double middle = 4.5;
	battlePlaySound(Sound::effect, "QV_remove1.mp3");
	Node* layer = upperEffects();
	if (!layer)
		return;
	const Point centre = line.column ? cellPoint(middle, line.cell.col) : cellPoint(line.cell.row, middle);
	const Point at = gameViewPointConvertTo(centre, *layer);
	if (Node* light = showEffect(layer, "EffectA_05", at, "Default Timeline", 1); line.column)
		light->rotation = 90;
}

void burst(Node* layer, Point at, std::string_view timeline)
{
	showEffect(layer, "EffectA_20", at, timeline, 1);
}

Point middleOfBoard()
{
	return cellPoint(4.5, 4.5);
}

void burstOverBoard(Node* layer, std::string_view timeline)
{
	constexpr float size = 1.6f;
	if (layer)
		showEffect(layer, "EffectA_20", gameViewPointConvertTo(middleOfBoard(), *layer), timeline, 2)
			->scale = {size, size};
}

// --- Beams.

NodePtr glowAt(Cell cell)
{
	Node* layer = lowerEffects();
	if (!layer)
		return nullptr;
	const NodePtr glow = getPreloadingResources("EffectA_19", cellPointOn(*layer, cell));
	glow->play("Timeline1");
	layer->addChild(glow, 2);
	return glow;
}

void shootBeam(Cell from, Cell to, double goes_after)
{
	constexpr float art_length = 100;
	constexpr float thin = 0.5f;
	Node* layer = lowerEffects();
	if (!layer)
		return;
	const Point start = cellPointOn(*layer, from);
	const Point way = cellPointOn(*layer, to) - start;
	const NodePtr beam = getPreloadingResources("EffectA_18", start);
	beam->rotation = -std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
	beam->play("Timeline1");
	layer->addChild(beam, 1);
	Node* ray = beam->member("ray");
	Node* end = beam->member("end");
	ray->scale = {0, thin};
	end->position = {};
	ray->run(easeOut(scaleXTo(beam_reaches, length(way) / art_length)));
	end->run(easeOut(moveTo(beam_reaches, {length(way), 0})));
	const float fades = beam->timelineLength("Timeline4");
	after(goes_after, beam->lifetime(),
		[beam = beam.get(), fades]
		{
			beam->play("Timeline4");
			removeNodeByActionTime(*beam, fades);
		});
}

// The bomb and its partner first, then always on to the nearest.
std::vector<Cell> chainOf(const matchAction& action)
{
	CellSet left = action.orignlist;
	std::vector<Cell> chain{action.anchor()};
	if (action.nextRow)
		chain.push_back(action.partner());
	for (const Cell cell : chain)
		left.remove(cell);
	while (!left.empty())
	{
		const auto far = [from = chain.back()](Cell cell)
		{ return std::hypot(cell.row - from.row, cell.col - from.col); };
		Cell nearest = *left.begin();
		for (const Cell cell : left)
			if (far(cell) < far(nearest))
				nearest = cell;
		chain.push_back(nearest);
		left.remove(nearest);
	}
	return chain;
}

void beamTo(Cell from, Cell target)
{
	shootBeam(from, target, beam_reaches + beam_holds);
	later(beam_reaches + beam_holds,
		[target]
		{
			if (const NodePtr glow = glowAt(target))
				removeNodeByActionTime(*glow, struck_glows);
		});
}

void beamToAll(const matchAction& action, const std::function<void(const subAction&)>& struck, Done done)
{
	if (const NodePtr glow = glowAt(action.anchor()))
		removeNodeByActionTime(*glow, glow->timelineLength("Timeline1"));
	shakeBoard(2);
	constexpr double seconds = beam_reaches + beam_holds + struck_glows;
	bool any = false;
	for (const auto& [key, part] : action.list)
	{
		if (part->cell() == action.anchor())
			continue;
		any = true;
		beamTo(action.anchor(), part->cell());
		if (struck)
			later(seconds, [struck, target = part.get()] { struck(*target); });
	}
	later(any ? seconds : 0, std::move(done));
}

// The piece looks like what it will be, before its record says so.
void showComingPiece(const subAction& part)
{
	nodeInfo& cell = PGameData.combat->cells[part.cell()];
	const int now = std::exchange(cell.iconIndex, part.value);
	createPVECrystalView(cell);
	cell.iconIndex = now;
}
}

void showPVERainbowAnimation(LineEffect line, Done done)
{
	later(0,
		[line, done = std::move(done)]
		{
			sweep(line);
			if (done)
				done();
		});
}

void showPVEBendAnimation(const matchAction& action, Done done)
{
	if (Node* layer = upperEffects())
		burst(layer, cellPointOn(*layer, action.anchor()), "Timeline1");
	spray(pink_petals, cellPoint(action.anchor()));
	shakeNeighbours(action.anchor(), 2);
	shakeBoard(2);
	later(layoutSeconds("EffectA_20", "Timeline1") * cells_wait_for, std::move(done));
}

void showPVEChangeBendAnimation(const matchAction& action, Done done)
{
	const Point middle = between(cellPoint(action.anchor()), cellPoint(action.partner()), 0.5f);
	if (Node* layer = lowerEffects())
		burst(layer, gameViewPointConvertTo(middle, *layer), "Timeline2");
	spray(pink_petals, middle);
	spray(pink_petals, middle);
	shakeNeighbours(action.anchor(), 3);
	shakeBoard(4);
	later(layoutSeconds("EffectA_20", "Timeline2") * cells_wait_for, std::move(done));
}

void showPVEBendTo4Animation(const std::vector<LineEffect>& lines, Done done)
{
	for (const LineEffect& line : lines)
		showPVERainbowAnimation(line);
	shakeBoard(3);
	later(sweeps_crossed, std::move(done));
}

void processPVEEffectEliminate5Node(const matchAction& action, Done done)
{
	const std::vector<Cell> chain = chainOf(action);
	const double finale = frame_seconds * static_cast<double>(chain.size()) + last_glow;
	for (std::size_t i = 0; i < chain.size(); ++i)
	{
		const double starts = frame_seconds * static_cast<double>(i);
		later(starts,
			[=, from = chain[i], to = i + 1 < chain.size() ? chain[i + 1] : Cell{}]
			{
				const NodePtr glow = glowAt(from);
				if (!glow)
					return;
				removeNodeByActionTime(*glow, static_cast<float>(finale - starts + 0.4667));
				after(finale - starts, glow->lifetime(), [glow = glow.get()] { glow->play("Timeline2"); });
				if (to.row)
					shootBeam(from, to, finale - starts);
			});
	}
	later(finale + chain_ends, std::move(done));
}

void processPVEEffectEliminate5T4Node(const matchAction& action, Done done)
{
	beamToAll(action, nullptr, std::move(done));
}

void processPVEEffectEliminate5T4Node2(const matchAction& action, Done done)
{
	beamToAll(action, showComingPiece, std::move(done));
}

void processPVEEffectEliminate5T5Node(Done done)
{
	burstOverBoard(lowerEffects(), "Timeline2");
	later(layoutSeconds("EffectA_20", "Timeline2"),
		[done = std::move(done)]
		{
			removeBombGlow();
			burstOverBoard(upperEffects(), "Wave"); // the pieces burst as it reaches them
			spray(all_petals, middleOfBoard(), {}, pieces_burst_after);
			shakeBoard(7);
			done();
		});
}
