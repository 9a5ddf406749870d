// What the events' screens have in common: the rows of a ranking, a line of rewards, the time that is left.
#pragma once

#include "core/value.h"
#include "runtime/ui/popup.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Button;
struct ActRankRow;
struct CommonSocialData;
struct Reward;

CommonSocialData playerOf(const ActRankRow& row);
bool isOneself(const CommonSocialData& player);

// From 1, among rows that have a `player`; 0 when the player is not there.
template <class Row>
std::int64_t ownPlaceIn(const std::vector<Row>& ranking)
{
	for (std::size_t row = 0; row < ranking.size(); ++row)
		if (isOneself(ranking[row].player))
			return static_cast<std::int64_t>(row) + 1;
	return 0;
}

void fillRankRow(const Node& row, int place, const CommonSocialData& player); // a `Rank_row`
std::size_t rowOf(const Button& button);                                      // from 0
std::string rankInWords(std::int64_t rank);                                   // 0 is not ranked

// Asks for what the social network knows of these players; `redraw` runs with each picture that comes.
void fetchPicturesFor(
	const Popup& screen, const std::vector<ActRankRow>& ranking, std::function<void()> redraw);

// The player's own card, or whatever the server tells of somebody else while the screen is open.
void openCardOf(std::int64_t id, const Popup& screen);
void openFriendsCard(std::int64_t id, const Popup& screen); // sends no request

// Coins, gold and items around the middle of the holder, each in a layout with an `icon` and a `count`.
void showRewardLine(Node& holder, const Reward& reward, std::string_view icon_layout);
void flyGranted(const Value& reply);

// The member `countdown` runs to the end of the week; on the event's days of rest `resting` takes its place.
void keepCountdown(const Popup& screen, int level);
