// Mail is taken or refused, one by one or all of some types.
#include "core/clock.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/rewards.h"
#include "server/friendship.h"
#include "server/operations/tables.h"

namespace
{
// What the letters of one answer have brought.
struct Takings
{
	std::int64_t money = 0;
	std::int64_t gold = 0;
	Value::List items = {};

	Value::Record told() const { return {{"money", money}, {"gold", gold}, {"items", items}}; }
};

// Only here is `gold` gold: in mail from a player it is the sender's face.
void openLetter(PlayerData& player, const MailRecord& letter, Takings& takings)
{
	Reward reward = {.money = letter.money, .gold = letter.gold};
	if (letter.itemId != 0 && letter.item_count > 0)
	{
		reward.items.push_back({letter.itemId, letter.item_count});
		takings.items.push_back(letter.itemId);
	}
	giveReward(player.basic, player.items, reward, wallSeconds());
	takings.money += letter.money;
	takings.gold += letter.gold;
}

// 0 when it is done with; else it stays in the box.
int take(PlayerData& player, const MailRecord& mail, Takings& takings, World& world)
{
	int refusal = 0;
	if (mail.type == MAIL_TYPE_STAMINA)
		refusal = takeEnergy(player, mail.sender);
	else if (mail.type == MAIL_TYPE_UNLOCK)
		refusal = helpAtGate(player, mail, world);
	else if (mail.type == MAIL_TYPE_SYS || mail.type == MAIL_TYPE_SYS2)
		openLetter(player, mail, takings);
	else
		refusal = ERROR_INDEX; // friends are chosen one by one
	if (refusal == 0)
		player.mails.erase(mail.UID);
	return refusal;
}

// A request is answered either way; the data tells why nothing came of it.
OperationResult answerRequest(PlayerData& player, const MailRecord& request, World& world)
{
	Value::Record why_not;
	if (const int obstacle = acceptRequest(player, request, world))
		why_not.emplace(std::to_string(obstacle), 1);
	player.mails.erase(request.UID);
	return {.extra = why_not, .removed = request.UID};
}

// The game deletes the mail that a refusal names, so only one that is gone is named.
OperationResult takeOne(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t id = wholeAt(arguments, 0);
	if (!player.mails.contains(id))
		return {.error = ERROR_INDEX, .extra = Value::Record{{"mailID", id}}};
	const MailRecord mail = player.mails.at(id);
	if (mail.type == MAIL_TYPE_FRIEND)
		return answerRequest(player, mail, world);
	Takings takings;
	if (const int refusal = take(player, mail, takings, world))
		return {refusal};
	return {.extra = takings.told(), .removed = id};
}

// The oldest first.
std::vector<MailRecord> mailsOfTypes(const PlayerData& player, const Arguments& arguments)
{
	const Value::List types = arguments.empty() ? Value::List() : arguments.front().list();
	std::vector<MailRecord> mails;
	for (const auto& [id, mail] : player.mails)
		if (std::ranges::find(types, Value(mail.type)) != types.end())
			mails.push_back(mail);
	return mails;
}

OperationResult takeAll(PlayerData& player, const Arguments& arguments, World& world)
{
	Takings takings;
	Value::Record taken; // by their places, from 1
	int refusal = ERROR_INDEX;
	for (const MailRecord& mail : mailsOfTypes(player, arguments))
		if (const int code = take(player, mail, takings, world))
			refusal = code;
		else
			taken.emplace(std::to_string(taken.size() + 1), mail.UID);
	if (taken.empty())
		return {refusal};
	taken.merge(takings.told());
	return {.extra = std::move(taken)};
}

// Gifts cannot be thrown away.
bool isRequest(const MailRecord& mail)
{
	return mail.type == MAIL_TYPE_FRIEND || mail.type == MAIL_TYPE_UNLOCK;
}

// A mail that is gone already is removed from the game's mailbox too.
OperationResult refuseOne(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t id = wholeAt(arguments, 0);
	if (player.mails.contains(id) && !isRequest(player.mails.at(id)))
		return {ERROR_INDEX};
	player.mails.erase(id);
	return {.removed = id};
}

OperationResult refuseAll(PlayerData& player, const Arguments& arguments)
{
	Value::List refused;
	for (const MailRecord& mail : mailsOfTypes(player, arguments))
		if (isRequest(mail))
		{
			player.mails.erase(mail.UID);
			refused.push_back(mail.UID);
		}
	return {.extra = std::move(refused), .success = all_mail_refused};
}

constexpr KnownOperation table[] = {
	{SYS_MAIL, "getOneMail", takeOne},
	{SYS_MAIL, "getAllMail", takeAll},
	{SYS_MAIL, "delOneMail", refuseOne},
	{SYS_MAIL, "delAllMail", refuseAll},
};
}

OperationTable mailOperations()
{
	return table;
}
