// A rabbit wears the colour of the animals that it matches with. One that gets out snatches the goals.
#include "board/obstacles/rabbit.h"
#include "board/game.h"
#include "board_view/obstacles/climbing.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"

namespace
{
constexpr Point hole_place{1, -17};
constexpr int hole_z = -2;
constexpr Point exit_place{0, 16};
constexpr Point top_of_hop{0, 18.5f};
constexpr float crouch = 0.1f;
constexpr float hop_up = 0.24f;
constexpr float hop_down = 0.34f;
constexpr float passed_drops = 0.4f;
constexpr double out_of_hole = 0.88;

constexpr double snatches_after = 1;
constexpr double runs_after = 2;
constexpr double gone_after = 2.7;
constexpr float goal_flight = 0.59f;
constexpr float goal_turns = 1080; // degrees
constexpr Point paws{0, -4};

void createRabbitNode(Node& rabbit, const nodeInfo& piece)
{
	showFrame(rabbit, "open", numbered("Rabbit_", piece.iconIndex));
	showFrame(rabbit, "shut", numbered("Rabbit_", piece.iconIndex, "_shut"));
	showFrame(rabbit, "glad", numbered("Rabbit_", piece.iconIndex, "_glad"));
}

// The icon stays on the top bar, which lies above all effects.
void snatch(const GoalRecord& goal, const Node& thief)
{
	Node* counter = goal.node.get();
	if (!counter)
		return;
	counter->visible = false;
	Node& bar = *counter->parent();
	const Point to = thief.positionIn(bar) + paws;
	const auto icon = std::make_shared<Sprite>(goal.icon);
	icon->position = counter->member("icon")->positionIn(bar);
	icon->scale = {0.7f, 0.7f};
	bar.addChild(icon, climber_z + 1);
	icon->run(sequence(together(easeIn(moveTo(goal_flight, to)), scaleTo(goal_flight, 0.3f),
						   rotateBy(goal_flight, goal_turns)),
		removeNode()));
}
}

PieceLook rabbitPiece(const nodeInfo&)
{
	return {.layout = "Element27", .rest = "Timeline1", .exit = "Timeline4", .dress = createRabbitNode};
}

void addRabbitHole(Cell cell)
{
	if (Node* board = boardLayer())
	{
		const NodePtr hole = getLayoutNode("Gui17_47", cellPoint(cell) + hole_place);
		hole->play("Timeline4");
		board->addChild(hole, hole_z);
	}
}

void markRabbitExit(Cell cell)
{
	if (Node* above = upperEffects())
	{
		const auto flags = std::make_shared<Sprite>("Rabbit_exit");
		flags->position = cellPointOn(*above, cell) + exit_place;
		above->addChild(flags);
	}
}

// The player may take it before it has landed: so it stays on its cell, and only its picture jumps.
void randomPutInRabbitElement(nodeInfo& rabbit)
{
	createPVECrystalView(rabbit);
	Node* node = rabbit.node.get();
	if (!node)
		return;
	const Point hole = cellPoint(rabbit.cell()) + hole_place;
	showEffect(boardLayer(), "Gui17_47", hole, "Timeline3", hole_z);
	spray(mud_shards, hole);
	const int z = node->z();
	node->setZ(climber_z);
	node->play("OutOfHole");
	later(out_of_hole,
		[z, landed = rabbit.node]
		{
			if (landed && landed->parent() == boardLayer())
				landed->setZ(z);
		});
}

void elementRabbitMoveUp(nodeInfo& rabbit, Cell from)
{
	if (rabbit.node)
		playIfKnown(*rabbit.node, "Timeline2");
	travelAboveBoard(rabbit, from, climber_z,
		[](Point to)
		{
			return sequence(
				wait(crouch), easeOut(moveTo(hop_up, to + top_of_hop)), easeIn(moveTo(hop_down, to)));
		});
}

void elementNormalMoveDown(nodeInfo& passed, Cell from)
{
	travelAboveBoard(passed, from, passed_z, [](Point to) { return easeInOut(moveTo(passed_drops, to)); });
}

void rabbitMoveToEnd(nodeInfo& rabbit, Done gone)
{
	if (Node* node = rabbit.node.get())
	{
		liftAboveBoard(*node, climber_z);
		playIfKnown(*node, "Timeline3");
	}
	later(snatches_after,
		[thief = rabbit.node]
		{
			if (thief)
				for (const GoalRecord& goal : PGameData.pCRecords)
					snatch(goal, *thief);
		});
	later(runs_after,
		[thief = rabbit.node]
		{
			if (thief)
				playIfKnown(*thief, "Timeline5");
		});
	later(gone_after, std::move(gone));
}
