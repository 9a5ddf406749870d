#include "board/obstacles/star_war_monster.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

namespace
{
constexpr int plain_meal = 5; // pieces that are swallowed where there is no special one
constexpr int fence_height = 2;
constexpr int lower_fence_chance = 5000; // in 10000
constexpr double swallow_takes = 0.6;

// By the monster's kind.
constexpr struct
{
	double wind_up;    // seconds until the first target's turn ...
	double next_after; // ... and from one to the next
	int leaves;        // what a goal can count afterwards
} attacks[] = {
	{0.8333, 0, pBuffer_TYPE_IceCube},
	{0.5, 0.2, pBuffer_TYPE_Freeze},
	{1.0 / 6, 1.0 / 3, pTYPE_Element_Poison},
	{0.8333, 0, pTYPE_JUMP_MONSTER},
	{0.8333, 0, pTYPE_Element_Crystal},
	{0.8333, 0, pTYPE_Element_Barrier_DOWN},
	{0.6, 0, pTYPE_NONE},
};

// Some of the pieces that were free when the pass began. What one monster draws, the next one attacks too.
struct Targets
{
	std::vector<Cell> free;
	std::vector<Cell> drawn; // column by column

	void getPointToChange(int count)
	{
		for (; count > 0 && !free.empty(); --count)
			drawn.push_back(*drawOut(free));
		std::ranges::sort(drawn, {}, [](Cell cell) { return std::pair(cell.col, cell.row); });
	}
};

struct Pieces
{
	Targets plain;
	Targets special;
	Targets all;
};

Pieces getNormalAndSpecialSet(const pCombat& board)
{
	Pieces pieces;
	pieces.all.free = cellsWhere([&](Cell cell) { return isFreePiece(board, cell); });
	for (const Cell cell : pieces.all.free)
		(CheckIsSpecial(board.array[cell]) ? pieces.special : pieces.plain).free.push_back(cell);
	return pieces;
}

std::vector<Cell> drawAnew(Targets targets, int count)
{
	targets.getPointToChange(count);
	return targets.drawn;
}

std::vector<Cell> targetsOf(const pCombat& board, const StarWarMonster& monster, const Pieces& shared)
{
	if (monster.type == pType_Monster_Barrier)
		return drawAnew(getNormalAndSpecialSet(board).all, monster.attackInfo[0]);
	if (monster.type != pType_Monster_Swallow)
		return shared.plain.drawn;
	return shared.special.drawn.empty() ? drawAnew(getNormalAndSpecialSet(board).plain, plain_meal)
										: shared.special.drawn;
}

int drawFence(Cell cell)
{
	const bool lower = cell.row != 1 && (cell.col == 1 || randomUpTo(10000) <= lower_fence_chance);
	return lower ? pTYPE_Element_Barrier_DOWN : pTYPE_Element_Barrie_Left;
}

// Another monster may have struck here since the cell was drawn.
void land(pCombat& board, Cell cell, int code, int thickness)
{
	const bool thickens = code == pBuffer_TYPE_IceCube && board.buffData.has(cell, code);
	if (!thickens && !isFreePiece(board, cell))
		return;
	if (code == pBuffer_TYPE_IceCube || code == pTYPE_Element_Poison || code == pTYPE_Element_Crystal)
		wipePiece(board, cell);
	if (code == pTYPE_Element_Crystal)
	{
		board.array[cell] = code;
		showPiece(board, board.cells[cell]);
	}
	else
	{
		for (int put = 0; put < thickness; ++put)
			if (const LayerPtr layer = board.buffData.insert(cell.key(), code); code == pTYPE_JUMP_MONSTER)
				setMonsterPosition(*layer, board.cells[cell]);
	}
	pveRandomParticleEffect(cell);
}

void swallow(pCombat& board, const StarWarMonster& monster, Cell cell, const Done& done)
{
	if (isFreePiece(board, cell))
	{
		playMonsterSwallow(monster, board.cells[cell]);
		removePiece(board, cell);
	}
	after(swallow_takes, attemptLifetime(), done);
}

void strike(pCombat& board, const StarWarMonster& monster, Cell cell, const Done& done)
{
	if (monster.type == pType_Monster_Swallow)
		return swallow(board, monster, cell, done);
	if (monster.type == pType_Monster_IceCube)
	{
		land(board, cell, pBuffer_TYPE_IceCube, monster.attackInfo[1]);
		return done();
	}
	const bool fence = monster.type == pType_Monster_Barrier;
	const int code = fence ? drawFence(cell) : attacks[monster.type - pType_Monster_IceCube].leaves;
	playMonsterShot(monster, cell, code,
		[&board, cell, code, fence, done]
		{
			land(board, cell, code, fence ? fence_height : 1);
			done();
		});
}

void starWarMonsterAttack(
	pCombat& board, const StarWarMonster& monster, const Pieces& shared, const Done& done)
{
	const auto& attack = attacks[monster.type - pType_Monster_IceCube];
	const std::vector<Cell> targets = targetsOf(board, monster, shared);
	playMonsterAttack(monster, targets);
	double delay = attack.wind_up;
	if (targets.empty())
	{
		after(delay, attemptLifetime(), done);
		return;
	}
	const Done landed = afterAll(targets.size(), done);
	for (const Cell cell : targets)
	{
		after(delay, attemptLifetime(),
			[&board, &monster, cell, landed] { strike(board, monster, cell, landed); });
		delay += attack.next_after;
	}
}

void die(pCombat& board, StarWarMonster& monster, const Done& done)
{
	playMonsterDeath(monster,
		[&board, anchor = monster.anchor->cell(), done]
		{
			for (const Cell cell : blockAt(anchor))
				if (const LayerPtr part = board.buffData.getIsExist(cell.key(), monster_parts))
				{
					board.buffData.deleteBarrier(part);
					removeBarrierNodes(*part, false);
					wipePiece(board, cell);
				}
			board.mechanics.of<StarWarMonsters>().elementStarWarMonster.erase(anchor.key());
			done();
		});
}

// Once a move, however often the chain comes by.
void coolDown(const pCombat& board, StarWarMonster& monster)
{
	if (board.step <= monster.curStep)
		return;
	monster.curStep = board.step;
	--monster.curCD;
	showMonsterCoolDown(monster);
}

bool takesItsTurn(const StarWarMonster& monster)
{
	return monster.blood <= 0 || monster.curCD == 0;
}
}

void refreshStarWarMonster(pCombat& board, const MapRecord& level)
{
	for (const auto& [key, settings] : level.monsterInfo->monsters)
	{
		StarWarMonster& monster = board.mechanics.of<StarWarMonsters>().elementStarWarMonster[key];
		static_cast<StarWarSettings::Monster&>(monster) = settings;
		monster.originBlood = settings.blood;
		monster.curStep = board.step;
		monster.curCD = settings.cd;
		for (const Cell cell : blockAt(getRowCol(key)))
		{
			wipePiece(board, cell);
			const LayerPtr part = board.buffData.insert(cell.key(), settings.type);
			if (!monster.anchor)
				monster.anchor = part;
			part->info = MonsterPart{monster.anchor};
		}
		showMonster(monster);
	}
}

void hitStarWarMonster(pCombat& board, const LayerPtr& part, int blow)
{
	StarWarMonster* monster = monsterOf(board, *part);
	if (!monster)
		return;
	// Two special pieces strike while their swap is still tried: should that win, the move plays first.
	if (!board.attempt.PassCondition)
		board.attempt.playAnimating = true;
	const int damage = board.mapCondition->monsterInfo->monsterHitBlood[blow - 1];
	GoalRecord* goal = nullptr;
	for (int point = 0; point < damage; ++point)
		goal = pveRecorElementZ(pType_StarWarMonster).record;
	monster->blood -= damage;
	playStarWarMonsterBloodAnimation(*monster, goal);
}

StarWarMonster* monsterOf(pCombat& board, const Layer& part)
{
	auto& monsters = board.mechanics.of<StarWarMonsters>().elementStarWarMonster;
	const LayerPtr anchor = part.info.of<MonsterPart>().parent.lock();
	const auto found = anchor ? monsters.find(anchor->key()) : monsters.end();
	return found == monsters.end() ? nullptr : &found->second;
}

void processStarWarMonster(pCombat& board, NextPhase next)
{
	if (!board.mapCondition->monsterInfo)
		return next();
	const Done close = [&board, next] { resolveRunsAndHolesOr(board, next); };
	auto& monsters = board.mechanics.of<StarWarMonsters>().elementStarWarMonster;
	std::size_t acting = 0;
	for (auto& [key, monster] : monsters)
	{
		coolDown(board, monster);
		acting += takesItsTurn(monster);
	}
	if (acting == 0)
		return close();

	const Done done = afterAll(acting, close);
	Pieces shared = getNormalAndSpecialSet(board);
	for (auto& [key, monster] : monsters)
	{
		shared.plain.getPointToChange(monster.attackInfo[0]);
		shared.special.getPointToChange(monster.attackInfo[0]);
		if (monster.blood <= 0)
		{
			die(board, monster, done);
		}
		else if (monster.curCD == 0)
		{
			monster.curCD = monster.cd;
			starWarMonsterAttack(board, monster, shared, done);
		}
	}
}

bool StarWarSettings::brings(int goal) const
{
	const int left = goal == pTYPE_Element_Barrie_Left ? pTYPE_Element_Barrier_DOWN : goal;
	const auto leavesIt = [&](const auto& entry)
	{ return attacks[entry.second.type - pType_Monster_IceCube].leaves == left; };
	return goal == pType_StarWarMonster || (goal != pTYPE_NONE && std::ranges::any_of(monsters, leavesIt));
}

StarWarSettings readStarWar(const Field& level)
{
	StarWarSettings settings;
	CellSet taken;
	for (const auto& [key, entry] : level["monsterInfo"].byCell())
	{
		for (const Cell cell : blockAt(getRowCol(key)))
		{
			if (!cell.isOnBoard() || taken.has(cell))
				entry.refuse("a monster needs four cells of its own");
			taken.add(cell);
		}
		StarWarSettings::Monster& monster = settings.monsters[key];
		monster.type = entry["type"].between(pType_Monster_IceCube, pType_Monster_Swallow);
		for (const Field& amount : entry["attackInfo"].list())
			monster.attackInfo.push_back(amount.atLeast(1));
		if (monster.attackInfo.size() < (monster.type == pType_Monster_IceCube ? 2u : 1u))
			entry["attackInfo"].refuse("expected the number of targets, and for ice how thick it is");
		monster.blood = entry["blood"].atLeast(1);
		monster.cd = entry["cd"].atLeast(1);
	}
	const std::vector<Field> blows = level["monsterHitBlood"].list();
	if (blows.size() != settings.monsterHitBlood.size())
		level["monsterHitBlood"].refuse("expected four amounts");
	for (std::size_t blow = 0; blow < blows.size(); ++blow)
		settings.monsterHitBlood[blow] = blows[blow].atLeast(0);
	return settings;
}
