#include "board_view/node_pool.h"

#include "engine/scene/layout_file.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace
{
// How the root of a layout stands when it is built.
struct Pose
{
	Point position, scale;
	float rotation = 0, opacity = 1;
	bool visible = true;
};

struct Kept
{
	NodePtr node;
	std::vector<NodePtr> parts; // all that its layout has built
};

struct Pool
{
	std::vector<Kept> nodes;
	std::size_t next = 0; // nodes come back roughly in the order in which they were taken
	Pose built;
};
std::map<std::string, Pool, std::less<>> pools;

constexpr struct
{
	const char* layout;
	int count;
} kept_for_every_level[] = {
	{"Gui17_20", 14},
	{"Gui17_21", 14},
	{"Gui17_22", 14},
	{"Gui17_23", 14},
	{"Gui17_24", 14},
	{"Gui17_25", 14},
	{"Gui17_26", 3},
	{"EffectB_02", 20},
	{"EffectB_04", 5},
	{"EffectA_05", 8},
	{"EffectA_15", 40},
	{"EffectA_16", 30},
	{"EffectA_18", 16},
	{"EffectA_19", 16},
	{"EffectA_20", 6},
	{"EffectA_21", 32},
	{"Gui17_13", 30},
	{"Gui01.13", 6},
	{"Gui17_10", 2},
};

Pool& poolOf(std::string_view layout)
{
	const auto found = pools.find(layout);
	return found != pools.end() ? found->second : pools.emplace(layout, Pool{}).first->second;
}

// A node that was taken but is not shown yet has a second owner: the code that took it.
bool isFree(const NodePtr& node)
{
	return !node->parent() && node.use_count() == 1;
}

void listParts(const Node& node, std::vector<NodePtr>& parts)
{
	for (const NodePtr& child : node.children())
	{
		parts.push_back(child);
		listParts(*child, parts);
	}
}

const NodePtr& addNode(Pool& pool, std::string_view layout)
{
	Kept& kept = pool.nodes.emplace_back(Kept{getLayoutNode(layout), {}});
	const Node& node = *kept.node;
	listParts(node, kept.parts);
	pool.built = {node.position, node.scale, node.rotation, node.opacity, node.visible};
	return kept.node;
}

// Stripes, riders, marks: whatever its last use has put on it, however deep.
void dropAllBut(const std::vector<NodePtr>& parts, Node& node)
{
	const std::vector<NodePtr>& children = node.children();
	for (std::size_t i = children.size(); i-- > 0;)
		if (std::find(parts.begin(), parts.end(), children[i]) != parts.end())
			dropAllBut(parts, *children[i]);
		else
			NodePtr(children[i])->remove();
}

void beginAnew(const Kept& kept, const Pose& built)
{
	Node& node = *kept.node;
	node.beginNewLife();
	node.position = built.position;
	node.scale = built.scale;
	node.squash = {1, 1};
	node.rotation = built.rotation;
	node.opacity = built.opacity;
	node.visible = built.visible;
	node.tag = no_tag;
	dropAllBut(kept.parts, node);
}
}

NodePtr getPreloadingResources(std::string_view layout, std::optional<Point> position)
{
	Pool& pool = poolOf(layout);
	NodePtr taken;
	for (std::size_t i = 0; i < pool.nodes.size() && !taken; ++i)
	{
		if (const Kept& kept = pool.nodes[pool.next]; isFree(kept.node))
		{
			beginAnew(kept, pool.built);
			taken = kept.node;
		}
		pool.next = (pool.next + 1) % pool.nodes.size();
	}
	if (!taken)
		taken = addNode(pool, layout);
	if (position)
		taken->position = *position;
	return taken;
}

void PVEGameLogicUIOninition()
{
	for (const auto& [layout, count] : kept_for_every_level)
	{
		Pool& pool = poolOf(layout);
		while (static_cast<int>(pool.nodes.size()) < count)
			addNode(pool, layout);
	}
}

void releaseLevelNodes()
{
	pools.clear();
	PVEGameLogicUIOninition();
}

float layoutSeconds(std::string_view layout, std::string_view timeline)
{
	const auto plan = layoutPlan(layout);
	if (!plan)
		return 0;
	const auto found = plan->book->timelines.find(timeline);
	return found == plan->book->timelines.end() ? 0 : found->second.length;
}
