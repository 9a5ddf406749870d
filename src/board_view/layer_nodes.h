// The pictures of what lies on the cells besides the pieces: ice, crates, mud, fences, monsters, doors. Here
// is what all of them share; each kind's own look stands in `obstacles/`.
#pragma once

#include "board/layers.h"
#include "board/records.h"
#include "board_view/sparks.h"

#include <string>

// From the start of a clearing. The timelines of pieces and layers show it at the same moments.
constexpr float pieces_burst_after = 0.1f; // they laugh and swell first
constexpr float layers_break_after = 0.2f; // with their sound; those without one break with the pieces

struct LayerLook
{
	const char* layout = nullptr;
	Point offset{}; // from the middle of its cell
	int z = 0;
	bool hides_piece = false;         // else its ears and arrows would stick out around the layer
	const Spray* splinters = nullptr; // whenever a hit breaks something off ...
	const char* sound = nullptr;      // ... and with them

	void (*build)(Layer&) = nullptr;             // none: `addLayerNode`, kept as the layer's `node`
	std::string (*rest)(const Layer&) = nullptr; // the timeline of its present state; none: "Timeline1"
	double (*hit)(const layerHit&) = nullptr;    // gives the seconds that the board waits; none: `breakLayer`
};

extern const Spray ice_shards, wood_shards, mud_shards, loose_leaves, puffs;

// One hit on a layer, as the player sees it. Gives the seconds after which the board goes on.
double showLayerHit(const layerHit& hit);

// --- What looks are made of.

// A node on the layer's cell that plays its rest; by the look of its kind, or by another one.
Node& addLayerNode(const Layer& layer);
Node& addLayerNode(const Layer& layer, const LayerLook& look);

// The layer goes, and flies to its counter when it counts. Gives the length of the timeline.
double breakLayer(const layerHit& hit, const std::string& timeline = "Timeline1over");

// The layer stays and plays this timeline; its counter shows the hit. Gives the usual wait.
double weakenLayer(const layerHit& hit, const std::string& timeline);
double onlyCountHit(const layerHit& hit); // ... for those whose own turn shows what becomes of them

// The layer stays, and rests in its new state when it breaks.
double changeLayer(const layerHit& hit);

// What this blow strikes bursts so many seconds after the clearing has begun.
float burstsAfter(const subAction& struck);

void restLater(const LayerPtr& layer, double seconds);
