#include "engine/settings.h"

#include "core/files.h"
#include "own_folder.h"

#include <gtest/gtest.h>

namespace
{
std::filesystem::path freshFolder()
{
	const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
	const auto folder = ownFolder("lotus_settings_" + test);
	std::filesystem::remove_all(folder);
	return folder;
}
}

TEST(Settings, SurviveAndKeepTheirKind)
{
	const auto file = freshFolder() / "settings.json";
	openSettings(file);
	setSetting("isMusicOn", false);
	setSetting("BGINDEX", 3);
	setSetting("Day", "2026-03-02");
	setSetting("broken", "\xe0\xb8"); // a name cut in the middle of a letter costs no other setting
	saveSettings();
	setSetting("BGINDEX", 4); // never saved

	openSettings(file);
	EXPECT_FALSE(settingBool("isMusicOn", true));
	EXPECT_EQ(settingNumber("BGINDEX"), 3);
	EXPECT_EQ(settingText("Day"), "2026-03-02");
	EXPECT_EQ(settingText("BGINDEX", "no text"), "no text");
	EXPECT_TRUE(settingBool("never written", true));
}

TEST(Settings, NoNumberInThemOverflows)
{
	const auto file = freshFolder() / "settings.json";
	replaceFile(file, R"({"last time": -9223372036854775808})");
	openSettings(file);
	EXPECT_GT(1'770'000'000 - settingNumber("last time"), 0);
}

TEST(Settings, ADamagedFileBeginsAnewAndIsKeptAside)
{
	const auto file = freshFolder() / "settings.json";
	replaceFile(file, "{\"isMusicOn\": fal");
	openSettings(file);
	EXPECT_TRUE(settingBool("isMusicOn", true));
	setSetting("isMusicOn", true);
	saveSettings();
	openSettings(file);
	EXPECT_TRUE(settingBool("isMusicOn"));
	EXPECT_EQ(readFile(file.string() + ".damaged"), "{\"isMusicOn\": fal");
}
