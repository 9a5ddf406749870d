// The door's keeper throws a chain the way its arrow points. Its lamps are the moves until it does.
#include "board/obstacles/locked_door.h"

#include "board/attempt.h"
#include "board/view.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "engine/scene/actions.h"

#include <algorithm>

namespace
{
constexpr int most_lamps = 5;
constexpr float beam_takes = 0.3f; // to reach out, and as long to fade

float turnOf(DoorFacing facing)
{
	return facing == DoorFacing::left ? 180
		: facing == DoorFacing::up    ? 270
		: facing == DoorFacing::down  ? 90
									  : 0;
}

void showLamps(const Layer& door, int moves)
{
	if (door.node)
		showFrame(*door.node, "lamps", numbered("Door_lamps_", std::clamp(moves, 0, most_lamps)));
}

int movesLeft(const Layer& layer)
{
	const LockedDoor& door = layer.info.of<LockedDoor>();
	return door.cd - door.currCD;
}

std::string atRest(const Layer& layer)
{
	if (layer.info.of<LockedDoor>().subType == sub_type_door)
		return movesLeft(layer) == 1 ? "Timeline2" : "Timeline1";
	const LayerPtr door = PGameData.combat ? doorOf(*PGameData.combat, layer) : nullptr;
	return timelineNumber(door ? door->info.of<LockedDoor>().direction : 1);
}

void build(Layer& layer)
{
	const bool is_lock = layer.info.of<LockedDoor>().subType == sub_type_lock;
	LayerLook look = locked_door_look;
	if (is_lock)
	{
		look.layout = "Element38.1";
		--look.z; // the door's beam passes over its locks
	}
	layer.node = &addLayerNode(layer, look);
	if (is_lock)
		return;
	layer.node->member("aim")->rotation = turnOf(facingOf(layer));
	showLamps(layer, movesLeft(layer));
}

void shootBeam(Node& beam, int cells)
{
	beam.stopActions();
	beam.visible = true;
	beam.scale = {0, 1};
	beam.run(sequence(
		easeOut(scaleXTo(beam_takes, static_cast<float>(cells))), easeIn(scaleYTo(beam_takes, 0)), hide()));
}
}

const LayerLook locked_door_look{
	.layout = "Element38", .offset = {0, -6}, .z = 71, .build = build, .rest = atRest, .hit = onlyCountHit};

void showLockedDoorCount(const LayerPtr& door)
{
	showLamps(*door, movesLeft(*door));
	showBarrierState(*door);
}

void playLockedDoorLocks(const LayerPtr& door, const std::vector<LayerPtr>& new_locks, int all_locks)
{
	if (!door->node)
		return;
	showLamps(*door, 0);
	playThenRest(door, "Timeline3");
	for (const char* beam : {"beam1", "beam2"})
		shootBeam(*door->node->member(beam), all_locks);
	for (const LayerPtr& lock : new_locks)
		if (lock->node)
			springUp(*lock->node, beam_takes / 2);
}

void playLockedDoorOpenAnimation(const LayerPtr& door, const std::vector<LayerPtr>& locks)
{
	const LockedDoor& info = door->info.of<LockedDoor>();
	const std::string opening = timelineNumber(info.direction, "over");
	for (const LayerPtr& lock : locks)
		if (Node* node = lock->node.get())
		{
			lock->node = nullptr;
			node->play(opening);
			node->run(sequence(wait(node->timelineLength(opening)), removeNode()));
		}
	// After a hit it takes one move more to begin counting.
	showLamps(*door, info.currCD == 0 ? info.cd : info.cd + 1);
	playThenRest(door, "Timeline4");
}
