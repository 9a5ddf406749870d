// A cell clears: the animal shows how glad it is, pops, and leaves petals of its colour; it may turn into a
// special piece, or fly to a goal.
#include "board/eggs.h"
#include "board/game.h"
#include "board/obstacles/flower.h"
#include "board/view.h"
#include "board_view/flights.h"
#include "board_view/layer_nodes.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "engine/scene/actions.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{
constexpr double usual_clear = 0.3;
constexpr double combinant_slide = 0.6;
constexpr double unseen_count_after = 1; // what counts without a flight is shown when the others arrive
constexpr float buds_meet = 0.4f;
constexpr float pop_after = 0.1f; // the animal swells first

constexpr Color ring_colours[] = {{255, 255, 255}, {140, 205, 255}, {255, 190, 110}, {255, 232, 110},
	{150, 235, 130}, {245, 240, 255}, {205, 160, 255}};

Spray petalsOf(const char* frame)
{
	return {
		.frames = {frame}, .count = 5, .seconds = 0.65f, .speed = 170, .gravity = -150, .end_scale = 0.5f};
}
const std::array petals = {petalsOf("Fx_star"), petalsOf("Fx_petal_1"), petalsOf("Fx_petal_2"),
	petalsOf("Fx_petal_3"), petalsOf("Fx_petal_4"), petalsOf("Fx_petal_5"), petalsOf("Fx_petal_6")};
const Spray birth_light{.frames = {"Fx_sparkle"},
	.count = 8,
	.seconds = 0.5f,
	.speed = 150,
	.gravity = 0,
	.start_scale = 0.6f,
	.end_scale = 0.1f,
	.light = true};

int petalColour(int code)
{
	const int colour = colourOf(code);
	return colour >= 1 && colour <= pNormalMax_ICON ? colour : 0;
}

void pop(const nodeInfo& cell)
{
	Node* layer = upperEffects();
	if (!layer)
		return;
	const int colour = petalColour(cell.iconIndex);
	spray(petals[colour], cellPoint(cell.cell()), {}, pop_after);
	Node* puff = showEffect(layer, "EffectA_15", cellPointOn(*layer, cell.cell()), "Timeline1", 10);
	if (Node* ring = puff->member("ring"))
		ring->color = ring_colours[colour];
}

void playBirthSound(int code)
{
	if (CheckIsStripe(code))
		battlePlaySound(Sound::effect, "QV_strengthen1.mp3");
	else if (CheckIsBendUse(code))
		battlePlaySound(Sound::effect, "QV_strengthen2.mp3");
	else if (CheckIsSuperUse(code))
		battlePlaySound(Sound::effect, "QV_strengthen3.mp3");
}

// The special piece grows out of the light in which the others went.
void turnInto(int code, nodeInfo& cell)
{
	playBirthSound(code);
	createPVECrystalView(cell);
	Node* piece = cell.node.get();
	if (!piece)
		return;
	piece->squash = {0.3f, 0.3f};
	piece->run(overshoot(squashTo(0.28f, {1, 1})));
	spray(birth_light, cellPoint(cell.cell()), {255, 240, 190});
	if (Node* layer = upperEffects())
		showEffect(layer, "Element07.2", cellPointOn(*layer, cell.cell()), "Default Timeline", 9);
}

// The piece that this match makes, if it makes one.
const subAction* madeBy(const matchAction* match)
{
	if (match && match->eoeType <= EOEliminatType_5)
		for (const auto& [key, part] : match->list)
			if (part->eliminateType > PVEANIMATE_ELIMINATE)
				return part.get();
	return nullptr;
}

// A bud slides to where its run makes a pod, drawn by a link of light.
void playCombinantAnimation(Node& bud, Cell from, Cell to)
{
	constexpr float turns[] = {0, -90, 90, 180, 0}; // by `Direction`
	const NodePtr link = getPreloadingResources("Element28.2", Point{});
	link->rotation = turns[getDirection(from.row, from.col, to.row, to.col)];
	link->play("Timeline1");
	bud.addChild(link, -1);
	bud.run(sequence(easeIn(moveTo(buds_meet, cellPoint(to))), removeNode()));
}

void becomePod(nodeInfo& cell)
{
	createPVECrystalView(cell);
	showEffect(cell.node.get(), "Element28.2", {}, "Timeline2", 1);
}

// An egg or a booster has a flight of its own, and a piece
// that turns special stays; a rabbit leaps out of it.
bool fliesToGoal(const subAction& action, const nodeInfo& cell)
{
	if (!action.willMoveto || !action.pCRecord)
		return false;
	return action.eliminateType == PVEANIMATE_ELIMINATE ? !cell.eggFlag && !cell.tempItem
														: action.pCRecord->type == pTYPE_Element_Rabbit;
}

void flyToGoal(const subAction& action, nodeInfo& cell, const std::string& exit, float seconds)
{
	Node* piece = std::exchange(cell.node, nullptr).get();
	if (piece && !playIfKnown(*piece, "Collect"))
		playIfKnown(*piece, exit);
	elementCollectionS(piece, {.from = action.cell(), .seconds_before = seconds, .door = action.colorDoor},
		*action.pCRecord);
}

void leaveBoard(const subAction& action, nodeInfo& cell, const std::string& exit, float seconds)
{
	removeFlowerMark(cell);
	if (fliesToGoal(action, cell))
		return flyToGoal(action, cell, exit, seconds);
	Node* piece = std::exchange(cell.node, nullptr).get();
	if (!piece)
		return;
	const subAction* made = madeBy(action.action);
	if (made && checkIsCombinant2(made->value))
		return playCombinantAnimation(*piece, action.cell(), made->cell());
	playIfKnown(*piece, exit);
	if (made)
		piece->run(easeIn(moveTo(seconds * 0.8f, cellPoint(made->cell()))));
	removeNodeByActionTime(*piece, seconds);
}
}

void destoryPveNodeInfo(const subAction& action, nodeInfo& cell, Done done)
{
	const bool combinant = checkIsCombinant(cell.iconIndex);
	if (cell.subType != pTYPE_Element_Rabbit)
		pop(cell);
	if (action.pCRecord && !fliesToGoal(action, cell))
		later(unseen_count_after, [goal = action.pCRecord] { refreshPVERecorElementZ(*goal); });
	if (action.eliminateType > PVEANIMATE_ELIMINATE)
	{
		if (fliesToGoal(action, cell))
			flyToGoal(action, cell, {}, usual_clear);
		const bool pod = checkIsCombinant2(action.value);
		if (pod)
			later(buds_meet, [&cell] { becomePod(cell); });
		else
			turnInto(action.value, cell);
		return later(pod ? combinant_slide : usual_clear, std::move(done));
	}

	const std::string exit = pieceLook(cell).exit;
	const Node* piece = cell.node.get();
	const float its_end = piece ? piece->timelineLength(exit) : 0;
	const double seconds = combinant ? combinant_slide : its_end > 0 ? its_end : usual_clear;
	if (cell.tempItem || cell.eggFlag == egg_with_booster)
		battlePlaySound(Sound::effect, "QV_box.mp3");
	leaveBoard(action, cell, exit, static_cast<float>(seconds));
	later(seconds, std::move(done));
}

void destoryPVEBarriers(const std::vector<layerHit>& hits, Done done)
{
	double seconds = 0;
	for (const layerHit& hit : hits)
		seconds = std::max(seconds, showLayerHit(hit));
	later(seconds, std::move(done));
}
