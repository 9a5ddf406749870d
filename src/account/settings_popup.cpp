#include "account/settings_popup.h"

#include "account/feedback_form.h"
#include "account/name_dialogs.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/sound.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "rules/protocol/names.h"
#include "rules/shop/rewards.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/tutorial.h"
#include "runtime/screens/world_map.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr const char* code_file = "WXPublicImage.png";

Popup settings;
Popup official_account;

// --- what it shows ---

struct Switch
{
	const char* key;
	const char* name; // of its node
	const char* on;   // frames
	const char* off;
};
constexpr Switch switches[] = {
	{music_switch, "music", "Round_music", "Round_music_off"},
	{effect_switch, "effects", "Round_sound", "Round_sound_off"},
	{energy_switch, "energy", "Check_on", "Check_off"},
	{notify_switch, "notify", "Check_on", "Check_off"},
};

void showSwitches()
{
	for (const Switch& shown : switches)
	{
		const bool is_on = settingBool(shown.key, true);
		if (auto* button = settings.member<Button>(shown.name))
			button->setPictures(is_on ? shown.on : shown.off);
	}
}

void showProfile()
{
	constexpr Rect face_in_picture{5, 8, 83, 80};
	const CommonSocialData me = getMyCommonSocialData();
	if (auto* face = settings.member<Sprite>("imgAvatar"))
		showFace(*face, me, face_in_picture);
	const std::int64_t vip = g_client.player->mAccMgr.unit.VipLevel;
	settings.show("vip", vip > 0);
	settings.setPicture("vip", vip > 1 ? "XCUI16_81" : "XCUI16_80");
	// A player with a name or a picture on the social network keeps them.
	const auto social = g_client.player->mWeChatFriendMgr.getWeChatInfo(me.FriendId);
	for (const char* button : {"change_name", "change_avatar"})
		settings.show(button, social.name.empty() && social.picture.empty());
	settings.setText("name", portraitName(me));
	settings.setText("player_id", text(text_player_id) + ownPlayerId());
}

void showVersions()
{
	const bool android = TARGET_PLATFORM_ID == PLATFORM_ANDROID;
	settings.setText("version", installedVersionLine());
	const accInfoMgr& account = g_client.player->mAccMgr;
	settings.show("newest");
	if (android)
		getIsOpenVideo(settings.member("newest"));
	const bool is_known = CheckNetConnected() && account.ShowVersion != 0 && account.ResVersion != 0;
	settings.setText("newest",
		!is_known ? ""
				  : text(1314) + getDotNumberString(static_cast<int>(account.ShowVersion)) + "(" +
				getNoDotString(static_cast<int>(account.ResVersion)) + ")");
}

void refresh()
{
	if (!settings || !g_client.player)
		return;
	showSwitches();
	showProfile();
	showVersions();
}

// --- its buttons ---

void flipMusic()
{
	flipMusicSwitch();
	refresh();
}

void showStoryAgain()
{
	ResetCGAnimation();
	ReviewCGAnimation();
}

void flipEffects()
{
	flipEffectSwitch();
	refresh();
}

void flipEnergy()
{
	flipSwitch(energy_switch);
	refresh();
	GetBasicInfo().refreshStaminaAlarmNotify();
}

// --- the rating ---

// The player comes back from the store's page, after long enough to have written something.
void thankForRating()
{
	if (!GetBasicInfo().getScoreusReward())
		return;
	jumpanimation(middle_of_screen, 0, rating_gold, {});
	refreshRateButton();
	settings.show("rate", false);
	if (Node* story = settings.member("cutscenes")) // it moves up into the gap
		story->position = settings.member("rate")->position;
}

// --- the official account ---

// The code alone on white, and only for the picture.
void saveCode()
{
	constexpr float beyond_any_window = 2000;
	const NodePtr scene = runningScene();
	if (!scene)
		return;
	const NodePtr white = std::make_shared<ColorLayer>(
		Color{255, 255, 255}, 1.0f, Size{2 * beyond_any_window, 2 * beyond_any_window});
	white->position = middle_of_screen - Point{beyond_any_window, beyond_any_window};
	const auto code = std::make_shared<Sprite>("XCUI32_33");
	code->position = {beyond_any_window, beyond_any_window};
	code->scale = {1.2f, 1.2f};
	white->addChild(code);
	scene->addChild(white, 1000);
	fitToTallScreen(*white);
	const bool taken = takePicture(phoneFolder() / code_file);
	white->remove();
	if (taken && cSaveImageToGallery(phoneFolder() / code_file))
		showTip(1316);
}
}

void flipMusicSwitch()
{
	battlePlaySound(Sound::pause); // while the switch still lets it through
	if (flipSwitch(music_switch))
		battlePlaySound(Sound::music, "QOVA_Title1.mp3");
}

void flipEffectSwitch()
{
	setEffectVolume(flipSwitch(effect_switch) ? 1 : 0);
}

std::string installedVersionLine()
{
	const std::string app = TARGET_PLATFORM_ID == PLATFORM_ANDROID ? cGetAndroidVersion() : cGetAppVersion();
	return text(541) + app + "(" + getNoDotString(SERVER_VERSION) + ")";
}

void win25_init()
{
	if (!g_client.player)
		return;
	settings.open("Gui25");
	if (!settings)
		return;
	refresh();
	setNameCallback1.set(settings, [](const std::string&) { refresh(); });
	setFaceImageCallback3.set(settings, [](std::int64_t) { showProfile(); });
}

void showWxPublic(Node* parent)
{
	official_account.open("Gui25.2", {.parent = parent});
}

void loadSettingsPopup()
{
	settings = {};
	official_account = {};
	loadFeedbackForm();
	declareVar("XCmenuhomepageSelector25_01", [] { settings.close(); });
	declareVar("XCmenuhomepageSelector25_02", flipEffects);
	declareVar("XCmenuhomepageSelector25_03", flipEnergy);
	declareVar("XCmenuhomepageSelector25_04", flipMusic);
	declareVar("XCmenuhomepageSelector25_05", showNotOpenYet);
	declareVar("XCmenuhomepageSelector25_06", [] {});
	declareVar("XCmenuhomepageSelector25_07", [] { ShowBugFeedback(true); });
	declareVar("XCmenuhomepageSelector25_08", showStoryAgain);
	declareVar("XCmenuhomepageSelector25_09", showNotOpenYet);
	declareVar("XCmenuhomepageSelector25_12", Login12_init);
	declareVar("XCmenuhomepageSelector25_13", [] { Login11_init(); });
	declareVar("XCmenuhomepageSelector25_14", [] { showWxPublic(); });
	declareVar("XCMenu25_15", [] { goRate(thankForRating); });
	declareVar("XCmenu25_201", [] { official_account.close(); });
	declareVar("XCmenu25_202", saveCode);
}
