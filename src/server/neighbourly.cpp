#include "server/neighbourly.h"

#include "core/clock.h"
#include "server/friendship.h"
#include "server/neighbours.h"
#include "server/post.h"

#include <utility>

namespace
{
constexpr double share_who_give_back = 0.7;
constexpr double share_who_give_unasked = 0.25; // on any day
static_assert(share_who_give_back + share_who_give_unasked <= 1, "nobody gives twice in a day");

struct Patience // seconds
{
	double least;
	double most;
};
constexpr Patience until_yes = {8, 45};
constexpr Patience until_gift = {60, 900};
constexpr Patience until_help = {45, 600};

struct Expected
{
	std::int64_t from;
	Favour favour;
	std::int64_t detail;
	std::int64_t due;

	Value stored() const { return Value::List{from, static_cast<int>(favour), detail, due}; }
};

std::vector<Expected> expectedBy(const PlayerData& player)
{
	std::vector<Expected> all;
	if (const auto noted = player.notes.find("expected"); noted != player.notes.end())
		for (const Value& one : noted->second.list())
			all.push_back(
				{one[0].whole(), static_cast<Favour>(one[1].whole()), one[2].whole(), one[3].whole()});
	return all;
}

Patience patienceFor(Favour favour)
{
	if (favour == Favour::friendship)
		return until_yes;
	return favour == Favour::gift ? until_gift : until_help;
}

// A favour that was noted while the clock ran ahead is due at once when the clock is right.
bool isDue(const Expected& expected)
{
	const std::int64_t wait = expected.due - wallSeconds();
	return wait <= 0 || static_cast<double>(wait) > patienceFor(expected.favour).most;
}

// How a neighbour feels about this player today.
double mood(const PlayerData& player, std::int64_t neighbour_id)
{
	return stableRandom(neighbour_id, player.profile.PlayerId, giftDayOf(wallSeconds()));
}

bool givesUnasked(const PlayerData& player, std::int64_t neighbour_id)
{
	return mood(player, neighbour_id) < share_who_give_unasked;
}

// A neighbour whose last gift is still in the mailbox brings no other.
void bringGift(PlayerData& player, std::int64_t neighbour_id)
{
	if (player.friends.contains(neighbour_id) && !holdsMail(player, MAIL_TYPE_STAMINA, neighbour_id))
		receiveEnergy(player, neighbour(neighbour_id, wallSeconds()));
}

void doFavour(PlayerData& player, const Expected& expected, World& world)
{
	switch (expected.favour)
	{
	case Favour::friendship:
		if (befriend(player, expected.from, world) == 0 && expected.detail == 1)
			becomeIntimate(player, expected.from, world);
		break;
	case Favour::gift:
		bringGift(player, expected.from);
		break;
	case Favour::help:
		if (needsHelp(player, expected.detail, expected.from))
			addHelper(player, expected.from);
		break;
	}
}

void bringTheDaysGifts(PlayerData& player)
{
	const std::int64_t today = giftDayOf(wallSeconds());
	if (std::exchange(player.notes["gift_day"], today).whole() == today)
		return;
	for (const auto& [id, record] : player.friends)
		if (isNeighbour(id) && givesUnasked(player, id))
			bringGift(player, id);
}
}

void expect(PlayerData& player, std::int64_t neighbour_id, Favour favour, std::int64_t detail)
{
	const std::int64_t now = wallSeconds();
	const auto [least, most] = patienceFor(favour);
	const auto wait = static_cast<std::int64_t>(least + (most - least) * stableRandom(neighbour_id, now));
	player.notes["expected"].asList().push_back(Expected{neighbour_id, favour, detail, now + wait}.stored());
}

bool isExpected(const PlayerData& player, std::int64_t neighbour_id, Favour favour)
{
	return std::ranges::any_of(expectedBy(player),
		[=](const Expected& one) { return one.from == neighbour_id && one.favour == favour; });
}

void hopeForGiftBack(PlayerData& player, std::int64_t neighbour_id)
{
	if (mood(player, neighbour_id) >= 1 - share_who_give_back)
		expect(player, neighbour_id, Favour::gift);
}

void hearFromNeighbours(PlayerData& player, World& world)
{
	bringTheDaysGifts(player);
	Value::List later;
	for (const Expected& expected : expectedBy(player))
		if (isDue(expected))
			doFavour(player, expected, world);
		else
			later.push_back(expected.stored());
	player.notes["expected"] = std::move(later);
}
