// What a desktop makes of a phone's invitations and notifications.
#include "core/files.h"
#include "engine/settings.h"
#include "engine/window.h"
#include "game_fixture.h"
#include "phone/invitations.h"
#include "phone/phone.h"
#include "phone/sharing.h"
#include "player/player.h"
#include "runtime/ui/sounds.h"

namespace
{
struct DesktopTest : WholeGameTest
{
	static bool titleTellsOf(int text_number) { return windowTitle().ends_with(text(text_number)); }

	static void stayAway(double seconds)
	{
		setWallTime(wallTime() + seconds);
		showDueNotification();
	}
};

constexpr int text_energy_full = 1397;
constexpr double until_energy_is_full = 86400;
}

TEST_F(DesktopTest, OnlyATextThatNamesAPlayerIsAnInvitation)
{
	for (const char* wrong : {"", "hello", "120001", "{}", "}{", R"({"ver":"1"})", R"({"id":""})",
			 R"({"id":"-5"})", R"({"id":"12x"})", R"({"id":"12})", R"({"id":"99999999999999999999"})"})
		EXPECT_FALSE(followInvitation(wrong)) << wrong;

	std::vector<std::string> told;
	openPhone({.folder = folder,
		.answer = [&told](std::string_view, const Value::List& data) { told.push_back(data.at(0).text()); }});
	EXPECT_TRUE(followInvitation("Come and play {soon}! {\"ver\":\"1\",\n \"id\":\"120001\"} See you"));
	cCheckAppData();
	cCheckAppData();
	playQuickly(0.1);
	EXPECT_EQ(told, (std::vector<std::string>{R"({"ver":"1","id":"120001"})", ""}));
}

TEST_F(DesktopTest, SharedPicturesGoWhereTheDesktopKeepsPictures)
{
	const std::string home = folder / "home";
	setenv("HOME", home.c_str(), 1);
	setenv("XDG_CONFIG_HOME", folder.c_str(), 1);
	unsetenv("XDG_PICTURES_DIR");
	const std::pair<const char*, std::string> desktops[] = {{"", home + "/Pictures"},
		{"# XDG_PICTURES_DIR=\"/a\"\nXDG_PICTURES_DIR=\"$HOME/รูปภาพ\"\nXDG_VIDEOS_DIR=\"/b\"\n",
			home + "/รูปภาพ"},
		{"XDG_PICTURES_DIR=\"/mnt/my pictures\"", "/mnt/my pictures"},
		{"XDG_PICTURES_DIR=\"", home + "/Pictures"}};
	for (const auto& [names, pictures] : desktops)
	{
		ASSERT_TRUE(replaceFile(folder / "user-dirs.dirs", names));
		EXPECT_EQ(usersPictureFolder(), pictures + "/Lotus River");
	}
	unsetenv("XDG_CONFIG_HOME");
}

TEST_F(DesktopTest, FullEnergyShowsInTheTitleOfAMinimisedWindowUnlessItIsSwitchedOff)
{
	startWithoutServer();
	press("login.play_as_guest", 6);
	for (const bool wanted : {true, false})
	{
		setSetting(energy_switch, wanted);
		GetBasicInfo().unit.Stamina = 1;
		GetBasicInfo().unit.StaminaUpTime = wallSeconds();
		goToBackground();
		stayAway(60);
		EXPECT_FALSE(titleTellsOf(text_energy_full)) << "too early";
		stayAway(until_energy_is_full);
		EXPECT_EQ(titleTellsOf(text_energy_full), wanted);
		comeToForeground();
		EXPECT_FALSE(titleTellsOf(text_energy_full));
	}
}

TEST_F(DesktopTest, ANotificationThatWasCancelledOrCameDueInSightNeverShows)
{
	startWithoutServer();
	SetAlarmNoticfy(LOCAL_NOTIFY_STAMINA, "", text(text_energy_full), 5);
	stayAway(10);
	SetAlarmNoticfy(LOCAL_NOTIFY_3DAY_OFFLINE, "", text(text_energy_full), 5);
	CancelAlarmNoticfy(LOCAL_NOTIFY_3DAY_OFFLINE);
	goToBackground();
	stayAway(10);
	EXPECT_FALSE(titleTellsOf(text_energy_full));
}
