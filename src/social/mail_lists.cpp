#include "social/mail_lists.h"

#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "rules/protocol/names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "social/friend_rows.h"

#include <algorithm>

namespace
{
constexpr std::int64_t no_mail = -1;
constexpr Rect face_in_picture{5, 5, 87, 87};

constexpr int text_wants_friendship = 1256;
constexpr int text_wants_help = 1258;

MailRows giftsAndLetters()
{
	MailRows rows = getAllMailsWithType({MAIL_TYPE_STAMINA});
	rows.resize(std::min(rows.size(), static_cast<std::size_t>(getRemainStaminaReceiveCount().left)));
	for (const int type : {MAIL_TYPE_SYS, MAIL_TYPE_SYS2})
		std::ranges::copy(getAllMailsWithType({type}), std::back_inserter(rows));
	return rows;
}

std::vector<std::int64_t> pendingIds(const MailRows& rows)
{
	std::vector<std::int64_t> ids;
	for (const CommonMailData& row : rows)
		if (isPending(row))
			ids.push_back(row.UID);
	return ids;
}

bool hadTodaysGift(std::int64_t player)
{
	if (const auto known = getCommonSocialDataWithPlayerID(player))
		return hadGiftToday(*known);
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(giftToStranger(player)) != nullptr;
}

// Only friends show their members' badge.
CommonSocialData senderOf(const CommonMailData& mail)
{
	const auto known = getCommonSocialDataWithPlayerID(mail.sender);
	return {.FriendId = mail.sender,
		.FriendName = mail.sender_name,
		.FriendFace = mail.sender_face,
		.VipLevel = known && mail.type != MAIL_TYPE_FRIEND ? known->VipLevel : 0};
}

void offer(const Node& design, std::string_view name, int position, bool offered)
{
	Node& button = *memberOf(design, name);
	button.tag = position;
	button.visible = offered;
}

void drawRequest(const Node& design, const CommonMailData& mail, int position)
{
	const bool at_gate = mail.type == MAIL_TYPE_UNLOCK;
	showPlainPortrait(design, senderOf(mail));
	setPicture(design, "stamp", at_gate ? "Mail_stamp_gate" : "Mail_stamp_friend");
	setText(design, "line", text(at_gate ? text_wants_help : text_wants_friendship));
	offer(design, "body", position, !at_gate);
	offer(design, "accept", position, isPending(mail));
	offer(design, "refuse", position, isPending(mail));
	show(design, "accepted", mail.isAccept);
	show(design, "refused", mail.isRefuse);
}

void drawGift(const Node& design, const CommonMailData& mail, int position)
{
	const bool is_returned = hadTodaysGift(mail.sender);
	showPortrait(design, senderOf(mail), face_in_picture);
	offer(design, "accept", position, isPending(mail));
	offer(design, "return", position, mail.isAccept && !is_returned);
	show(design, "returned", mail.isAccept && is_returned);
}

void drawLetter(const Node& design, const CommonMailData& mail, int position)
{
	setText(design, "name", checkUtfBytes(mail.sender_name) ? "" : mail.sender_name);
	setText(design, "title", mail.title);
	setPicture(design, "envelope", mail.isAccept ? "Mail_letter_open" : "Mail_letter");
	offer(design, "accept", position, isPending(mail));
	show(design, "accepted", mail.isAccept);
}

const Node& chooseDesign(const Node& row, std::string_view name)
{
	Node& design = *memberOf(row, name);
	design.visible = true;
	return design;
}
}

void MailLists::load()
{
	friendRequest = std::make_shared<MailRows>(getAllMailsWithType({MAIL_TYPE_FRIEND}));
	friendSystemGift = std::make_shared<MailRows>(giftsAndLetters());
	unlockMail = std::make_shared<MailRows>(getAllMailsWithType({MAIL_TYPE_UNLOCK}));
}

bool MailLists::isUpToDate() const
{
	MailLists fresh;
	fresh.load();
	return std::ranges::all_of(
		mail_tabs, [&](MailTab tab) { return pendingIds(*of(tab)) == pendingIds(*fresh.of(tab)); });
}

const MailLists::List& MailLists::of(MailTab tab) const
{
	if (tab == MailTab::requests)
		return friendRequest;
	return tab == MailTab::gifts ? friendSystemGift : unlockMail;
}

std::int64_t MailLists::pendingOn(MailTab tab) const
{
	return std::ranges::count_if(*of(tab), isPending);
}

MailTab MailLists::firstWithMail() const
{
	for (const MailTab tab : mail_tabs)
		if (pendingOn(tab) > 0)
			return tab;
	return MailTab::requests;
}

CommonMailData* MailLists::shownAt(int position) const
{
	if (position < 1 || position > std::ssize(*currTable))
		return nullptr;
	return &(*currTable)[static_cast<std::size_t>(position - 1)];
}

int MailLists::mark(std::int64_t mail, Mark answer) const
{
	for (const List& rows : {currTable, of(tabIndex)})
		if (const auto row = std::ranges::find(*rows, mail, &CommonMailData::UID); row != rows->end())
			(*row).*answer = true;
	const auto shown = std::ranges::find(*currTable, mail, &CommonMailData::UID);
	return shown == currTable->end() ? 0 : static_cast<int>(shown - currTable->begin()) + 1;
}

bool MailLists::markThoseGone(Mark answer) const
{
	bool any = false;
	for (CommonMailData& row : *of(tabIndex))
		if (isPending(row) && !getCommonMailDataWithUID(row.UID))
		{
			row.*answer = true;
			any = true;
		}
	return any;
}

bool isPending(const CommonMailData& mail)
{
	return !mail.isAccept && !mail.isRefuse;
}

bool canBeReturned(const CommonMailData& mail)
{
	return mail.type == MAIL_TYPE_STAMINA && mail.sender != 0 && !hadTodaysGift(mail.sender);
}

void drawMailRow(const Node& row, const CommonMailData& mail, int position)
{
	if (mail.UID == no_mail)
		chooseDesign(row, "empty");
	else if (mail.type == MAIL_TYPE_FRIEND || mail.type == MAIL_TYPE_UNLOCK)
		drawRequest(chooseDesign(row, "request"), mail, position);
	else if (mail.type == MAIL_TYPE_STAMINA)
		drawGift(chooseDesign(row, "gift"), mail, position);
	else
		drawLetter(chooseDesign(row, "system"), mail, position);
}
