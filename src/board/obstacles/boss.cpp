#include "board/obstacles/boss.h"

#include "board/game.h"
#include "board/layer_kinds.h"
#include "board/obstacles/targets.h"

#include <algorithm>

namespace
{
constexpr int blood_of_small_match = 1;
constexpr int blood_of_great_match = 2;

// On top of those that keep a piece out of every match.
constexpr LayerKinds shelter_from_shots = layersThat(layer_trait::covers_piece) |
	LayerKinds{pTYPE_Element_PosionFrog, pTYPE_Element_Bomb_Barrier, pTYPE_Element_Crystal,
		pType_Barrier_CNFill, pType_Barrier_RewardCoin};

struct Bosses
{
	std::optional<BossOrder> coming; // its entrance plays
	int look = 0;                    // of the one who is here
};

// On the road every drop of blood is a coin: the counter tells at which one the boss will fall.
void giveBlood(BoardBoss& boss, int blood)
{
	boss.blood = boss.originBlood = blood;
	if (const GoalRecord* coins = getTopTargetItem(pType_Barrier_CNFill))
	{
		boss.coinCount = coins->Index + blood;
		pveTopbarRefresh();
	}
}

void arrive(pCombat& board)
{
	Bosses& bosses = board.mechanics.of<Bosses>();
	const BossOrder order = *std::exchange(bosses.coming, std::nullopt);
	bosses.look = order.look;
	board.attempt.currSWMstep = board.step;
	BoardBoss& boss = board.attempt.SWMonster.emplace(BoardBoss{});
	boss.cd = order.cd;
	boss.level = order.level;
	giveBlood(boss, order.blood);
	showBoss(boss, order.look);
	if (order.look < first_cloud_boss)
		showBossGoal(true);
}

void loseStars(BoardBoss& boss, Cell cell, int shape)
{
	const bool small = shape == EOEliminatType_1 || shape == EOEliminatType_3;
	const int stars = small ? blood_of_small_match : blood_of_great_match;
	boss.blood = std::max(boss.blood - stars, 0);
	for (int star = 0; star < stars; ++star)
		pveRecorElementZ(pTYPE_Element_Clouds);
	if (GoalRecord* goal = getTopTargetItem(pTYPE_Element_Clouds))
		collectSWMonster(stars, *goal, {static_cast<double>(cell.row), static_cast<double>(cell.col)});
}

void loseCoin(BoardBoss& boss)
{
	--boss.blood;
	pveTopbarRefresh();
	if (boss.blood == 0)
		showBossGoal(false);
	if (GoalRecord* coins = pveRecorElementZ(pType_Barrier_CNFill).record)
		showBossCoin(*coins);
}
}

void createSWMonster(pCombat& board, BossOrder order)
{
	if (order.look < first_cloud_boss)
		board.attempt.lastSWMType = order.look;
	if (!std::exchange(board.mechanics.of<Bosses>().coming, order))
		showBossEntrance([&board] { arrive(board); });
}

bool isBossHereOrComing(pCombat& board)
{
	return board.attempt.SWMonster || board.mechanics.of<Bosses>().coming;
}

void leaveBossOneBlood(pCombat& board)
{
	if (std::optional<BossOrder>& coming = board.mechanics.of<Bosses>().coming)
		coming->blood = 1;
	else if (board.attempt.SWMonster)
		giveBlood(*board.attempt.SWMonster, 1);
}

bool isInValidRect(const pCombat& board, Cell cell)
{
	return std::ranges::any_of(board.attempt.currValidRect,
		[cell](const ValidRect& rect)
		{
			return rect.minRow <= cell.row && cell.row <= rect.maxRow && rect.minCol <= cell.col &&
				cell.col <= rect.maxCol;
		});
}

void decreaseSWMBlood(pCombat& board, Cell cell, int shape)
{
	if (!board.attempt.SWMonster || !isInValidRect(board, cell))
		return;
	showShotAtBoss(cell,
		[&board, cell, shape]
		{
			if (!board.attempt.SWMonster)
				return;
			if (board.attempt.SWMonster->blood > 0)
				loseStars(*board.attempt.SWMonster, cell, shape);
			showBossHurt(*board.attempt.SWMonster);
		});
}

void decreaseSWMBloodDirect(pCombat& board, Cell cell)
{
	if (!board.attempt.SWMonster)
		return;
	showShotAtBoss(cell,
		[&board]
		{
			if (board.attempt.SWMonster)
				showBossHurt(*board.attempt.SWMonster);
		});
	if (board.attempt.SWMonster->blood > 0)
		loseCoin(*board.attempt.SWMonster);
}

void beginBossAttack(pCombat& board)
{
	board.attempt.currSWMstep = board.step;
	showBossAttack();
}

void killBoss(pCombat& board, Done gone)
{
	board.attempt.currSWMstep = 0;
	showBossDeath(board.mechanics.of<Bosses>().look,
		[&board, gone]
		{
			board.attempt.SWMonster.reset();
			gone();
		});
}

std::vector<Cell> getNormalElementSet(
	const pCombat& board, int first_row, int last_row, int first_col, int last_col)
{
	return cellsWhere(
		[&](Cell cell)
		{
			return cell.row >= first_row && cell.row <= last_row && cell.col >= first_col &&
				cell.col <= last_col &&
				CheckIsEliminateEliment(board, cell, {.plainOnly = true, .normalOnly = true}) &&
				!board.buffData.has(cell, shelter_from_shots) && carriesNothing(board, cell);
		});
}
