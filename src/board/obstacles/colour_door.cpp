#include "board/obstacles/colour_door.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr int fixed_doors_level = 1039; // its doors keep the colours that the level gives them
constexpr double doors_turn_after = 0.5;
constexpr double colour_comes_after = 0.2;

// One that no door on the board has; when there is none it keeps its own.
void takeFreeColour(const pCombat& board, Layer& door)
{
	std::vector<int> free = board.pool.normalElimimateSets;
	for (const LayerPtr& other : board.buffData.all(pTYPE_Element_ColorDoor))
		std::erase(free, other->info.of<ColourDoor>().subType);
	int& colour = door.info.of<ColourDoor>().subType;
	colour = drawOut(free).value_or(colour);
}

void turnDoorsThatCollected(pCombat& board)
{
	for (const LayerPtr& door : board.buffData.all(pTYPE_Element_ColorDoor))
	{
		if (!std::exchange(door->info.of<ColourDoor>().willProcess, false))
			continue;
		playColourDoorTurns(door);
		after(colour_comes_after, attemptLifetime(),
			[&board, door]
			{
				takeFreeColour(board, *door);
				showDoorColour(*door);
			});
	}
}
}

void prepareColourDoor(pCombat& board, Layer& door)
{
	if (board.wayPoint != fixed_doors_level)
		takeFreeColour(board, door);
}

void processColorDoor(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_ColorDoor))
		return next();
	after(doors_turn_after, attemptLifetime(),
		[&board, next]
		{
			turnDoorsThatCollected(board);
			next();
		});
}

LayerInfo readColourDoor(const Field& field)
{
	return ColourDoor{.subType = field["subType"].between(1, pNormalMax_ICON)};
}

void checkColourDoors(const Field& layers, const MapRecord& level)
{
	std::ptrdiff_t doors = 0;
	for (const auto& [key, cell] : level.pBuffData)
		doors += std::ranges::count(cell, pTYPE_Element_ColorDoor, &StartLayer::type);
	if (doors > level.eliminatElements.randomNum)
		layers.refuse("there are more colour doors than colours");
}
