#include "world_map/map_screen.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/steps.h"
#include "engine/draw/pictures.h"
#include "engine/scene/list_view.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/server_clock.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "player/social/friends.h"
#include "player/social/social_profiles.h"
#include "player/storage/data_loop.h"
#include "rules/define.h"
#include "rules/shop/rewards.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/account.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/events.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/tips.h"
#include "world_map/badges.h"
#include "world_map/chapter_gate.h"
#include "world_map/edge.h"
#include "world_map/friends_on_map.h"
#include "world_map/level_panel.h"
#include "world_map/level_start.h"
#include "world_map/level_taps.h"
#include "world_map/missing_stars.h"
#include "world_map/new_stars.h"
#include "world_map/offers.h"
#include "world_map/pages.h"
#include "world_map/player_boat.h"
#include "world_map/side_menu.h"
#include "world_map/signs.h"
#include "world_map/star_ladder.h"
#include "world_map/star_panel.h"
#include "world_map/story.h"
#include "world_map/top_bar.h"
#include "world_map/update_buttons.h"

#include <algorithm>
#include <set>
#include <vector>

namespace
{
constexpr int root_touch_priority = -127; // after everything on the map

constexpr float glide_in = 0.5f; // seconds in which the river comes to rest at the player's level
constexpr float glide_from = 130;
constexpr double before_stars = 0.3;
constexpr double before_features = 0.6;
constexpr int welcome_notice = 1;

Lifetime visit;
std::set<const Node*> own_parts; // of the screen itself; all else that lies on it goes with the visit

// --- Touches that nothing else takes.

void touchMap()
{
	TouchHandler handler;
	handler.priority = root_touch_priority;
	handler.began = [](const Touch&)
	{
		closeSideMenu();
		return true;
	};
	handler.ended = [](const Touch&) { refreshHomeButton(); };
	gui27_Table.gameLayer->setTouch(handler);

	// The wooden bars listen in the same way, but let nothing through to the river behind them.
	handler.priority = popup_priority;
	for (const char* name : {"beam", "jetty"})
	{
		Node& bar = *memberOf(*gui27_Table.gameLayer, name);
		handler.covers = [&bar](Point at) { return bar.contains(at); };
		bar.setTouch(handler);
	}
}

// --- Leaving.

// What was chosen for the next level stays; everything else begins anew with the next visit.
void leaveMap()
{
	const bool only_covered = pushedScenes() > 0;
	if (only_covered || !gui27_Table.gameLayer)
		return;
	visit.renew();
	if (isThirdStarNew()) // it has waited, and won't fly any more
		tellWhatWasKept(Later::stars);
	removeFirstPurchaseFinger();
	for (const NodePtr& part : std::vector(gui27_Table.gameLayer->children()))
		if (!own_parts.contains(part.get()))
			part->remove();
	Gui27KeyCodeBack.clear();

	MapTable next;
	next.wayPoint = gui27_Table.wayPoint;
	next.tools = gui27_Table.tools;
	next.eggCount = gui27_Table.eggCount;
	next.gameMode = gui27_Table.gameMode;
	next.currentUnit = gui27_Table.currentUnit;
	gui27_Table = next;
	forgetUnusedPictures();
}

// --- Coming.

bool hasNewLevel()
{
	return gui27_Table.probeAnimate && gui27_Table.currentUnit > MIN_MAPID - 1;
}

void redrawMap()
{
	turnBoatBack();
	refreshBoat();
	refreshAllBadges();
	keepTipsUpToDate();
}

void gui27DataOninit()
{
	RookieGuider2("RESET", Lesson::force);
	startTopBar();
	refrshVersion();
	refresh3DayOffline();
	refreshBoat();
	setupVipOnEntry();
	refreshNewTips();
	refreshAllBadges();
	refrshAllTips();
	mainSceneDailyCallback.set(mapVisit(), showDailySignOnEntry);
	starsRewardCallback.set(mapVisit(), onStarsRewardClaimed);
	staminaInfiniteBuyCallback.set(mapVisit(), showPVEBasicInfor);
	followData(mapVisit(), redrawMap);
}

void placeBoat(int focus_level)
{
	const int highest = gui27_Table.currentUnit;
	openShipAnimation(hasNewLevel() && highest > MIN_MAPID ? highest - 1 : highest);
	if (focus_level > 0)
		moveship(focus_level);
	else if (!hasNewLevel())
		glideIn(glide_from, glide_in);
}

// --- Greeting the player.

// A player who comes back from an event finds its screen again.
void showEvents(int focus_level)
{
	Node* map = gui27_Table.gameLayer.get();
	if (focus_level == weekday_level)
		gui31_init(map);
	else if (focus_level == weekend_level)
		gui32_init(map);
	else if (isFestivalStage(focus_level))
		showSpringFestivalUI(map, false);
	else
		whenMapIsFree(introduceWeeklyEvents);
}

bool isMapFree()
{
	return !isMapCovered() && !areScreensHeld();
}

// A level was reached: first its story, then the boat goes there.
void showNewLevel()
{
	const int level = gui27_Table.currentUnit;
	featureAnimation([level] { playDialogue(level, Story::before, [] { pushNewGateWayPoint(); }); });
}

void meetFriendsInNeed()
{
	if (!isRescueUnknown() || !explainRescue())
		gui27OnintLastCallBack();
}

void showLastResult()
{
	flyNewStars([] { featureAnimation(meetFriendsInNeed); });
}

// What the last level has brought comes when nothing is being read, turns or flies any more. What a greeting leads
// to works in the meantime; but while a prize flies, a tap on the river would open a level before the new one.
void goOn()
{
	const bool is_free = isMapFree();
	gui27_Table.canTouch = !is_free && (isMapCovered() || !hasNewLevel());
	if (!is_free)
		after(0, visit, goOn);
	else
		hasNewLevel() ? showNewLevel() : showLastResult();
}

void gui27InitNextStep()
{
	const double pause = hasNewLevel() ? 0 : isThirdStarNew() ? before_stars : before_features;
	after(pause, visit, goOn);
}

// All that comes up by itself once the map is on the screen, in this order.
void greet(int focus_level)
{
	const bool meets_calendar = showDailySignOnEntry(); // and the wheel next time
	refreshTimeError();
	whenMapIsFree(welcomeMember);
	whenMapIsFree(thankForNewApp);
	whenMapIsFree(refrshVersionReward);
	if (!meets_calendar)
		whenMapIsFree(offerLuckyDraw);
	whenMapIsFree(refrshVIPgift);
	showEvents(focus_level);
	gui27InitNextStep();
}

// The first visit with a WeChat account is rewarded.
void welcomeFriendOfWeChat()
{
	if (g_client.GetLoginType() != LOGIN_TYPE_WECHAT || !GetBasicInfo().WeXinAward())
		return;
	LoginWexinCallBack.set(mapVisit(),
		[](std::optional<bool>)
		{
			LoginWexinCallBack.clear();
			jumpanimation(middle_of_screen, wechat_welcome.money, wechat_welcome.gold,
				{static_cast<int>(wechat_welcome.items.front().id)});
		});
	holdBalances();
	ShowLoginWexin(welcome_notice);
}

// The level's panel or the sign's story, whichever is open.
void closePopup()
{
	if (gui27_Table.canTouch)
		gui27_Table.moduleLayer.remove();
}
}

Lifetime& mapVisit()
{
	return visit;
}

bool isMapCovered()
{
	return gui27_Table.gameLayer && gui27_Table.gameLayer->child(modal_layer_tag);
}

void noteThatPlayerActs()
{
	gui27_Table.isOpenNewGame = true;
}

void whenMapIsFree(std::function<void()> go_on)
{
	if (isMapFree())
		go_on();
	else
		after(0, visit, [go_on = std::move(go_on)] { whenMapIsFree(go_on); });
}

void gui27Init(bool probeAnimate, int focus_level)
{
	if (gui27_Table.gameLayer || !PreLoadingGlobalResource.gateScene || !g_client.player)
		return;
	Node& root = *PreLoadingGlobalResource.gateScene->children().front();
	visit.renew();
	own_parts.clear();
	for (const NodePtr& part : root.children())
		own_parts.insert(part.get());
	gui27_Table.gameLayer = &root;
	gui27_Table.probeAnimate = probeAnimate;
	pveCheckViewTable.newGate = false;
	gui27_Table.canTouch = false;
	gui27_Table.isOpenNewGame = false;
	gui27_Table.currentUnit = getFirstMaxMapID();
	takeNewStars();
	root.on_exit = leaveMap;
	touchMap();
	resetMapButtons();
	showWayToHeroes(root);
	showmyship.set(mapVisit(), refreshBoat);
	setFaceImageCallback4.set(mapVisit(), [](std::int64_t) { refreshBoat(); });
	buildFriendMarkerList();
	createMapTableView();
	placeBoat(focus_level);
	gui27DataOninit();
	after(0, visit, [focus_level] { greet(focus_level); });
	onEnterMainScreen();
	requestTrueMoneyResult();
}

void gui27OnintLastCallBack()
{
	keepBadgesFresh();
	redrawMap(); // with what has come in the meantime
	gui27_Table.canTouch = true;
	refreshHomeButton();
	askForTopPlayer();
	OnCheckServerTime();
	const bool has_news = LoginWexinFlag != MergeOutcome::none;
	showArmedNotices();
	if (!has_news)
		welcomeFriendOfWeChat();
	showNoticeIfItsTime();
}

void goToMap(int from_level, bool opens_new_level)
{
	const bool older = from_level < getFirstMaxMapID() - 1 || from_level >= MIN_ACTID;
	const bool river_ends = PGameData.wayPoint == MAX_MAPID && from_level == MAX_MAPID && PGameData.won;
	switchScene("gateScene",
		[=](Node&)
		{
			gui27Init(opens_new_level && !older, older ? from_level : 0);
			if (river_ends)
				after(glide_in, visit, [] { showLastingTip(text_all_levels_won); });
		});
}

void openFirstPlace()
{
	goToMap(getFirstMaxMapID());
}

// The map leads there: it plays the opening of the new level and offers it.
void goToNextLevel(int from_level, bool opens_new_level)
{
	nextLevelIsWanted(from_level + 1);
	goToMap(from_level, opens_new_level);
}

// The panel comes after the greetings, and its buttons work at once: what else the map has to tell waits below it.
void goToReachedLevel()
{
	goToMap(getFirstMaxMapID());
	const auto offer_level = []
	{
		gui27_Table.canTouch = true;
		popUpGateWayView(gui27_Table.currentUnit, *gui27_Table.gameLayer);
	};
	after(0, visit, [offer_level] { whenMapIsFree(offer_level); });
}

void loadWorldMap()
{
	visit.renew();
	gui27_Table = {};
	forgetTopBar();
	declareVar("XCmenuhomepageSelector27_21", closePopup);
	loadLevelTaps();
	loadSigns();
	loadLevelPanel();
	loadLevelStart();
	loadMissingStars();
	loadStarPanel();
	loadStarLadder();
	loadChapterGates();
	loadSideMenu();
	loadMapOffers();
	loadUpdateButtons();
	loadStories();
	loadFriendsOnMap();
}
