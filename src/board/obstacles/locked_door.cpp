#include "board/obstacles/locked_door.h"

std::vector<LayerPtr> locksOf(const pCombat& board, const Layer& door)
{
	std::vector<LayerPtr> locks = board.buffData.all(pTYPE_Locked_Door);
	std::erase_if(locks,
		[&](const LayerPtr& lock)
		{ return lock->info.subType != sub_type_lock || lock->info.pKey != door.key(); });
	return locks;
}
