// Shares a screenshot with the player's friends. Only one share runs at a time: a new one first empties the
// slots of an older one, so an answer never rewards another share than its own.
#pragma once

#include "engine/scene/node.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

constexpr std::int64_t share_succeeded = 0; // among the phone's answers

struct Share
{
	std::string file;       // the picture's name in the writable folder
	NodePtr card = {};      // lies over the whole screen, in the picture alone; none: the screen as it is
	std::string title = {}; // none: the game's name
	std::string words = {}; // none: its invitation
};

// Takes the picture now and hands it to the phone in the next frame. The slots of an older share are emptied,
// so set a slot for this share after the call.
void startShare(const Share& share);

// The same, with `ActiveShareCallback` filled: `answered` comes once, in the frame after the phone's answer,
// unless its owner has gone.
void startShare(const Share& share, const Lifetime& owner, std::function<void(std::int64_t code)> answered);

// A toast that says where the picture was saved.
void showWherePictureIs(const std::filesystem::path& picture);
