// A river monster lies on four cells, and is drawn by the first of them.
#include "board_view/obstacles/looks.h"

namespace
{
// By what it throws: ice cubes, freezes, poison, jumpers, crystals, crates, swallow monsters.
constexpr struct
{
	const char* layout;
	Point offset;
} kinds[] = {
	{"Element31", {18, 5}},
	{"Element32", {18, 5}},
	{"Element33", {18, 5}},
	{"Element34", {18, 20}},
	{"Element35", {18, 30}},
	{"Element36", {18, 5}},
	{"Element37", {18, 17}},
};

void build(Layer& part)
{
	if (part.info.subType != 1)
		return;
	const auto& kind = kinds[part.value - pType_Monster_IceCube];
	LayerLook look = star_war_monster_look;
	look.layout = kind.layout;
	look.offset = kind.offset;
	Node& node = addLayerNode(part, look);
	part.node = &node;
	node.play("Refresh", [&node] { playIfKnown(node, "Standby"); });
}

std::string lurking(const Layer&)
{
	return "Standby";
}
}

const LayerLook star_war_monster_look{.z = 1, .build = build, .rest = lurking, .hit = onlyCountHit};
