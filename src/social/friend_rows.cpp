#include "social/friend_rows.h"

#include "core/chance.h"
#include "core/clock.h"
#include "player/client.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <tuple>

namespace
{
constexpr float picture_margin = 5, picture_side = 82; // pixels of a photograph

bool isIntimate(const CommonSocialData& one)
{
	return g_client.player->mSocialMgr.getUnit(one.FriendId)->Intimate == 1;
}

// Equals go by id, so that rows never change places for no reason.
bool standsAbove(const CommonSocialData& one, const CommonSocialData& other)
{
	return std::tuple(isIntimate(one), one.MaxMapId, one.MaxStart, other.FriendId) >
		std::tuple(isIntimate(other), other.MaxMapId, other.MaxStart, one.FriendId);
}

void showProgress(const Node& row, const CommonSocialData& one)
{
	setText(row, "level", levelName(getStageWithMapId(one.MaxMapId)));
	setText(row, "stars", getCommaNumberString(one.MaxStart));
}
}

std::vector<FriendRow> buildFriendRows()
{
	std::vector<CommonSocialData> friends = getAllSocials();
	std::sort(friends.begin(), friends.end(), standsAbove);
	std::vector<FriendRow> rows;
	rows.push_back({getMyCommonSocialData()});
	int place = 0;
	for (const CommonSocialData& one : friends)
		rows.push_back({one, isIntimate(one) ? 0 : ++place});
	return rows;
}

bool hadGiftToday(const CommonSocialData& one)
{
	return isTodaysGift(one.PeachTime, wallSeconds());
}

std::vector<std::int64_t> drawFriendsForGifts(std::int64_t gifts)
{
	std::vector<CommonSocialData> lots = getAllSocials();
	lots.push_back(getMyCommonSocialData());
	for (CommonSocialData& lot : lots)
		std::iter_swap(&lot, lots.begin() + randomUpTo(static_cast<int>(lots.size())) - 1);

	std::vector<std::int64_t> drawn;
	for (const CommonSocialData& one : lots)
		if (std::ssize(drawn) < gifts && one.FriendId != g_client.GetPlayerId() && !hadGiftToday(one))
			drawn.push_back(one.FriendId);
	return drawn;
}

void showFriendFacts(const Node& row, const CommonSocialData& one)
{
	showPortrait(row, one, picture_margin, picture_side);
	showProgress(row, one);
}

void showStrangerFacts(const Node& row, const CommonSocialData& one)
{
	showPlainPortrait(row, one);
	showProgress(row, one);
}
