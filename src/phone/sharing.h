// A desktop cannot post to a social network. A shared picture is saved in the user's pictures folder instead,
// from where the player can send it.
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
	never // no answer comes
};
void answerShares(ShareAnswer answer);
