// The honest list of what is missing. What one room asks of another is declared in a header; until the other
// one is built, the function stands here: it says so when the player asked for the thing, goes on, and
// answers no. This file shrinks, and in the end it is gone.
#include "board/attempt.h"
#include "board/game.h"
#include "board/mechanics/mechanics.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "player/link.h"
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
bool RookieGuider2(std::string_view, Lesson)
{
	return false;
}
const LessonBoard* lessonBoard(int)
{
	return nullptr;
}
void showReliveTip(std::function<void()> revived)
{
	goOn(std::move(revived));
}
bool canOfferAdsInGame()
{
	return false;
}
void showAdsShipInGame() {}

// --- What the map leads to.
void showDailySignOnEntry(std::function<void()> then)
{
	then();
}
void gui20Init(std::function<void()> closed)
{
	closed();
}
bool showRescueGuider(std::function<void()>)
{
	return false;
}
void showStarRewardUI()
{
	notBuiltYet("showStarRewardUI");
}
void win05_init(FriendList, std::function<void(const std::vector<std::int64_t>&)>)
{
	notBuiltYet("win05_init");
}
void win0503_init()
{
	notBuiltYet("win0503_init");
}
void win06_init()
{
	notBuiltYet("win06_init");
}
void win29_init(Node&, int, Point) {}
void win03_init()
{
	notBuiltYet("win03_init");
}
void win22_init()
{
	notBuiltYet("win22_init");
}
void win23_init()
{
	notBuiltYet("win23_init");
}
void XCmenuhomepageSelector28_04()
{
	notBuiltYet("startJumper");
}

// --- shop ---
void showItemBuyInGame(int)
{
	notBuiltYet("showItemBuyInGame");
}
void win07_init(int)
{
	notBuiltYet("win07_init");
}
void gui04_1Init() {}
void gui04_2Init() {}
void gui04_3Init() {}
void gui04_6Init() {}
void win27_22_init(int)
{
	notBuiltYet("win27_22_init");
}
void win27_25_init(bool)
{
	notBuiltYet("win27_25_init");
}
void joinVip2()
{
	notBuiltYet("joinVip2");
}
void showRewardCenter()
{
	notBuiltYet("showRewardCenter");
}
void drawGift(int, int, int, std::function<void()> then)
{
	then();
}
void gui21_1_Init()
{
	notBuiltYet("gui21_1_Init");
}
void playVideoAdStart(std::function<void()>)
{
	notBuiltYet("playVideoAdStart");
}

void TrueMoneyCallback(const Value::List&)
{
	notBuiltYet("TrueMoneyCallback");
}

// --- tutorial ---
bool checkIsRookieStep()
{
	return false;
}

bool IsTimerRookieStages(int)
{
	return false;
}

void checkRookieStage2(int) {}

void ReviewCGAnimation()
{
	notBuiltYet("ReviewCGAnimation");
}

// --- dialogs ---
void ShowBugFeedback()
{
	notBuiltYet("ShowBugFeedback");
}

// --- what the player's data asks of the screen ---
void continueTutorial(std::int64_t) {}

// --- names and pictures from the social network ---
void NativeAddWeChatHeadDownload(
	const std::string&, const std::filesystem::path&, std::function<void(const std::string&)>)
{
}
