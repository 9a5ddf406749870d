// What the game asks for and nobody has built yet. Each answers no, runs what was to follow, and lets the
// game go on around it. This file shrinks, and in the end it is gone.
#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board/moves.h"
#include "board/reshuffle.h"
#include "board/scores.h"
#include "board/tips.h"
#include "core/steps.h"

namespace
{
void goOn(std::function<void()> then)
{
	if (then)
		after(0, attemptLifetime(), std::move(then));
}
}

// --- The board's second half: moves, reshuffle, tips, scores, boosters.
void FindOne(pCombat&) {}
void clearIntelligen(pCombat&) {}
void resetArray(pCombat&, const char*, std::function<void()> then)
{
	goOn(std::move(then));
}
void generateTipAction(pCombat&, int, int, std::function<void()> then)
{
	goOn(std::move(then));
}
void doTipAnimationQueue(pCombat&) {}
int EliminateTypeConvertToScore(int, int)
{
	return 0;
}
void calculateScoreByAction(pCombat&, matchAction&) {}
int calculateScoreByBarrier(layerHit&, const matchAction&)
{
	return 0;
}
UseAnswer checkUseItem(pCombat&, int)
{
	return UseAnswer::refused;
}
void UseItem(pCombat&, int, bool) {}
bool pveCheckItemCanUse(pCombat&, const nodeInfo&, int)
{
	return false;
}
bool useArmedItemOn(pCombat&, Cell)
{
	return false;
}
void disarmItem(pCombat&) {}

// --- The battle screen and what stands around a level.
void battlePlaySound(int, const char*) {}
int eggsChosen()
{
	return 0;
}
bool isOfferChosen(int)
{
	return false;
}
int playCountPve(int)
{
	return 0;
}
bool RookieGuider2(std::string_view, Lesson)
{
	return false;
}
const LessonBoard* lessonBoard(int)
{
	return nullptr;
}
int getItemCount(int)
{
	return 0;
}
int getLimitItemCount(int)
{
	return 0;
}
int itemUseLimit(int)
{
	return 0;
}
void sendUsePropRequest(int, int) {}
void playItemAnimate(int, BoosterLook) {}
void reSetViewItemCount(int) {}
void showItemPointer(int, bool) {}
void setlastGameStep(int, bool) {}
void setlastGameStep2(int, bool) {}
void refreshPVERecorElementZ(GoalRecord&) {}
void pveTopbarRefresh() {}
void showScore(int, int) {}
void levelInfoWriteIntoFile() {}
void pveEnJoyTime(std::function<void()> shown)
{
	goOn(std::move(shown));
}
void closeEnJoyTime(std::function<void()> then)
{
	goOn(std::move(then));
}
void showPVERecommendAddStepTips(std::function<void()> done)
{
	goOn(std::move(done));
}
void showPVERecommendWinTips(std::function<void()> done)
{
	goOn(std::move(done));
}
void showPVEGameEndViewUsedOut()
{
	PgameEnd(false);
}
void showReliveTip(std::function<void()> revived)
{
	goOn(std::move(revived));
}
void pveReOpenTimeType() {}
void levelEnded(bool) {}
bool canOfferAdsInGame()
{
	return false;
}
void showAdsShipInGame() {}
