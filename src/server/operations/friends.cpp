// Finding other players, making and leaving friends, sending them energy, and who is best at a level.
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"
#include "rules/protocol/result_codes.h"
#include "server/friendship.h"
#include "server/neighbourly.h"
#include "server/neighbours.h"
#include "server/operations/tables.h"
#include "server/post.h"

#include <array>
#include <cmath>

namespace
{
constexpr std::size_t recommended = 8;
constexpr std::size_t real_among_them = 3;
constexpr double levels_of_chance = 30; // a player this much further away may still come first
// How far ahead the neighbours are: shares of the river that is left. Some are soon overtaken.
constexpr std::array ways_ahead = {0.03, 0.1, 0.3, 0.7, 1.0};
constexpr std::int64_t lately = 7 * ONE_DAY_SEC; // real players who came since are recommended
constexpr std::size_t ranked_at_a_level = 50;

const Value::List& listAt(const Arguments& arguments)
{
	static const Value none;
	return (arguments.empty() ? none : arguments.front()).list();
}

// --- other players

OperationResult findPlayer(PlayerData&, const Arguments& arguments, World& world)
{
	const std::optional<Person> found = world.person(wholeAt(arguments, 0));
	if (!found)
		return {ERROR_INDEX};
	return {.extra = Value::Record{{"PlayerID", found->id}, {"PlayerName", found->name},
				{"FaceImage", found->face}, {"MaxMap", found->highest}, {"StarCount", found->stars},
				{"PersonalWords", found->words}, {"VipLevel", found->vip}},
		.success = ERROR_QUERY_SUCC};
}

bool mayBeRecommended(const PlayerData& player, std::int64_t id, World& world)
{
	const std::int64_t me = player.profile.PlayerId;
	if (id == me || player.friends.contains(id))
		return false;
	const PlayerData* real = world.look(id);
	if (!real)
		return !isExpected(player, id, Favour::friendship);
	return real->account.LoginTime > wallSeconds() - lately && real->friends.size() < most_friends &&
		!holdsMail(*real, MAIL_TYPE_FRIEND, me);
}

Value rowOf(const Person& person)
{
	return Value::Record{{"FriendId", person.id}, {"FriendName", person.name}, {"PeachTime", 0},
		{"MaxMapId", person.highest}, {"MaxStart", person.stars}, {"FriendFace", person.face},
		{"PersonalWords", person.words}, {"VipLevel", person.vip}};
}

// First real players who are about as far along the river, then neighbours from there to its end: so friends'
// scores wait at every level to come. Others each time.
OperationResult recommendFriends(PlayerData& player, const Arguments&, World& world)
{
	Value& rounds = player.notes["recommendations"];
	const std::int64_t round = rounds.whole() + 1;
	rounds = round;
	const Person me = personOf(player);
	std::vector<Person> real, neighbours;
	for (const std::int64_t id : world.everybody())
		if (mayBeRecommended(player, id, world))
			(isNeighbour(id) ? neighbours : real).push_back(*world.person(id));

	Value::List rows;
	const auto offerNearest = [&](std::vector<Person>& group, double level)
	{
		const auto distance = [&](const Person& other)
		{
			return std::abs(static_cast<double>(other.highest) - level) +
				levels_of_chance * stableRandom(other.id, me.id, round);
		};
		const auto nearest = std::ranges::min_element(group, {}, distance);
		rows.push_back(rowOf(*nearest));
		group.erase(nearest);
	};
	const auto own_level = static_cast<double>(me.highest);
	while (rows.size() < real_among_them && !real.empty())
		offerNearest(real, own_level);
	for (std::size_t place = 0; rows.size() < recommended && !neighbours.empty(); ++place)
		offerNearest(neighbours, std::lerp(own_level, MAX_MAPID, ways_ahead[place % ways_ahead.size()]));
	return {.extra = std::move(rows)};
}

// --- friends

// The list itself is kept up to date without being asked.
OperationResult listFriends(PlayerData& player, const Arguments&, World& world)
{
	refreshFriends(player, world);
	return {};
}

OperationResult requestFriend(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t other = wholeAt(arguments, 0);
	return {.error = askToBeFriends(player, other, false, world),
		.extra = Value::Record{{"playerId", other}},
		.success = SEND_MAKE_SUCC};
}

// Anybody can write an invitation in a stranger's name, so the one who is named has to say yes.
OperationResult followInvitation(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t other = wholeAt(arguments, 0);
	if (player.friends.contains(other))
	{
		becomeIntimate(player, other, world);
		return {};
	}
	if (askToBeFriends(player, other, true, world) != 0)
		return {cannot_be_intimate};
	return {.success = SEND_MAKE_SUCC};
}

OperationResult leaveFriend(PlayerData& player, const Arguments& arguments, World& world)
{
	return {unfriend(player, wholeAt(arguments, 0), world) ? 0 : ERROR_INDEX};
}

OperationResult leaveFriends(PlayerData& player, const Arguments& arguments, World& world)
{
	bool left_any = false;
	for (const Value& other : listAt(arguments))
		left_any |= unfriend(player, other.whole(), world);
	return {left_any ? 0 : ERROR_INDEX};
}

// --- energy

OperationResult giveToOne(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t other = wholeAt(arguments, 0);
	return {.error = sendEnergy(player, other, world), .extra = Value::List{Value(other)}};
}

// As many as can have one today; the answer names them.
OperationResult giveToMany(PlayerData& player, const Arguments& arguments, World& world)
{
	if (listAt(arguments).size() > most_friends)
		return {ERROR_INDEX};
	Value::List given;
	int refusal = ERROR_INDEX;
	for (const Value& other : listAt(arguments))
		if (const int code = sendEnergy(player, other.whole(), world))
			refusal = code;
		else
			given.push_back(other);
	return {.error = given.empty() ? refusal : 0, .extra = given};
}

// Argument: 1 when gifts are welcome from now on, 0 when they are not.
OperationResult switchGifts(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t welcome = wholeAt(arguments, 0);
	if (welcome != 0 && welcome != 1)
		return {ERROR_INDEX};
	CooldownRecord record = permanentCooldown(COOL_ACCEPT_POWER, wallSeconds());
	record.Flag1 = welcome;
	addCooldown(player, record);
	return {};
}

// --- who is ahead

OperationResult findFurthest(PlayerData&, const Arguments&, World& world)
{
	Person top;
	for (const std::int64_t id : world.everybody())
		if (const Person other = *world.person(id);
			std::pair(other.highest, other.stars) > std::pair(top.highest, top.stars))
			top = other;
	const std::int64_t last_score =
		std::max(world.levelScore(top.id, top.highest), world.levelScore(top.id, top.highest - 1));
	return {.extra = Value::Record{{"PlayerId", top.id}, {"Name", top.name}, {"FaceImage", top.face},
				{"ScorePve", last_score}, {"StartCount", top.stars}, {"VipLevel", top.vip}}};
}

bool isOnTheMap(std::int64_t level)
{
	return level >= MIN_MAPID && level <= MAX_MAPID;
}

OperationResult rankFriends(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (!isOnTheMap(level))
		return {no_such_ranking};
	Value::Record scores;
	for (const auto& [id, record] : player.friends)
		if (const std::int64_t score = world.levelScore(id, level); score > 0)
			scores.emplace(std::to_string(id), score);
	return {.extra = Value::List{Value(scores)}, .success = level_ranks_follow};
}

// Games order equal scores by the time in a row. The server keeps no time, so the row's place stands for it.
OperationResult rankEverybody(PlayerData&, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (!isOnTheMap(level))
		return {no_such_ranking};
	std::multimap<std::int64_t, std::int64_t, std::greater<>> best;
	for (const std::int64_t id : world.everybody())
		if (const std::int64_t score = world.levelScore(id, level); score > 0)
			best.emplace(score, id);
	Value::List rows;
	for (const auto& [score, id] : best)
	{
		if (rows.size() == ranked_at_a_level)
			break;
		const Person who = *world.person(id);
		rows.emplace_back(Value::List{id, score, static_cast<int>(rows.size()), who.name, who.face, who.vip});
	}
	return {.extra = std::move(rows), .success = level_ranks_follow};
}

constexpr KnownOperation table[] = {
	{SYS_SOCIAL, "queryPlayer", findPlayer},
	{SYS_SOCIAL, "recommandFriend", recommendFriends},
	{SYS_SOCIAL, "getList", listFriends},
	{SYS_SOCIAL, "makeFriend", requestFriend},
	{SYS_SOCIAL, "makeIntimate", followInvitation},
	{SYS_SOCIAL, "delFriend", leaveFriend},
	{SYS_SOCIAL, "delFriends", leaveFriends},
	{SYS_SOCIAL, "sendPower", giveToOne},
	{SYS_SOCIAL, "sendAllPower", giveToMany},
	{SYS_BASIC, "setIsAcceptPower", switchGifts},
	{SYS_SOCIAL, "getGlobleTopMapPlayer", findFurthest},
	{SYS_SOCIAL, "getFriendMapRank", rankFriends},
	{SYS_SOCIAL, "getGlobleMapRank", rankEverybody},
};
}

OperationTable friendOperations()
{
	return table;
}
