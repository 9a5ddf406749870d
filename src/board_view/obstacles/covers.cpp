// What only lies there and breaks: ice, frost, crates, mud, fences.
#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/moving_road.h"
#include "board_view/obstacles/looks.h"

#include <algorithm>

namespace
{
constexpr double ice_holds = 0.5; // the board, at every hit
constexpr double mud_holds = 0.3;
constexpr double broken_crate_holds = 0.6;
constexpr double fence_share = 0.3; // a fence holds the board for a part of the usual time
constexpr double crate_settles = 0.45;
constexpr LayerLook freeze_front{.layout = "Element04.1", .z = 45};

int hitsLeft(const Layer& layer)
{
	return layer.eliminateNum - layer.eliminateIndex;
}

std::string byHitsLeft(const Layer& layer)
{
	return timelineNumber(std::max(1, hitsLeft(layer)));
}

double takeOneOff(const layerHit& hit)
{
	const int left = hitsLeft(*hit.barrier);
	const std::string timeline = timelineNumber(left + 1, "over");
	return left > 0 ? weakenLayer(hit, timeline) : breakLayer(hit, timeline);
}

double hitIce(const layerHit& hit)
{
	takeOneOff(hit);
	return ice_holds;
}

double hitMud(const layerHit& hit)
{
	takeOneOff(hit);
	return mud_holds;
}

double hitFence(const layerHit& hit)
{
	return takeOneOff(hit) * fence_share;
}

double hitCrate(const layerHit& hit)
{
	const double seconds = takeOneOff(hit);
	if (hitsLeft(*hit.barrier) <= 0)
		return broken_crate_holds;
	restLater(hit.barrier, crate_settles);
	return seconds;
}

bool isOnMovingRoad(Cell cell)
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	if (!level || !level->MovingRoad)
		return false;
	for (const auto& parts : level->MovingRoad->kinds)
		for (const MovingRoadSettings::Part& part : parts)
			if (std::ranges::count(part.cells, cell) > 0)
				return true;
	return false;
}

// Mud rides with its road and never leaves it, so the picture is chosen once.
void buildMud(Layer& mud)
{
	LayerLook look = mud_look;
	if (isOnMovingRoad(mud.cell()))
		look.layout = "Element02.1"; // rails and arrows show through
	mud.node = &addLayerNode(mud, look);
}

// The piece is frozen in between two sheets.
void buildFreeze(Layer& freeze)
{
	freeze.node = &addLayerNode(freeze);
	freeze.node2 = &addLayerNode(freeze, freeze_front);
}
}

const LayerLook freeze_look{
	.layout = "Element04", .z = -2, .splinters = &ice_shards, .sound = "QV_sand.mp3", .build = buildFreeze};
const LayerLook ice_cube_look{.layout = "Element01",
	.z = 46,
	.hides_piece = true,
	.splinters = &ice_shards,
	.sound = "QV_smash.mp3",
	.rest = byHitsLeft,
	.hit = hitIce};
const LayerLook frost_look{.layout = "Element09", .z = -3, .splinters = &ice_shards};
const LayerLook crate_look{.layout = "Element03",
	.hides_piece = true,
	.splinters = &wood_shards,
	.sound = "QV_grow.mp3",
	.rest = byHitsLeft,
	.hit = hitCrate};
const LayerLook mud_look{.layout = "Element02",
	.z = -4,
	.splinters = &mud_shards,
	.sound = "QV_green.mp3",
	.build = buildMud,
	.rest = byHitsLeft,
	.hit = hitMud};
const LayerLook lower_fence_look{.layout = "Element12",
	.offset = {0, -4},
	.z = 48,
	.splinters = &loose_leaves,
	.rest = byHitsLeft,
	.hit = hitFence};
const LayerLook left_fence_look{.layout = "Element11",
	.offset = {-4, 2},
	.z = 49,
	.splinters = &loose_leaves,
	.rest = byHitsLeft,
	.hit = hitFence};
