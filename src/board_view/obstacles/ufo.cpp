// The UFO is a sky lantern that grows more afraid the higher it gets. Its craft is the little stove under its
// column, which puffs it upwards.
#include "board/obstacles/ufo.h"
#include "board_view/obstacles/climbing.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"

#include <algorithm>

namespace
{
constexpr Point below_board{0, -40};
constexpr Point stage{160, 180}; // where the crafts show themselves
constexpr float crafts_apart = 64;
constexpr double shows_off = 1.8;
constexpr double settles = 0.7;
constexpr double intro_seconds = 2.7;
constexpr float goes_to_place = 0.3f;
constexpr float changes_column = 0.1f;
constexpr float takes_breath = 1.0f / 3;
constexpr float rises = 2.0f / 15;
constexpr double flies_away = 2.0 / 3;
constexpr int calm_from = 3; // rows below the target

const Spray hot_air{.frames = {"Fx_sparkle", "Fx_dot"},
	.count = 9,
	.seconds = 0.6f,
	.speed = 330,
	.gravity = 160,
	.start_scale = 0.7f,
	.spread = 14,
	.light = true};

Point placeOfCraft(const Layer& ufo)
{
	return cellPoint(Cell{1, ufo.col}) + below_board;
}

// Pieces lie in a window; the craft stands outside it.
void build(Layer& ufo)
{
	Node& craft = addLayerNode(ufo);
	craft.position = placeOfCraft(ufo);
	craft.visible = PGameData.gameState != PGameStateTypeGameNone; // at the start it flies in
	liftAboveBoard(craft);
	ufo.node = &craft;
}

ActionPtr goHome(const Layer& ufo, float seconds)
{
	return easeInOut(moveTo(seconds, gameViewPointConvertTo(placeOfCraft(ufo), *ufo.node->parent())));
}

LayerPtr layerOf(const nodeInfo& piece)
{
	return PGameData.combat ? PGameData.combat->buffData.getIsExist(piece.cell().key(), pTYPE_Element_UFO)
							: nullptr;
}

int rowsLeft(const nodeInfo& piece)
{
	const LayerPtr ufo = layerOf(piece);
	return ufo ? std::clamp(rowsToTarget(*ufo), 0, calm_from) : calm_from;
}

void showOneCraftAColumn(const std::vector<LayerPtr>& ufos)
{
	Columns<bool> taken{};
	for (const LayerPtr& ufo : ufos)
		if (ufo->node)
			ufo->node->visible = !std::exchange(taken[ufo->col], true);
}

void puff(const nodeInfo& piece)
{
	const LayerPtr ufo = layerOf(piece);
	if (!ufo || !ufo->node)
		return;
	ufo->node->play("Timeline1over", [ufo] { showBarrierState(*ufo); });
	spray(hot_air, placeOfCraft(*ufo), {255, 200, 110}, takes_breath / 2);
}

ActionPtr afterBreath(Point to)
{
	return sequence(wait(takes_breath), easeOut(moveTo(rises, to)));
}
}

const LayerLook ufo_craft_look{.layout = "Element24", .z = 100, .build = build};

PieceLook ufoPiece(const nodeInfo& piece)
{
	constexpr const char* by_rows_left[] = {"Timeline6", "Timeline5", "Timeline4", "Timeline3"};
	return {.layout = "Element24.1", .rest = by_rows_left[rowsLeft(piece)]};
}

void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done)
{
	showOneCraftAColumn(ufos);
	const float apart = std::min(crafts_apart, 280 / static_cast<float>(ufos.size()));
	float x = -apart * static_cast<float>(ufos.size() - 1) / 2;
	for (const LayerPtr& ufo : ufos)
	{
		Node* craft = ufo->node.get();
		if (!craft)
			continue;
		craft->position = stage + Point{x, 0};
		x += apart;
		craft->play("Timeline2");
		craft->run(sequence(
			wait(shows_off), call([craft] { craft->play("Timeline3"); }), goHome(*ufo, goes_to_place)));
		restLater(ufo, shows_off + settles);
	}
	later(intro_seconds, std::move(done));
}

void moveUFOToRightPlace(const std::vector<LayerPtr>& ufos, Done done)
{
	for (const LayerPtr& ufo : ufos)
		if (ufo->node)
			ufo->node->run(goHome(*ufo, changes_column));
	later(changes_column,
		[ufos, done = std::move(done)]
		{
			showOneCraftAColumn(ufos);
			for (const LayerPtr& ufo : ufos)
				playNodeInfoResetAction(PGameData.combat->cells[ufo->cell()]);
			done();
		});
}

void elementUFOMoveUp(nodeInfo& ufo, Cell from)
{
	Node* lantern = ufo.node.get();
	if (!lantern)
		return;
	const char* timeline = rowsLeft(ufo) <= 1 ? "Timeline2" : "Timeline1";
	const float sways = lantern->timelineLength(timeline) - takes_breath - rises;
	lantern->play(timeline);
	puff(ufo);
	travelAboveBoard(
		ufo, from, climber_z, [sways](Point to) { return sequence(afterBreath(to), wait(sways)); });
}

void elementUFONormalMoveDown(nodeInfo& passed, Cell from)
{
	travelAboveBoard(passed, from, passed_z, afterBreath);
}

void UFOHasToEnd(nodeInfo& ufo, Done gone)
{
	if (Node* lantern = ufo.node.get())
	{
		liftAboveBoard(*lantern, climber_z);
		lantern->play("over");
		puff(ufo);
	}
	later(flies_away, std::move(gone));
}
