// What a player changes in the settings holds, also after a restart.
#include "engine/scene/scenes.h"
#include "game_fixture.h"

namespace
{
struct SettingsTest : WholeGameTest
{
	static void openSettings()
	{
		press("XCmenu2737", 1);
		press("XCmenuhomepageSelector27_200", 1);
	}

	// The music's, the sounds' and the energy notice's switch, as they are drawn, and the player's face.
	static std::vector<std::string> shown()
	{
		std::vector<std::string> pictures;
		for (const char* handler :
			{"XCmenuhomepageSelector25_04", "XCmenuhomepageSelector25_02", "XCmenuhomepageSelector25_03"})
			if (const Button* button = pressable(handler))
				pictures.push_back(button->picture().frame());
		if (const auto* face = dynamic_cast<Sprite*>(runningScene()->member("imgAvatar")))
			pictures.push_back(face->frame());
		return pictures;
	}
};
}

TEST_F(SettingsTest, EachChoiceIsShownAtOnceAndAfterARestart)
{
	startAndLogIn();
	openSettings();
	for (const char* handler :
		{"XCmenuhomepageSelector25_04", "XCmenuhomepageSelector25_02", "XCmenuhomepageSelector25_03"})
		press(handler);
	press("XCmenuhomepageSelector25_12", 1);
	const std::vector<Button*> faces = allPressable("Login12_03");
	ASSERT_GT(faces.size(), 4u);
	faces[4]->tap();
	press("Login12_02", 1);
	const std::vector<std::string> chosen = {"Round_music_off", "Round_sound_off", "Check_off", "Head05.png"};
	EXPECT_EQ(shown(), chosen);

	closeGame();
	startAndLogIn();
	openSettings();
	EXPECT_EQ(shown(), chosen);
}
