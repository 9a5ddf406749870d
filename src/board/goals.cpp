#include "board/goals.h"

#include "board/attempt.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/jumper.h"
#include "board/obstacles/swallow_monster.h"

namespace
{
bool hasGoal(int kind)
{
	return getTopTargetItem(kind) != nullptr;
}

void countPiece(subAction& part, int kind)
{
	const Counted counted = pveRecorElementZ(kind);
	part.willMoveto = counted.found;
	part.pCRecord = counted.record;
}

void countLayer(layerHit& hit)
{
	const Counted counted = pveRecorElementZ(hit.code);
	hit.willMoveto = counted.found;
	hit.pCRecord = counted.record;
}

void countForDoor(pCombat& board, subAction& part)
{
	for (const LayerPtr& layer : board.buffData.all(pTYPE_Element_ColorDoor))
		if (ColourDoor& door = layer->info.of<ColourDoor>();
			door.subType == colourOf(part.value) && part.value > 0)
		{
			countPiece(part, pTYPE_Element_ColorDoor);
			part.colorDoor = layer;
			door.willProcess = true;
			return;
		}
}

void countCloud(pCombat& board, layerHit& hit)
{
	if (!hit.barrier)
		return;
	int& holds = hit.barrier->info.of<Cloud>().subType;
	switch (holds)
	{
	case pTYPE_Element_Cloud_Stone1:
		countLayer(hit);
		holds = -1;
		break;
	case pTYPE_Element_Cloud_Stone2:
		countLayer(hit);
		countLayer(hit);
		holds = 0;
		board.attempt.colorStone = true;
		break;
	case pTYPE_Element_Cloud_cloud2:
		holds = pTYPE_Element_Cloud_cloud1;
		break;
	default:
		holds = 0;
	}
}
}

void countClearedPiece(pCombat& board, subAction& part, int shape)
{
	const bool clears = part.eliminateType == PVEANIMATE_ELIMINATE;
	if (hasGoal(pTYPE_EOEliminatType4T5) || hasGoal(pTYPE_EOEliminatType4TL))
	{
		if (shape == EOEliminatType4T5)
			pveRecorElementZ(pTYPE_EOEliminatType4T5);
		else if (shape == EOEliminatType4TL)
			pveRecorElementZ(pTYPE_EOEliminatType4TL);
	}
	else if (clears && hasGoal(pTYPE_EOEliminatType_4) &&
		(CheckIsStripe(part.value) || shape == EOEliminatType4T5))
	{
		countPiece(part, pTYPE_EOEliminatType_4);
	}
	else if (clears && hasGoal(pTYPE_EOEliminatType_4_USEROW) &&
		(CheckIsBendUse(part.value) || shape == EOEliminatTypeLT5))
	{
		countPiece(part, pTYPE_EOEliminatType_4_USEROW);
	}
	else if (hasGoal(pTYPE_Element_ColorDoor))
	{
		countForDoor(board, part);
	}
	else if (hasGoal(pTYPE_Element_Rabbit) && board.cells[part.cell()].subType == pTYPE_Element_Rabbit)
	{
		return; // it counts when it goes (`animation.cpp`), and not for its colour
	}
	else if (checkIsCombinant(part.value) || checkIsCombinant2(part.value))
	{
		if (checkIsCombinant2(part.value) && part.oldValue == pTYPE_NONE)
			countPiece(part, pTYPE_Element_Combinant2);
	}
	else if (CheckIsCrystal(part.value) && hasGoal(pTYPE_Element_Crystal))
	{
		countPiece(part, pTYPE_Element_Crystal);
	}
	else if (colourOf(part.value) > 0)
	{
		countPiece(part, colourOf(part.value));
	}
}

void countHit(pCombat& board, layerHit& hit)
{
	if (checkMutilBarrier(hit.code))
	{
		const bool is_gone = hit.barrier && hit.barrier->isUsedUp();
		if (is_gone || hit.code == pTYPE_Element_Reclaim)
			countLayer(hit);
	}
	else if (hit.code == pTYPE_Element_Clouds)
	{
		countCloud(board, hit);
	}
	else if (hit.code == pTYPE_JUMP_MONSTER2)
	{
		if (hit.barrier && claimSplitterForGoal(*hit.barrier))
			countLayer(hit);
	}
	else if (hit.code == pTYPE_JUMP_MONSTER3)
	{
		if (!hit.barrier || !isSwallowMonsterBeaten(*hit.barrier))
			return;
		countLayer(hit);
		if (auto& settings = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
			settings && settings->currentstep == -1)
			settings->currentstep = 0;
	}
	else if (hit.code != pTYPE_Element_SnowMan &&
		hit.code != pTYPE_Element_IceStorm) // it counts as it bursts
	{
		countLayer(hit);
	}
}
