// What game and server agree on about friends, gifts and mail.
#pragma once

#include "rules/calendar.h"

#include <cstddef>
#include <cstdint>

constexpr std::size_t most_friends = 200;
constexpr std::int64_t gifts_a_day = 20; // sent, and as many taken, however many friends there are

// The day of gifts begins at the same moment all over the world.
constexpr std::int64_t giftDayOf(std::int64_t time)
{
	return time / ONE_DAY_SEC;
}

// Whether a friend who got energy at that time (`PeachTime`) has had today's. A later time than now was noted
// while the clock ran ahead.
constexpr bool isTodaysGift(std::int64_t given, std::int64_t now)
{
	return giftDayOf(given) >= giftDayOf(now) && given <= now + clocks_may_differ;
}

// The id of the cooldown record that runs while a non-friend has had today's gift. A friend has `PeachTime`.
constexpr std::int64_t giftToStranger(std::int64_t id)
{
	return id + 2'000'000'000;
}

constexpr int MAIL_TYPE_FRIEND = 1;
constexpr int MAIL_TYPE_STAMINA = 2;
constexpr int MAIL_TYPE_SYS = 3;
constexpr int MAIL_TYPE_UNLOCK = 4;
constexpr int MAIL_TYPE_SYS2 = 5; // an apology

// How the server answers. Success is not always 0.
constexpr int ERROR_QUERY_SUCC = 1; // there is such a player
constexpr int all_mail_refused = 1;
constexpr int SEND_MAKE_SUCC = 3; // the request to be friends is on its way
constexpr int MAKE_FRIEND_WITH_SELF = 4;
constexpr int IS_YOUR_FRIEND_ALREADY = 5;
constexpr int gift_given_already = 6; // to this player, today
constexpr int no_gifts_left = 7;      // today
constexpr int no_such_ranking = 9;
constexpr int level_ranks_follow = 10;
constexpr int IS_YOUR_FRIEND_FULL = 11;
constexpr int activity_ranks_follow = 12;
constexpr int cannot_be_intimate = 13;
constexpr int ERROR_MAKE_ALREADY = 14;
