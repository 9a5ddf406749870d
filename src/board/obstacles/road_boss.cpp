#include "board/obstacles/road_boss.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/boss.h"
#include "board/obstacles/road_monsters.h"
#include "board/obstacles/scatter.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <algorithm>

namespace
{
constexpr int looks = 7;
constexpr double next_shot_after = 0.5;
constexpr int free_moves[highest_road_boss] = {6, 8, 10, 10, 10};
constexpr int fence_hits = 2;
constexpr int lower_fence_chance = 5000; // in 10000

int& bossLevel(pCombat& board)
{
	return board.mechanics.of<RoadMonsters>().RoadMonsterLevel;
}

const RoadSettings::Boss& monsterInfo(pCombat& board)
{
	return board.mapCondition->roadInfo->monster[bossLevel(board) - 1];
}

// Never along the board's own edge, where it would be in nobody's way; the corner has no better side.
int drawFence(Cell cell)
{
	if (cell.row == 1)
		return pTYPE_Element_Barrie_Left;
	return cell.col == 1 || randomUpTo(10000) <= lower_fence_chance ? pTYPE_Element_Barrier_DOWN
																	: pTYPE_Element_Barrie_Left;
}

void strike(pCombat& board, Cell cell, RoadAttack attack)
{
	switch (attack)
	{
	case RoadAttack::iceCube:
		wipePiece(board, cell);
		return scatterLayer(board, cell, pBuffer_TYPE_IceCube);
	case RoadAttack::freeze:
		return scatterLayer(board, cell, pBuffer_TYPE_Freeze);
	case RoadAttack::poison:
		wipePiece(board, cell);
		return scatterLayer(board, cell, pTYPE_Element_Poison);
	case RoadAttack::crystal:
		wipePiece(board, cell);
		board.array[cell] = pTYPE_Element_Crystal;
		return showPiece(board, board.cells[cell]);
	case RoadAttack::jumper:
		return scatterLayer(board, cell, pTYPE_JUMP_MONSTER2);
	case RoadAttack::fence:
		for (int hit = 0, fence = drawFence(cell); hit < fence_hits; ++hit)
			board.buffData.insert(cell.key(), fence);
		return;
	case RoadAttack::swallow:
		return wipePiece(board, cell);
	}
}

void shoot(pCombat& board, Cell cell, RoadAttack attack, const Done& done)
{
	const Done takeEffect = [&board, cell, attack, done]
	{
		strike(board, cell, attack);
		done();
	};
	if (attack == RoadAttack::swallow)
		after(bossShotSeconds(), attemptLifetime(),
			[&board, cell, takeEffect] { playBossSwallow(board.cells[cell], takeEffect); });
	else
		fireBossShot(cell, takeEffect);
}

// A shot that finds no animal left is over at once.
void bigRoadMonsterAttack(pCombat& board, Done done)
{
	const RoadSettings::Boss& boss = monsterInfo(board);
	std::vector<Cell> targets = getNormalElementSet(board, 1, pMaxRow, 1, pMaxCol);
	const Done dealt = afterAll(boss.count, std::move(done));
	for (int shot = 0; shot < boss.count; ++shot)
		after(shot * next_shot_after, attemptLifetime(),
			[&board, target = drawOut(targets), attack = boss.type, dealt]
			{ target ? shoot(board, *target, attack, dealt) : dealt(); });
}
}

void createBigRoadMonster(pCombat& board)
{
	const int level = bossLevel(board) = std::min(bossLevel(board) + 1, highest_road_boss);
	const RoadSettings::Boss& boss = monsterInfo(board);
	createSWMonster(board, {.look = randomUpTo(looks), .blood = boss.blood, .cd = boss.cd, .level = level});
}

void attackIfDue(pCombat& board, Done done)
{
	if (board.step - board.attempt.currSWMstep != board.attempt.SWMonster->cd)
		return done();
	beginBossAttack(board);
	bigRoadMonsterAttack(board,
		[done = std::move(done)]
		{
			endBossAttack();
			done();
		});
}

void defeatRoadBoss(pCombat& board, Done done)
{
	RookieGuider2("4105");
	killBoss(board,
		[&board, done = std::move(done)]
		{
			board.coinStep = free_moves[bossLevel(board) - 1];
			setlastGameStep2(board.coinStep, false);
			showRewardcoinTip(done);
		});
}
