// A picture of the screen goes to the player's friends. There is one running share in the whole game: a new
// one first empties whatever an older one left, so no answer ever pays for another share than its own.
#pragma once

#include "engine/node.h"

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

// Takes the picture now and hands it to the phone in the next frame. All who waited for an older share are
// forgotten: whoever wants to hear of this one fills a slot afterwards.
void startShare(const Share& share);

// The same, with `ActiveShareCallback` filled: `answered` comes once, in the frame after the phone's answer,
// unless its owner has gone.
void startShare(const Share& share, const Lifetime& owner, std::function<void(std::int64_t code)> answered);

// Tells for some seconds where the phone's side has put the picture.
void showWherePictureIs(const std::filesystem::path& picture);
