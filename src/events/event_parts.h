// What the events' screens have in common: the rows of a ranking, a line of rewards, the time that is left.
#pragma once

#include "core/value.h"
#include "runtime/ui/popup.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Button;
struct CommonSocialData;
struct Reward;

struct RankedPlayer
{
	std::int64_t id = 0;
	std::string name;
	std::int64_t face = 0;
	std::int64_t vip = 0;
};
RankedPlayer rankedPlayer(const CommonSocialData& one);
bool isOneself(const RankedPlayer& player);

// From 1, among rows that have a `player`; 0 when the player is not there.
template <class Row>
std::int64_t ownPlaceIn(const std::vector<Row>& ranking)
{
	for (std::size_t row = 0; row < ranking.size(); ++row)
		if (isOneself(ranking[row].player))
			return static_cast<std::int64_t>(row) + 1;
	return 0;
}

// Name and picture are those of the social network, where the player has some.
void showRankedPlayer(const Node& card, const RankedPlayer& player);      // members: face, name, vip
void fillRankRow(const Node& row, int place, const RankedPlayer& player); // and the medal, on a `Rank_row`
std::size_t rowOf(const Button& button);                                  // from 0
std::string rankInWords(std::int64_t rank);                               // 0 is not ranked

// The player's own card, or whatever the server tells of somebody else while the screen is open.
void openCardOf(std::int64_t id, const Popup& screen);
void openFriendsCard(std::int64_t id, const Popup& screen); // sends no request

// Coins, gold and items around the middle of the holder, each in a layout with an `icon` and a `count`.
void showRewardLine(Node& holder, const Reward& reward, std::string_view icon_layout);
void flyGranted(const Value& reply);

// The member `countdown` runs to the end of the week; on the event's days of rest `resting` takes its place.
void keepCountdown(const Popup& screen, int level);
