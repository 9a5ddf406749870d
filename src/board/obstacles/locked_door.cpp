#include "board/obstacles/locked_door.h"

std::vector<LayerPtr> locksOf(const pCombat& board, const Layer& door)
{
	std::vector<LayerPtr> locks = board.buffData.all(pTYPE_Locked_Door);
	std::erase_if(locks,
		[&](const LayerPtr& lock)
		{ return lock->info.subType != sub_type_lock || lock->info.pKey != door.key(); });
	return locks;
}

void readLockedDoor(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].oneOf({sub_type_door, sub_type_lock});
	if (info.subType == sub_type_lock)
	{
		info.pKey = field["pKey"].cellKey();
		return;
	}
	info.direction = field["direction"].between(1, 4);
	info.count = field["count"].atLeast(1);
	info.cd = field["cd"].atLeast(1);
	if (field["currCD"].given())
		info.currCD = field["currCD"].atLeast(0);
}
