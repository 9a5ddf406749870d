#include "board_view/layer_nodes.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/view.h"
#include "board_view/flights.h"
#include "board_view/node_pool.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "core/steps.h"
#include "engine/widgets.h"
#include "runtime/layouts.h"
#include "runtime/screens/level.h"
#include "runtime/sounds.h"

#include <algorithm>
#include <array>

namespace
{
constexpr double weakened = 0.3; // a layer that stays holds the board for so long
constexpr double sound_after = 0.2;
constexpr double crate_settles = 0.45;
constexpr double wind_bag_settles = 0.33;
constexpr int freeze_front_z = 45;
constexpr float depth_of_pieces = -0.2f;

const Spray ice_shards{.frames = {"Fx_shard_ice", "Fx_splinter_ice"}, .count = 7, .gravity = -420};
const Spray wood_shards{.frames = {"Fx_shard_wood", "Fx_splinter_wood"}, .count = 8, .gravity = -460};
const Spray mud_shards{
	.frames = {"Fx_shard_mud", "Fx_drop"}, .count = 6, .speed = 100, .gravity = -380, .start_scale = 0.8f};
const Spray leaves{.frames = {"Fx_leaf"}, .count = 6, .seconds = 0.8f, .gravity = -160};
const Spray stone_shards{.frames = {"Fx_shard_stone", "Fx_splinter_stone"}, .count = 6, .gravity = -460};
const Spray puffs{
	.frames = {"Fx_puff"}, .count = 4, .speed = 70, .gravity = 20, .start_scale = 0.5f, .end_scale = 0.9f};

struct LayerLook
{
	int code;
	const char* layout;
	Point offset{};
	int z;
	const Spray* splinters = nullptr;
	const char* sound = nullptr;
	double gone = 0; // seconds that its end holds the board; 0: as long as it plays
};

constexpr std::array looks = {
	LayerLook{pBuffer_TYPE_Freeze, "Element04", {}, -2, &ice_shards, "QV_sand.mp3"},
	LayerLook{pBuffer_TYPE_IceCube, "Element01", {}, 46, &ice_shards, "QV_smash.mp3", 0.5},
	LayerLook{pBuffer_TYPE_Frost, "Element09", {}, -3, &ice_shards},
	LayerLook{pTYPE_JUMP_MONSTER, "Element06", {}, 47, &leaves, "QV_tornado.mp3"},
	LayerLook{pTYPE_JUMP_MONSTER2, "Element06.1", {}, 47, &leaves},
	LayerLook{pTYPE_Element_Barrier, "Element03", {}, 0, &wood_shards, "QV_grow.mp3", 0.6},
	LayerLook{pTYPE_Element_Reclaim, "Element02", {}, -4, &mud_shards, "QV_green.mp3", 0.3},
	LayerLook{pTYPE_Element_Light, "Element26.1", {0, -6}, -3},
	LayerLook{pTYPE_Element_Poison, "Element15", {}, 52, &mud_shards},
	LayerLook{pTYPE_Element_Barrier_DOWN, "Element12", {0, -4}, 48, &leaves},
	LayerLook{pTYPE_Element_Barrie_Left, "Element11", {-4, 2}, 49, &leaves},
	LayerLook{pTYPE_Element_PosionFrog, "Element18", {0, -4}, 0, &leaves},
	LayerLook{pTYPE_Element_Clouds, "Element19", {0, -12}, 58, &puffs},
	LayerLook{pTYPE_Element_ReScure, "Element20", {0, -4}, 58, &wood_shards},
	LayerLook{pTYPE_WindBag, "Element46", {0, -5}, 71, &puffs},
	LayerLook{pTYPE_Locked_Door, "Element38", {0, -6}, 70, &wood_shards},
	LayerLook{pTYPE_Element_IceStorm, "Element21", {0, -4}, 60, &ice_shards},
	LayerLook{pTYPE_Element_FlipDoor, "Element22", {0, -6}, -1},
	LayerLook{pTYPE_Element_UFO, "Element24", {0, -40}, 100},
	LayerLook{pTYPE_Element_SnowMan, "Element23", {19, 25}, 1, &puffs},
	LayerLook{pTYPE_Element_Turbo, "Element26", {}, 100},
	LayerLook{pTYPE_Element_ColorDoor, "Element29", {18, 37}, 1},
	LayerLook{pTYPE_Element_Shell2, "Element16.2", {0, -16}, 100},
	LayerLook{pType_Monster_IceCube, "Element31", {18, 5}, 1},
	LayerLook{pType_Monster_Freeze, "Element32", {18, 5}, 1},
	LayerLook{pType_Monster_Poison, "Element33", {18, 5}, 1},
	LayerLook{pType_Monster_Jump, "Element34", {18, 20}, 1},
	LayerLook{pType_Monster_Crystal, "Element35", {18, 30}, 1},
	LayerLook{pType_Monster_Barrier, "Element36", {18, 5}, 1},
	LayerLook{pType_Monster_Swallow, "Element37", {18, 17}, 1},
};

const LayerLook* lookOf(int code)
{
	const auto found =
		std::find_if(looks.begin(), looks.end(), [&](const LayerLook& look) { return look.code == code; });
	return found == looks.end() ? nullptr : &*found;
}

std::string numbered(int number, const char* after = "")
{
	return "Timeline" + std::to_string(number) + after;
}

int hitsLeft(const Layer& layer)
{
	return layer.eliminateNum - layer.eliminateIndex;
}

// Some kinds are one thing on several cells, drawn by the first of them.
bool isDrawnHere(const Layer& layer)
{
	const int part = layer.info.subType;
	if (layer.value == pTYPE_Element_SnowMan || isMonsterPart(layer.value))
		return part == 1;
	return layer.value != pTYPE_Locked_Door || part == 1 || part == 2;
}

std::string timelineAtRest(const Layer& layer)
{
	const LayerInfo& info = layer.info;
	if (checkMutilBarrier(layer.value))
		return numbered(std::max(1, hitsLeft(layer)));
	switch (layer.value)
	{
	case pTYPE_Element_Poison:
		return "create";
	case pTYPE_Element_Clouds:
		return numbered(std::clamp(info.subType, 1, 5));
	case pTYPE_Element_ReScure:
		return numbered(std::clamp(info.reScureTime - info.reScureIndex, 1, 3));
	case pTYPE_WindBag:
		return numbered(std::clamp(info.windNum - info.windIndex, 0, 3));
	case pTYPE_Element_IceStorm:
		return numbered(std::clamp(info.eliminateNum - info.eliminateIndex, 1, 3));
	case pTYPE_Element_FlipDoor:
		return info.isOpen ? "Timeline4" : "Timeline1";
	case pTYPE_Element_Shell2:
		return "Timeline2";
	default:
		return isMonsterPart(layer.value) ? "Refresh" : "Timeline1";
	}
}

// Some kinds settle after they have come.
const char* timelineAfter(std::string_view first)
{
	return first == "create" ? "standby" : first == "Refresh" ? "Standby" : nullptr;
}

// The animal that waits in a cage, the colour that a door takes.
void dress(Node& node, int colour)
{
	if (colour < 1 || colour > pNormalMax_ICON)
		return;
	if (auto* animal = node.member<Sprite>("animal"))
		animal->setFrame(std::string("Animal") + static_cast<char>('A' + colour - 1) + "01_01");
	if (auto* sign = node.member<Sprite>("sign"))
		sign->setFrame("Element28_" + std::to_string(8 + 2 * colour));
}

NodePtr placed(
	const char* layout, const LayerLook& look, const Layer& layer, std::string_view timeline, int z)
{
	const NodePtr node = getPreloadingResources(layout, cellPoint(layer.cell()) + look.offset);
	node->depth = depth_of_pieces;
	dress(*node, layer.info.subType);
	node->play(timeline,
		[node = node.get(), next = timelineAfter(timeline)]
		{
			if (next)
				playIfKnown(*node, next);
		});
	boardLayer()->addChild(node, z);
	return node;
}

// A used-up layer breaks, and flies to its counter when it counts.
void leave(Layer& layer, const layerHit& hit, const std::string& timeline, double seconds)
{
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
}

void settleLater(const LayerPtr& layer, double seconds)
{
	later(seconds,
		[layer]
		{
			if (layer->node)
				showBarrierState(*layer);
		});
}

struct Ending
{
	std::string timeline;
	bool gone = true;
};

Ending endingOf(const Layer& layer)
{
	const LayerInfo& info = layer.info;
	if (checkMutilBarrier(layer.value))
		return {numbered(hitsLeft(layer) + 1, "over"), hitsLeft(layer) <= 0};
	switch (layer.value)
	{
	case pTYPE_Element_Clouds:
		if (info.subType == pTYPE_Element_Cloud_cloud1)
			return {"Timeline1", false};
		return {info.subType < 0 ? "Timeline3over" : "Timeline1over"};
	case pTYPE_JUMP_MONSTER2:
		return {"Timeline4", false};
	case pTYPE_WindBag:
		return {numbered(info.windNum - info.windIndex + 1, "over"), false};
	case pTYPE_JUMP_MONSTER3:
	case pTYPE_Element_Light:
	case pTYPE_Element_SnowMan:
	case pTYPE_Locked_Door:
		return {"", false}; // its own file shows what becomes of it
	default:
		return isMonsterPart(layer.value) ? Ending{"", false} : Ending{"Timeline1over"};
	}
}

constexpr LayerKinds thin_fences{pTYPE_Element_Barrier_DOWN, pTYPE_Element_Barrie_Left};
constexpr double fence_share = 0.3; // a fence holds the board for a part of its end
}

void pveRandomParticleEffect(Cell cell)
{
	if (Node* effects = lowerEffects())
		showEffect(effects, "EffectS_23", cellPointOn(*effects, cell), "Default Timeline", 3);
}

void addBarrierNodes(Layer& layer)
{
	const LayerLook* look = lookOf(layer.value);
	if (!boardLayer() || !look || !isDrawnHere(layer))
		return;
	const bool lock = layer.value == pTYPE_Locked_Door && layer.info.subType == 2;
	const NodePtr node =
		placed(lock ? "Element38.1" : look->layout, *look, layer, timelineAtRest(layer), look->z);
	layer.node = node;
	if (PGameData.gameState == PGameStateTypeGamePlaying)
		pveRandomParticleEffect(layer.cell());
	if (layer.value == pBuffer_TYPE_Freeze)
		layer.node2 = placed("Element04.1", *look, layer, "Timeline1", freeze_front_z);
	if (layer.value == pTYPE_Element_UFO)
		node->visible = false; // until it flies in
}

void showBarrierState(Layer& layer)
{
	if (Node* node = layer.node.get())
		node->play(timelineAtRest(layer));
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
}

void setMonsterPosition(Layer& monster, nodeInfo& cell)
{
	Node* rider = monster.node.get();
	Node* piece = cell.node.get();
	if (!rider || !piece)
		return;
	rider->moveTo(*piece, monster.value);
	rider->tag = rider_tag;
	rider->position = {};
	rider->play("Timeline1");
}

double showLayerHit(const layerHit& hit)
{
	const LayerPtr layer = hit.barrier;
	if (!layer)
		return 0;
	const LayerLook* look = lookOf(hit.code);
	const Ending ending = endingOf(*layer);
	if (look && look->sound)
		later(sound_after, [sound = look->sound] { battlePlaySound(Sound::effect, sound); });
	if (look && look->splinters)
		spray(*look->splinters, cellPoint(layer->cell()) + look->offset);

	if (ending.gone)
	{
		const double seconds = look ? layoutSeconds(look->layout, ending.timeline) : weakened;
		leave(*layer, hit, ending.timeline, seconds);
		if (thin_fences.has(hit.code))
			return seconds * fence_share;
		return look && look->gone > 0 ? look->gone : seconds;
	}
	if (Node* node = layer->node.get(); node && !ending.timeline.empty())
		playIfKnown(*node, ending.timeline);
	if (hit.willMoveto && hit.pCRecord)
		refreshPVERecorElementZ(*hit.pCRecord);
	if (hit.code == pTYPE_Element_Barrier)
		settleLater(layer, crate_settles);
	if (hit.code == pTYPE_WindBag)
		settleLater(layer, wind_bag_settles);
	if (thin_fences.has(hit.code))
		return weakened * fence_share;
	return hit.code == pBuffer_TYPE_IceCube ? look->gone : weakened;
}
