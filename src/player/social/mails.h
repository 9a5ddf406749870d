// The player's mail, as the server reports it: requests to be friends, energy from friends, letters with
// gifts, and friends who want help at a gate. The server's answer says what a mail brings. A mail that was
// opened or refused is removed.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"
#include "rules/social.h"

#include <initializer_list>
#include <optional>
#include <vector>

class mailMgr : public NetMultiUnit<MailRecord>
{
public:
	explicit mailMgr(PlayerAbstract& owner);

	void onRookieLogin() {}

	void getOneMail(std::int64_t mail);
	void delOneMail(std::int64_t mail);
	void getAllMail(std::initializer_list<int> types);
	void delAllMail(std::initializer_list<int> types);

private:
	void dropListed(const Value& mails);
};

// A mail as the mailbox shows it. The marks are the mailbox's own.
struct CommonMailData : MailRecord
{
	std::int64_t sender_face = 0; // built-in; it travels as the record's `gold`
	bool isAccept = false;
	bool isRefuse = false;
};
std::optional<CommonMailData> getCommonMailDataWithUID(std::int64_t id);
std::vector<CommonMailData> getAllMailsWithType(std::initializer_list<int> types); // the oldest first

// For the badge. Energy that cannot be taken today is not counted.
std::int64_t getAllMailCount();

using MailBefore = const std::optional<MailRecord>&; // as it was before the answer

inline CallbackSlot<std::int64_t, MailBefore, const Value&> getOneMailCallback;
inline CallbackSlot<std::int64_t, const Value&> getAllMailCallback;
inline CallbackSlot<std::int64_t, MailBefore> refuseOneMailCallback;
inline CallbackSlot<std::int64_t, MailBefore> refuseOneMailCallback2; // a new mail has come
inline CallbackSlot<std::int64_t, MailBefore> refuseAllMailCallback;
inline CallbackSlot<> mainSceneMailRefreshCallback; // the map's badge
