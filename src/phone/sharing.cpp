#include "phone/sharing.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "rules/calendar.h"

#include <cstdlib>
#include <fstream>
#include <string_view>

namespace fs = std::filesystem;

namespace
{
constexpr double share_seconds = 0.3;
constexpr const char* album_name = "Lotus River";

constexpr int was_shared = 0;
constexpr int was_cancelled = 2;
constexpr int has_failed = 3;

fs::path album;
ShareAnswer chosen_answer = ShareAnswer::shared;
int newest_share = 0;

fs::path folderFromEnvironment(const char* name)
{
	const char* folder = std::getenv(name);
	return folder ? folder : "";
}

// Each desktop names it in the user's language, in a line such as XDG_PICTURES_DIR="$HOME/รูปภาพ".
fs::path desktopsPictureFolder(const std::string& home)
{
	constexpr std::string_view names_it = "XDG_PICTURES_DIR=\"", at_home = "$HOME";
	const fs::path settings = folderFromEnvironment("XDG_CONFIG_HOME");
	std::ifstream file((settings.empty() ? fs::path(home) / ".config" : settings) / "user-dirs.dirs");
	std::string folder = home + "/Pictures";
	for (std::string line; std::getline(file, line);)
	{
		if (!line.starts_with(names_it))
			continue;
		const std::string name = line.substr(names_it.size(), line.rfind('"') - names_it.size());
		if (name.starts_with(at_home))
			folder = home + name.substr(at_home.size());
		else if (name.starts_with('/'))
			folder = name;
	}
	return folder;
}

// "2026-03-02 09.00.00.png", and never over an earlier picture.
fs::path freePlaceInAlbum()
{
	const fs::path folder = album.empty() ? phoneFolder() / "pictures" : album;
	const std::string name = dateInWords(wallSeconds(), "%Y-%m-%d %H.%M.%S");
	fs::path place = folder / (name + ".png");
	std::error_code ignored;
	for (int number = 2; fs::exists(place, ignored); ++number)
		place = folder / (name + " (" + std::to_string(number) + ").png");
	return place;
}

std::optional<fs::path> copyIntoAlbum(const fs::path& picture)
{
	const std::optional<std::string> bytes = readFile(picture);
	const fs::path place = freePlaceInAlbum();
	if (!bytes || !replaceFile(place, *bytes))
		return {};
	return place;
}

int share(const fs::path& picture)
{
	if (chosen_answer == ShareAnswer::cancel)
		return was_cancelled;
	const std::optional<fs::path> kept =
		chosen_answer == ShareAnswer::fail ? std::nullopt : copyIntoAlbum(picture);
	if (!kept)
		return has_failed;
	answerGame("OnSharedPictureKept", {kept->string()});
	return was_shared;
}
}

void keepSharedPicturesIn(fs::path folder)
{
	album = std::move(folder);
}

fs::path usersPictureFolder()
{
	if (const fs::path pictures = folderFromEnvironment("XDG_PICTURES_DIR"); !pictures.empty())
		return pictures / album_name;
	const fs::path home = folderFromEnvironment("HOME");
	return home.empty() ? home : desktopsPictureFolder(home) / album_name;
}

void answerShares(ShareAnswer answer)
{
	chosen_answer = answer;
}

void cShareToFacebook(
	const std::string& title, const std::string& words, const std::string&, const fs::path& picture, int)
{
	dlog("a phone would post a picture:", title, "/", words);
	const int this_share = ++newest_share;
	if (chosen_answer == ShareAnswer::never)
		return;
	after(share_seconds, appLifetime(),
		[this_share, picture]
		{
			if (this_share == newest_share)
				answerGame("ShareToFacebookCallback", {share(picture)});
		});
}

bool cSaveImageToGallery(const fs::path& picture)
{
	return copyIntoAlbum(picture).has_value();
}
