#include "server/friendship.h"

#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/gift_switch.h"
#include "rules/levels/gates.h"
#include "rules/protocol/result_codes.h"
#include "server/neighbourly.h"
#include "server/neighbours.h"
#include "server/post.h"

namespace
{
constexpr std::int64_t energy_in_a_gift = 1;
constexpr std::int64_t requests_a_day = 50;        // that one player may send
constexpr std::int64_t most_requests_waiting = 50; // in one box
constexpr std::int64_t most_gifts_waiting = 200;
constexpr const char* invited = "invited"; // the content of a request that makes close friends

std::int64_t idOf(const PlayerData& player)
{
	return player.profile.PlayerId;
}

// The record that counts something until the day of gifts ends; made when there is none.
CooldownRecord& todays(PlayerData& player, std::int64_t id)
{
	const std::int64_t now = wallSeconds();
	const std::int64_t left = ONE_DAY_SEC - 1 - now % ONE_DAY_SEC;
	return runningCooldown(player.cooldowns, newCooldown(id, COOLDOWN_SEC, left, 0, now));
}

bool hasGivenToday(const PlayerData& player, std::int64_t other)
{
	const auto known = player.friends.find(other);
	if (known != player.friends.end())
		return isTodaysGift(known->second.PeachTime, wallSeconds());
	return isRunning(player.cooldowns, giftToStranger(other), wallSeconds());
}

// Two who part and become friends again get no second gift that day.
void addFriend(PlayerData& player, const Person& other, bool has_asked)
{
	FriendRecord record = {
		.PeachTime = hasGivenToday(player, other.id) ? wallSeconds() : 0, .Initiative = has_asked ? 1 : 0};
	describe(record, other);
	player.friends.insert_or_assign(other.id, record);
	dropMails(player, MAIL_TYPE_FRIEND, other.id);
}

void removeFriend(PlayerData& player, std::int64_t other)
{
	if (hasGivenToday(player, other))
		todays(player, giftToStranger(other));
	player.friends.erase(other);
	dropMails(player, MAIL_TYPE_UNLOCK, other);
}

int obstacleToFriendship(const PlayerData& player, std::int64_t other, World& world)
{
	if (other == idOf(player))
		return MAKE_FRIEND_WITH_SELF;
	if (!world.person(other))
		return ERROR_INDEX;
	if (player.friends.contains(other))
		return IS_YOUR_FRIEND_ALREADY;
	const PlayerData* real = world.look(other);
	const bool is_full =
		player.friends.size() >= most_friends || (real && real->friends.size() >= most_friends);
	return is_full ? IS_YOUR_FRIEND_FULL : 0;
}

int makeFriends(PlayerData& player, std::int64_t other, bool has_asked, World& world)
{
	if (const int obstacle = obstacleToFriendship(player, other, world))
		return obstacle;
	addFriend(player, *world.person(other), has_asked);
	if (PlayerData* real = world.change(other))
		addFriend(*real, personOf(player), !has_asked);
	return 0;
}

bool countRequest(PlayerData& player)
{
	Value& sent = player.notes["requests"]; // the day, and how many
	const std::int64_t today = giftDayOf(wallSeconds());
	const std::int64_t count = sent[0].whole() == today ? sent[1].whole() : 0;
	sent = Value::List{today, count + 1};
	return count < requests_a_day;
}

// A stranger gets energy only in return for one gift of their own.
Value::List& strangersToThank(PlayerData& player)
{
	return player.notes["to_thank"].asList();
}

std::int64_t gateOf(const MailRecord& request)
{
	return std::strtoll(request.content.c_str(), nullptr, 10);
}
}

// --- friends ---

int askToBeFriends(PlayerData& player, std::int64_t other, bool intimate, World& world)
{
	if (const int obstacle = obstacleToFriendship(player, other, world))
		return obstacle;
	const PlayerData* real = world.look(other);
	if (real ? holdsMail(*real, MAIL_TYPE_FRIEND, idOf(player))
			 : isExpected(player, other, Favour::friendship))
		return ERROR_MAKE_ALREADY;
	if (!countRequest(player) || (real && countMails(*real, MAIL_TYPE_FRIEND) >= most_requests_waiting))
		return ERROR_INDEX;
	if (!real)
	{
		expect(player, other, Favour::friendship, intimate ? 1 : 0);
		return 0;
	}
	MailRecord request = mailFrom(personOf(player), MAIL_TYPE_FRIEND);
	request.content = intimate ? invited : "";
	deliver(*world.change(other), request);
	return 0;
}

int befriend(PlayerData& asker, std::int64_t other, World& world)
{
	return makeFriends(asker, other, true, world);
}

int acceptRequest(PlayerData& player, const MailRecord& request, World& world)
{
	const int outcome = makeFriends(player, request.sender, false, world);
	if (request.content == invited && player.friends.contains(request.sender))
		becomeIntimate(player, request.sender, world);
	return outcome;
}

void becomeIntimate(PlayerData& player, std::int64_t other, World& world)
{
	player.friends.at(other).Intimate = 1;
	if (PlayerData* real = world.change(other); real && real->friends.contains(idOf(player)))
		real->friends.at(idOf(player)).Intimate = 1;
}

bool unfriend(PlayerData& player, std::int64_t other, World& world)
{
	if (!player.friends.contains(other))
		return false;
	removeFriend(player, other);
	if (PlayerData* real = world.change(other))
		removeFriend(*real, idOf(player));
	return true;
}

void describe(FriendRecord& record, const Person& person)
{
	record.FriendId = person.id;
	record.FriendName = person.name;
	record.MaxMapId = person.highest;
	record.MaxStart = person.stars;
	record.FriendFace = person.face;
	record.VipLevel = person.vip;
	record.WeChatNickname = person.shown.nickname;
	record.WeChatMD5 = person.shown.headmd5;
	record.PersonalWords = person.words;
}

void refreshFriends(PlayerData& player, World& world)
{
	for (auto& [id, record] : player.friends)
		if (const std::optional<Person> person = world.person(id))
			describe(record, *person);
}

// --- energy ---

int sendEnergy(PlayerData& player, std::int64_t other, World& world)
{
	const bool is_friend = player.friends.contains(other);
	if (other <= 0 || !world.person(other))
		return ERROR_INDEX;
	if (hasGivenToday(player, other))
		return gift_given_already;
	if (todays(player, COOL_EVENT_SEND_STAMINA).Flag1 >= gifts_a_day)
		return no_gifts_left;
	if (!is_friend && std::erase(strangersToThank(player), Value(other)) == 0)
		return ERROR_INDEX;
	if (isNeighbour(other))
		hopeForGiftBack(player, other);
	else if (!receiveEnergy(*world.change(other), personOf(player)))
		return ERROR_INDEX;

	++todays(player, COOL_EVENT_SEND_STAMINA).Flag1;
	if (is_friend)
		player.friends.at(other).PeachTime = wallSeconds();
	else
		todays(player, giftToStranger(other));
	return 0;
}

bool receiveEnergy(PlayerData& player, const Person& sender)
{
	if (IsAcceptPower(player.cooldowns) != 1 || countMails(player, MAIL_TYPE_STAMINA) >= most_gifts_waiting)
		return false;
	deliver(player, mailFrom(sender, MAIL_TYPE_STAMINA));
	return true;
}

// Also when the energy is full: a gift is never lost.
int takeEnergy(PlayerData& player, std::int64_t sender)
{
	CooldownRecord& taken = todays(player, COOL_EVENT_RECEIVE_STAMINA);
	if (taken.Flag1 >= gifts_a_day)
		return no_gifts_left;
	++taken.Flag1;
	changeStamina(player.basic, energy_in_a_gift, wallSeconds(), true);
	if (!player.friends.contains(sender))
	{
		std::erase(strangersToThank(player), Value(sender));
		strangersToThank(player).push_back(sender);
	}
	return 0;
}

// --- gates ---

int askForHelp(PlayerData& player, std::int64_t gate, const Value::List& friends, World& world)
{
	if (!isClosedGate(player.basic, gate) || friends.size() > most_friends)
		return ERROR_INDEX;
	MailRecord request = mailFrom(personOf(player), MAIL_TYPE_UNLOCK);
	request.content = std::to_string(gate);
	for (const Value& chosen : friends)
	{
		const std::int64_t helper = chosen.whole();
		if (!needsHelp(player, gate, helper))
			continue;
		if (PlayerData* real = world.change(helper))
		{
			dropNeedlessRequests(*real, world);
			if (!holdsMail(*real, MAIL_TYPE_UNLOCK, idOf(player)))
				deliver(*real, request);
		}
		else if (!isExpected(player, helper, Favour::help))
			expect(player, helper, Favour::help, gate);
	}
	return 0;
}

bool needsHelp(const PlayerData& asker, std::int64_t gate, std::int64_t helper)
{
	if (!isClosedGate(asker.basic, gate) || !asker.friends.contains(helper))
		return false;
	if (!isRunning(asker.cooldowns, COOL_PLAYER_HELP_UNLOCK, wallSeconds()))
		return true;
	const CooldownRecord& help = asker.cooldowns.at(COOL_PLAYER_HELP_UNLOCK);
	return help.Flag4 < gate_helpers && help.Flag1 != helper && help.Flag2 != helper;
}

void addHelper(PlayerData& asker, std::int64_t helper)
{
	CooldownRecord& help =
		runningCooldown(asker.cooldowns, permanentCooldown(COOL_PLAYER_HELP_UNLOCK, wallSeconds()));
	const std::array places = {&help.Flag1, &help.Flag2, &help.Flag3};
	*places.at(static_cast<std::size_t>(help.Flag4++)) = helper;
}

int helpAtGate(PlayerData& player, const MailRecord& request, World& world)
{
	const PlayerData* asker = world.look(request.sender);
	if (!asker || !needsHelp(*asker, gateOf(request), idOf(player)))
		return ERROR_INDEX;
	addHelper(*world.change(request.sender), idOf(player));
	return 0;
}

void dropNeedlessRequests(PlayerData& player, World& world)
{
	std::erase_if(player.mails,
		[&](const auto& held)
		{
			const MailRecord& mail = held.second;
			const PlayerData* asker = mail.type == MAIL_TYPE_UNLOCK ? world.look(mail.sender) : nullptr;
			return asker && !needsHelp(*asker, gateOf(mail), idOf(player));
		});
}
