// The honest list of what is missing. What one room asks of another is declared in a header; until the other
// one is built, the function stands here: it says so when the player asked for the thing, goes on, and
// answers no. This file shrinks, and in the end it is gone.
#include "board/attempt.h"
#include "board/game.h"
#include "board/mechanics/mechanics.h"
#include "core/steps.h"
#include "player/link.h"
#include "player/social_profiles.h"
#include "runtime/layouts.h"
#include "runtime/player.h"
#include "runtime/reports.h"
#include "runtime/screens.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

#include <nlohmann/json.hpp>

namespace
{
void goOn(std::function<void()> then)
{
	if (then)
		after(0, attemptLifetime(), std::move(then));
}

void notBuiltYet(const std::string& name)
{
	showTip(text(1315) + " (" + name + ")");
}
}

// --- Special obstacles.
void initTurbo(pCombat&) {}
void initRabbitHole(pCombat&) {}
void refreshStarWarMonster(pCombat&, const MapRecord&) {}
void initClounds(pCombat&, const MapRecord&) {}
void initRoadMonster(pCombat&, const MapRecord&) {}
void initMovingRoad(pCombat&, const MapRecord&) {}
void InitFlipDoorState(pCombat&) {}
bool hitRoadMonster(pCombat&, const subSet&, CellEntry&)
{
	return true;
}
void decreaseSWMBlood(pCombat&, Cell, int) {}
void hitStarWarMonster(pCombat&, const LayerPtr&, int) {}
void openLockedDoor(pCombat&, const LayerPtr&) {}

// --- The battle screen and what stands around a level.
int eggsChosen()
{
	return 0;
}
bool isOfferChosen(int)
{
	return false;
}
bool RookieGuider2(std::string_view, Lesson)
{
	return false;
}
const LessonBoard* lessonBoard(int)
{
	return nullptr;
}
int itemUseLimit(int)
{
	return 0;
}
void giveTempItem(int, Cell) {}
void playItemAnimate(int, BoosterLook) {}
void recordItemUseNum(int) {}
void reSetViewItemCount(int) {}
void showItemPointer(int, bool) {}
void setlastGameStep(int, bool) {}
void setlastGameStep2(int, bool) {}
void refreshPVERecorElementZ(GoalRecord&) {}
void pveTopbarRefresh() {}
void showScore(int, int) {}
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

// --- level ---
void preloadingMainResource() {}

bool PVECheckCanTouch()
{
	return false;
}

nlohmann::json boardReport()
{
	return nullptr;
}

std::optional<Point> cellOnScreen(int, int)
{
	return {};
}

bool armBooster(int)
{
	return false;
}

bool playLevelRecord(const std::filesystem::path&)
{
	return false;
}

// --- player ---
void startLogin(int)
{
	notBuiltYet("startLogin");
}

void signInWithFacebook()
{
	notBuiltYet("signInWithFacebook");
}

void signInWithWeChat()
{
	notBuiltYet("signInWithWeChat");
}

// --- tutorial ---
bool checkIsRookieStep()
{
	return false;
}

// --- dialogs ---
void ShowBugFeedback()
{
	notBuiltYet("ShowBugFeedback");
}

void ShowLoginWexin(int)
{
	notBuiltYet("ShowLoginWexin");
}

// --- the link to the servers ---
bool CheckNetConnected(bool)
{
	return false;
}
void connectToGate() {}
void sendMessage(int, std::int64_t, const Value::List&) {}
void checkLoginTime() {}

// --- what the player's data asks of the screen ---
void waitForAnswer(bool) {}
void answerHasCome() {}
void showGain(const BasicRecord&, const BasicRecord&) {}
void showTooManyWaiting(bool) {}
void showDataWasReplaced(std::int64_t) {}
void showReplacedData() {}
void compareClocks(std::int64_t) {}
void continueTutorial(std::int64_t) {}

// --- names and pictures from the social network ---
void weChatFriendMgr::updateSelfInfo(Packet&) {}
void weChatFriendMgr::updateInfo(Packet&) {}
void weChatFriendMgr::updateOtherSimpleInfo(Packet&) {}
