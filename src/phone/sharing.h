// No network can be posted to from a desktop. A picture that is shared goes into the player's pictures
// folder, from where it can be sent to anybody.
#pragma once

#include <filesystem>

// Only the game in a window is given the user's own folder. None: "pictures" among the game's files.
void keepSharedPicturesIn(std::filesystem::path folder);
std::filesystem::path usersPictureFolder();

// For tests: how every share ends from now on.
enum class ShareAnswer
{
	shared,
	cancel,
	fail,
	never
};
void answerShares(ShareAnswer answer);
