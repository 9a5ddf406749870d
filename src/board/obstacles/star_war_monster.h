// A river monster ("star war" in the names) stands on two by two cells, loses blood to what clears beside it,
// and strikes back.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/obstacles/block.h"
#include "board/turn_end.h"
#include "board/view.h"

struct StarWarSettings
{
	struct Monster
	{
		int type = 0;
		std::vector<int> attackInfo; // targets; how thick its ice is
		int blood = 0;
		int cd = 0; // moves between attacks
	};
	std::map<int, Monster> monsters;      // by the key of the lower left cell
	std::array<int, 4> monsterHitBlood{}; // by the kind of blow

	bool brings(int goal) const; // their blood, or what their attacks leave on the board
};
StarWarSettings readStarWar(const Field& level);

struct StarWarMonster : StarWarSettings::Monster
{
	LayerPtr anchor;
	int originBlood = 0;
	int curStep = 0;     // the move in which it last counted down
	int curCD = 0;       // moves until it strikes
	bool struck = false; // the view's own: a blow has yet to be seen ...
	int coins = 0;       // ... and these fly to the goal with it
	bool fallen = false; // the view's own: it has been seen to die
};

struct MonsterPart // one of its four layers
{
	std::weak_ptr<Layer> parent; // its anchor, by which it is known
};

struct StarWarMonsters
{
	std::map<int, StarWarMonster> elementStarWarMonster; // by the anchor's key
};
StarWarMonster* monsterOf(pCombat& board, const Layer& part); // none when it is gone

void refreshStarWarMonster(pCombat& board, const MapRecord& level);
void processStarWarMonster(pCombat& board, NextPhase next);

// It loses the blood that the level gives for this kind of blow (`monsterHitBlood`, from 1).
constexpr int blow_of_match = 1;
constexpr int blow_of_fired_piece = 2;
constexpr int blow_of_two_wrapped = 3;
constexpr int blow_of_two_bombs = 4;
void hitStarWarMonster(pCombat& board, const LayerPtr& part, int blow);

// --- What it asks of the view.
void showMonster(StarWarMonster& monster);
void showMonsterCoolDown(const StarWarMonster& monster);
void playStarWarMonsterBloodAnimation(StarWarMonster& monster, GoalRecord* goal); // it has lost some
void playMonsterAttack(const StarWarMonster& monster, const std::vector<Cell>& targets);
void playMonsterShot(const StarWarMonster& monster, Cell target, int code, Done landed); // brings this code
void playMonsterSwallow(const StarWarMonster& monster, nodeInfo& cell); // takes the piece's picture
void playMonsterDeath(StarWarMonster& monster, Done dead);
