// What other modules call of friends and mail. `social/` defines it.
#pragma once

#include "engine/scene/node.h"

#include <cstdint>
#include <functional>
#include <vector>

struct CommonSocialData;

// What a player's card offers.
enum class CardMode
{
	view,
	ask_friend,
	send_energy,
	own
};
void showPlayerInfo(Node* parent, const CommonSocialData& player, CardMode mode);

enum class FriendList
{
	all,
	choose
};
void win05_init(
	FriendList mode = FriendList::all, std::function<void(const std::vector<std::int64_t>&)> chosen = {});
void win0503_init(Node* parent = nullptr);            // opens the add-friend screen
void win06_init(int tab = 0);                         // opens the mailbox; 0: on the first tab that has mail
void win29_init(Node& panel, int level, Point place); // the level's leaderboard

// The scores in the leaderboard that was shown last, row by row: best first, but for the player's own, which
// the small view keeps in sight. None before they have come, or when it showed another level.
std::vector<std::int64_t> scoresAmongFriends(std::int64_t level);
std::vector<std::int64_t> scoresAmongAll(std::int64_t level);

// --- Currently unused: kept as part of the interface.

enum class FriendAction
{
	send_energy = 1,
	allow_gifts,
	challenge,
	accept_challenge
};
void win01_4_init(FriendAction type, const CommonSocialData& player); // asks the player whether to do it
