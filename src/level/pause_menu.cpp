#include "level/pause_menu.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/tips.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "engine/sound.h"
#include "level/battle_screen.h"
#include "level/belongings.h"
#include "level/level_clock.h"
#include "level/level_title.h"
#include "player/progress/failure_report.h"
#include "rules/define.h"
#include "rules/events/weekly_events.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr const char* last_ad = "lastPauseAdsTime";
constexpr int seconds_between_ads = 3600;
constexpr int no_ads_up_to = 1040;
constexpr const char* battle_music = "QOVA_Title2.mp3";
constexpr int text_leave = 2122;
constexpr int text_leave_run = 2125;
constexpr int text_leave_stages = 2129;

Popup menu;

void nameWayOut()
{
	const int level = PGameData.wayPoint;
	if (isWeeklyLevel(level))
		menu.setText("leave", text(text_leave_run)); // a run only counts at its end
	else
		menu.setText("leave", text(quitLosesStages(level) ? text_leave_stages : text_leave));
}

void showSwitches()
{
	if (!menu)
		return;
	menu.member<Button>("music")->setPictures(GetIsMusicOn() ? "Round_music" : "Round_music_off");
	menu.member<Button>("effects")->setPictures(GetIsEffectOn() ? "Round_sound" : "Round_sound_off");
}

void showAdNowAndThen()
{
	const bool platforms_own = TARGET_PLATFORM_ID == PLATFORM_ANDROID && GetChannel() == Channel_Tovin;
	if (!platforms_own || getFirstMaxMapID() <= no_ads_up_to ||
		wallSeconds() - settingNumber(last_ad) < seconds_between_ads)
		return;
	after(1, attemptLifetime(), showAdBetweenScreens);
	setSetting(last_ad, wallSeconds());
	saveSettings();
}

void removeMenu()
{
	menu.close();
	gui17_Table.moduleLayer = nullptr;
	Gui17KeyCodeBack2.clear();
	armPauseKey();
}

void goOn()
{
	removeMenu();
	if (PGameData.gameType == pGAMETYPE_TIME && !PGameData.gameEnd)
		pveReOpenTimeType();
	if (PGameData.PassCondition && PGameData.combat)
		doTipAnimationQueue(*PGameData.combat);
}

void openMenu()
{
	if (menu || gui17_Table.moduleLayer || !PVECheckCanTouch())
		return;
	Gui17KeyCodeBack1.clear();
	Gui17KeyCodeBack2.set(*gui17_Table.gameLayer, goOn);

	menu.open("Gui14.14", {.backKey = false}); // the battle screen has keys of its own
	gui17_Table.moduleLayer = menu.layer();
	menu.setText("title", levelTitle(PGameData.wayPoint));
	menu.enable("again", PGameData.wayPoint < MIN_ACTID); // a run at an event begins on the event's screen
	nameWayOut();
	followData(menu, nameWayOut);
	showSwitches();
	stopCountdown();
	showAdNowAndThen();
}

void pressBackKey()
{
	isPopupOverBoard() ? armPauseKey() : openMenu();
}

// The attempt waits under the level's entry panel until that starts a new one or is closed.
void playAgain(int, Button* button)
{
	button->setEnabled(false);
	removeMenu();
	if (PGameData.trial_card)
		return gui14_Init(PGameData.wayPoint, PGameData.trial_card);
	popUpGateWayView(PGameData.wayPoint, *gui17_Table.gameLayer);
}

void quit(int, Button* button)
{
	button->setEnabled(false);
	if (!PGameData.trial_card)
	{
		uploadQuit(PGameData.wayPoint);
		reportFailure("quit");
	}
	removeMenu();
	goToMap(PGameData.wayPoint);
}

void switchEffects()
{
	setEffectVolume(flipSwitch(effect_switch) ? 1 : 0);
	showSwitches();
}

void switchMusic()
{
	if (flipSwitch(music_switch))
		battlePlaySound(Sound::music, battle_music);
	else
		pauseMusic();
	showSwitches();
}
}

// Nobody plays against a clock that they cannot see.
void pauseLevel()
{
	if (PGameData.gameType == pGAMETYPE_TIME && PGameData.timerID)
		openMenu();
}

void armPauseKey()
{
	if (gui17_Table.gameLayer)
		Gui17KeyCodeBack1.set(*gui17_Table.gameLayer, pressBackKey);
}

void loadPauseMenu()
{
	declareVar("menuhomepageSelectorGUI17_01", openMenu);
	declareVar("XCmenuhomepageSelector17_02", goOn);
	declareVar("XCmenuhomepageSelector17_03", goOn);
	declareVar("XCmenuhomepageSelector17_04", playAgain);
	declareVar("XCmenuhomepageSelector17_05", quit);
	declareVar("XCmenuhomepageSelector17_06", switchEffects);
	declareVar("XCmenuhomepageSelector17_07", switchMusic);
}
