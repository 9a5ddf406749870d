// What stands in the list of friends, in which order, and who may still get energy today.
#pragma once

#include "player/social/friends.h"

#include <vector>

class Node;

struct FriendRow : CommonSocialData
{
	int place = 0; // from 1; the player and the close friends stand above all places
	bool IsSelected = false;
};

// The player, the close friends, then the others; in each group the one furthest along the river is first.
std::vector<FriendRow> buildFriendRows();

bool hadGiftToday(const CommonSocialData& one);
std::vector<std::int64_t> drawFriendsForGifts(std::int64_t gifts); // by lot, among those who had none today

// Fills the members of `Friend_facts`: face, name, level and stars.
void showFriendFacts(const Node& row, const CommonSocialData& one);
void showStrangerFacts(const Node& row, const CommonSocialData& one); // by the name and face of the game
