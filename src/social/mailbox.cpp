#include "social/mailbox.h"

#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/strangers.h"
#include "rules/protocol/result_codes.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"
#include "social/mail_lists.h"

#include <algorithm>
#include <vector>

namespace
{
constexpr float idle_opacity = 0.45f; // of a button that has nothing to answer

constexpr int text_list_full = 74;
constexpr int text_friends_already = 1247;
constexpr int text_their_list_full = 1248;
constexpr int text_gifts_a_day = 1251;
constexpr int text_times_a_day = 1252;
constexpr int text_returned = 1253;
constexpr int text_nothing_to_return = 1254;
constexpr int text_not_returned = 1255;
constexpr int text_friends_now = 1259;
constexpr int text_taken = 1260;
constexpr int text_helped = 1261;
constexpr int text_refused = 1262;
constexpr int text_list_full_meanwhile = 1381;

// What letters have brought. It flies to its counters when the close button is pressed, now or another time.
struct Takings
{
	std::int64_t player = 0; // whose they are
	std::int64_t money = 0;
	std::int64_t gold = 0;
	std::vector<int> items = {};
};

Popup mailbox;
MailLists win06Data;
Takings tempExtData;

mailMgr& mails()
{
	return g_client.player->mMailMgr;
}

socialMgr& friends()
{
	return g_client.player->mSocialMgr;
}

bool isOn(MailTab tab)
{
	return win06Data.tabIndex == tab;
}

// --- Drawing.

std::string partOf(MailTab tab, const char* part)
{
	return part + std::to_string(static_cast<int>(tab));
}

// Only as many rows are looked at as gifts are left for today. Nobody gets two, however many they have sent.
std::vector<std::int64_t> sendersToThank()
{
	std::vector<std::int64_t> senders;
	const std::int64_t left = getRemainStaminaSendCount().left;
	for (int position = 1; position <= left; ++position)
		if (const CommonMailData* gift = win06Data.shownAt(position);
			gift && gift->isAccept && canBeReturned(*gift) && !std::ranges::count(senders, gift->sender))
			senders.push_back(gift->sender);
	return senders;
}

void dimUnless(bool has_work, const char* button)
{
	mailbox.member(button)->opacity = has_work ? 1 : idle_opacity;
}

void recount()
{
	for (const MailTab tab : mail_tabs)
	{
		const std::int64_t pending = win06Data.pendingOn(tab);
		mailbox.show(partOf(tab, "badge"), pending > 0);
		mailbox.setNumber(partOf(tab, "badge") + "/count", pending);
	}
	mailbox.show("pnlNoTipAll", win06Data.currTable->empty());
	mailbox.show("pnlNoTip", isOn(MailTab::requests));
	mailbox.show("pnlNoTip2", isOn(MailTab::gifts));
	mailbox.show("pnlNoTip3", isOn(MailTab::gates));
	for (const char* button : {"btnRefuseAll", "btnAcceptAll2", "btnAcceptAll3", "btnRefuseAll3"})
		dimUnless(win06Data.pendingOn(win06Data.tabIndex) > 0, button);
	dimUnless(!sendersToThank().empty(), "btnRefuseAll2");

	const DaysGifts today = getRemainStaminaReceiveCount();
	const std::string cap = std::to_string(today.cap);
	mailbox.setText("lblHaveAcceptDetail", text(text_gifts_a_day) + cap + text(text_times_a_day));
	mailbox.setText("lblHaveAccept", std::to_string(today.cap - today.left) + "/" + cap);
}

ListView& list()
{
	return *mailbox.member<ListView>("lvMails");
}

// The list stays where it was scrolled to.
void drawRows()
{
	for (const MailTab tab : mail_tabs)
	{
		mailbox.show(partOf(tab, "tab") + "/chosen", isOn(tab));
		mailbox.show(partOf(tab, "buttons"), isOn(tab));
	}
	list().showRows(static_cast<int>(win06Data.currTable->size()),
		[rows = win06Data.currTable](int index, Node& row)
		{ drawMailRow(row, (*rows)[static_cast<std::size_t>(index)], index + 1); });
	otherButtonsLieHere(); // another mail's, where rows have moved up
	recount();
}

void redraw()
{
	win06Data.currTable = win06Data.of(win06Data.tabIndex);
	drawRows();
}

// Gifts that were taken stay on the screen, so that they can still be returned, and new ones wait until the
// tab is drawn again.
bool keepsItsRows()
{
	return isOn(MailTab::gifts) && !win06Data.currTable->empty();
}

void keepUpToDate()
{
	if (win06Data.isUpToDate())
		return drawRows();
	win06Data.load();
	if (!keepsItsRows())
		return redraw();
	for (CommonMailData& row : *win06Data.currTable)
		row.isAccept = row.isAccept || (isPending(row) && !getCommonMailDataWithUID(row.UID));
	drawRows();
}

void reload()
{
	win06Data.load();
	redraw();
}

void showTab(MailTab tab)
{
	win06Data.tabIndex = tab;
	redraw();
	list().setOffset(0);
}

// False when this mail is not on the screen.
bool showAnswer(MailBefore mail, MailLists::Mark answer)
{
	const int position = mail ? win06Data.mark(mail->UID, answer) : 0;
	if (position == 0)
		return false;
	list().reloadCell(position - 1);
	if (Node* cell = list().cellAt(position - 1))
	{
		Node& row = *cell->child(position - 1);
		row.play("answered");
		holdScreensFor(row.timelineLength("answered"));
	}
	otherButtonsLieHere(); // "return" in place of "take", or what opens the sender's card
	recount();
	return true;
}

// --- What the server answers.

void collect(const Value& granted)
{
	const std::int64_t money = granted["money"].whole(), gold = granted["gold"].whole();
	tempExtData.money += money;
	tempExtData.gold += gold;
	keepForLater(Later::letters, Balance::coins, money);
	keepForLater(Later::letters, Balance::gold, gold);
	for (const Value& item : granted["items"].list())
		tempExtData.items.push_back(static_cast<int>(item.whole()));
}

int wordsForFriendship(const Value& why_not)
{
	const auto& reasons = why_not.record();
	if (reasons.empty() && why_not.list().empty())
		return text_friends_now;
	if (reasons.contains(std::to_string(IS_YOUR_FRIEND_ALREADY)))
		return text_friends_already;
	return reasons.contains(std::to_string(IS_YOUR_FRIEND_FULL)) ? text_their_list_full : text_no_friendship;
}

void offerToReturnAll()
{
	if (std::ranges::any_of(*win06Data.currTable, canBeReturned))
		mailbox.show("btnRefuseAll2");
}

void giftWasTaken(const MailRecord& gift)
{
	showTip(text_taken);
	if (gift.type == MAIL_TYPE_STAMINA)
		dailyanimation3(middle_of_screen);
	offerToReturnAll();
}

// If the server has refused, the player has been told so already.
void oneWasAccepted(std::int64_t code, MailBefore mail, const Value& granted)
{
	if (code != 0 || !showAnswer(mail, &CommonMailData::isAccept))
		reload();
	else if (isOn(MailTab::gifts))
		giftWasTaken(*mail);
	else
		showTip(isOn(MailTab::requests) ? wordsForFriendship(granted) : text_helped);
	if (mail && isOn(MailTab::gifts)) // an answer that comes twice finds its mail gone
		collect(granted);
	gRefreshTopBarHandler();
}

// False when the server has taken none.
bool showAnswerToAll(bool succeeded, MailLists::Mark answer, int words)
{
	if (!succeeded || !win06Data.markThoseGone(answer))
	{
		reload();
		return false;
	}
	redraw();
	showTip(words);
	return true;
}

void allWereAccepted(std::int64_t code, const Value& granted)
{
	const auto waits = [](const CommonMailData& mail)
	{ return mail.type == MAIL_TYPE_STAMINA && isPending(mail); };
	const bool brings_energy = std::ranges::any_of(*win06Data.friendSystemGift, waits);
	if (!isOn(MailTab::requests) && showAnswerToAll(code == 0, &CommonMailData::isAccept, text_taken) &&
		isOn(MailTab::gifts))
	{
		collect(granted);
		if (brings_energy)
			dailyanimation3(middle_of_screen);
		offerToReturnAll();
	}
	gRefreshTopBarHandler();
}

void oneWasRefused(std::int64_t code, MailBefore mail)
{
	if (code == 0 && !isOn(MailTab::gifts) && showAnswer(mail, &CommonMailData::isRefuse))
		showTip(text_refused);
	gRefreshTopBarHandler();
}

void allWereRefused(std::int64_t code, MailBefore)
{
	if (!isOn(MailTab::gifts))
		showAnswerToAll(code == all_mail_refused, &CommonMailData::isRefuse, text_refused);
	gRefreshTopBarHandler();
}

void mailHasCome(std::int64_t, MailBefore)
{
	win06Data.load();
	if (!keepsItsRows())
		redraw();
	gRefreshTopBarHandler();
}

void oneWasReturned(std::int64_t code, const Value&)
{
	if (code == no_gifts_left)
		return showTip(text_all_sent);
	if (code != 0)
		return showTip(code == ERROR_INDEX ? text_nothing_to_return : text_not_returned);
	redraw();
	showTip(text_returned);
}

void oneOfAllWasReturned(std::int64_t code, const Value&)
{
	if (code == 0)
		redraw();
}

// --- Buttons. What has to wait for the link remembers its mail or its tab: rows may have moved by then.

void acceptOne(std::int64_t id)
{
	const auto mail = getCommonMailDataWithUID(id);
	if (!mail && linkCameBackForAction())
		return;
	if (mail && mail->type == MAIL_TYPE_FRIEND && friends().isFriendFull())
		return showTip(linkCameBackForAction() ? text_list_full_meanwhile : text_list_full);
	mails().getOneMail(id);
}

void refuseOne(std::int64_t id)
{
	if (getCommonMailDataWithUID(id))
		mails().delOneMail(id);
	else if (mailbox && !linkCameBackForAction())
		reload(); // it was withdrawn while it stood on the screen
}

void acceptAll(MailTab tab)
{
	if (win06Data.pendingOn(tab) == 0)
		return;
	if (tab == MailTab::gifts)
		mails().getAllMail({MAIL_TYPE_STAMINA, MAIL_TYPE_SYS, MAIL_TYPE_SYS2});
	else if (tab == MailTab::gates)
		mails().getAllMail({MAIL_TYPE_UNLOCK});
}

void refuseAll(MailTab tab)
{
	if (tab != MailTab::gifts && win06Data.pendingOn(tab) > 0)
		mails().delAllMail({tab == MailTab::requests ? MAIL_TYPE_FRIEND : MAIL_TYPE_UNLOCK});
}

ButtonHandler forItsMail(void (*answer)(std::int64_t))
{
	return [answer](int position, Button*)
	{
		if (const CommonMailData* mail = win06Data.shownAt(position))
			onceLinked([answer, id = mail->UID] { answer(id); });
	};
}

std::function<void()> forThisTab(void (*answer)(MailTab))
{
	return [answer] { onceLinked([answer, tab = win06Data.tabIndex] { answer(tab); }); };
}

void returnOne(int position, Button*)
{
	const CommonMailData* gift = win06Data.shownAt(position);
	if (!gift || !isOn(MailTab::gifts))
		return;
	sendPowerCallback2.set(mailbox, oneWasReturned);
	onceLinked([sender = gift->sender] { friends().SendPower(sender); });
}

void returnAll()
{
	onceLinked(
		[senders = sendersToThank()]
		{
			if (getRemainStaminaSendCount().left <= 0)
				return showTip(text_all_sent);
			if (senders.empty())
				return showTip(text_nothing_to_return);
			sendPowerCallback2.set(mailbox, oneOfAllWasReturned);
			for (const std::int64_t sender : senders)
				friends().SendPower(sender);
		});
}

void requesterWasFound(std::int64_t code, const Value& reply)
{
	if (code != ERROR_QUERY_SUCC)
		showTip(text_no_card);
	else if (isOn(MailTab::requests))
		showPlayerInfo(mailbox.member("panel"), readFoundPlayer(reply), CardMode::view);
}

void showRequester(int position, Button*)
{
	const CommonMailData* request = win06Data.shownAt(position);
	if (!request || !isOn(MailTab::requests))
		return;
	searchPlayerCallback.set(mailbox, requesterWasFound);
	friends().QueryPlayer(request->sender);
}

// --- Coming and going.

// However the mailbox goes, the map stops pointing at the mail that the player has seen.
void noteMailAsSeen()
{
	if (!g_client.player)
		return;
	setSetting(setting_key::mails_seen, getAllMailCount());
	saveSettings();
	refrshAllTips();
}

void mailboxIsLeft()
{
	tellWhatWasKept(Later::letters);
	noteMailAsSeen();
}

void closeMailbox()
{
	mailbox.remove();
}

void closeWithTakings()
{
	jumpanimation(middle_of_screen, tempExtData.money, tempExtData.gold, tempExtData.items,
		[] { tempExtData = {.player = tempExtData.player}; });
	closeMailbox();
}

void goToFriends()
{
	closeMailbox();
	win05_init();
}

void hearAnswers()
{
	getOneMailCallback.set(mailbox, oneWasAccepted);
	getAllMailCallback.set(mailbox, allWereAccepted);
	refuseOneMailCallback.set(mailbox, oneWasRefused);
	refuseAllMailCallback.set(mailbox, allWereRefused);
	refuseOneMailCallback2.set(mailbox, mailHasCome);
	sendPowerCallback2.set(mailbox, oneWasReturned);
}

// Currently unused. The panel shrinks to half its size before it goes.
[[maybe_unused]] void closeMailboxSlowly()
{
	mailbox.close();
}
}

void win06_init(int tab)
{
	mainSceneMailRefreshCallback();
	mailbox.open("Gui06", {.onClose = closeMailbox});
	if (!mailbox)
		return;
	if (tempExtData.player != g_client.GetPlayerId())
		tempExtData = {.player = g_client.GetPlayerId()};
	mailbox->on_exit = mailboxIsLeft;
	showPurse(mailbox);
	win06Data.load();
	showTab(tab >= 1 && tab <= std::ssize(mail_tabs) ? mail_tabs[tab - 1] : win06Data.firstWithMail());
	hearAnswers();
	followData(mailbox, keepUpToDate);
}

void loadMailbox()
{
	win06Data = {};
	tempExtData = {};
	declareVar("XCmenuhomepageSelector06_01", closeWithTakings);
	declareVar("XCmenuhomepageSelector06_02", [] { showTab(MailTab::requests); });
	declareVar("XCmenuhomepageSelector06_03", [] { showTab(MailTab::gifts); });
	declareVar("XCmenuhomepageSelector06_04", [] { showTab(MailTab::gates); });
	declareVar("XCmenuhomepageSelector06_05", forThisTab(acceptAll));
	declareVar("XCmenuhomepageSelector06_06", forThisTab(refuseAll));
	declareVar("XCmenuhomepageSelector06_07", returnAll);
	declareVar("XCmenuhomepageSelector06_10", forItsMail(acceptOne));
	declareVar("XCmenuhomepageSelector06_11", forItsMail(refuseOne));
	declareVar("XCmenuhomepageSelector06_18", returnOne);
	declareVar("XCmenuhomepageSelector06_20", [] { onceLinked(goToFriends); });
	declareVar("XCmenuhomepageSelector06_21", [] { win0503_init(mailbox.get()); });
	declareVar("XCMemuGui0611", showRequester);
}
