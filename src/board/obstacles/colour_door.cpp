#include "board/obstacles/colour_door.h"

#include "core/chance.h"

namespace
{
constexpr int fixed_doors_level = 1039; // its doors keep the colours that the level gives them
}

void prepareColourDoor(pCombat& board, Layer& door)
{
	if (board.wayPoint == fixed_doors_level)
		return;
	std::vector<int> free = board.pool.normalElimimateSets;
	for (const LayerPtr& other : board.buffData.all(pTYPE_Element_ColorDoor))
		std::erase(free, other->info.subType);
	if (!free.empty()) // else it keeps the colour that it has
		door.info.subType = free[randomUpTo(static_cast<int>(free.size())) - 1];
}

void readColourDoor(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].between(1, pNormalMax_ICON);
}
