#include "start_up.h"

#include "account/login_screen.h"
#include "account/name_dialogs.h"
#include "account/network_overlays.h"
#include "account/notices.h"
#include "account/phone_reports.h"
#include "account/settings_popup.h"
#include "account/update_screens.h"
#include "cards/equipment.h"
#include "cards/hero_cards.h"
#include "core/log.h"
#include "core/steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"
#include "events/festival.h"
#include "events/honours.h"
#include "events/lucky_draw.h"
#include "events/rescue.h"
#include "events/weekly.h"
#include "level/battle_screen.h"
#include "payments/providers.h"
#include "phone/phone.h"
#include "phone/updater.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/device_ids.h"
#include "player/news/server_config.h"
#include "player/news/version_check.h"
#include "player/storage/data_loop.h"
#include "player/storage/start.h"
#include "rewards/energy_share.h"
#include "rewards/gift_code.h"
#include "rewards/rating.h"
#include "rewards/reward_center.h"
#include "rewards/sign_in_calendar.h"
#include "rewards/videos.h"
#include "rules/cards/repository.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"
#include "shop/bag.h"
#include "shop/booster_showcase.h"
#include "shop/currency_store.h"
#include "shop/energy_popup.h"
#include "shop/first_gift.h"
#include "shop/gift_offers.h"
#include "shop/item_popup.h"
#include "shop/item_store.h"
#include "shop/membership.h"
#include "shop/pay_choice.h"
#include "shop/top_up_prompt.h"
#include "shop/video_offer.h"
#include "social/friend_action.h"
#include "social/friend_list.h"
#include "social/friend_search.h"
#include "social/leaderboard.h"
#include "social/mailbox.h"
#include "social/player_card.h"
#include "tutorial/tutorial.h"
#include "world_map/map_screen.h"

#include <algorithm>

namespace
{
constexpr int opening_tag = 200;
constexpr int google_play_updates = 254; // the channel whose updates lie in a folder of their own

void loadNativeBridge()
{
	loadPhoneReports();
	loadPayments();
}

void loadTips()
{
	loadNotices();
	loadNetworkOverlays();
}

void loadUpdates()
{
	loadVersionCheck();
	loadUpdateDialog();
	loadForcedUpdate();
	loadUpdateNotice();
	loadUpdateAward();
	loadPromotionPage();
}

// The order is fixed: later modules build on earlier ones. Beside each name stands the function that
// prepares the module at every start, or `nullptr`: then the module holds only constants and functions, or
// `openPlayer` prepares it, or another module does, as "gui27" prepares "gui02". It is listed all the same,
// since `exec` knows modules by these names.
constexpr Module core_modules[] = {
	{"patch", readVersionFile},
	{"channel", nullptr},
	{"define", nullptr},
	{"logicDefine", nullptr},
	{"clientDefine", nullptr},
	{"initialize", measureScreen},
	{"coroutinePool", nullptr},
	{"repository", loadRepository},
	{"sqlite", nullptr},
	{"global", nullptr},
	{"error", nullptr},
	{"MapReward", nullptr},
	{"formatStr", nullptr},
	{"store", nullptr},
	{"MallConfig", nullptr},
	{"Billing", nullptr},
	{"mapModule", nullptr},
	{"connection", loadConnection},
	{"mainLoop", nullptr},
	{"scene", forgetMusic},
	{"player", loadClientEntryPoints},
	{"NetAbstract", nullptr},
	{"NetSingleUnit", nullptr},
	{"NetMultiUnit", nullptr},
	{"packetCacheMgr", nullptr},
	{"weChatFriend", nullptr},
	{"accInfoMgr", nullptr},
	{"playerBase", nullptr},
	{"basicInfo", nullptr},
	{"map", nullptr},
	{"activity", nullptr},
	{"card", nullptr},
	{"packageMgr", nullptr},
	{"mission", nullptr},
	{"army", nullptr},
	{"cooldown", nullptr},
	{"pveCombat", nullptr},
	{"combatRegular", nullptr},
	{"social", nullptr},
	{"mail", nullptr},
	{"animationUtility", nullptr},
	{"combatUnion", nullptr},
	{"HangConfig", nullptr},
	{"localData", nullptr},
	{"NetWork", nullptr},
	{"rookie2", loadTutorial},
	{"ClientRpcRegist", nullptr},
	{"NativeBridge", loadNativeBridge},
};

constexpr Module screen_modules[] = {
	{"dialogue", nullptr},
	{"tips", loadTips},
	{"backHandle", loadBackKey},
	{"serverConfig", loadServerConfig},
	{"versionCheck", loadUpdates},
	{"winTopBar", nullptr},
	{"playerInfo", loadPlayerCard},
	{"win01b", loadLoginScreen},
	{"win0104", loadFriendAction},
	{"win03", loadBag},
	{"win05", loadFriendList},
	{"win0503", loadFriendSearch},
	{"win06", loadMailbox},
	{"win07", loadCurrencyStore},
	{"win08", loadFirstGift},
	{"gui09", loadMembership},
	{"win09", loadHeroCards},
	{"win10", loadEquipment},
	{"win0701", loadTopUpPrompt},
	{"win0702", loadPayChoice},
	{"videoAdTip", loadVideoOffer},
	{"videos", loadVideos},
	{"staminaShare", loadEnergyShare},
	{"scoreUs", loadRating},
	{"win1711", loadItemPopup},
	{"win22", loadGiftCode},
	{"win23", loadSignInCalendar},
	{"gui34", loadRewardCenter},
	{"win25", loadSettingsPopup},
	{"win2722", loadItemStore},
	{"win2725", loadEnergyPopup},
	{"gui27", loadWorldMap},
	{"pGameLogic", nullptr},
	{"gui17", loadBattleScreen},
	{"pveCheckView", nullptr},
	{"win29", loadLeaderboard},
	{"Login11", loadNameDialogs},
	{"Login12", nullptr},
	{"gui02", nullptr},
	{"festival", loadFestival},
	{"luckyDraw", loadLuckyDraw},
	{"gui20", loadRescue},
	{"gui04", loadGiftOffers},
	{"gui21", loadBoosterShowcase},
	{"gui31", loadStarBattle},
	{"gui32", loadMonsterRoad},
	{"limitActivity", loadLimitedEvent},
	{"lastWeekResult", loadChampionScreen},
};

// The device's id stays out of the log: it is what a guest logs in with.
void lookAtTheDevice()
{
	GetDeviceID2WithFile(); // a first start keeps the id, a later one notices that it has changed
	dlog("device", GetDeviceInfo(), "airplane", GetDeviceAirPlaneSetting(), "sim", GetSimState());
	dlog("package", GetPkgName(), "channel", GET_CHANNEL_PACKAGE(), GetChannel());
}

void chooseUpdateFolder()
{
	const bool google = GET_CHANNEL_PACKAGE() == google_play_updates;
	const char* players_folder = google ? "QOVA/update_googleplay/" : "QOVA/update/";
	const char* makers_folder = google ? "QOVA_googleplay/" : "QOVA/";
	UpDateUrl = std::string(update_server) + (DebugMode ? makers_folder : players_folder);
	NativeRegistURL(UpDateUrl);
}

// The download that broke the game is gone at the next start, so all there is to do is to start again.
void ShowUpdateResetTip()
{
	Node* root = rootLayer();
	if (!root)
	{
		const NodePtr scene = makeNode();
		scene->addChild(makeNode());
		root = scene->children().front().get();
		sceneNewReplaceAdpat(*scene);
		runScene(scene);
	}
	Popup notice;
	notice.open("Hint006", {.parent = root, .backKey = false});
	if (auto* button = notice.member<Button>("quit"))
		button->on_tap = [](int, Button*) { ExitApp(); };
}

std::string_view openingLayout()
{
	const int channel = GET_CHANNEL_PACKAGE();
	const bool shop = channel == CHANNEL_PACKAGE_SELFEXIT1 || channel == CHANNEL_PACKAGE_SELFEXIT2;
	const bool platforms_own = TARGET_PLATFORM_ID == PLATFORM_ANDROID && GetChannel() == Channel_Tovin;
	return platforms_own && !shop ? "Login_10" : "Login_14";
}

// The opening hides that the map and the battle screen are being built behind it.
void EnterGame()
{
	const NodePtr opening = getLayoutScene(openingLayout());
	if (!opening)
		return;
	opening->tag = opening_tag;
	opening->name = "mainScene";
	runScene(opening);
	SceneTable.mainScene = opening;
	Node& picture = *opening->children().front();
	picture.play("open");
	sceneNewReplaceAdpat(*opening);
	keepLayoutReady(picture.lifetime(), "Login_02");
	const double opening_seconds = picture.timelineLength("open");
	after(opening_seconds / 2, appLifetime(), preloadingMainResource);
	after(opening_seconds, appLifetime(), [] { switchScene("loadScene", [](Node&) { win01b_init(); }); });
	setEffectVolume(GetIsEffectOn() ? 1 : 0);
}

// The player that this device has kept; the login decides who plays.
void openPlayer()
{
	InitLogicMode();
	startDataLoop();
}

void openGameScreens()
{
	lookAtTheDevice();
	chooseUpdateFolder();
	if (!ScriptExecError)
	{
		openPlayer();
		restoreServerConfig();
		checkVersion();
		EnterGame();
	}
	if (ScriptExecError)
	{
		DeleteDownLoadResource();
		ShowUpdateResetTip();
	}
}
}

std::span<const Module> coreModules()
{
	return core_modules;
}

std::span<const Module> screenModules()
{
	return screen_modules;
}

void loadModules(std::span<const Module> core, std::span<const Module> screens)
{
	ScriptExecError = false;
	forgetNames();
	runModules(core);
	disableUndeclaredVar();
	runModules(screens);
	try
	{
		openGameScreens();
	}
	catch (const std::exception& error)
	{
		reportLoadError(error.what(), "the start of the game");
	}
}

void exec(std::string_view name)
{
	for (const auto& modules : {coreModules(), screenModules()})
		for (const Module& module : modules)
			if (module.name == name)
				return runModule(module);
	logMissing("module", name);
}
