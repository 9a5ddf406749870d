// The boss who walks to and fro above the board of cloud and road levels (`SWMonster` of the attempt). Here is
// what both share: how it comes, is hurt, shoots and dies. When it does so, and what its shots leave behind,
// is the business of `clouds.cpp` and of the road.
#pragma once

#include "board/attempt.h"
#include "board/view.h"

constexpr int first_cloud_boss = 8;

struct BossOrder
{
	int look = 1; // 1 to 7 on the road, 8 and 9 in the clouds
	int blood = 1;
	int cd = 0;    // moves between attacks
	int level = 1; // 1 to 5: its ring
};

// It makes its entrance above the board. When that has played, `SWMonster` is set and `currSWMstep` is the
// move count; until then nothing can hurt it.
void createSWMonster(pCombat& board, BossOrder order);
bool isBossHereOrComing(pCombat& board);

// The boss who is here, or on its way, has a single drop of blood: for a lesson.
void leaveBossOneBlood(pCombat& board);

bool isInValidRect(const pCombat& board, Cell cell); // one of the rectangles that a cloud level marks

// A cleared cell shoots at the boss; nothing happens without one.
void decreaseSWMBlood(pCombat& board, Cell cell, int shape); // in the clouds: only from a marked rectangle
void decreaseSWMBloodDirect(pCombat& board, Cell cell);      // on the road: one blood and one coin, at once

// The boss stands still and winds up, and `currSWMstep` becomes the move count. Its shots stand below.
void beginBossAttack(pCombat& board);

// It stops, `currSWMstep` becomes 0, and it plays its death. Then it is gone, `SWMonster` is none, and `gone`
// is called.
void killBoss(pCombat& board, Done gone);

// The plain animals of a rectangle that lie under nothing and carry nothing, column by column and from the
// bottom up: what a boss may shoot at.
std::vector<Cell> getNormalElementSet(
	const pCombat& board, int first_row, int last_row, int first_col, int last_col);

// --- What it asks of the view.

// Where the boss stands, or last stood, in rows and columns of the board: `cellPoint(row, col)`.
struct BoardPlace
{
	double row = 0;
	double col = 0;
};
BoardPlace bossPlace();

// So many coins fly from a place to a goal's counter and redraw it there; the caller has counted them.
// Without a frame they are the clouds' stars; "Demand_55" is the road's coin.
void collectSWMonster(int count, GoalRecord& goal, BoardPlace from, const char* frame = nullptr);

void showBossEntrance(Done done);
void showBoss(BoardBoss& boss, int look); // it appears with its ring and its blood bar, and begins to walk
void showShotAtBoss(Cell from, Done landed);
void showBossHurt(const BoardBoss& boss);
void showBossCoin(GoalRecord& goal); // it drops one, which flies to the counter
void showBossGoal(bool shown);       // the road's counter of bosses is seen only while there is one
void showBossAttack();
void fireBossShot(Cell at, Done landed); // `landed` comes with the impact, `bossShotSeconds()` later
double bossShotSeconds();
void endBossAttack();                    // it walks on
void showBossDeath(int look, Done done); // its picture is gone by then
