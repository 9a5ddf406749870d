#include "player/social/mails.h"

#include "player/client.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/protocol/result_codes.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
Value::List listOf(std::initializer_list<int> types)
{
	return Value::List(types.begin(), types.end());
}
}

mailMgr::mailMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMailMgr", SYS_MAIL)
{
	registerNotify("init");
	registerNotify("newMail",
		[](const auto& reply)
		{
			mainSceneMailRefreshCallback();
			refuseOneMailCallback2(reply.error, reply.old);
		});
	registerNotify("getOneMail",
		[this](const auto& reply)
		{
			player.booksHaveChanged(); // what a mail brings comes with the same answer
			if (reply.error != 0)
			{
				delUnit(reply.extra["mailID"].whole());
				showTip(reply.error == ERROR_INDEX ? 266 : 267);
			}
			getOneMailCallback(reply.error, reply.old, reply.extra);
			mainSceneMailRefreshCallback();
		});
	registerNotify("delOneMail",
		[this](const auto& reply)
		{
			player.booksHaveChanged();
			refuseOneMailCallback(reply.error, reply.old);
			mainSceneMailRefreshCallback();
		});
	registerNotify("delOneMail2",
		[this](const auto&)
		{
			player.booksHaveChanged();
			mainSceneMailRefreshCallback();
		});
	registerNotify("getAllMail",
		[this](const auto& reply)
		{
			player.booksHaveChanged();
			if (reply.error == 0)
				dropListed(reply.extra);
			getAllMailCallback(reply.error, reply.extra);
			mainSceneMailRefreshCallback();
		});
	registerNotify("delAllMail",
		[this](const auto& reply)
		{
			player.booksHaveChanged();
			if (reply.error == all_mail_refused)
				dropListed(reply.extra);
			refuseAllMailCallback(reply.error, reply.old);
			mainSceneMailRefreshCallback();
		});
}

// A list that also has named fields travels as a record, whose places are its first keys.
void mailMgr::dropListed(const Value& mails)
{
	for (const Value& mail : mails.list())
		delUnit(mail.whole());
	for (const auto& [key, mail] : mails.record())
		if (!key.empty() && key.find_first_not_of("0123456789") == std::string::npos)
			delUnit(mail.whole());
}

void mailMgr::getOneMail(std::int64_t mail)
{
	askServer(*this, "getOneMail", {mail});
}

void mailMgr::delOneMail(std::int64_t mail)
{
	askServer(*this, "delOneMail", {mail});
}

void mailMgr::getAllMail(std::initializer_list<int> types)
{
	askServer(*this, "getAllMail", {Value(listOf(types))});
}

void mailMgr::delAllMail(std::initializer_list<int> types)
{
	askServer(*this, "delAllMail", {Value(listOf(types))});
}

std::optional<CommonMailData> getCommonMailDataWithUID(std::int64_t id)
{
	const MailRecord* mail = g_client.player->mMailMgr.getUnit(id);
	if (!mail)
		return {};
	return CommonMailData{*mail, mail->gold};
}

std::vector<CommonMailData> getAllMailsWithType(std::initializer_list<int> types)
{
	std::vector<CommonMailData> mails;
	for (const auto& [id, mail] : g_client.player->mMailMgr.units)
		if (std::find(types.begin(), types.end(), mail.type) != types.end())
			mails.push_back(*getCommonMailDataWithUID(id));
	return mails;
}

std::int64_t getAllMailCount()
{
	const auto all = static_cast<std::int64_t>(g_client.player->mMailMgr.units.size());
	const auto energy = static_cast<std::int64_t>(getAllMailsWithType({MAIL_TYPE_STAMINA}).size());
	return all - std::max<std::int64_t>(energy - getRemainStaminaReceiveCount().left, 0);
}
