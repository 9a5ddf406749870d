// What a player changes in the settings holds, also after a restart.
#include "engine/scene/scenes.h"
#include "engine/screen.h"
#include "game_fixture.h"

#include <SDL_image.h>

#include <fstream>

namespace
{
struct SettingsTest : WholeGameTest
{
	static void openSettings()
	{
		press("map.menu", 1);
		press("map.settings", 1);
	}

	// The music's, the sounds' and the energy notice's switch, as they are drawn, and the player's face.
	static std::vector<std::string> shown()
	{
		std::vector<std::string> pictures;
		for (const char* name : {"settings.music", "settings.sounds", "settings.energy_notice"})
			if (const Button* button = pressable(name))
				pictures.push_back(button->picture().frame());
		if (const auto* face = dynamic_cast<Sprite*>(runningScene()->member("imgAvatar")))
			pictures.push_back(face->frame());
		return pictures;
	}
};

struct Box
{
	int width = 0;
	int height = 0;
};

Box boxOnWhite(const std::filesystem::path& picture)
{
	const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
		IMG_Load(picture.c_str()), SDL_FreeSurface);
	if (!drawn)
		return {};
	int left = drawn->w, right = 0, top = drawn->h, bottom = 0;
	for (int y = 0; y < drawn->h; ++y)
		for (int x = 0; x < drawn->w; ++x)
			if (static_cast<const unsigned char*>(
					drawn->pixels)[y * drawn->pitch + x * drawn->format->BytesPerPixel] < 128)
			{
				left = std::min(left, x);
				right = std::max(right, x + 1);
				top = std::min(top, y);
				bottom = std::max(bottom, y + 1);
			}
	return {right - left, bottom - top};
}
}

TEST_F(SettingsTest, EachChoiceIsShownAtOnceAndAfterARestart)
{
	startAndLogIn();
	openSettings();
	for (const char* name : {"settings.music", "settings.sounds", "settings.energy_notice"})
		press(name);
	press("settings.face", 1);
	const std::vector<Button*> faces = allPressable("face.choose");
	ASSERT_GT(faces.size(), 4u);
	faces[4]->tap();
	press("face.take", 1);
	const std::vector<std::string> chosen = {"Round_music_off", "Round_sound_off", "Check_off", "Head05.png"};
	EXPECT_EQ(shown(), chosen);

	closeGame();
	startAndLogIn();
	openSettings();
	EXPECT_EQ(shown(), chosen);
}

TEST_F(SettingsTest, TheSavedCodeIsSquareInEveryWindowAndCalledSavedWhenItIs)
{
	constexpr int text_saved = 1316;
	const Screen before = screen();
	for (const auto& [width, height] : {std::pair{450, 1000}, {768, 1024}, {1600, 900}})
	{
		SCOPED_TRACE(width);
		setScreen(width, height);
		startAndLogIn();
		openSettings();
		press("settings.official_account", 1);
		press("official_account.save");
		EXPECT_TRUE(says(text_saved));
		const std::filesystem::path album = folder / "pictures";
		const Box code = boxOnWhite(std::filesystem::directory_iterator(album)->path());
		EXPECT_GT(code.width, 200);
		EXPECT_NEAR(code.width, code.height, 2);

		std::filesystem::remove_all(album);
		std::ofstream(album) << "no folder";
		playQuickly(3);
		press("official_account.save");
		EXPECT_FALSE(says(text_saved));
		std::filesystem::remove(album);
		closeGame();
	}
	setScreen(before.width, before.height);
}
