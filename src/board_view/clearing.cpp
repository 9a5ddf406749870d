// A cell clears: the animal laughs, swells and bursts into petals of its colour, or it flies to a goal.
// Animals that make a special piece run together first and burst there, and it springs up in their place.
#include "board/animation.h"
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
constexpr float special_springs_up = 0.2f;

constexpr Color ring_colours[] = {{255, 255, 255}, {140, 205, 255}, {255, 190, 110}, {255, 232, 110},
	{150, 235, 130}, {245, 240, 255}, {205, 160, 255}};

Spray petalsOf(const char* frame, float speed)
{
	return {
		.frames = {frame}, .count = 5, .seconds = 0.65f, .speed = speed, .gravity = -150, .end_scale = 0.5f};
}
auto petalsAtSpeed(float speed)
{
	return std::array{petalsOf("Fx_star", speed), petalsOf("Fx_petal_1", speed),
		petalsOf("Fx_petal_2", speed), petalsOf("Fx_petal_3", speed), petalsOf("Fx_petal_4", speed),
		petalsOf("Fx_petal_5", speed), petalsOf("Fx_petal_6", speed)};
}
const auto petals = petalsAtSpeed(170);
const auto fast_petals = petalsAtSpeed(420); // they soon clear the view of an animal that is there to stay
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

void showPuff(Cell at, int colour, float opacity)
{
	Node* puff = showEffectOver(upperEffects(), "EffectA_15", at, "Timeline1", 10);
	if (!puff)
		return;
	puff->opacity = opacity;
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

// Where the board plans ahead, the beams of a colour bomb have already shown what its targets become.
bool looksChanged(const subAction& action)
{
	const bool struck_by_beams = action.action &&
		(action.action->eoeType == EOEliminatType4T5 || action.action->eoeType == EOEliminatTypeLT5);
	return struck_by_beams && isPlannedFirst(*PGameData.combat);
}

void burstInPlace(const NodePtr& old)
{
	constexpr const char* bursting = "CommonClear";
	constexpr float gone_after = 0.06f;
	if (!old)
		return;
	boardLayer()->addChild(old, old->z());
	if (old->timelineLength(bursting) > 0)
		return removeNodeWhenActionEnd(*old, bursting);
	old->run(
		sequence(easeOut(squashTo(pieces_burst_after, {1.3f, 1.3f})), fadeTo(gone_after, 0), removeNode()));
}

void turnInto(const subAction& action, nodeInfo& cell)
{
	playBirthSound(action.value);
	removeFlowerMark(cell);
	const NodePtr old = cell.node ? cell.node->shared_from_this() : nullptr;
	createPVECrystalView(cell);
	Node* piece = cell.node.get();
	if (!piece)
		return;
	if (looksChanged(action))
	{
		gesture(cell, "Drop1");
	}
	else
	{
		burstInPlace(old);
		piece->squash = {0, 0};
		piece->run(sequence(wait(pieces_burst_after), overshoot(squashTo(special_springs_up, {1, 1}))));
	}
	spray(birth_light, cellPoint(cell.cell()), {255, 240, 190}, pieces_burst_after);
	later(pieces_burst_after,
		[at = cell.cell()] { showEffectOver(upperEffects(), "Element07.2", at, "Default Timeline", 9); });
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

// An egg or a booster has a flight of its own, and a piece that turns special stays;
// a rabbit leaps out of it.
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

void playBurst(const subAction& action, const nodeInfo& cell, const subAction* made)
{
	constexpr float trace = 0.15f; // where an animal has been that runs to the others
	const int colour = petalColour(cell.iconIndex);
	const bool flies = fliesToGoal(action, cell);
	const bool runs = made && made != &action && !flies;
	const bool bursts_first = made && checkIsCombinant2(made->value); // buds are slow to meet
	const Cell at = runs && !bursts_first ? made->cell() : action.cell();
	spray((made || flies ? fast_petals : petals)[colour], cellPoint(at), {}, pieces_burst_after);
	showPuff(action.cell(), colour, runs ? trace : 1);
}

void leaveBoard(const subAction& action, nodeInfo& cell, const subAction* made, float seconds)
{
	const std::string exit = pieceLook(cell).exit;
	removeFlowerMark(cell);
	if (fliesToGoal(action, cell))
		return flyToGoal(action, cell, exit, seconds);
	Node* piece = std::exchange(cell.node, nullptr).get();
	if (!piece)
		return;
	if (made && checkIsCombinant2(made->value))
		return playCombinantAnimation(*piece, action.cell(), made->cell());
	playIfKnown(*piece, exit);
	if (made)
		piece->run(easeIn(moveTo(pieces_burst_after, cellPoint(made->cell()))));
	removeNodeByActionTime(*piece, seconds);
}
}

void destoryPveNodeInfo(const subAction& action, nodeInfo& cell, Done done)
{
	const bool changes = action.eliminateType > PVEANIMATE_ELIMINATE;
	const subAction* made = changes ? &action : madeBy(action.action);
	const bool pod = made && checkIsCombinant2(made->value);
	if (cell.subType != pTYPE_Element_Rabbit && !(changes && looksChanged(action)))
		playBurst(action, cell, made);
	if (action.pCRecord && !fliesToGoal(action, cell))
		later(unseen_count_after, [goal = action.pCRecord] { refreshPVERecorElementZ(*goal); });
	if (changes)
	{
		if (fliesToGoal(action, cell))
			flyToGoal(action, cell, {}, usual_clear);
		if (pod)
			later(buds_meet, [&cell] { becomePod(cell); });
		else
			turnInto(action, cell);
		return later(pod ? combinant_slide : usual_clear, std::move(done));
	}

	const Node* piece = cell.node.get();
	const float its_end = piece ? piece->timelineLength(pieceLook(cell).exit) : 0;
	const double seconds = pod ? combinant_slide : its_end > 0 ? its_end : usual_clear;
	if (cell.tempItem || cell.eggFlag == egg_with_booster)
		battlePlaySound(Sound::effect, "QV_box.mp3");
	leaveBoard(action, cell, made, static_cast<float>(seconds));
	later(seconds, std::move(done));
}

void destoryPVEBarriers(const std::vector<layerHit>& hits, Done done)
{
	double seconds = 0;
	for (const layerHit& hit : hits)
		seconds = std::max(seconds, showLayerHit(hit));
	later(seconds, std::move(done));
}
