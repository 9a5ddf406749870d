#include "board_view/layer_nodes.h"

#include "board/game.h"
#include "board/view.h"
#include "board_view/flights.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "board_view/places.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr double weakened = 0.3; // a layer that stays holds the board for so long
constexpr float depth_of_pieces = -0.2f;
constexpr double piece_is_covered_after = 0.3; // by a layer that springs up on it

std::string timelineAtRest(const Layer& layer, const LayerLook& look)
{
	return look.rest ? look.rest(layer) : "Timeline1";
}

float breaksAfter(const LayerLook& look)
{
	return look.sound ? layers_break_after : pieces_burst_after;
}

void showPieceUnlessBuriedLater(Cell cell, double seconds)
{
	later(seconds,
		[cell]
		{
			if (PGameData.combat)
				showUnlessBuried(PGameData.combat->cells[cell]);
		});
}
}

const Spray ice_shards{.frames = {"Fx_shard_ice", "Fx_splinter_ice"}, .count = 7, .gravity = -420};
const Spray wood_shards{.frames = {"Fx_shard_wood", "Fx_splinter_wood"}, .count = 8, .gravity = -460};
const Spray mud_shards{
	.frames = {"Fx_shard_mud", "Fx_drop"}, .count = 6, .speed = 100, .gravity = -380, .start_scale = 0.8f};
const Spray loose_leaves{.frames = {"Fx_leaf"}, .count = 6, .seconds = 0.8f, .gravity = -160};
const Spray puffs{.frames = {"Fx_puff"},
	.count = 7,
	.seconds = 0.45f,
	.speed = 230,
	.gravity = 0,
	.start_scale = 0.45f,
	.end_scale = 0.15f,
	.area = 10};

void pveRandomParticleEffect(Cell cell)
{
	showEffectOver(lowerEffects(), "EffectS_23", cell, "Default Timeline", 3);
}

Node& addLayerNode(const Layer& layer)
{
	return addLayerNode(layer, layerLook(layer.value));
}

Node& addLayerNode(const Layer& layer, const LayerLook& look)
{
	const NodePtr node = getPreloadingResources(look.layout, cellPoint(layer.cell()) + look.offset);
	node->depth = depth_of_pieces;
	node->play(timelineAtRest(layer, look));
	boardLayer()->addChild(node, look.z);
	return *node;
}

void addBarrierNodes(Layer& layer)
{
	if (!boardLayer())
		return;
	const LayerLook& look = layerLook(layer.value);
	if (look.build)
		look.build(layer);
	else if (look.layout)
		layer.node = &addLayerNode(layer, look);
	if (look.hides_piece)
		showPieceUnlessBuriedLater(layer.cell(), piece_is_covered_after);
}

void showBarrierState(Layer& layer)
{
	if (Node* node = layer.node.get())
		node->play(timelineAtRest(layer, layerLook(layer.value)));
}

void restLater(const LayerPtr& layer, double seconds)
{
	later(seconds, [layer] { showBarrierState(*layer); });
}

void removeBarrierNodes(Layer& layer, bool animated)
{
	for (Handle<Node>* handle : {&layer.node, &layer.node2})
	{
		Node* node = handle->get();
		*handle = nullptr;
		if (!node)
			continue;
		const float seconds = animated ? node->timelineLength("Timeline1over") : 0;
		if (seconds <= 0)
		{
			node->remove();
			continue;
		}
		node->play("Timeline1over");
		removeNodeByActionTime(*node, static_cast<float>(seconds));
	}
	if (layerLook(layer.value).hides_piece)
		showPieceUnlessBuriedLater(layer.cell(), 0);
}

void setMonsterPosition(Layer& monster, nodeInfo& cell)
{
	if (!monster.node || !cell.node)
		return;
	seatRider(*monster.node, *cell.node);
	showBarrierState(monster);
}

double breakLayer(const layerHit& hit, const std::string& timeline)
{
	Layer& layer = *hit.barrier;
	const char* layout = layerLook(hit.code).layout;
	const double seconds = layout ? layoutSeconds(layout, timeline) : weakened;
	if (Node* front = layer.node2.get())
	{
		front->play(timeline);
		removeNodeByActionTime(*front, static_cast<float>(seconds));
	}
	Node* node = layer.node.get();
	const bool flies = hit.willMoveto && hit.pCRecord;
	if (flies)
		elementCollectionS(node, {.from = {hit.row, hit.col}, .seconds_before = seconds}, *hit.pCRecord);
	else if (node)
		removeNodeByActionTime(*node, static_cast<float>(seconds));
	if (node && !(flies && playIfKnown(*node, "Collect")))
		node->play(timeline);
	layer.node = layer.node2 = nullptr;
	if (layerLook(hit.code).hides_piece)
		showPieceUnlessBuriedLater(layer.cell(), layers_break_after);
	return seconds;
}

double onlyCountHit(const layerHit& hit)
{
	if (hit.willMoveto && hit.pCRecord)
		refreshPVERecorElementZ(*hit.pCRecord);
	return weakened;
}

double weakenLayer(const layerHit& hit, const std::string& timeline)
{
	if (Node* node = hit.barrier->node.get())
		playIfKnown(*node, timeline);
	return onlyCountHit(hit);
}

double changeLayer(const layerHit& hit)
{
	restLater(hit.barrier, layers_break_after);
	return onlyCountHit(hit);
}

float burstsAfter(const subAction& struck)
{
	if (struck.eliminateType != PVEANIMATE_NONE || struck.buff.empty())
		return pieces_burst_after;
	const layerHit& hit = struck.buff.front();
	const LayerLook& look = layerLook(hit.code);
	const bool has_own_turn = !hit.barrier || look.hit == onlyCountHit;
	return has_own_turn ? 0 : breaksAfter(look);
}

double showLayerHit(const layerHit& hit)
{
	const LayerLook& look = layerLook(hit.code);
	if (!hit.barrier)
	{
		flyGoalIcon(hit); // a cage shows its hits in its own turn, but they count now
		// For a match beside any river monster, the rules tell the crab's code and no layer.
		if (isMonsterPart(hit.code))
			look.hit(hit);
		return 0;
	}
	if (look.sound)
	{
		for (const Handle<Node>& node : {hit.barrier->node, hit.barrier->node2})
			if (node)
				tremble(*node, layers_break_after);
		later(layers_break_after, [sound = look.sound] { battlePlaySound(Sound::effect, sound); });
	}
	if (look.splinters)
		spray(*look.splinters, cellPoint(hit.barrier->cell()) + look.offset, {}, breaksAfter(look));
	return look.hit ? look.hit(hit) : breakLayer(hit);
}
