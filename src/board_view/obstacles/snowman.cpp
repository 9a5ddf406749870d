// The snowman waits behind four panes of ice, and is drawn by his first cell. Freed, he leaps for joy and
// comes down so hard that snow falls all over the board.
#include "board/obstacles/snowman.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/state/battle_table.h"

namespace
{
constexpr const char* quarter_layout = "Element23.1";
constexpr const char* breaking = "Timeline2";
constexpr const char* leaping = "Timeline2";

constexpr Point dust_place{0, -14};
constexpr float shakes_after = 2.0f / 15;
constexpr float jolt_seconds = 1.0f / 60;
constexpr Point jolts[] = {{0, 2}, {-2, -2}, {0, 2}, {2, 0}, {0, 2}, {-2, -2}, {0, 2}, {2, 0}, {0, 0}};

const Spray snow{.frames = {"Snowflake", "Fx_puff"},
	.count = 22,
	.seconds = 0.9f,
	.speed = 330,
	.gravity = -160,
	.start_scale = 0.8f,
	.end_scale = 0.3f,
	.area = 22};

void build(Layer& part)
{
	if (part.info.of<Snowman>().subType != anchor_part)
		return;
	part.node = &addLayerNode(part);
	for (const NodePtr& quarter : part.node->member("quarters")->children())
		quarter->play("Timeline1");
}

void snowManShakingAnimation(const std::vector<Cell>& targets)
{
	Node* layer = lowerEffects();
	Node* screen = gui17_Table.gameLayer.get();
	if (!layer || !screen)
		return;
	for (const Cell cell : targets)
		showEffect(layer, "Element23.5", cellPointOn(*layer, cell) + dust_place, "Timeline1");
	std::vector<ActionPtr> shake = actionList(wait(shakes_after));
	Point last;
	for (const Point jolt : jolts)
		shake.push_back(moveBy(jolt_seconds, jolt - std::exchange(last, jolt)));
	screen->run(sequenceOf(std::move(shake)));
}
}

const LayerLook snowman_look{
	.layout = "Element23", .offset = {19, 25}, .z = 1, .build = build, .hit = onlyCountHit};

double breakSnowmanQuarter(Layer& anchor, Cell quarter)
{
	if (Node* snowman = anchor.node.get())
	{
		const int tag = 1 + (quarter.col - anchor.col) + 2 * (quarter.row - anchor.row);
		snowman->member("quarters")->child(tag)->play(breaking);
		snowman->play("Cheer", [snowman] { snowman->play("Timeline1"); });
		spray(ice_shards, cellPoint(quarter));
	}
	return layoutSeconds(quarter_layout, breaking);
}

void playSnowManDestroyBarrierAnimation(
	const LayerPtr& anchor, const std::vector<Cell>& targets, bool first, Done landed)
{
	if (Node* snowman = anchor->node.get())
	{
		liftAboveBoard(*snowman);
		snowman->play(leaping);
	}
	later(layoutSeconds(snowman_look.layout, leaping),
		[=]
		{
			removeBarrierNodes(*anchor, false);
			spray(snow, cellPoint(anchor->row + 0.2, anchor->col + 0.5));
			if (first)
				snowManShakingAnimation(targets);
			landed();
		});
}
